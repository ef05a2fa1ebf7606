// Events that call their listeners, and callbacks that can be stored.
//
//   Event<int> OnScore;
//   board.OnScore.add(this, &Panel::ShowScore);
//
// A handler is identified by its owner and its member function. If it was added twice, remove() removes one of the two. Handlers are called
// in the order in which they were added. Handlers that are added or removed during a call only change the next call. Handlers aren't called
// after their owner was destroyed.
//
// `OnScore = {}` removes all listeners. The events of a copied record have no listeners. Those of a copied component only have the
// listeners that its scene or template file defines.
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

// A callback with an owner. Does nothing if it is empty, or if the owner was destroyed. The function stays valid while it runs, even if the
// Action is changed during the call.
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

// The part of an event that doesn't depend on the types of its arguments.
class Listeners {
public:
    struct Listener {
        virtual ~Listener() = default;
        Ref<Target> owner;
        std::string member;                    // bytes of the pointer to the member function; empty for a lambda or another function
    };
    // A listener that is defined in a scene or template file: an OPERATION of a component.
    struct Bound : Listener {
        const Row* operation = nullptr;
        void* self = nullptr;                  // address of the component, cast to the class that has the operation
        std::shared_ptr<void> argument;        // from the file; null: the operation gets the event's value, if that has the right type
        void call(const std::type_info* valueType, const void* value) const;
    };

    using List = std::vector<std::shared_ptr<Listener>>;

    Listeners() = default;
    Listeners(const Listeners&) {}
    Listeners& operator=(Listeners&&) = default;
    Listeners& operator=(const Listeners&) = delete;

    bool hasListeners() const { return !livingListeners().empty(); }
    void clear() { if (mList) mList->clear(); }
    void removeAll(const Target* owner);
    void bind(std::shared_ptr<Bound> listener) { addListener(std::move(listener)); }
    std::vector<std::shared_ptr<Bound>> boundListeners() const;

protected:
    List livingListeners() const;              // returns a copy of the list, without listeners whose owner was destroyed
    void addListener(std::shared_ptr<Listener>);
    void removeOne(const Target* owner, std::string_view member);
    static std::string describeOwner(const Listener&);

private:
    std::unique_ptr<List> mList;               // null: no listeners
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
    // Adds a lambda or another function. To remove it, use removeAll(owner): remove() only works with member functions.
    template<class C, class F>
    requires(!std::is_member_function_pointer_v<F>) void add(C* owner, F function) { add(owner, {}, std::move(function)); }
    void add(ActionOf<A...> action) { add(action.owner().get(), {}, action); }

    void operator()(A... a) const {
        for (auto& l : livingListeners()) {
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
        addListener(std::move(handler));
    }
};

}
