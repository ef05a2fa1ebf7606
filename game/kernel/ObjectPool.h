// Keeps items that aren't needed at the moment, and hands them out again, so that fewer new ones have to be created. It hands out one item
// after the other. If all of them are in use, it creates a new one.
#pragma once
#include "engine/core/Log.h"
#include "engine/core/Lookup.h"
#include <algorithm>
#include <functional>
#include <sstream>
#include <vector>

template<class T> struct ObjectPoolContainer {
    T Item;
    bool Used = false;
    void Consume() { Used = true; }
    void Release() { Used = false; }
};

template<class T> class ObjectPool {
public:
    ObjectPool(std::function<T()> factoryFunc, int initialSize) : mFactoryFunc(std::move(factoryFunc)) { Warm(initialSize); }

    void Warm(int capacity) { while (capacity-- > 0) mList.push_back({mFactoryFunc()}); }

    T GetItem() {
        ObjectPoolContainer<T>* free = nullptr;
        for (std::size_t tries = mList.size(); tries > 0 && !free; --tries) {
            mLastIndex = (mLastIndex + 1) % mList.size();
            if (!mList[mLastIndex].Used) free = &mList[mLastIndex];
        }
        if (!free) free = &mList.emplace_back(ObjectPoolContainer<T>{mFactoryFunc()});
        free->Consume();
        return free->Item;
    }
    bool IsInUse(const T& item) const { return const_cast<ObjectPool*>(this)->Find(item) != nullptr; }
    void ReleaseItem(const T& item) {
        if (auto* container = Find(item)) return container->Release();
        std::ostringstream warning;
        warning << "This object pool does not contain the item provided: ";
        if constexpr (requires { warning << item; }) warning << item;
        engine::logWarning(warning.str());
    }
    int Count() const { return int(mList.size()); }
    int CountUsedItems() const { return int(std::count_if(mList.begin(), mList.end(), [](auto& c) { return c.Used; })); }

private:
    ObjectPoolContainer<T>* Find(const T& item) {
        return engine::firstIn(mList, [&](auto& c) { return c.Used && c.Item == item; });
    }
    std::vector<ObjectPoolContainer<T>> mList;
    std::function<T()> mFactoryFunc;
    std::size_t mLastIndex = 0;
};
