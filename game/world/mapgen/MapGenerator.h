// Generates random plans of cities: a path from an entrance in the north to an exit in the south, streets around it, and rooms. Every plan
// has a way from its entrance to its exit.
#pragma once
#include "game/world/mapgen/PlaySetMap.h"
#include <optional>

namespace Tarnwick::MapGenerator {

class MapGenerator {
public:
    explicit MapGenerator(const MapTheme& theme) : mTheme(theme) {}
    // Returns nothing and logs an error if the theme's grid is smaller than two by two pieces.
    std::optional<PlaySetMap> GenerateMap();

private:
    DoorStatus GetRandomOpenDoorStatus() const;
    bool Happens(int percent) const;

    void WalkToExit();
    // Opens doors of a piece on the path, and returns the one through which the path continues.
    Door SetDoors(MapPiece&, const Door* entry) const;
    void FillNonCriticalSpace();
    void CleanUpNonCriticalPaths();
    void SpawnRoom();
    void CheckRows();
    void RemoveLooseEnds();
    void CleanUpElevatedAndOpenDoors();
    void SetRoomDoors();
    void ConnectRoomDoor(MapPiece&, DoorPosition);
    template<class F> void EachPiece(F&& each) { for (auto& row : mMap.Grid) for (auto& piece : row) each(piece); }

    MapTheme mTheme;
    PlaySetMap mMap;
};

}
