// Lists for records.
#pragma once
#include <cstddef>
#include <initializer_list>
#include <vector>

namespace engine {

struct Empty {};
inline constexpr Empty EMPTY;      // a new list or map is nothing; `= EMPTY` makes it an empty one

// A list that can also be nothing. Nothing reads as an empty list; ask isNone() only where a file or a rule tells them apart.
template<class T> struct List : std::vector<T> {
    List() = default;
    List(Empty) : some(true) {}
    List(std::initializer_list<T> items) : std::vector<T>(items), some(true) {}
    explicit List(std::size_t count) : std::vector<T>(count), some(true) {}
    bool isNone() const { return !some && this->empty(); }
    void make() { some = true; }
    void reset() { this->clear(); some = false; }
    bool some = false;
};

// A list whose items are replaced, not added to, when it is read from a file.
template<class T> struct Array : List<T> { using List<T>::List; };

}
