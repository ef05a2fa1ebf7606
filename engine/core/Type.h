// Run-time type information. Files, copies, enumeration names and the developer view are based on it. To describe a type, include
// engine/core/Describe.h in its source file. Headers and callers need only this file.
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
using TypeFn = const Type& (*)();          // a function that returns the type, so that types can refer to each other

struct Row {
    enum Role : std::uint8_t { Member, Base, Derived, Operation } role;
    const char* name;
    std::size_t offset;
    TypeFn type;                           // type of the member, base class, derived class or operation's argument; null: no argument
    void* (*function)(void*, const void*) = nullptr;   // base class: casts an object to it; operation: calls it on an object
    bool isRequired = false;               // true for a member that scene files must set
};

struct Type {
    enum Kind : std::uint8_t {
        Bool, Int, Long, Float, Double, String, Enum,
        Reference,                         // a Ref to an object, a component or an interface
        Event,                             // its listeners can be defined in scene and template files
        Record, List, Map,
        Maybe                              // a smart pointer that may be null: Own, shared_ptr
    } kind;
    std::string name;                      // the type's name, as it is written in files
    std::size_t size = 0, align = 0;
    const std::type_info* id = nullptr;

    // Functions for several kinds of types. Those that a type can't have are null: an abstract class has no `make`, for example.
    void* (*make)() = nullptr;             // creates an instance
    void (*destroy)(void*) = nullptr;
    void (*construct)(void*) = nullptr;
    void (*assign)(void* to, const void* from) = nullptr;
    bool (*parse)(void*, std::string_view) = nullptr;     // reads a record's short form, such as "0 10 0" or "#ff8800"
    std::string (*text)(const void*) = nullptr;           // writes a record that only has a short form

    std::span<const Row> rows{};           // what DESCRIBE lists for a record or component, such as its members

    struct Value { std::string_view name; int value; };
    std::span<const Value> names{};        // names and values of an enumeration

    // Only for texts, lists and maps, which can be null. `makeNonNull` turns a null one into an empty one.
    bool (*isNone)(const void*) = nullptr;
    void (*makeNonNull)(void*) = nullptr;

    // only for types of the kinds List and Map
    TypeFn key = nullptr, item = nullptr;  // types of a map's keys and of the items; `item` is also the type that a Maybe points to
    std::size_t (*count)(const void*) = nullptr;
    void* (*at)(void*, std::size_t) = nullptr;
    void (*forEach)(void*, void (*)(void* with, const void* key, void* item), void* with) = nullptr;
    void* (*add)(void*, const void* key) = nullptr;       // adds an item; map: adds an entry and returns its value, null if the key exists
    void (*clear)(void*) = nullptr;        // empties a Map or an Array before it is read; null for a List, to which reading adds items

    // only for types of the kind Maybe, which are smart pointers
    void* (*get)(void*) = nullptr;                        // returns the object that the smart pointer points to, or null
    void* (*fill)(void*, void* object) = nullptr;         // takes ownership of an object that was created with `make` of its type

    // only for classes with virtual functions
    const std::type_info& (*dynamicType)(const void*) = nullptr;
    const void* (*mostDerived)(const void*) = nullptr;    // casts from a base class to the whole object
    Component* (*component)(void*) = nullptr;             // casts an object of a component class to its base class Component

    // only for types of the kind Reference, which are Refs
    Target* (*target)(const void*) = nullptr;             // returns the target that the Ref points to, or null
    bool (*setTarget)(void*, Target*) = nullptr;          // sets the Ref's target, which can be null; false if it has the wrong type

    Listeners* (*listeners)(void*) = nullptr;             // returns the event's listeners
};

template<class T> const Type& type_of() { return describe(Tag<T>{}); }

const Type& enumeration(const char* text, const std::type_info&);
template<class E> requires std::is_enum_v<E> const Type& describe(Tag<E>) {
    static const Type& t = enumeration(enumText(E{}), typeid(E));
    return t;
}

std::string_view enumName(const Type&, int value);                        // empty for a value without a name
bool enumValue(const Type&, std::string_view name, int& value);
// Returns the actual class of an object whose declared class is `base`. Null if `base` doesn't list that class as DERIVED.
const Type* actualType(const Type& base, const void* object);
// Casts an object to its base class `to`. Null if it has no such base class.
void* toBase(const Type& from, void* object, const Type& to);

template<class E> std::string_view nameOf(E e) { return enumName(type_of<E>(), static_cast<int>(e)); }
template<class E> bool valueOf(std::string_view name, E& e) {
    int value;
    if (!enumValue(type_of<E>(), name, value)) return false;
    e = static_cast<E>(value);
    return true;
}
template<class E> std::vector<E> valuesOf() {                               // the enumeration's values, in the order of declaration
    std::vector<E> all;
    for (auto& n : type_of<E>().names) all.push_back(static_cast<E>(n.value));
    return all;
}

// Find a type that has a DESCRIBE, or return null. `name` is the name of the class, without namespaces.
const Type* findComponentType(std::string_view name);
const Type* findType(const std::type_info&);
std::span<const Type* const> allTypes();

}

// Used inside a class: lets the DESCRIBE of this class, which is in the source file, access private members.
#define DESCRIBED(T) friend const engine::Type& describe(engine::Tag<T>)

// Defines an enumeration whose names are known at run time: ENUM(Colour, Red, Blue = 4, Green). NULL_ is called NULL in files.
#define ENUM(E, ...) enum class E : int { __VA_ARGS__ }; \
    constexpr const char* enumText(E) { return #E ":" #__VA_ARGS__; }
