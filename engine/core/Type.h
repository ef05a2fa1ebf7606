// What a type is made of, as data. Files, copies, enumeration names and the inspector all come from it.
// Headers and callers need only this file; describing a type takes engine/core/Describe.h in its source file.
#pragma once
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace engine {

class Target;
class Component;
class Listeners;
struct Type;
template<class T> struct Tag {};
using TypeFn = const Type& (*)();          // a function, so that types may name each other in circles

struct Row {
    enum Role : std::uint8_t { Member, Base, Derived, Operation } role;
    const char* name;
    std::size_t offset;
    TypeFn type;                           // of a member, base or derived type; of an operation's one argument, if it takes one
    void* (*use)(void*, const void*) = nullptr;   // base: the part that is the base; operation: calls it, with its argument
    bool isRequired = false;               // a member that scene files must set
};

struct Type {
    enum Kind : std::uint8_t {
        Bool, Int, Long, Float, Double, String, Enum,
        Reference,                         // a Ref to an object, a component or an interface
        Event,                                 // whose listeners may stand in a scene or template
        Record, List, Map,
        Maybe                              // something that may be missing: Own, shared_ptr
    } kind;
    std::string name;                      // the name in files
    std::size_t size = 0, align = 0;
    const std::type_info* id = nullptr;

    // any type
    void* (*make)() = nullptr;             // a new one; none for an abstract class
    void (*destroy)(void*) = nullptr;
    void (*construct)(void*) = nullptr;
    void (*assign)(void* to, const void* from) = nullptr;
    bool (*parse)(void*, std::string_view) = nullptr;     // a record that has a short form, as "0 10 0" or "#ff8800"
    std::string (*text)(const void*) = nullptr;           // of one that has no other form

    std::span<const Row> rows{};           // of a record or component

    struct Value { std::string_view name; int value; };
    std::span<const Value> names{};        // of an enumeration

    // texts, lists and maps that tell nothing from empty
    bool (*none)(const void*) = nullptr;
    void (*some)(void*) = nullptr;

    // lists and maps
    TypeFn key = nullptr, item = nullptr;  // item: also what a Maybe holds
    std::size_t (*count)(const void*) = nullptr;
    void* (*at)(void*, std::size_t) = nullptr;
    void (*each)(void*, void (*)(void* with, const void* key, void* item), void* with) = nullptr;
    void* (*add)(void*, const void* key) = nullptr;       // list: a new item; map: the new entry's value, none for a known key
    void (*clear)(void*) = nullptr;        // a Map's or an Array's: reading replaces what it holds, where a List's adds

    // Maybe
    void* (*get)(void*) = nullptr;                        // what it holds, or none
    void* (*fill)(void*, void* object) = nullptr;         // takes the object, which `make` of the held type made

    // classes with virtual functions
    const std::type_info& (*dynamic)(const void*) = nullptr;
    const void* (*whole)(const void*) = nullptr;          // the whole object around a base part
    Component* (*component)(void*) = nullptr;             // of a component class

    // Reference
    Target* (*target)(const void*) = nullptr;             // what it points to now, or none
    bool (*aim)(void*, Target*) = nullptr;                // false when the target is of another kind

    Listeners* (*listeners)(void*) = nullptr;             // the event's
};

template<class T> const Type& type_of() { return describe(Tag<T>{}); }

const Type& enumeration(const char* text, const std::type_info&);
template<class E> requires std::is_enum_v<E> const Type& describe(Tag<E>) {
    static const Type& t = enumeration(enumText(E{}), typeid(E));
    return t;
}

std::string_view enumName(const Type&, int value);                        // empty for a value without a name
bool enumValue(const Type&, std::string_view name, int& value);
// The described class of an object known by a base of it; none when the base doesn't list it.
const Type* actualType(const Type& base, const void* object);
// The part of an object that is its base `to`, or none.
void* toBase(const Type& from, void* object, const Type& to);

template<class E> std::string_view nameOf(E e) { return enumName(type_of<E>(), static_cast<int>(e)); }
template<class E> bool valueOf(std::string_view name, E& e) {
    int value;
    if (!enumValue(type_of<E>(), name, value)) return false;
    e = static_cast<E>(value);
    return true;
}
template<class E> std::vector<E> valuesOf() {                               // in their order
    std::vector<E> all;
    for (auto& n : type_of<E>().names) all.push_back(static_cast<E>(n.value));
    return all;
}

// Every described type registers itself. A name is that of the class, without namespaces.
const Type* findComponentType(std::string_view name);
const Type* findType(const std::type_info&);
std::span<const Type* const> allTypes();

}

// In a class: its description, written with DESCRIBE in the source file, may see its private members.
#define DESCRIBED(T) friend const engine::Type& describe(engine::Tag<T>)

// An enumeration whose names are known at run time: ENUM(Colour, Red, Blue = 4, Green). NULL_ is NULL in files.
#define ENUM(E, ...) enum class E : int { __VA_ARGS__ }; \
    constexpr const char* enumText(E) { return #E ":" #__VA_ARGS__; }
