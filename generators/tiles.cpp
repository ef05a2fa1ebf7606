// Writes the tiles of generated cities when the game is built: tiles RESOURCES TO
//
// MapThemes/Tiles.xml has the colours of each kind of city. Most tiles are squares of lawn with paths to the doors in their sides. Their
// names say how the doors lie, with the first one in the north, and which of them are wide or raised. game/world/mapgen/PlaySetMap.cpp uses
// the same names.
#include "generators/Writing.h"
#include <cmath>
#include <numbers>

namespace fs = std::filesystem;
using pugi::xml_node;

namespace {

constexpr double tile = 25, way = 5, wide = 15, top = 0.05, rise = 1.5;

// `doors` has a letter for each side, clockwise from the north: s is a small door, W a wide one, E a raised one, and a dot none.
struct Tile { std::string name, doors; };

std::vector<Tile> streets() {
    std::vector<Tile> all = {{"END", "s..."}, {"END_WIDE", "W..."}, {"STRAIGHT", "s.s."}, {"STRAIGHT_WIDE", "W.W."}, {"LCORNER", "ss.."},
        {"LCORNER_WIDE", "WW.."}, {"TJUNCTION", "sss."}, {"TJUNCTION_WIDE", "WWW."}, {"XJUNCTION", "ssss"}, {"XJUNCTION_WIDE", "WWWW"},
        {"VOID", "...."}};
    // Tiles of which some doors are special. X is a special door: wide in one tile, and raised in another.
    const std::vector<Tile> some = {{"STRAIGHT?_E", "X.s."}, {"LCORNER?_E_1", "Xs.."}, {"LCORNER?_E_2", "sX.."}, {"TJUNCTION?_L_1", "sXX."},
        {"TJUNCTION?_L_2", "XXs."}, {"TJUNCTION?_S", "XsX."}, {"TJUNCTION?_E", "sXs."}, {"TJUNCTION?_E_1", "Xss."},
        {"TJUNCTION?_E_2", "ssX."}, {"XJUNCTION?_T", "XXXs"}, {"XJUNCTION?_S", "XsXs"}, {"XJUNCTION?_L", "XXss"}, {"XJUNCTION?_E", "Xsss"}};
    for (auto [letter, word] : {std::pair{'W', "_WIDE"}, {'E', "_ELEVATED"}}) {
        for (auto special : some) {
            special.name.replace(special.name.find('?'), 1, word);
            for (auto& door : special.doors) if (door == 'X') door = letter;
            all.push_back(special);
        }
    }
    return all;
}

// Obstacles that can lie on a path; each is as wide as a street
constexpr const char* obstacles[] = {"Crates", "Bar", "Steps", "Log", "Puddle"};

class Theme {
public:
    Theme(xml_node colours, const fs::path& to) : mColours(colours), mTo(to / "Themes" / colours.name() / "Tiles") {}

    void Write() {
        for (auto& [name, doors] : streets()) {
            WriteStreet(name, doors, way);
            if (auto side = doors.find('s'); side != doors.npos) WriteStreet(name, doors, way, int(side));
            if (doors.find_first_of("WE") == doors.npos && name != "VOID") WriteStreet(name + "_OPEN", doors, wide);
        }
        // A large square consists of several ROOM tiles. Tiles at its edge have a hedge on the outer side: in the west, and for corners
        // also in the north. The city's generator turns these tiles for the other sides.
        WriteRoom("ROOM", "....");
        WriteRoom("ROOM_MIDDLE", "...#");
        WriteRoom("ROOM_MIDDLE_DOOR", "...s");
        WriteRoom("ROOM_CORNER", "#..#");
        WriteRoom("ROOM_CORNER_NORTH_DOOR", "s..#");
        WriteRoom("ROOM_CORNER_WEST_DOOR", "#..s");
        WriteRoom("ROOM_CORNER_2_DOOR", "s..s");
    }

private:
    xml_node BeginTile(pugi::xml_document& document, const std::string& name) {
        auto root = add(document, "object", {{"name", name}});
        add(root, "MapTile", {{"StartPoint", "Start"}, {"Cliffs", "Cliffs"}, {"PropLocations", "Corner1, Corner2, Corner3, Corner4"}});
        AddObject(root, "Start", 0, top, 0);
        AddBlock(AddObject(root, "Cliffs", 0, -rise - 0.2, 0), tile, rise, tile, "cliff");
        return root;
    }
    void AddCorners(xml_node root, double from) {
        int i = 0;
        for (auto [x, z] : {std::pair{-1, 1}, {1, 1}, {1, -1}, {-1, -1}})
            add(AddObject(root, "Corner" + std::to_string(++i), x * from, 0, z * from), "MapObject");
    }
    // `blocked` is the side whose path gets an obstacle; -1: none
    void WriteStreet(const std::string& name, const std::string& doors, double middle, int blocked = -1) {
        pugi::xml_document document;
        auto root = BeginTile(document, name);
        AddCorners(root, middle / 2 + 1.2);
        auto lawn = AddObject(root, "Lawn", 0, -0.2, 0);
        AddBlock(lawn, tile, 0.2, tile, "lawn");
        add(lawn, "Collider", {{"layer", "Empty"}});
        if (name != "VOID") AddPath(root, "Middle", 0, 0, middle, middle);
        for (int side = 0; side < 4; ++side) {
            char door = doors[std::size_t(side)];
            if (door == '.') continue;
            auto arm = AddArm(root, side, door, middle);
            if (side == blocked) AddObstacle(arm, (tile + middle) / 4);
        }
        write(blocked < 0 ? mTo / (name + ".xml") : mTo.parent_path() / "ObstacleTiles" / (name + "_obstacle.xml"), document);
    }
    void WriteRoom(const std::string& name, const std::string& sides) {
        pugi::xml_document document;
        auto root = BeginTile(document, name);
        AddCorners(root, 6);
        AddPath(root, "Square", 0, 0, tile, tile);
        for (int side = 0; side < 4; ++side) {
            if (sides[std::size_t(side)] == '.') continue;
            auto hedge = AddObject(root, "Hedge", 0, 0, 0, words(0, side * 90, 0));
            if (sides[std::size_t(side)] == '#') AddHedge(hedge, 0, tile);
            else for (int half : {-1, 1}) AddHedge(hedge, half * (tile + way) / 4, (tile - way) / 2);
        }
        write(mTo / (name + ".xml"), document);
    }

    // Adds the path from the middle to a side.
    xml_node AddArm(xml_node root, int side, char door, double middle) {
        auto arm = AddObject(root, "Arm", 0, 0, 0, words(0, side * 90, 0));
        double length = (tile - middle) / 2, at = (tile + middle) / 4;
        if (door != 'E') {
            AddPath(arm, "Way", 0, at, door == 'W' ? wide : way, length);
            return arm;
        }
        double slope = std::atan(rise / length);
        auto ramp = AddObject(arm, "Ramp", 0, top + rise / 2 - 0.2, at, words(-slope * 180 / std::numbers::pi, 0, 0));
        AddBlock(ramp, way, 0.2, length / std::cos(slope), "way");
        add(ramp, "Collider", {{"kind", "Ground"}});
        return arm;
    }
    void AddObstacle(xml_node arm, double at) {
        add(arm, "template",
            {{"from", std::string("Prefabs/Street/") + obstacles[mObstacles++ % std::size(obstacles)]}, {"position", words(0, top, at)},
                {"rotation", words(0, 90, 0)}});
    }
    void AddPath(xml_node parent, const char* name, double x, double z, double width, double depth) {
        auto path = AddObject(parent, name, x, top - 0.2, z);
        AddBlock(path, width, 0.2, depth, "way");
        add(path, "Collider", {{"kind", "Ground"}});
    }
    void AddHedge(xml_node parent, double x, double length) {
        auto part = AddObject(parent, "Part", x, 0, tile / 2 - 0.5);
        AddBlock(part, length, 0.9, 0.8, "hedge");
        add(part, "Collider");
    }

    static xml_node AddObject(xml_node parent, const std::string& name, double x, double y, double z, const std::string& rotation = "") {
        return add(parent, "object", {{"name", name}, {"position", words(x, y, z)}, {"rotation", rotation}});
    }
    void AddBlock(xml_node thing, double width, double height, double depth, const char* colour) {
        add(thing, "Block", {{"size", words(width, height, depth)}, {"colour", mColours.attribute(colour).value()}});
    }

    xml_node mColours;
    fs::path mTo;
    std::size_t mObstacles = 0;
};

}

int main(int count, char** arguments) {
    return generate("tiles", count, arguments, [](auto& resources, auto& to) {
        auto themes = read(resources / "MapThemes/Tiles.xml");
        for (auto colours : themes.child("Tiles")) Theme(colours, to).Write();
    });
}
