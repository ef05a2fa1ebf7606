// Builds a city from its plan: a tile for each piece, a meadow around them, and houses where there are no paths.
//
//   auto city = LoadMap(plan, theme);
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

// ---- places for houses. The ground is divided into squares that are five units wide, in rows from north to south.

inline constexpr int segmentSize = 5;

struct MapGridSegment {
    bool IsPath = true, HasStructure = false;
    float Elevation = 0;
    Vector3 Point;                             // the point on the ground that was scanned
    bool IsOccupied() const { return IsPath || HasStructure; }
    bool IsElevated() const { return Elevation > 0.1f; }
};
using MapGridScan = std::vector<std::vector<MapGridSegment>>;
MapGridScan ScanMap(const PlaySetMap&, const MapTheme&);

struct MapStructure {
    int rows, columns;
    int x, y;                                  // position of the structure's north-west square
    float elevation;
};
// Chooses places for houses and other structures, which together cover all free squares.
std::vector<MapStructure> GetStructureLocations(MapGridScan);
void SpawnStructures(const LoadedMap&, const std::vector<MapStructure>&, const MapTheme&);

}
