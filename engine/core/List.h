// Lists that records have as members. Unlike other lists, they can be null.
#pragma once
#include <cstddef>
#include <initializer_list>
#include <vector>

namespace engine {

struct Empty {};
inline constexpr Empty EMPTY;      // a new List or Map is null; `= EMPTY` makes it an empty one

// A list that can also be null. A null list reads as an empty one. Use isNone() only where null and empty mean different things.
template<class T> struct List : std::vector<T> {
    List() = default;
    List(Empty) : wasMadeNonNull(true) {}
    List(std::initializer_list<T> items) : std::vector<T>(items), wasMadeNonNull(true) {}
    explicit List(std::size_t count) : std::vector<T>(count), wasMadeNonNull(true) {}
    bool isNone() const { return !wasMadeNonNull && this->empty(); }
    void makeNonNull() { wasMadeNonNull = true; }
    void reset() { this->clear(); wasMadeNonNull = false; }
    bool wasMadeNonNull = false;
};

// Reading an Array from a file replaces its old items. Reading a List from a file adds the file's items to the old ones.
template<class T> struct Array : List<T> { using List<T>::List; };

}
