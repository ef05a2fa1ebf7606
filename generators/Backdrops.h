// Chooses the backdrop of comics (a template in VelmoTheater/Places) for a place of the city or of a room, and a time of day.
#pragma once
#include <map>
#include <string>

// `missing` is a thing that was removed from the act's street, such as Houses/Bakery. `partOfCity` decides how the place "Street" looks: it
// is the place of the story's act or, outside stories, the kind of spot where the event stands.
inline std::string backdropFor(
    const std::string& place, const std::string& time, const std::string& missing = "", const std::string& partOfCity = "") {
    static const std::map<std::string, std::string> all{{"Park", "Park"}, {"Sportsground", "Playground"}, {"Playground", "Playground"},
        {"Pond", "Pond"}, {"Dockside", "Harbour"}, {"Harbour", "Harbour"}, {"Warehouse", "Warehouse"}, {"Market", "Market"},
        {"FoodCourt", "Market"}, {"Rooftops", "Roofs"}, {"Alley", "Alley"}, {"Crossroads", "Crossroads"}, {"School", "School"},
        {"OutsideBuilding", "Forecourt"}, {"TowerStreet", "TowerStreet"}, {"HarbourStreet", "HarbourStreet"}};
    static const std::map<std::string, std::string> streets{{"Harbour", "HarbourStreet"}, {"Market", "Market"}};
    auto street = streets.find(partOfCity);
    auto found = all.find(place);
    auto backdrop = found != all.end() ? found->second : place == "Street" && street != streets.end() ? street->second : "Street";
    if (time != "Day") backdrop += time;
    // These backdrops show a place without what is missing in the street.
    static const std::map<std::string, std::string> gaps{
        {"Street Houses/Bakery", "StreetWithoutBakery"}, {"Forecourt Houses/Bakery", "ForecourtWithoutBakery"},
        {"Crossroads Zebra", "CrossroadsWithoutZebra"}, {"Market Shadows", "MarketWithoutShadows"},
        {"Harbour Shadows", "HarbourWithoutShadows"}, {"Playground Swings", "PlaygroundWithoutSwings"}};
    auto gap = gaps.find(backdrop + " " + missing);
    return gap == gaps.end() ? backdrop : gap->second;
}
