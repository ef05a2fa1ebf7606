#include "engine/core/Guid.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Letters.h"
#include <cctype>

namespace engine {

Guid Guid::random() { return of(host().chance.guid()).value(); }

std::optional<Guid> Guid::of(std::string_view text) {
    if (text.size() != 36) return {};
    Guid guid;
    int digits = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        bool isHyphen = i == 8 || i == 13 || i == 18 || i == 23;
        if (isHyphen != (text[i] == '-')) return {};
        if (isHyphen) continue;
        auto c = static_cast<unsigned char>(text[i]);
        if (!std::isxdigit(c)) return {};
        auto& half = guid.mHalves[digits++ / 16];
        half = half << 4 | std::uint64_t(std::isdigit(c) ? c - '0' : lowerCase(char(c)) - 'a' + 10);
    }
    return guid;
}

std::string Guid::str() const {
    std::string text;
    for (int digit = 0; digit < 32; ++digit) {
        if (digit == 8 || digit == 12 || digit == 16 || digit == 20) text += '-';
        text += "0123456789abcdef"[mHalves[digit / 16] >> (60 - digit % 16 * 4) & 15];
    }
    return text;
}

const Type& describe(Tag<Guid>) {
    auto parse = [](void* to, std::string_view text) {
        auto read = Guid::of(text);
        if (read) *static_cast<Guid*>(to) = *read;
        return read.has_value();
    };
    static const Type type = record<Guid>("guid", {}, parse, [](const void* guid) { return static_cast<const Guid*>(guid)->str(); });
    return type;
}

}
