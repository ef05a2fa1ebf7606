#include "game/kernel/EnumName.h"
#include "engine/core/Describe.h"
#include <ostream>
#include <set>

const engine::Type& describe(engine::Tag<EnumName>) {
    static const engine::Type type = [] {
        auto t = engine::record<EnumName>("EnumName", {}, [](void* name, std::string_view text) {
            *static_cast<EnumName*>(name) = EnumName(text);
            return true;
        });
        t.isNone = [](const void* name) { return !*static_cast<const EnumName*>(name); };
        return t;
    }();
    return type;
}

EnumName::EnumName(std::string_view name) {
    static std::set<std::string, std::less<>> names;
    auto known = names.find(name);
    mName = &*(known == names.end() ? names.emplace(name).first : known);
}

std::ostream& operator<<(std::ostream& out, const EnumName& name) { return out << name.str(); }
