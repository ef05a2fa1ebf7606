// Events, and callbacks kept for later.
//
//   Event<int> OnScore;
//   board.OnScore.add(this, &Panel::ShowScore);
//
// A handler is named by its owner and its member function; the same one may be added twice, and removing takes one away.
// Handlers are called in order, over a copy of the list. Once its owner is gone, a handler does nothing.
//
// `OnScore = {}` begins a new one. Copies of a record or component get events of their own, without listeners.
#pragma once
#include "engine/core/Log.h"
#include "engine/core/Ref.h"
#include "engine/core/Type.h"
#include <cstring>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

namespace engine {

// An owner and a function. Empty at first; once the owner is gone it does nothing. A call in progress keeps the function alive.
template<class... A> class ActionOf {
public:
    ActionOf() = default;
    ActionOf(std::nullptr_t) {}
    template<class C, class M> requires std::is_member_function_pointer_v<M> ActionOf(C* owner, M member)
        : ActionOf(owner, [owner, member](A... a) { (owner->*member)(a...); }) {}
    template<class C, class F> requires (!std::is_member_function_pointer_v<F>) ActionOf(C* owner, F function)
        : mOwner(owner), mCall(std::make_shared<const std::function<void(A...)>>(std::move(function))) {}

    explicit operator bool() const { return mCall && mOwner; }
    void operator()(A... a) const {
        auto call = mCall;
        if (call && mOwner) (*call)(a...);
    }
    Ref<Target> owner() const { return mOwner; }

private:
    Ref<Target> mOwner;
    std::shared_ptr<const std::function<void(A...)>> mCall;
};
using Action = ActionOf<>;

// The part of an event that doesn't depend on its arguments.
class Listeners {
public:
    struct Listener {
        virtual ~Listener() = default;
        Ref<Target> owner;
        std::string member;                    // the member function's bytes; empty for a plain function
    };
    // A listener that stands in a scene or template file: an operation of a component, by name.
    struct Bound : Listener {
        const Row* operation = nullptr;
        void* self = nullptr;                  // the part of the component whose operation it is
        std::shared_ptr<void> argument;        // a constant of the operation's own argument type; none: the event's value, if it fits
        void call(const std::type_info* valueType, const void* value) const;
    };

    using List = std::vector<std::shared_ptr<Listener>>;

    Listeners() = default;
    Listeners(const Listeners&) {}
    Listeners& operator=(Listeners&&) = default;
    Listeners& operator=(const Listeners&) = delete;

    bool hasListeners() const { return !living().empty(); }
    void clear() { if (mList) mList->clear(); }
    void removeAll(const Target* owner);
    void bind(std::shared_ptr<Bound> listener) { keep(std::move(listener)); }
    std::vector<std::shared_ptr<Bound>> bound() const;

protected:
    List living() const;                       // a copy; those whose owner is gone are forgotten
    void keep(std::shared_ptr<Listener>);
    void removeOne(const Target* owner, std::string_view member);
    static std::string describeOwner(const Listener&);

private:
    std::unique_ptr<List> mList;               // none: empty
};

template<class... A> class Event : public Listeners {
public:
    Event() = default;
    Event(const Event&) = default;
    Event& operator=(Event&&) = default;
    Event& operator=(const Event&) = delete;

    template<class C, class D> void add(C* owner, void (D::*member)(A...)) {
        add(owner, bytes(member), [owner, member](A... a) { (owner->*member)(a...); });
    }
    template<class C, class D> void remove(C* owner, void (D::*member)(A...)) { removeOne(owner, bytes(member)); }
    // A plain function goes with its owner, or with removeAll(owner).
    template<class C, class F>
    requires(!std::is_member_function_pointer_v<F>) void add(C* owner, F function) { add(owner, {}, std::move(function)); }
    void add(ActionOf<A...> action) { add(action.owner().get(), {}, action); }

    void operator()(A... a) const {
        for (auto& l : living()) {
            if (!l->owner) continue;
            try {
                if (auto* bound = dynamic_cast<const Bound*>(l.get())) callBound(*bound, a...);
                else static_cast<const Handler&>(*l).call(a...);
            } catch (...) {
                logException(describeOwner(*l));
            }
        }
    }

private:
    struct Handler : Listener { std::function<void(A...)> call; };

    static void callBound(const Bound& bound) { bound.call(nullptr, nullptr); }
    template<class F, class... R> static void callBound(const Bound& bound, const F& value, const R&...) { bound.call(&typeid(F), &value); }
    template<class M> static std::string bytes(M member) { return std::string(reinterpret_cast<const char*>(&member), sizeof member); }
    template<class F> void add(Target* owner, std::string member, F function) {
        auto handler = std::make_shared<Handler>();
        handler->owner = owner;
        handler->member = std::move(member);
        handler->call = std::move(function);
        keep(std::move(handler));
    }
};

}
