// A stack with a limited size: when it is full, a new entry replaces the oldest one. The game uses it to remember the previous modes and
// screens.
#pragma once
#include <algorithm>
#include <deque>
#include <stdexcept>

template<class T> class MaxStack {
public:
    explicit MaxStack(unsigned maxSize) : mLimit(maxSize) {}

    void Push(T value) {
        if (mList.size() >= mLimit && !mList.empty()) mList.pop_back();
        mList.push_front(std::move(value));
    }
    T Pop() {
        T top = Peek();
        mList.pop_front();
        return top;
    }
    const T& Peek() const {
        if (mList.empty()) throw std::logic_error("The Stack is empty");
        return mList.front();
    }
    const T& GetElementAt(std::size_t index) const {       // index 0 is the newest entry
        if (index >= mList.size()) throw std::logic_error("Index out of range !");
        return mList[index];
    }
    void Clear() { mList.clear(); }
    std::size_t Count() const { return mList.size(); }
    bool Contains(const T& value) const { return std::find(begin(), end(), value) != end(); }
    bool IsTop(const T& value) const { return !mList.empty() && mList.front() == value; }

    auto begin() const { return mList.begin(); }           // from the newest to the oldest
    auto end() const { return mList.end(); }

private:
    unsigned mLimit;
    std::deque<T> mList;
};
