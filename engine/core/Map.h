// A hash map that keeps its entries in the order in which they were added. After erase(), the next new entry takes the position of the
// erased one.
#pragma once
#include "engine/core/List.h"
#include <functional>
#include <utility>

namespace engine {

// The hash table of a Map: finds the slots of entries by their hash. This class isn't a template, so that it is compiled only once.
class HashSlots {
public:
    int first(std::size_t hash) const { return mHeads.empty() ? -1 : mHeads[hash & (mHeads.size() - 1)]; }
    int nextSlot(int slot) const { return mLinks[slot].next; }
    bool isUsed(std::size_t slot) const { return mLinks[slot].isUsed; }
    std::size_t slotCount() const { return mLinks.size(); }
    std::size_t size() const { return mSize; }
    int takeSlot(std::size_t hash);  // returns the slot for a new entry: one that was freed, or else a new one at the end
    void freeSlot(int slot);
    void clear() { *this = {}; }

private:
    struct Link { std::size_t hash; int next; bool isUsed; };
    void link(int slot);

    std::vector<int> mHeads;
    std::vector<Link> mLinks;
    int mFirstFree = -1;
    std::size_t mSize = 0;
};

// A map can be null, just as a List can.
template<class K, class V> class Map {
public:
    using Entry = std::pair<K, V>;       // the key must not be changed
    using mapped_type = V;

    template<class M, class E> struct Iterator {
        M* map;
        std::size_t slot;
        E& operator*() const { return map->mEntries[slot]; }
        E* operator->() const { return &map->mEntries[slot]; }
        Iterator& operator++() { ++slot; return skip(); }
        Iterator& skip() { while (slot < map->mSlots.slotCount() && !map->mSlots.isUsed(slot)) ++slot; return *this; }
        bool operator==(const Iterator& other) const { return slot == other.slot; }
    };

    Map() = default;
    Map(const Map&) = default;
    Map& operator=(const Map&) = default;
    Map(Map&& other) noexcept { *this = std::move(other); }
    Map& operator=(Map&& other) noexcept {                     // `other` is empty afterwards, and can be used again
        mEntries = std::exchange(other.mEntries, {});
        mSlots = std::exchange(other.mSlots, {});
        mIsNullWhileEmpty = other.mIsNullWhileEmpty;
        return *this;
    }
    Map(Null) : mIsNullWhileEmpty(true) {}
    Map(std::initializer_list<Entry> entries) { for (auto& e : entries) (*this)[e.first] = e.second; }

    V* find(const K& key) { int p = slotOf(key); return p < 0 ? nullptr : &mEntries[p].second; }
    const V* find(const K& key) const { return const_cast<Map*>(this)->find(key); }
    bool contains(const K& key) const { return slotOf(key) >= 0; }
    V& operator[](const K& key) {
        if (auto* value = find(key)) return *value;
        std::size_t p = mSlots.takeSlot(std::hash<K>{}(key));
        if (p == mEntries.size()) mEntries.emplace_back(key, V{}); else mEntries[p] = {key, V{}};
        return mEntries[p].second;
    }
    bool erase(const K& key) {
        int p = slotOf(key);
        if (p < 0) return false;
        mSlots.freeSlot(p);
        mEntries[p] = {};
        return true;
    }
    std::size_t size() const { return mSlots.size(); }
    bool empty() const { return !size(); }
    void clear() { mEntries.clear(); mSlots.clear(); }

    bool isNone() const { return mIsNullWhileEmpty && empty(); }
    void makeNonNull() { mIsNullWhileEmpty = false; }

    auto begin() { return Iterator<Map, Entry>{this, 0}.skip(); }
    auto end() { return Iterator<Map, Entry>{this, mSlots.slotCount()}; }
    auto begin() const { return Iterator<const Map, const Entry>{this, 0}.skip(); }
    auto end() const { return Iterator<const Map, const Entry>{this, mSlots.slotCount()}; }

private:
    int slotOf(const K& key) const {
        int p = mSlots.first(std::hash<K>{}(key));
        while (p >= 0 && !(mEntries[p].first == key)) p = mSlots.nextSlot(p);
        return p;
    }
    std::vector<Entry> mEntries;
    HashSlots mSlots;
    bool mIsNullWhileEmpty = false;
};

}
