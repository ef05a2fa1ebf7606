#include "engine/core/Event.h"
#include "engine/core/Component.h"
#include <algorithm>

namespace engine {

bool Listeners::hasListeners() const {
    return std::any_of(mListeners.begin(), mListeners.end(), [](auto& l) { return bool(l->owner); });
}

void Listeners::removeAll(const Target* owner) {
    std::erase_if(mListeners, [&](auto& l) { return l->owner.get() == owner; });
}

// The one added last.
void Listeners::removeOne(const Target* owner, std::string_view member) {
    auto found = std::find_if(mListeners.rbegin(), mListeners.rend(), [&](auto& l) { return l->owner.get() == owner && l->member == member; });
    if (found != mListeners.rend()) mListeners.erase(std::next(found).base());
}

std::vector<std::shared_ptr<Listeners::Bound>> Listeners::bound() const {
    std::vector<std::shared_ptr<Bound>> all;
    for (auto& l : mListeners) if (auto b = std::dynamic_pointer_cast<Bound>(l)) all.push_back(std::move(b));
    return all;
}

std::string Listeners::describeOwner(const Listener& l) {
    return "handler of " + (l.owner ? className(typeid(*l.owner)) : "something that is gone");
}

void Listeners::Bound::call(const std::type_info* valueType, const void* value) const {
    if (argument) value = argument.get();
    else if (!operation->type || !valueType || *operation->type().id != *valueType) value = nullptr;
    operation->use(self, value);
}

}
