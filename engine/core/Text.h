// A string that can also be null. A null text reads as an empty one. Use isNone() only where null and empty mean different things.
#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace engine {

class Text {
public:
    Text() = default;
    Text(const char* text) : mText(text), mIsNonNull(true) {}
    Text(std::string text) : mText(std::move(text)), mIsNonNull(true) {}
    Text(std::string_view text) : mText(text), mIsNonNull(true) {}

    operator const std::string&() const { return mText; }
    operator std::string_view() const { return mText; }
    const std::string& str() const { return mText; }
    bool isNone() const { return !mIsNonNull; }
    bool empty() const { return mText.empty(); }
    std::string& edit() { mIsNonNull = true; return mText; }  // makes it non-null, and returns the string to write to
    void reset() { mText.clear(); mIsNonNull = false; }

    friend bool operator==(const Text& a, const Text& b) { return a.mText == b.mText; }
    friend bool operator==(const Text& a, std::string_view b) { return a.mText == b; }
    friend bool operator==(const Text& a, const char* b) { return a.mText == b; }
    friend bool operator==(const Text& a, const std::string& b) { return a.mText == b; }
    friend std::string operator+(const Text& a, std::string_view b) { return a.mText + std::string(b); }
    friend std::string operator+(std::string a, const Text& b) { return std::move(a) + b.mText; }

private:
    std::string mText;
    bool mIsNonNull = false;
};

}

template<> struct std::hash<engine::Text> {
    std::size_t operator()(const engine::Text& t) const { return std::hash<std::string>{}(t.str()); }
};
