// Draws the plan of a city: a way from an entrance in the north to an exit in the south, streets around it, and rooms. Every plan can be
// walked through from its entrance to its exit.
#pragma once
#include "game/world/mapgen/PlaySetMap.h"
#include <optional>

namespace Tarnwick::MapGenerator {

class MapGenerator {
public:
    explicit MapGenerator(const MapTheme& theme) : mTheme(theme) {}
    // None, with a line in the log, when the theme's grid is smaller than two by two: there is no way through it.
    std::optional<PlaySetMap> GenerateMap();

private:
    DoorStatus GetRandomOpenDoorStatus() const;
    bool Happens(int percent) const;

    void WalkToExit();
    Door SetDoors(MapPiece&, const Door* entry) const;         // where the way goes on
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
