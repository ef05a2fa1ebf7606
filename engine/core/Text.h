// A text that can also be nothing. Nothing reads as the empty text; ask isNone() only where a file or a rule tells them apart.
#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace engine {

class Text {
public:
    Text() = default;
    Text(const char* text) : mText(text), mIsSome(true) {}
    Text(std::string text) : mText(std::move(text)), mIsSome(true) {}
    Text(std::string_view text) : mText(text), mIsSome(true) {}

    operator const std::string&() const { return mText; }
    operator std::string_view() const { return mText; }
    const std::string& str() const { return mText; }
    bool isNone() const { return !mIsSome; }
    bool empty() const { return mText.empty(); }
    std::string& set() { mIsSome = true; return mText; }      // something from now on; the place to write it
    void reset() { mText.clear(); mIsSome = false; }

    friend bool operator==(const Text& a, const Text& b) { return a.mText == b.mText; }
    friend bool operator==(const Text& a, std::string_view b) { return a.mText == b; }
    friend bool operator==(const Text& a, const char* b) { return a.mText == b; }
    friend bool operator==(const Text& a, const std::string& b) { return a.mText == b; }
    friend std::string operator+(const Text& a, std::string_view b) { return a.mText + std::string(b); }
    friend std::string operator+(std::string a, const Text& b) { return std::move(a) + b.mText; }

private:
    std::string mText;
    bool mIsSome = false;
};

}

template<> struct std::hash<engine::Text> {
    std::size_t operator()(const engine::Text& t) const { return std::hash<std::string>{}(t.str()); }
};
