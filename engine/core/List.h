// Lists that records have as members. Unlike other lists, they can be null.
#pragma once
#include <cstddef>
#include <initializer_list>
#include <vector>

namespace engine {

struct Null {};
inline constexpr Null NONE;        // a new List or Map is empty; `= NONE` makes it a null one, which files leave out

// A list that can also be null. A null list reads as an empty one. Use isNone() only where null and empty mean different things.
template<class T> struct List : std::vector<T> {
    List() = default;
    List(Null) : isNullWhileEmpty(true) {}
    List(std::initializer_list<T> items) : std::vector<T>(items) {}
    explicit List(std::size_t count) : std::vector<T>(count) {}
    bool isNone() const { return isNullWhileEmpty && this->empty(); }
    void makeNonNull() { isNullWhileEmpty = false; }
    bool isNullWhileEmpty = false;
};

// Reading an Array from a file replaces its old items. Reading a List from a file adds the file's items to the old ones.
template<class T> struct Array : List<T> { using List<T>::List; };

}
