// Macros that describe a type, so that it can be stored in files, copied, and shown in tools. Include this file only in source files and
// tests: headers of the engine and the game need no more than engine/core/Type.h.
//
//   DESCRIBE(ActionCard, BASE(NASCardBase), MEMBER(CardColors), MEMBER(ActionCardType))
//
//   BASE(B)                 a base class; its members are written to files first
//   MEMBER(M)               a member; members are written to files in this order
//   MEMBER_AS(M, "name")    a member that has another name in files
//   REQUIRED(M)             a member that scene files have to set; if it is missing in a UI view, UIViewBase logs an error
//   DERIVED(D)              a derived class whose objects files can contain in place of objects of this class
//   OPERATION(F)            a function that scene files can call, for example for a button
//   OPERATION_WITH(F, T)    the same with an argument of type T
#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Map.h"
#include "engine/core/Own.h"
#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "engine/core/Type.h"
#include <memory>
#include <vector>

namespace engine {

class Component;

template<class T> void assignAs(void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); }
template<class T> void* makeAs() { return new T(); }
template<class T> void destroyAs(void* p) { delete static_cast<T*>(p); }

#define ENGINE_SCALAR(T, KIND, NAME) inline const Type& describe(Tag<T>) { \
    static const Type t{.kind = Type::KIND, .name = NAME, .size = sizeof(T), .align = alignof(T), .id = &typeid(T), \
        .make = &makeAs<T>, .destroy = &destroyAs<T>, .assign = &assignAs<T>}; \
    return t; }
ENGINE_SCALAR(bool, Bool, "boolean")
ENGINE_SCALAR(int, Int, "int")
ENGINE_SCALAR(std::int64_t, Long, "long")
ENGINE_SCALAR(float, Float, "float")
ENGINE_SCALAR(double, Double, "double")
ENGINE_SCALAR(std::string, String, "string")
#undef ENGINE_SCALAR

inline const Type& describe(Tag<Text>) {
    static const Type t{.kind = Type::String, .name = "string", .size = sizeof(Text), .align = alignof(Text), .id = &typeid(Text),
        .make = &makeAs<Text>, .destroy = &destroyAs<Text>, .assign = &assignAs<Text>,
        .isNone = [](const void* x) { return static_cast<const Text*>(x)->isNone(); },
        .makeNonNull = [](void* x) { static_cast<Text*>(x)->edit(); }};
    return t;
}

template<class L> const Type& listType(bool isReplaced) {
    using T = typename L::value_type;
    static const Type t{.kind = Type::List, .name = {}, .size = sizeof(L), .align = alignof(L), .id = &typeid(L), .assign = &assignAs<L>,
        .isNone = [](const void* l) { return static_cast<const L*>(l)->isNone(); },
        .makeNonNull = [](void* l) { static_cast<L*>(l)->makeNonNull(); },
        .item = &type_of<T>,
        .count = [](const void* l) { return static_cast<const L*>(l)->size(); },
        .at = [](void* l, std::size_t i) -> void* { return &(*static_cast<L*>(l))[i]; },
        .add = [](void* l, const void*) -> void* { return &static_cast<L*>(l)->emplace_back(); },
        .clear = isReplaced ? +[](void* l) { static_cast<L*>(l)->clear(); } : nullptr};
    return t;
}
template<class T> const Type& describe(Tag<List<T>>) { return listType<List<T>>(false); }
template<class T> const Type& describe(Tag<Array<T>>) { return listType<Array<T>>(true); }

template<class K, class V> const Type& describe(Tag<Map<K, V>>) {
    using M = Map<K, V>;
    static const Type t{.kind = Type::Map,
        .name = "dictionary",
        .size = sizeof(M),
        .align = alignof(M),
        .id = &typeid(M),
        .assign = &assignAs<M>,
        .isNone = [](const void* m) { return static_cast<const M*>(m)->isNone(); },
        .makeNonNull = [](void* m) { static_cast<M*>(m)->makeNonNull(); },
        .key = &type_of<K>,
        .item = &type_of<V>,
        .count = [](const void* m) { return static_cast<const M*>(m)->size(); },
        .forEach =
            [](void* m, void (*f)(void*, const void*, void*), void* with) {
                for (auto& [k, v] : *static_cast<M*>(m)) f(with, &k, &v);
            },
        .add = [](void* m, const void* k) -> void* {
            auto& map = *static_cast<M*>(m);
            auto& key = *static_cast<const K*>(k);
            return map.find(key) ? nullptr : &map[key];
        },
        .clear = [](void* m) { static_cast<M*>(m)->clear(); }};
    return t;
}

template<class T, class P> const Type& maybeType() {
    static const Type t{.kind = Type::Maybe,
        .name = {},
        .size = sizeof(P),
        .align = alignof(P),
        .id = &typeid(P),
        .assign = &assignAs<P>,
        .item = &type_of<T>,
        .get = [](void* p) -> void* { return const_cast<std::remove_const_t<T>*>(static_cast<P*>(p)->get()); },
        .fill = [](void* p, void* object) -> void* {
            static_cast<P*>(p)->reset(static_cast<T*>(object));
            return object;
        }};
    return t;
}
template<class T> const Type& describe(Tag<std::shared_ptr<T>>) { return maybeType<std::remove_const_t<T>, std::shared_ptr<T>>(); }
template<class T> const Type& describe(Tag<Own<T>>) { return maybeType<T, Own<T>>(); }

template<class T> const Type& describe(Tag<Ref<T>>) {
    static const Type t{.kind = Type::Reference, .name = {}, .size = sizeof(Ref<T>), .align = alignof(Ref<T>), .id = &typeid(Ref<T>),
        .make = &makeAs<Ref<T>>, .destroy = &destroyAs<Ref<T>>,
        .assign = &assignAs<Ref<T>>,
        .target = [](const void* r) -> Target* { return dynamic_cast<Target*>(static_cast<const Ref<T>*>(r)->get()); },
        .setTarget = [](void* r, Target* target) {
            auto* wanted = dynamic_cast<T*>(target);
            *static_cast<Ref<T>*>(r) = Ref<T>(wanted);
            return wanted || !target;
        }};
    return t;
}

template<class... A> const Type& describe(Tag<Event<A...>>) {
    static const Type t{.kind = Type::Event,
        .name = {},
        .size = sizeof(Event<A...>),
        .align = alignof(Event<A...>),
        .id = &typeid(Event<A...>),
        .listeners = [](void* e) -> Listeners* { return static_cast<Event<A...>*>(e); }};
    return t;
}

// Sets the function pointers of a class's Type. Those that the class can't have stay null: an abstract class has no `make`, for example.
// Keep this function small, because the compiler creates a copy of it for each class.
template<class T> void setFunctions(Type& t) {
    if constexpr (std::is_default_constructible_v<T>) {
        t.make = []() -> void* { return new T; };
        t.construct = [](void* p) { new (p) T; };
    }
    if constexpr (std::is_copy_assignable_v<T> && !std::is_base_of_v<Target, T>) {
        t.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    }
    t.destroy = [](void* p) { delete static_cast<T*>(p); };
    if constexpr (std::is_polymorphic_v<T>) {
        t.dynamicType = [](const void* p) -> const std::type_info& { return typeid(*static_cast<const T*>(p)); };
        t.mostDerived = [](const void* p) { return dynamic_cast<const void*>(static_cast<const T*>(p)); };
    }
    if constexpr (std::is_base_of_v<Target, T> && requires(T* c, Component*& to) { to = c; }) {
        t.component = [](void* p) -> Component* { return static_cast<T*>(p); };
    }
}
Type recordType(const char* name, std::span<const Row>, std::size_t size, std::size_t align, const std::type_info&);
template<class T> Type record(const char* name, std::span<const Row> rows, bool (*parse)(void*, std::string_view) = nullptr,
    std::string (*text)(const void*) = nullptr) {
    Type t = recordType(name, rows, sizeof(T), alignof(T), typeid(T));
    setFunctions<T>(t);
    t.parse = parse;
    t.text = text;
    return t;
}
// The type of members that point to a shared resource. Files set them to the resource's path.
template<class T, std::shared_ptr<const T> (*load)(std::string_view path)> const Type& resourceType(const char* name) {
    using Held = std::shared_ptr<const T>;
    static const Type type{.kind = Type::Maybe, .name = name, .size = sizeof(Held), .align = alignof(Held), .id = &typeid(Held),
        .assign = &assignAs<Held>,
        .parse = [](void* to, std::string_view path) {
            *static_cast<Held*>(to) = nullptr;                 // also if `load` throws
            *static_cast<Held*>(to) = load(path);
            return true;
        }};
    return type;
}

struct Registration { explicit Registration(TypeFn); };

// Returns an operation's argument, or a default value if neither the scene file nor the event gives one of the right type.
template<class T> const T& argument(const void* a) {
    static const T none{};
    return a ? *static_cast<const T*>(a) : none;
}

}

#define ENGINE_JOIN2(A, B) A##B
#define ENGINE_JOIN(A, B) ENGINE_JOIN2(A, B)
#define DESCRIBE(T, ...) \
    const engine::Type& describe(engine::Tag<T>) { \
        using Self [[maybe_unused]] = T; \
        static const std::vector<engine::Row> rows{__VA_ARGS__}; \
        static const engine::Type type = engine::record<T>(#T, rows); \
        return type; \
    } \
    static const engine::Registration ENGINE_JOIN(registration, __COUNTER__)(&engine::type_of<T>);
#define MEMBER(M) engine::Row{engine::Row::Member, #M, offsetof(Self, M), &engine::type_of<decltype(Self::M)>}
#define REQUIRED(M) engine::Row{engine::Row::Member, #M, offsetof(Self, M), &engine::type_of<decltype(Self::M)>, nullptr, true}
#define MEMBER_AS(M, NAME) engine::Row{engine::Row::Member, NAME, offsetof(Self, M), &engine::type_of<decltype(Self::M)>}
#define BASE(B)                                                                                                                            \
    engine::Row {                                                                                                                          \
        engine::Row::Base, #B, 0, &engine::type_of<B>,                                                                                     \
            [](void* o, const void*) -> void* { return static_cast<B*>(static_cast<Self*>(o)); }                                           \
    }
#define DERIVED(D) engine::Row{engine::Row::Derived, #D, 0, &engine::type_of<D>}
#define OPERATION(F)                                                                                                                       \
    engine::Row {                                                                                                                          \
        engine::Row::Operation, #F, 0, nullptr, [](void* o, const void*) -> void* {                                                        \
            static_cast<Self*>(o)->F();                                                                                                    \
            return nullptr;                                                                                                                \
        }                                                                                                                                  \
    }
#define OPERATION_WITH(F, A) engine::Row{engine::Row::Operation, #F, 0, &engine::type_of<A>, \
    [](void* o, const void* a) -> void* { static_cast<Self*>(o)->F(engine::argument<A>(a)); return nullptr; }}
