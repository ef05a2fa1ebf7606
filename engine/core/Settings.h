// Reads the settings of components from the elements and attributes of scene files, and copies them between components.
#pragma once
#include "engine/core/Object.h"
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace pugi { class xml_node; }

namespace engine {

// Reads the settings of components and records. A file refers to objects by their names. The search for a name begins with the component's
// own object and its descendants. Then each ancestor follows, the nearest first, also with its descendants, and finally the other objects
// of the file. The first match is used.
struct SettingsReader {
    Object* object = nullptr;                    // the component's object; null for records, which don't refer to objects
    std::vector<Object*> roots{};                // root objects of the file
    // Called with the error message for each setting that can't be read; all others are still read. If this function is empty, read()
    // throws the error instead.
    std::function<void(const std::string&)> onMistake{};
    mutable std::ptrdiff_t offset = 0;           // where the element that was read last begins in the text, for error messages

    void read(Component&, pugi::xml_node) const; // reads the element's attributes and child elements
    void value(const Type&, void*, pugi::xml_node) const;
    void listeners(Listeners&, std::string_view text) const;

private:
    void member(const Type&, void* owner, const std::string& name, pugi::xml_node element, const char* text) const;
    void value(const Type&, void*, std::string_view text) const;
    void reference(const Type&, void*, std::string_view name) const;
    void listener(Listeners&, std::string_view call) const;
    Object* nearest(const std::function<bool(Object&)>& fits) const;
    Object* nearest(std::string_view path) const;
};

// Reads a record in the short form of scene files, in which attributes are members (for the long form of tables, see RecordXml.h). Throws
// errors with file name and line.
void readShortForm(const Type&, void* record, const std::string& text, const std::string& fileName);
// Reads a text with one record in the short form, or with several inside an element of any name. `next` returns the address where each
// record is to be stored, and `whenRead` is called after each record without mistakes.
void readAllInShortForm(const Type&, const std::string& text, const std::string& fileName, const std::function<void*()>& next,
    const std::function<void()>& whenRead);
[[noreturn]] void throwAtLine(const std::string& fileName, std::string_view text, std::ptrdiff_t offset, const std::string& what);

// Returns the names of a component's settings that are REQUIRED but empty.
std::vector<std::string> missingSettings(const Component&);

// Finds a member of a class or its base classes by its name in files. If the member belongs to a base class, casts `object` to that class.
const Row* findMember(const Type&, void*& object, std::string_view name);

using Copies = std::unordered_map<const Target*, Target*>;
void copySettings(const Type&, const void* from, void* to);
// Makes references and listeners that point to originals point to their copies, except references in maps.
void pointIntoCopies(const Type&, void*, const Copies&);
bool holdsReferences(const Type&);

}
