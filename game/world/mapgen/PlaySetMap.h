// A city that was never there before, as a plan: a grid of square pieces, whose doors say where one can walk on. MapGenerator draws
// plans, MapLoader builds them out of tiles.
//
// x runs from west to east, y from north, where the entrance is, to south, where the exit is.
#pragma once
#include "game/Game.h"
#include <array>
#include <memory>
#include <vector>

namespace Tarnwick::MapGenerator {

ENUM(DoorPosition, North = 1, East = 2, South = 4, West = 8)                   // their sum is a piece's shape
ENUM(DoorStatus, Closed, OpenSmall, OpenLarge, Elevated)
ENUM(RoomPosition, None, TopLeft, TopMiddle, TopRight, CenterLeft, CenterMiddle, CenterRight, BottomLeft, BottomMiddle, BottomRight)

inline constexpr std::array clockwise = {DoorPosition::North, DoorPosition::East, DoorPosition::South, DoorPosition::West};
DoorPosition Opposite(DoorPosition);

struct Door {
    DoorPosition Position = DoorPosition::South;
    DoorStatus Status = DoorStatus::Closed;
    bool IsOpen() const { return Status != DoorStatus::Closed; }
};

class MapPiece {
public:
    Door& GetDoor(DoorPosition);               // a side without one gets a closed one
    void SetDoor(Door);                        // an entrance never has a door closed
    void SetAllDoorsAsStatus(DoorStatus);      // those that are open
    bool HasDoorOfStatus(DoorStatus) const;    // never a closed one
    int GetDoorCount() const { return int(GetOpenDoors().size()); }
    int GetWideDoorCount() const { return Count(DoorStatus::OpenLarge); }
    int GetElevatedDoorCount() const { return Count(DoorStatus::Elevated); }
    std::vector<Door> GetOpenDoors() const;    // in the order in which somebody first asked for them
    int GetPieceShape() const;
    DoorStatus StatusOf(DoorPosition) const;

    void SetPieceAsCritical(bool isEntrance, bool isExit) { IsCritical = true, IsEntrance = isEntrance, IsExit = isExit; }
    void SetAsRoom(MapGenerator::RoomPosition position) { IsRoom = true, RoomPosition = position; }

    std::string GetRefID() const;              // "d6,1,2,": the same for pieces that look alike
    std::string GetKey() const;

    int XPosition = 0, YPosition = 0;
    bool IsSet = false, IsCritical = false, IsEntrance = false, IsExit = false, IsRoom = false, IsOpenSpace = false;
    MapGenerator::RoomPosition RoomPosition{};

private:
    int Count(DoorStatus) const;
    std::vector<Door> mDoors;
};

struct PlaySetMap {
    PlaySetMap() = default;
    PlaySetMap(int width, int height);

    std::string Name;
    float TileSize = 0;
    int Width = 0, Height = 0;
    std::vector<std::vector<MapPiece>> Grid;   // rows, then columns

    MapPiece& At(int x, int y) { return Grid[std::size_t(y)][std::size_t(x)]; }
    MapPiece* Neighbour(const MapPiece&, DoorPosition);        // none at the edge
    std::string Key() const;
};

// The tile that shows a piece, and how it stands. Turns are clockwise, seen from above.
struct TileLook {
    std::string name;
    int turn = 0;
    bool isRaised = false;
};
TileLook GetFileNameByReference(const MapPiece&);

// How a city is drawn, and what it is built of. Chances are in percent.
struct MapTheme {
    Text Name, ResourceFolder;
    int MapWidth = 5, MapHeight = 5;
    float Scale = 1, TileSize = 25, ElevationHeight = 0;
    int NumberOfTileVariations = 0, NumberOfStructureVariations = 0;           // the first is kept, and means nothing
    int Chance3DoorsOnCriticalPiece = 50;
    int ChanceNonCriticalLeftDoor = 50, ChanceNonCriticalRightDoor = 50, ChanceNonCriticalTopDoor = 50, ChanceNonCriticalBottomDoor = 50;
    int ChanceOfLargeDoor = 50, ChanceOfElevatedPiece = 50, ChanceOfOpenPiece = 50;
    int NumberOfRooms = 1, MinSizeOfRooms = 3, MaxSizeOfRooms = 3;
    float Hour = 13;                           // its light
    bool UseFog = false, IsWinter = false;
    // clear: the hour's
    Colour DirectionalLightColor{0, 0, 0, 0}, AmbientLightColor{0, 0, 0, 0}, FogColor{0, 0, 0, 0}, SkyColor{0, 0, 0, 0};
    float DirectionalLightIntensity = 1;       // of its colour
    Colour CameraColor{0, 0, 0, 0};            // these two are kept: the paper sky hides what they would show
    Text Skybox;
    DESCRIBED(MapTheme);
};

}
