// The name of a mode, view, screen, popup, widget or sound. It can be made from a value of any enumeration. So to add a screen, for
// example, declare an enumeration in the header of its class:
//
//   ENUM(GardenScreens, Beds, Shed)
//   view->ShowScreen(GardenScreens::Shed);
//
// Only the name of the value counts, not the enumeration: GlobalPopUps::NarrativePopUp equals TraversalViewPopups::NarrativePopUp. Scene
// files contain only the name of the value. An EnumName can be stored and compared as quickly as a number.
#pragma once
#include "game/Game.h"
#include <iosfwd>
#include <string>

class EnumName {
public:
    EnumName() : EnumName(std::string_view()) {}
    template<class E> requires std::is_enum_v<E> EnumName(E value) : EnumName(nameOf(value)) {}
    explicit EnumName(std::string_view name);

    const std::string& str() const { return *mName; }
    explicit operator bool() const { return !mName->empty(); }
    bool operator==(const EnumName&) const = default;

private:
    const std::string* mName;                              // shared by all EnumNames with the same text
    DESCRIBED(EnumName);
};
std::ostream& operator<<(std::ostream&, const EnumName&);
template<> struct std::hash<EnumName> {
    std::size_t operator()(const EnumName& n) const { return std::hash<std::string>{}(n.str()); }
};
