// Edits hand-written XML files as text. The functions find a tag or a setting (an XML attribute), and change nothing else. So the rest of
// the file stays exactly as it was.
//
//   auto person = findTag(text, "person", 0);
//   auto tag = text.substr(person->begin, person->end - person->begin);
//   setSetting(tag, "name", "Pim & Co", "id");                // <person id="pim" name="Pim &amp; Co"
#pragma once
#include <optional>
#include <string>
#include <vector>

// `begin` is the offset of the "<", and `end` is the offset behind the ">". The name of an end tag begins with a slash: "/panel".
struct XmlTag { std::string name; std::size_t begin, end; };

std::size_t endOfTag(const std::string& text, std::size_t at); // returns the offset behind the tag's ">"; throws if the tag has no end
std::optional<XmlTag> nextTag(const std::string& text, std::size_t from); // returns the first tag from this offset on; skips comments
std::optional<XmlTag> findTag(const std::string& text, const std::string& name, std::size_t from, std::size_t to = std::string::npos);
std::size_t endOfElement(const std::string& text, const XmlTag& startTag);        // returns the offset behind the element's end tag
// Returns the elements directly inside the element that begins with `startTag`. Their `begin` and `end` include the whole element.
std::vector<XmlTag> childrenOf(const std::string& text, const XmlTag& startTag);

// `tag` is the text of a single tag. A new setting is inserted behind the setting `after`. An empty value removes the setting.
std::string settingIn(const std::string& tag, const std::string& name);
void setSetting(std::string& tag, const std::string& name, const std::string& value, const std::string& after = {});
std::string escaped(std::string value);        // returns the value as it is written in XML: "&amp;" for "&"
