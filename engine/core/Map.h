// A map that walks its entries in the order in which they came; a new one takes the place freed last.
#pragma once
#include "engine/core/List.h"
#include <functional>
#include <utility>

namespace engine {

// Where the entries are, by hash. Not a template: compiled once.
class Places {
public:
    int first(std::size_t hash) const { return mHeads.empty() ? -1 : mHeads[hash & (mHeads.size() - 1)]; }
    int after(int place) const { return mLinks[place].next; }
    bool used(std::size_t place) const { return mLinks[place].used; }
    std::size_t all() const { return mLinks.size(); }
    std::size_t size() const { return mSize; }
    int take(std::size_t hash);      // a place for a new entry; all() - 1 when it is a new place
    void free(int place);
    void clear() { *this = {}; }

private:
    struct Link { std::size_t hash; int next; bool used; };
    void link(int place);

    std::vector<int> mHeads;
    std::vector<Link> mLinks;
    int mFreed = -1;
    std::size_t mSize = 0;
};

// Like List, it can be nothing.
template<class K, class V> class Map {
public:
    using Entry = std::pair<K, V>;       // don't change a key through it

    template<class M, class E> struct Walk {
        M* map;
        std::size_t place;
        E& operator*() const { return map->mEntries[place]; }
        E* operator->() const { return &map->mEntries[place]; }
        Walk& operator++() { ++place; return skip(); }
        Walk& skip() { while (place < map->mPlaces.all() && !map->mPlaces.used(place)) ++place; return *this; }
        bool operator==(const Walk& other) const { return place == other.place; }
    };

    Map() = default;
    Map(const Map&) = default;
    Map& operator=(const Map&) = default;
    Map(Map&& other) noexcept { *this = std::move(other); }
    Map& operator=(Map&& other) noexcept {                     // which is none then, and can be used again
        mEntries = std::exchange(other.mEntries, {});
        mPlaces = std::exchange(other.mPlaces, {});
        mIsSome = std::exchange(other.mIsSome, false);
        return *this;
    }
    Map(Empty) : mIsSome(true) {}
    Map(std::initializer_list<Entry> entries) : mIsSome(true) { for (auto& e : entries) (*this)[e.first] = e.second; }

    V* find(const K& key) { int p = placeOf(key); return p < 0 ? nullptr : &mEntries[p].second; }
    const V* find(const K& key) const { return const_cast<Map*>(this)->find(key); }
    bool contains(const K& key) const { return placeOf(key) >= 0; }
    V& operator[](const K& key) {
        if (auto* value = find(key)) return *value;
        std::size_t p = mPlaces.take(std::hash<K>{}(key));
        if (p == mEntries.size()) mEntries.emplace_back(key, V{}); else mEntries[p] = {key, V{}};
        return mEntries[p].second;
    }
    bool erase(const K& key) {
        int p = placeOf(key);
        if (p < 0) return false;
        mPlaces.free(p);
        mEntries[p] = {};
        return true;
    }
    std::size_t size() const { return mPlaces.size(); }
    bool empty() const { return !size(); }
    void clear() { mEntries.clear(); mPlaces.clear(); }

    bool isNone() const { return !mIsSome && empty(); }
    void make() { mIsSome = true; }
    void reset() { clear(); mIsSome = false; }

    auto begin() { return Walk<Map, Entry>{this, 0}.skip(); }
    auto end() { return Walk<Map, Entry>{this, mPlaces.all()}; }
    auto begin() const { return Walk<const Map, const Entry>{this, 0}.skip(); }
    auto end() const { return Walk<const Map, const Entry>{this, mPlaces.all()}; }

private:
    int placeOf(const K& key) const {
        int p = mPlaces.first(std::hash<K>{}(key));
        while (p >= 0 && !(mEntries[p].first == key)) p = mPlaces.after(p);
        return p;
    }
    std::vector<Entry> mEntries;
    Places mPlaces;
    bool mIsSome = false;
};

}
