// Records to and from the XML of save files and tables.
#pragma once
#include "engine/core/Type.h"
#include <unordered_map>

namespace pugi { class xml_node; }

namespace engine {

std::string toXml(const Type&, const void*, std::string_view indent = "  ");      // without a declaration

// The same for a record that is written again and again: what its lists hold by pointer is spelled out only when it has changed.
class RewrittenXml {
public:
    const std::string& write(std::string_view start, const Type&, const void*, std::string_view indent);  // start: stands before it
    std::size_t same() const { return mSame; }                 // so many bytes it begins with as the one before

    struct Part { std::size_t from, length; };
    using Parts = std::unordered_map<std::uint64_t, Part>;     // by a number for all that they hold
    struct Text { std::string text; Parts parts; };
private:
    Text mNow, mLast;
    std::size_t mSame = 0;
};

// What another version of the game saved is read as far as this one knows it: unknown members and keys are skipped, and an unknown
// value of an enumeration is its first one, with a line in the log. What is written by hand is checked: there an unknown or repeated
// one is a mistake, and a mistake is told with its line.
enum class Written { ByGame, ByHand };
void fromXml(const Type&, void*, std::string& text, Written = Written::ByGame);      // uses the text up; throws on a bad document
template<class T> std::string toXml(const T& record) { return toXml(type_of<T>(), &record); }
template<class T> T fromXml(std::string text, Written by = Written::ByGame) {
    T record;
    fromXml(type_of<T>(), &record, text, by);
    return record;
}

// Stands where a reader of documents calls itself. One that goes deeper than any sensible file throws, before the stack ends.
struct Depth {
    Depth();
    ~Depth();
};

void readValue(const Type&, void*, pugi::xml_node);
void readScalar(const Type&, void*, const char* text);    // a truth value, number, text or enumeration; throws on anything else

}
