#include "engine/core/Type.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/Lookup.h"
#include <charconv>
#include <deque>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

namespace engine {
namespace {

// Static initialisers register the types, in any order. So the registry only reads their descriptions when it is first searched.
struct Registry {
    std::vector<TypeFn> pendingTypes;
    std::vector<const Type*> all;
    std::unordered_map<std::string_view, const Type*> components;
    std::unordered_map<std::type_index, const Type*> byId;
    std::string duplicateName;

    Registry& filled() {
        while (!pendingTypes.empty()) {
            auto types = std::move(pendingTypes);
            pendingTypes.clear();
            for (auto describe : types) add(describe());
        }
        if (!duplicateName.empty())
            throw std::logic_error("two component classes are called " + duplicateName + ". Rename one: files only contain the name");
        return *this;
    }
    void add(const Type& t) {
        all.push_back(&t);
        byId[*t.id] = &t;
        if (t.component && !components.emplace(t.name, &t).second) duplicateName = t.name;
    }
};
Registry& registry() {
    static Registry r;
    return r;
}

}

Registration::Registration(TypeFn describe) { registry().pendingTypes.push_back(describe); }

const Type* findComponentType(std::string_view name) { return valueOr(registry().filled().components, name); }
const Type* findType(const std::type_info& id) { return valueOr(registry().filled().byId, std::type_index(id)); }
std::span<const Type* const> allTypes() { return registry().filled().all; }

std::string_view enumName(const Type& t, int value) {
    if (value >= 0 && std::size_t(value) < t.names.size() && t.names[value].value == value) return t.names[value].name;
    for (auto& n : t.names) if (n.value == value) return n.name;
    return {};
}

bool enumValue(const Type& t, std::string_view name, int& value) {
    for (auto& n : t.names) if (n.name == name) { value = n.value; return true; }
    return false;
}

// Creates the type for "Colour:Red, Blue = 4, Green". It exists until the program ends.
const Type& enumeration(const char* text, const std::type_info& id) {
    static std::deque<std::pair<Type, std::vector<Type::Value>>> all;
    auto& [type, values] = all.emplace_back();

    std::string_view rest = text;
    auto colon = rest.find(':');
    type = {.kind = Type::Enum, .name = std::string(rest.substr(0, colon)), .size = 4, .align = 4, .id = &id,
        .make = &makeAs<int>, .destroy = &destroyAs<int>, .assign = &assignAs<int>};
    rest.remove_prefix(colon + 1);
    for (int next = 0; !trimmed(rest).empty(); ++next) {
        auto comma = std::min(rest.find(','), rest.size());
        auto name = trimmed(rest.substr(0, comma));
        rest.remove_prefix(std::min(comma + 1, rest.size()));
        if (auto equals = name.find('='); equals != name.npos) {
            auto number = trimmed(name.substr(equals + 1));
            auto read = std::from_chars(number.data(), number.data() + number.size(), next);
            if (read.ec != std::errc{} || read.ptr != number.data() + number.size())
                throw std::logic_error(type.name + ": " + std::string(name) + ": the value must be a number");
            name = trimmed(name.substr(0, equals));
        }
        if (name.ends_with('_')) name.remove_suffix(1);       // NULL_ in the code is NULL in files
        values.push_back({name, next});
    }
    type.names = values;
    return type;
}

Type recordType(const char* name, std::span<const Row> rows, std::size_t size, std::size_t align, const std::type_info& id) {
    std::string_view plain = name;
    if (auto colon = plain.rfind(':'); colon != plain.npos) plain.remove_prefix(colon + 1);
    return {.kind = Type::Record, .name = std::string(plain), .size = size, .align = align, .id = &id, .rows = rows};
}

const Type* actualType(const Type& t, const void* object) {
    if (!t.dynamicType) return &t;
    auto& id = t.dynamicType(object);
    if (id == *t.id) return &t;
    for (auto& r : t.rows) if (r.role == Row::Derived && *r.type().id == id) return &r.type();
    return nullptr;
}

void* toBase(const Type& from, void* object, const Type& to) {
    if (&from == &to) return object;
    for (auto& r : from.rows)
        if (r.role == Row::Base) if (auto* part = toBase(r.type(), r.function(object, nullptr), to)) return part;
    return nullptr;
}

void* clone(const Type& t, const void* object) {
    auto* actual = actualType(t, object);
    if (!actual) throw std::logic_error(t.name + " doesn't list the derived type " + t.dynamicType(object).name());
    void* copy = actual->make();
    actual->assign(copy, t.mostDerived ? t.mostDerived(object) : object);
    return toBase(*actual, copy, t);
}

}
