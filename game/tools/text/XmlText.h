// Changes XML files that people write. Everything that isn't changed stays exactly as it is in the file, also comments, blank lines, and
// line breaks between settings (XML attributes).
//
//   auto cast = readXml(text);
//   setSetting(cast.child("Cast").child("people").child("person"), "name", "Pim & Co");
//   text = toText(cast);                                      // <person name="Pim &amp; Co"/>
//
// Values in such a document are written as in the file: "Pim &amp; Co". So read them with settingIn.
#pragma once
#include <pugixml.hpp>
#include <string>

pugi::xml_document readXml(const std::string& text);           // throws if the text isn't valid XML
std::string toText(pugi::xml_node node);

std::string settingIn(pugi::xml_node element, const std::string& name);
// A new setting comes behind the setting `after`, or else behind all others. An empty value removes the setting.
void setSetting(pugi::xml_node element, const std::string& name, const std::string& value, const std::string& after = {});
// Adds the id to a setting that lists several, such as events="G_001, G_002", or removes it if it is there.
void toggleInList(pugi::xml_node element, const std::string& setting, const std::string& id);

// Adds a copy of `what` behind the element `previous`, with the same blank lines and indent. If `previous` is null, adds it as the first
// element of its parent.
pugi::xml_node addElement(pugi::xml_node parent, pugi::xml_node what, pugi::xml_node previous);
pugi::xml_node addElement(pugi::xml_node parent, const std::string& kind, pugi::xml_node previous);
void removeElement(pugi::xml_node element);                    // also removes the blank lines and the indent before it
// Return null if there is no such element in the same parent.
pugi::xml_node previousElement(pugi::xml_node element);
pugi::xml_node lastElement(pugi::xml_node parent);
