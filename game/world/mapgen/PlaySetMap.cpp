#include "game/world/mapgen/PlaySetMap.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include <algorithm>

namespace Tarnwick::MapGenerator {

DESCRIBE(MapTheme, MEMBER(Name), MEMBER(ResourceFolder), MEMBER(MapWidth), MEMBER(MapHeight), MEMBER(Scale), MEMBER(TileSize),
    MEMBER(ElevationHeight), MEMBER(NumberOfTileVariations), MEMBER(NumberOfStructureVariations), MEMBER(Chance3DoorsOnCriticalPiece),
    MEMBER(ChanceNonCriticalLeftDoor), MEMBER(ChanceNonCriticalRightDoor), MEMBER(ChanceNonCriticalTopDoor),
    MEMBER(ChanceNonCriticalBottomDoor), MEMBER(ChanceOfLargeDoor), MEMBER(ChanceOfElevatedPiece), MEMBER(ChanceOfOpenPiece),
    MEMBER(NumberOfRooms), MEMBER(MinSizeOfRooms), MEMBER(MaxSizeOfRooms), MEMBER(Hour), MEMBER(UseFog), MEMBER(IsWinter),
    MEMBER(DirectionalLightColor), MEMBER(AmbientLightColor), MEMBER(FogColor), MEMBER(SkyColor), MEMBER(DirectionalLightIntensity),
    MEMBER(CameraColor), MEMBER(Skybox))

DoorPosition Opposite(DoorPosition side) {
    switch (side) {
        case DoorPosition::North: return DoorPosition::South;
        case DoorPosition::East: return DoorPosition::West;
        case DoorPosition::South: return DoorPosition::North;
        default: return DoorPosition::East;
    }
}

// ---- a piece of the plan

Door& MapPiece::GetDoor(DoorPosition side) {
    auto found = std::ranges::find(mDoors, side, &Door::Position);
    return found != mDoors.end() ? *found : mDoors.emplace_back(Door{side, DoorStatus::Closed});
}

void MapPiece::SetDoor(Door door) {
    auto& own = GetDoor(door.Position);
    if (door.IsOpen() || !IsEntrance) own.Status = door.Status;
    IsSet = true;
}

void MapPiece::SetAllDoorsAsStatus(DoorStatus status) {
    for (auto& door : mDoors) if (door.IsOpen()) door.Status = status;
}

int MapPiece::Count(DoorStatus status) const { return int(std::ranges::count(mDoors, status, &Door::Status)); }
bool MapPiece::HasDoorOfStatus(DoorStatus status) const { return status != DoorStatus::Closed && Count(status) > 0; }

std::vector<Door> MapPiece::GetOpenDoors() const {
    std::vector<Door> open;
    std::ranges::copy_if(mDoors, std::back_inserter(open), &Door::IsOpen);
    return open;
}

int MapPiece::GetPieceShape() const {
    int shape = 0;
    for (auto& door : GetOpenDoors()) shape += int(door.Position);
    return shape;
}

DoorStatus MapPiece::StatusOf(DoorPosition side) const {
    auto found = std::ranges::find(mDoors, side, &Door::Position);
    return found != mDoors.end() ? found->Status : DoorStatus::Closed;
}

std::string MapPiece::GetRefID() const {
    std::string id = (IsRoom ? "Rd" : "d") + std::to_string(GetPieceShape()) + ",";
    for (auto& door : GetOpenDoors()) id += std::to_string(int(door.Status)) + ",";
    return id;
}

std::string MapPiece::GetKey() const { return std::to_string(XPosition) + ":" + std::to_string(YPosition) + GetRefID() + "-"; }

// ---- the plan

PlaySetMap::PlaySetMap(int width, int height)
    : Width(width), Height(height), Grid(std::size_t(height), std::vector<MapPiece>(std::size_t(width))) {
    for (int y = 0; y < height; ++y) for (int x = 0; x < width; ++x) At(x, y).XPosition = x, At(x, y).YPosition = y;
}

MapPiece* PlaySetMap::Neighbour(const MapPiece& piece, DoorPosition side) {
    int x = piece.XPosition + (side == DoorPosition::East) - (side == DoorPosition::West);
    int y = piece.YPosition + (side == DoorPosition::South) - (side == DoorPosition::North);
    return x >= 0 && x < Width && y >= 0 && y < Height ? &At(x, y) : nullptr;
}

std::string PlaySetMap::Key() const {
    std::string key = std::to_string(Width) + ":" + std::to_string(Height) + "-";
    for (auto& row : Grid) for (auto& piece : row) key += piece.GetKey();
    return key;
}

// ---- choosing the tile for a piece
//
// Tiles with streets are drawn with their first door in the north, and are rotated to fit. If only some of the doors are wide or raised,
// the tile's name tells which ones, counted clockwise from the first door. Tiles at the edge of a room are drawn with an outer side in the
// west.

namespace {

struct Doors {
    std::array<DoorStatus, 4> status;          // status of the doors on the piece's four sides, clockwise from the north
    // Doors with this status count as special: OpenLarge if the piece has wide doors, otherwise Elevated.
    DoorStatus special;

    explicit Doors(const MapPiece& piece) : special(piece.GetWideDoorCount() ? DoorStatus::OpenLarge : DoorStatus::Elevated) {
        for (int side = 0; side < 4; ++side) status[std::size_t(side)] = piece.StatusOf(clockwise[std::size_t(side)]);
    }
    DoorStatus at(int side) const { return status[std::size_t(side % 4)]; }
    bool isOpen(int side) const { return at(side) != DoorStatus::Closed; }
    bool isSpecial(int side) const { return at(side) == special; }
    std::string suffix() const { return special == DoorStatus::OpenLarge ? "_WIDE" : "_ELEVATED"; }
    // Returns the first side whose door has this status; 4 if there is none.
    int first(DoorStatus wanted) const { return int(std::ranges::find(status, wanted) - status.begin()); }
    // Returns the side where a row of open doors begins, counted clockwise from the north: the door before it is closed.
    int runStart() const {
        for (int side = 0; side < 4; ++side) if (isOpen(side) && !isOpen(side + 3)) return side;
        return 0;
    }
    // Describes the doors from runStart() on, one letter for each: X is a special door, s a small one, and a dot any other door.
    std::string run(int count) const {
        std::string run;
        for (int i = 0, side = runStart(); i < count; ++i, ++side)
            run += isSpecial(side) ? 'X' : at(side) == DoorStatus::OpenSmall ? 's' : '.';
        return run;
    }
};

// For pieces whose doors are all special: chooses a wide tile, or the usual tile on a higher level.
void markAllDoors(TileLook& look, const Doors& doors) {
    if (doors.special == DoorStatus::OpenLarge) look.name += "_WIDE";
    else look.isRaised = true;
}

TileLook corner(const Doors& doors) {
    TileLook look{"LCORNER", doors.runStart() * 90};
    auto run = doors.run(2);
    if (run == "XX") markAllDoors(look, doors);
    else if (run.find('X') != run.npos) look.name += doors.suffix() + (run == "Xs" ? "_E_1" : run == "sX" ? "_E_2" : "");
    return look;
}

TileLook straight(const Doors& doors, int count) {
    TileLook look{"STRAIGHT", doors.isOpen(0) ? 0 : 90};
    if (!count) return look;
    look.turn = doors.first(doors.special) * 90;
    if (count == 2) markAllDoors(look, doors);
    else look.name += doors.suffix() + "_E";
    return look;
}

TileLook junction(const Doors& doors) {
    TileLook look{"TJUNCTION", doors.runStart() * 90};
    static const std::vector<std::pair<std::string, std::string>> endings = {
        {"sXX", "_L_1"}, {"XXs", "_L_2"}, {"XsX", "_S"}, {"sXs", "_E"}, {"Xss", "_E_1"}, {"ssX", "_E_2"}};
    auto run = doors.run(3);
    if (run == "XXX") markAllDoors(look, doors);
    for (auto& [doorsInIt, ending] : endings) if (run == doorsInIt) look.name += doors.suffix() + ending;
    return look;
}

TileLook crossing(const Doors& doors, int count) {
    TileLook look{"XJUNCTION"};
    if (count == 0 || count == 4) {
        look.turn = engine::host().chance.between(0, 4) * 90;
        if (count) markAllDoors(look, doors);
        return look;
    }
    int start = 0;                             // side of the first special door that follows a door that isn't special
    while (!(doors.isSpecial(start) && !doors.isSpecial(start + 3))) ++start;
    bool areOpposite = count == 2 && !doors.isSpecial(start + 1);
    look.turn = start * 90;
    look.name += doors.suffix() + (count == 3 ? "_T" : count == 1 ? "_E" : areOpposite ? "_S" : "_L");
    return look;
}

TileLook room(const MapPiece& piece) {
    // `second` is used only for a room's corner pieces, which have two sides that face outwards: it is the second of these sides.
    struct Place { const char* kind; int turn; DoorPosition second; };
    static const std::array<Place, 10> places = {{{"", 0, {}}, {"_CORNER", 0, DoorPosition::North}, {"_MIDDLE", 90, {}},
        {"_CORNER", 90, DoorPosition::East}, {"_MIDDLE", 0, {}}, {"", 0, {}}, {"_MIDDLE", 180, {}}, {"_CORNER", 270, DoorPosition::West},
        {"_MIDDLE", 270, {}}, {"_CORNER", 180, DoorPosition::South}}};
    auto& place = places[std::size_t(piece.RoomPosition)];
    TileLook look{std::string("ROOM") + place.kind, place.turn};
    int doors = piece.GetDoorCount();
    if (look.name == "ROOM_MIDDLE" && doors == 1) look.name += "_DOOR";
    if (look.name == "ROOM_CORNER" && doors == 1)
        look.name += piece.GetOpenDoors()[0].Position == place.second ? "_NORTH_DOOR" : "_WEST_DOOR";
    if (look.name == "ROOM_CORNER" && doors == 2) look.name += "_2_DOOR";
    return look;
}

TileLook deadEnd(const Doors& doors, int count) {
    TileLook look{"END", doors.runStart() * 90};
    if (count) markAllDoors(look, doors);
    return look;
}

}

TileLook GetFileNameByReference(const MapPiece& piece) {
    if (piece.IsRoom) return room(piece);
    Doors doors(piece);
    int special = int(std::ranges::count(doors.status, doors.special));
    bool isStraight = doors.isOpen(0) == doors.isOpen(2);
    TileLook look{"VOID"};
    switch (piece.GetDoorCount()) {
        case 0: return look;
        case 1: look = deadEnd(doors, special); break;
        case 2: look = isStraight ? straight(doors, special) : corner(doors); break;
        case 3: look = junction(doors); break;
        default: look = crossing(doors, special);
    }
    if (piece.IsOpenSpace && !piece.GetElevatedDoorCount() && !piece.GetWideDoorCount()) look.name += "_OPEN";
    return look;
}

}
