// Records to and from the XML of save files and tables.
#pragma once
#include "engine/core/Type.h"

namespace pugi { class xml_node; }

namespace engine {

std::string toXml(const Type&, const void*, std::string_view indent = "  ");      // without a declaration
void fromXml(const Type&, void*, std::string& text);      // uses the text up; throws on a bad document; skips unknown members
template<class T> std::string toXml(const T& record) { return toXml(type_of<T>(), &record); }
template<class T> T fromXml(std::string text) { T record; fromXml(type_of<T>(), &record, text); return record; }

void readValue(const Type&, void*, pugi::xml_node);
void readScalar(const Type&, void*, const char* text);    // a truth value, number, text or enumeration; throws on anything else

}
