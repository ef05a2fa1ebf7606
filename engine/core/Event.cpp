#include "engine/core/Event.h"
#include <algorithm>

namespace engine {

namespace {
void removeOwnerless(Listeners::List& list) { std::erase_if(list, [](auto& l) { return !l->owner; }); }
}

Listeners::List Listeners::livingListeners() const {
    if (!mList) return {};
    removeOwnerless(*mList);
    return *mList;
}

// Adds a listener. Before the list needs more memory, removes listeners whose owner was destroyed. Otherwise, these would pile up in an
// event that is never called.
void Listeners::addListener(std::shared_ptr<Listener> listener) {
    if (!mList) mList = std::make_unique<List>();
    if (mList->size() == mList->capacity()) removeOwnerless(*mList);
    mList->push_back(std::move(listener));
}

void Listeners::removeAll(const Target* owner) {
    if (mList) std::erase_if(*mList, [&](auto& l) { return l->owner.get() == owner; });
}

// Removes a handler. If it was added several times, removes only the one that was added last.
void Listeners::removeOne(const Target* owner, std::string_view member) {
    if (!mList) return;
    auto found = std::find_if(mList->rbegin(), mList->rend(), [&](auto& l) { return l->owner.get() == owner && l->member == member; });
    if (found != mList->rend()) mList->erase(std::next(found).base());
}

std::vector<std::shared_ptr<Listeners::Bound>> Listeners::boundListeners() const {
    std::vector<std::shared_ptr<Bound>> all;
    for (auto& l : livingListeners()) if (auto b = std::dynamic_pointer_cast<Bound>(l)) all.push_back(std::move(b));
    return all;
}

std::string Listeners::describeOwner(const Listener& l) {
    return "handler of " + (l.owner ? className(typeid(*l.owner)) : "a destroyed object");
}

void Listeners::Bound::call(const std::type_info* valueType, const void* value) const {
    if (argument) value = argument.get();
    else if (!operation->type || !valueType || *operation->type().id != *valueType) value = nullptr;
    operation->function(self, value);
}

}
