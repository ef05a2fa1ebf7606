// Files that people write, as texts: a tag or a setting is found by its place, and changed there, so everything else keeps every letter.
//
//   auto person = findTag(text, "person", 0);
//   auto tag = text.substr(person->begin, person->end - person->begin);
//   setSetting(tag, "name", "Pim & Co");                      // <person id="pim" name="Pim &amp; Co"
#pragma once
#include <optional>
#include <string>
#include <vector>

struct XmlTag { std::string name; std::size_t begin, end; };      // "/panel" ends one

std::size_t endOfTag(const std::string& text, std::size_t at); // behind its ">"; throws when there is none
std::optional<XmlTag> nextTag(const std::string& text, std::size_t from);         // comments are passed over
std::optional<XmlTag> findTag(const std::string& text, const std::string& name, std::size_t from, std::size_t to = std::string::npos);
std::size_t endOfElement(const std::string& text, const XmlTag& opened);          // with all that is in it
// The elements right in it, each from its begin to its end
std::vector<XmlTag> childrenOf(const std::string& text, const XmlTag& opened);

// In a single tag. A new setting stands behind the one called `after`; one without a value goes.
std::string settingIn(const std::string& tag, const std::string& name);
void setSetting(std::string& tag, const std::string& name, const std::string& value, const std::string& after = {});
std::string escaped(std::string value);        // as it stands between quotes
