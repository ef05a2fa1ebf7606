// Names a screen or a popup by a value of an enumeration. Every view has its own enumerations; only the value's name counts,
// so a popup that answers TraversalViewPopups::NarrativePopUp is found by GlobalPopUps::NarrativePopUp.
#pragma once
#include "game/Game.h"
#include <string>

class EnumName {
public:
    EnumName() = default;
    template<class E> requires std::is_enum_v<E> EnumName(E value) : mName(nameOf(value)) {}
    explicit EnumName(std::string_view name) : mName(name) {}

    const std::string& str() const { return mName; }
    bool operator==(const EnumName&) const = default;

private:
    std::string mName;
    DESCRIBED(EnumName);
};
template<> struct std::hash<EnumName> {
    std::size_t operator()(const EnumName& n) const { return std::hash<std::string>{}(n.str()); }
};
