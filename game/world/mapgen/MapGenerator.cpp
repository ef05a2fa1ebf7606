#include "game/world/mapgen/MapGenerator.h"
#include "engine/core/Host.h"
#include <algorithm>

namespace Tarnwick::MapGenerator {

namespace {

engine::Chance& chance() { return engine::host().chance; }

constexpr std::array westFirst = {DoorPosition::West, DoorPosition::East, DoorPosition::North, DoorPosition::South};
constexpr std::array eastFirst = {DoorPosition::East, DoorPosition::North, DoorPosition::South, DoorPosition::West};

}

bool MapGenerator::Happens(int percent) const { return chance().between(0, 100) < percent; }

DoorStatus MapGenerator::GetRandomOpenDoorStatus() const {
    if (chance().real(0, 100) < float(mTheme.ChanceOfLargeDoor)) return DoorStatus::OpenLarge;
    return chance().real(0, 100) < float(mTheme.ChanceOfElevatedPiece) ? DoorStatus::Elevated : DoorStatus::OpenSmall;
}

std::optional<PlaySetMap> MapGenerator::GenerateMap() {
    if (mTheme.MapWidth < 2 || mTheme.MapHeight < 2) {
        logError("The theme " + mTheme.Name.str() + " needs a MapWidth and a MapHeight of at least 2: no path fits into a smaller city.");
        return {};
    }
    mMap = PlaySetMap(mTheme.MapWidth, mTheme.MapHeight);
    WalkToExit();
    FillNonCriticalSpace();
    CleanUpNonCriticalPaths();
    for (int i = 0; i < mTheme.NumberOfRooms; ++i) SpawnRoom();
    CheckRows();
    RemoveLooseEnds();
    CleanUpElevatedAndOpenDoors();
    SetRoomDoors();
    return std::move(mMap);
}

// Makes the path from the entrance to the exit. It crosses each row in one direction only, and never leads back to the north. So it never
// crosses a piece twice.
void MapGenerator::WalkToExit() {
    auto* piece = &mMap.At(chance().between(0, mMap.Width), 0);
    piece->SetPieceAsCritical(true, false);
    Door exit = SetDoors(*piece, nullptr);
    while (true) {
        piece = mMap.Neighbour(*piece, exit.Position);
        Door entry{Opposite(exit.Position), exit.Status};
        piece->SetDoor(entry);
        exit = SetDoors(*piece, &entry);
        piece->SetPieceAsCritical(false, false);
        piece->IsOpenSpace = Happens(mTheme.ChanceOfOpenPiece);
        if (exit.Position == DoorPosition::South && piece->YPosition == mMap.Height - 1) break;
    }
    piece->SetPieceAsCritical(false, true);
}

Door MapGenerator::SetDoors(MapPiece& piece, const Door* entry) const {
    std::vector<DoorPosition> sides = {DoorPosition::East, DoorPosition::South, DoorPosition::West};
    if (entry) std::erase(sides, entry->Position);
    if (piece.XPosition == 0) std::erase(sides, DoorPosition::West);
    if (piece.XPosition == mMap.Width - 1) std::erase(sides, DoorPosition::East);
    auto open = [&] {
        auto side = sides[std::size_t(chance().between(0, int(sides.size())))];
        std::erase(sides, side);
        Door door{side, GetRandomOpenDoorStatus()};
        piece.SetDoor(door);
        return door;
    };
    Door exit = open();
    if (entry && piece.YPosition < mMap.Height - 1 && !sides.empty() && Happens(mTheme.Chance3DoorsOnCriticalPiece)) open();
    return exit;
}

void MapGenerator::FillNonCriticalSpace() {
    EachPiece([&](MapPiece& piece) {
        if (piece.IsSet) return;
        const std::array chances = {mTheme.ChanceNonCriticalLeftDoor, mTheme.ChanceNonCriticalRightDoor, mTheme.ChanceNonCriticalTopDoor,
            mTheme.ChanceNonCriticalBottomDoor};
        for (std::size_t i = 0; i < 4; ++i)
            if (mMap.Neighbour(piece, westFirst[i]))
                piece.SetDoor({westFirst[i], chance().real(0, 100) < float(chances[i]) ? DoorStatus::OpenSmall : DoorStatus::Closed});
        piece.IsOpenSpace = Happens(mTheme.ChanceOfOpenPiece);
    });
}

// Two neighbouring pieces both store the door between them. Makes both doors the same. Pieces on the path to the exit keep their doors.
// Otherwise the piece that is further south or east decides.
void MapGenerator::CleanUpNonCriticalPaths() {
    EachPiece([&](MapPiece& piece) {
        if (piece.IsCritical) return;
        for (auto side : westFirst)
            if (auto* other = mMap.Neighbour(piece, side)) piece.SetDoor({side, other->GetDoor(Opposite(side)).Status});
    });
}

void MapGenerator::SpawnRoom() {
    int width = chance().between(mTheme.MinSizeOfRooms, std::max(mTheme.MinSizeOfRooms, mTheme.MaxSizeOfRooms));
    int height = chance().between(mTheme.MinSizeOfRooms, std::max(mTheme.MinSizeOfRooms, mTheme.MaxSizeOfRooms));
    if (height > mMap.Height - 1 || width > mMap.Width - 1) width = mMap.Width - 1, height = mMap.Height - 1;
    if (width < 1 || height < 1) return;
    int left = chance().between(1, std::max(1, mMap.Width - width)), top = chance().between(1, std::max(1, mMap.Height - height));
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            int row = y == 0 ? 0 : y == height - 1 ? 2 : 1, column = x == 0 ? 0 : x == width - 1 ? 2 : 1;
            mMap.At(left + x, top + y).SetAsRoom(RoomPosition(1 + row * 3 + column));
        }
    }
    mMap.At(left, top).SetAllDoorsAsStatus(DoorStatus::Closed);
}

// Connects the pieces of each row by doors, so that each row is one continuous street from its first used piece to its last.
void MapGenerator::CheckRows() {
    auto isUsed = [](const MapPiece& piece) { return piece.IsRoom || piece.GetDoorCount() > 0; };
    for (auto& row : mMap.Grid) {
        if (std::ranges::count_if(row, isUsed) < 2) continue;
        auto last = std::size_t(std::ranges::find_if(row.rbegin(), row.rend(), isUsed).base() - row.begin()) - 1;
        for (std::size_t i = 0; i < last; ++i) {
            if (!isUsed(row[i])) continue;
            auto status = GetRandomOpenDoorStatus();
            row[i].SetDoor({DoorPosition::East, status});
            row[i + 1].SetDoor({DoorPosition::West, status});
        }
    }
}

void MapGenerator::RemoveLooseEnds() {
    EachPiece([&](MapPiece& piece) {
        if (piece.IsEntrance) return;
        for (auto side : westFirst) {
            auto* other = mMap.Neighbour(piece, side);
            if (!other || other->IsEntrance || other->IsRoom || (piece.GetDoorCount() != 1 && other->GetDoorCount() != 1)) continue;
            auto status = GetRandomOpenDoorStatus();
            piece.SetDoor({side, status});
            other->SetDoor({Opposite(side), status});
        }
    });
}

// There are no tiles with both wide and raised doors. So if a piece of the plan has both, its wide doors become small.
void MapGenerator::CleanUpElevatedAndOpenDoors() {
    EachPiece([&](MapPiece& piece) {
        if (!piece.HasDoorOfStatus(DoorStatus::OpenLarge) || !piece.HasDoorOfStatus(DoorStatus::Elevated)) return;
        for (auto side : eastFirst) {
            if (piece.StatusOf(side) != DoorStatus::OpenLarge) continue;
            piece.SetDoor({side, DoorStatus::OpenSmall});
            auto* other = mMap.Neighbour(piece, side);
            if (!other) continue;
            if (other->GetDoor(Opposite(side)).IsOpen()) other->SetDoor({Opposite(side), DoorStatus::OpenSmall});
            else piece.SetDoor({side, DoorStatus::Closed});
        }
    });
}

void MapGenerator::SetRoomDoors() {
    using enum DoorPosition;
    static const std::array<std::vector<DoorPosition>, 10> outerSides = {
        {{}, {West, North}, {North}, {East, North}, {West}, {}, {East}, {West, South}, {South}, {South, East}}};
    EachPiece([&](MapPiece& piece) {
        if (!piece.IsRoom) return;
        piece.SetAllDoorsAsStatus(DoorStatus::Closed);
        for (auto side : outerSides[std::size_t(piece.RoomPosition)]) ConnectRoomDoor(piece, side);
    });
}

void MapGenerator::ConnectRoomDoor(MapPiece& piece, DoorPosition side) {
    auto* other = mMap.Neighbour(piece, side);
    bool isOpen = other && other->GetDoor(Opposite(side)).IsOpen();
    if (isOpen) other->SetDoor({Opposite(side), DoorStatus::OpenSmall});
    piece.SetDoor({side, isOpen ? DoorStatus::OpenSmall : DoorStatus::Closed});
}

}
