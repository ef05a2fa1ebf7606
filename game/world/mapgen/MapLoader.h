// Builds a drawn city: a tile for each piece of its plan, a meadow around it, and houses wherever nobody walks.
//
//   auto city = LoadMap(plan, theme);
//   ... a moment later, when its ground can be hit by rays:
//   SpawnStructures(city, GetStructureLocations(ScanMap(plan, theme)), theme);
#pragma once
#include "game/world/mapgen/MapTile.h"

namespace Tarnwick::MapGenerator {

struct LoadedMap {
    Ref<Object> root;
    Ref<MapTile> start, end;
    std::vector<Ref<MapTile>> MapTiles;
};
LoadedMap LoadMap(PlaySetMap&, const MapTheme&);

// ---- where houses fit. The ground is looked at in squares, five units wide, in rows from the north.

inline constexpr int segment = 5;

struct MapGridSegment {
    bool IsPath = true, HasStructure = false;
    float Elevation = 0;
    bool IsOccupied() const { return IsPath || HasStructure; }
    bool IsElevated() const { return Elevation > 0.1f; }
};
using MapGridScan = std::vector<std::vector<MapGridSegment>>;
MapGridScan ScanMap(const PlaySetMap&, const MapTheme&);

struct MapStructure {
    int rows, columns;
    int x, y;                                  // its first square, in the north-west
    float elevation;
};
std::vector<MapStructure> GetStructureLocations(MapGridScan);  // the largest first; a single square always gets something
void SpawnStructures(const LoadedMap&, const std::vector<MapStructure>&, const MapTheme&);

}
