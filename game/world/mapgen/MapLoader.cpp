#include "game/world/mapgen/MapLoader.h"
#include "engine/core/Host.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/space/Space.h"

namespace Tarnwick::MapGenerator {

namespace {

Ref<Object> templateIfAny(const std::string& path) { return engine::hasResource(path, ".xml") ? engine::loadTemplate(path) : nullptr; }

float pitchOf(const MapTheme& theme) { return theme.TileSize * theme.Scale; }  // distance from the middle of one tile to the next

// Returns the tile for a piece. In three of five cases, it is a tile with an obstacle, if there is such a tile.
Ref<Object> tileFor(const TileLook& look, const std::string& folder) {
    Ref<Object> tile;
    if (engine::host().chance.between(0, 5) < 3) tile = templateIfAny("Themes/" + folder + "/ObstacleTiles/" + look.name + "_obstacle");
    return tile ? tile : templateIfAny("Themes/" + folder + "/Tiles/" + look.name);
}

void OutlineWithVoidTiles(const PlaySetMap& map, const MapTheme& theme, Ref<Object> root) {
    auto meadow = templateIfAny("Themes/" + theme.ResourceFolder.str() + "/Tiles/VOID");
    if (!meadow) return;
    float pitch = pitchOf(theme);
    for (int y = -1; y <= map.Height; ++y) {
        for (int x = -1; x <= map.Width; ++x) {
            if (x >= 0 && x < map.Width && y >= 0 && y < map.Height) continue;
            auto tile = instantiate(meadow, root);
            tile->transform.setPosition(Vector3(pitch * float(x), 0, -pitch * float(y)));
            tile->transform.setScale(Vector3(theme.Scale, 1, theme.Scale));
            if (auto ground = tile->get<MapTile>()) ground->DisableCliffs();
        }
    }
}

}

LoadedMap LoadMap(PlaySetMap& map, const MapTheme& theme) {
    LoadedMap loaded;
    loaded.root = &engine::scenes().active().add(std::make_unique<Object>("Map_" + map.Name));
    float pitch = pitchOf(theme);
    for (auto& row : map.Grid) {
        for (auto& piece : row) {
            auto look = GetFileNameByReference(piece);
            auto original = tileFor(look, theme.ResourceFolder.str());
            if (!original) continue;
            auto tile = instantiate(original, loaded.root);
            auto& tileTransform = tile->transform;
            tileTransform.setScale(tileTransform.scale() * theme.Scale);
            float height = (look.isRaised ? theme.ElevationHeight : 0) + tileTransform.position().y;
            tileTransform.setPosition(Vector3(pitch * float(piece.XPosition), height, -pitch * float(piece.YPosition)));
            tileTransform.setRotation(Quaternion::euler({0, float(look.turn), 0}) * tileTransform.rotation());
            auto ground = tile->get<MapTile>();
            if (!ground) continue;
            if (!look.isRaised) ground->DisableCliffs();
            ground->SetUpTile(piece);
            if (piece.IsEntrance) loaded.start = ground;
            else if (piece.IsExit) loaded.end = ground;
            loaded.MapTiles.push_back(ground);
        }
    }
    OutlineWithVoidTiles(map, theme, loaded.root);
    return loaded;
}

MapGridScan ScanMap(const PlaySetMap& map, const MapTheme& theme) {
    float pitch = pitchOf(theme);
    auto squares = [=](int tiles) { return std::size_t(float(tiles) * pitch / segmentSize); };
    MapGridScan scan(squares(map.Height), std::vector<MapGridSegment>(squares(map.Width)));
    constexpr float high = 100;
    for (std::size_t y = 0; y < scan.size(); ++y) {
        for (std::size_t x = 0; x < scan[y].size(); ++x) {
            Vector3 above(segmentSize * (float(x) + 0.5f) - pitch / 2, high, pitch / 2 - segmentSize * (float(y) + 0.5f));
            if (auto hit = engine::space().hit(above, {0, -1, 0}, 2 * high))
                scan[y][x] = {hit->collider->layerName() != "Empty", false, hit->point.y, hit->point};
        }
    }
    return scan;
}

// Chooses places for all structures of the first shape, then for those of the next one, and so on. Some free places are skipped at random,
// so that smaller structures appear, too.
std::vector<MapStructure> GetStructureLocations(MapGridScan scan) {
    struct Shape { int rows, columns; };
    static constexpr Shape shapes[] = {
        {8, 4}, {6, 4}, {4, 4}, {4, 8}, {4, 2}, {4, 6}, {4, 1}, {2, 4}, {2, 2}, {2, 1}, {1, 4}, {1, 2}, {1, 1}};
    std::vector<MapStructure> structures;
    auto eachOf = [&](Shape shape, std::size_t x, std::size_t y, auto&& check) {
        for (std::size_t r = y; r < y + std::size_t(shape.rows); ++r)
            for (std::size_t c = x; c < x + std::size_t(shape.columns); ++c)
                if (r >= scan.size() || c >= scan[r].size() || !check(scan[r][c])) return false;
        return true;
    };
    for (auto shape : shapes) {
        bool maySkip = shape.rows * shape.columns > 1;
        for (std::size_t y = 0; y < scan.size(); ++y) {
            for (std::size_t x = 0; x < scan[y].size(); ++x) {
                bool isElevated = scan[y][x].IsElevated();
                if (!eachOf(shape, x, y, [&](auto& s) { return !s.IsOccupied() && s.IsElevated() == isElevated; })) continue;
                if (maySkip && engine::host().chance.between(0, 10) <= 2) continue;
                eachOf(shape, x, y, [](auto& s) { return s.HasStructure = true; });
                structures.push_back({shape.rows, shape.columns, int(x), int(y), scan[y][x].Elevation});
            }
        }
    }
    return structures;
}

void SpawnStructures(const LoadedMap& map, const std::vector<MapStructure>& structures, const MapTheme& theme) {
    if (theme.NumberOfStructureVariations < 1 || !map.root) return;
    float half = pitchOf(theme) / 2;
    for (auto& [rows, columns, x, y, elevation] : structures) {
        auto shape = std::to_string(rows) + "x" + std::to_string(columns);
        auto path = "Themes/" + theme.ResourceFolder.str() + "/Structures/x" + std::to_string(rows) + "/Structure" + shape + "_"
            + std::to_string(engine::host().chance.between(1, theme.NumberOfStructureVariations + 1));
        auto structure = templateIfAny(path);
        if (!structure) {
            logWarning("Failed to load: " + shape + " at " + path);
            continue;
        }
        // A structure's position is the position of its north-west corner.
        auto placed = instantiate(structure, map.root);
        placed->transform.setPosition(Vector3(segmentSize * float(x) - half, elevation, half - segmentSize * float(y)));
    }
}

}
