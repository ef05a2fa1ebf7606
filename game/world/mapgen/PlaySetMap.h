// The plan of a random city: a grid of square pieces. Their doors define where characters can walk from piece to piece. MapGenerator
// generates plans, and LoadMap() builds them with tiles.
//
// The coordinate x counts from west to east, and y from north, where the entrance is, to south, where the exit is.
#pragma once
#include "game/Game.h"
#include <array>
#include <memory>
#include <vector>

namespace Tarnwick::MapGenerator {

ENUM(DoorPosition, North = 1, East = 2, South = 4, West = 8)                   // GetPieceShape() adds the numbers of a piece's open doors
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
    Door& GetDoor(DoorPosition);               // returns the door on this side; adds a closed one if there is none
    void SetDoor(Door);                        // gives the door on this side the new status; but never closes a door of the city's entrance
    void SetAllDoorsAsStatus(DoorStatus);      // gives all open doors of the piece this status; closed doors stay closed
    bool HasDoorOfStatus(DoorStatus) const;    // true if the piece has a door with this status; always false for the status Closed
    int GetDoorCount() const { return int(GetOpenDoors().size()); }
    int GetWideDoorCount() const { return Count(DoorStatus::OpenLarge); }
    int GetElevatedDoorCount() const { return Count(DoorStatus::Elevated); }
    std::vector<Door> GetOpenDoors() const;    // returns the open doors, in the order in which GetDoor or SetDoor first used them
    int GetPieceShape() const;
    DoorStatus StatusOf(DoorPosition) const;

    void SetPieceAsCritical(bool isEntrance, bool isExit) { IsCritical = true, IsEntrance = isEntrance, IsExit = isExit; }
    void SetAsRoom(MapGenerator::RoomPosition position) { IsRoom = true, RoomPosition = position; }

    // Describes how the piece looks. For example, "d6,1,2," has the shape 6 and two doors, whose DoorStatus is 1 and 2.
    std::string GetRefID() const;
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
    std::vector<std::vector<MapPiece>> Grid;   // the pieces of the plan; Grid[y][x] is the piece at x and y

    MapPiece& At(int x, int y) { return Grid[std::size_t(y)][std::size_t(x)]; }
    MapPiece* Neighbour(const MapPiece&, DoorPosition);        // returns the next piece on this side; null at the edge of the grid
    std::string Key() const;
};

// The name of the tile for a piece, and the tile's rotation: degrees clockwise, seen from above.
struct TileLook {
    std::string name;
    int turn = 0;
    bool isRaised = false;
};
TileLook GetFileNameByReference(const MapPiece&);

// Settings for generating and building a city. Chances are in percent.
struct MapTheme {
    Text Name, ResourceFolder;
    int MapWidth = 5, MapHeight = 5;
    float Scale = 1, TileSize = 25, ElevationHeight = 0;
    int NumberOfTileVariations = 0, NumberOfStructureVariations = 0;           // NumberOfTileVariations has no effect
    int Chance3DoorsOnCriticalPiece = 50;
    int ChanceNonCriticalLeftDoor = 50, ChanceNonCriticalRightDoor = 50, ChanceNonCriticalTopDoor = 50, ChanceNonCriticalBottomDoor = 50;
    int ChanceOfLargeDoor = 50, ChanceOfElevatedPiece = 50, ChanceOfOpenPiece = 50;
    int NumberOfRooms = 1, MinSizeOfRooms = 3, MaxSizeOfRooms = 3;
    float Hour = 13;                           // hour of the day, for the light
    bool UseFog = false, IsWinter = false;
    // If one of these colours is transparent, the usual colour for the hour is used instead.
    Colour DirectionalLightColor{0, 0, 0, 0}, AmbientLightColor{0, 0, 0, 0}, FogColor{0, 0, 0, 0}, SkyColor{0, 0, 0, 0};
    float DirectionalLightIntensity = 1;       // factor for DirectionalLightColor
    Colour CameraColor{0, 0, 0, 0};            // CameraColor and Skybox have no effect: the paper sky covers what they would change
    Text Skybox;
    DESCRIBED(MapTheme);
};

}
