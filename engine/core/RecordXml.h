// Converts records to the XML of save files and tables, and back.
#pragma once
#include "engine/core/Type.h"

namespace pugi { class xml_node; }

namespace engine {

std::string toXml(const Type&, const void*, std::string_view indent = "  ");      // without an XML declaration

// Decides what happens if a text has mistakes.
// ByGame: the game has written the text, perhaps in another version. Unknown members and map keys are skipped. An unknown value of an
// enumeration is logged, and replaced by the enumeration's first value.
// ByHand: a person has written the text. An unknown element or value, or a key that occurs twice, throws an error with the line number.
enum class Written { ByGame, ByHand };
void fromXml(const Type&, void*, std::string& text, Written = Written::ByGame); // overwrites `text` while reading; throws if it isn't valid
template<class T> std::string toXml(const T& record) { return toXml(type_of<T>(), &record); }
template<class T> T fromXml(std::string text, Written by = Written::ByGame) {
    T record;
    fromXml(type_of<T>(), &record, text, by);
    return record;
}

// Protects recursive functions that read documents: each call creates a DepthGuard, whose constructor throws if the document is nested too
// deeply. Otherwise the stack could overflow.
struct DepthGuard {
    DepthGuard();
    ~DepthGuard();
};

void readValue(const Type&, void*, pugi::xml_node);
// Reads a boolean, a number, a text, an enumeration, or a record that only has a short form, such as a Guid. Throws if that fails.
void readScalar(const Type&, void*, const char* text);

}
