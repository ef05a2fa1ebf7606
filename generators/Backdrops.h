// Which of the comics' places (VelmoTheater/Places) stands for a place of the city or of a room, and when.
#pragma once
#include <map>
#include <string>

inline std::string backdropFor(const std::string& place, const std::string& time, const std::string& gone = "") {
    static const std::map<std::string, std::string> all{{"Park", "Park"}, {"Sportsground", "Park"}, {"Playground", "Park"},
        {"Pond", "Pond"}, {"Dockside", "Harbour"}, {"Harbour", "Harbour"}, {"Warehouse", "Warehouse"}, {"Market", "Market"},
        {"FoodCourt", "Market"}, {"Rooftops", "Roofs"}};
    auto found = all.find(place);
    auto backdrop = (found == all.end() ? "Street" : found->second) + (time == "Day" ? "" : time);
    // What has gone from a street isn't in its comics either.
    static const std::map<std::string, std::string> gaps{{"Street Houses/Bakery", "StreetWithoutBakery"}};
    auto gap = gaps.find(backdrop + " " + gone);
    return gap == gaps.end() ? backdrop : gap->second;
}
