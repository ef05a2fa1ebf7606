// Which of the comics' places (VelmoTheater/Places) stands for a place of the city or of a room, and when.
#pragma once
#include <map>
#include <string>

inline std::string backdropFor(const std::string& place, const std::string& time) {
    static const std::map<std::string, std::string> green{{"Park", "Park"}, {"Sportsground", "Park"}, {"Playground", "Park"}, {"Pond", "Pond"}, {"Dockside", "Pond"}, {"Harbour", "Pond"}};
    auto found = green.find(place);
    return (found == green.end() ? "Street" : found->second) + (time == "Day" ? "" : time);
}
