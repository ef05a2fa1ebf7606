// The name of a mode, view, screen, popup, widget or sound. Whoever adds one names it by an enumeration of their own, beside it:
//
//   ENUM(GardenScreens, Beds, Shed)
//   view->ShowScreen(GardenScreens::Shed);
//
// Only the value's name counts, so a popup that answers TraversalViewPopups::NarrativePopUp is found by
// GlobalPopUps::NarrativePopUp. Scene files write the bare name. As cheap to keep and compare as a number.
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
    const std::string* mName;                              // the one copy of each name
    DESCRIBED(EnumName);
};
std::ostream& operator<<(std::ostream&, const EnumName&);
template<> struct std::hash<EnumName> {
    std::size_t operator()(const EnumName& n) const { return std::hash<std::string>{}(n.str()); }
};
