// Settings of components: from the elements and attributes of a scene file, and from one component to its copy.
#pragma once
#include "engine/core/Object.h"
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace pugi { class xml_node; }

namespace engine {

// Names are looked for from the component's own object on: there and below it, then around it, ever wider. The nearest holds.
struct SettingsReader {
    Object* object = nullptr;                    // none: for records that name no objects
    std::vector<Object*> roots{};                // of the file
    // Hears of a setting that can't be read, and the others are read; none: throws
    std::function<void(const std::string&)> onMistake{};
    mutable std::ptrdiff_t at = 0;               // in the text: the element that was read last, for messages

    void read(Component&, pugi::xml_node) const; // attributes and child elements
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

// A record that is written by hand, in the short form of scene files: attributes are members. Throws with file and line.
void readByHand(const Type&, void* record, const std::string& text, const std::string& fileName);
// One such record, or an element of any name with many of them; `next` answers where each is to be read into.
void readAllByHand(const Type&, const std::string& text, const std::string& fileName, const std::function<void*()>& next);
[[noreturn]] void throwAtLine(const std::string& fileName, std::string_view text, std::ptrdiff_t offset, const std::string& what);

// The settings that a component can't do without, and that are empty.
std::vector<std::string> missingSettings(const Component&);

// A member of a class or its bases by its name in files; `object` becomes the part that has it.
const Row* findMember(const Type&, void*& object, std::string_view name);

using Copies = std::unordered_map<const Target*, Target*>;
void copySettings(const Type&, const void* from, void* to);
void pointIntoCopies(const Type&, void*, const Copies&);     // references and listeners
bool holdsReferences(const Type&);

}
