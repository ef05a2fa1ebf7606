#include "game/tools/demo/MapPlan.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "game/kernel/HiddenCopy.h"
#include "game/world/mapgen/PlaySet.h"

namespace Tarnwick::MapGenerator {

DESCRIBE(GridPieceObjectTest, MEMBER(EntranceColour), MEMBER(ExitColour), MEMBER(RoomColour), MEMBER(CriticalPathColour), REQUIRED(BG),
    REQUIRED(North), REQUIRED(East), REQUIRED(South), REQUIRED(West), REQUIRED(Room))
DESCRIBE(GridTestObjectManager, REQUIRED(GridPiece), REQUIRED(Parent), REQUIRED(GridLayout), REQUIRED(KeyText))
DESCRIBE(MapTestUI, REQUIRED(Button), REQUIRED(ButtonParent))
DESCRIBE(StructureTest, REQUIRED(Text_), REQUIRED(Counts_))

// Small doors are drawn half as wide as large ones. Elevated connections have no door.
void GridPieceObjectTest::SetUpDoor(DoorPosition position, DoorStatus status) {
    auto& door = position == DoorPosition::North ? North : position == DoorPosition::East ? East
        : position == DoorPosition::South ? South : West;
    door->setActive(status == DoorStatus::OpenSmall || status == DoorStatus::OpenLarge);
    if (status != DoorStatus::OpenSmall) return;
    Vector2 size = door->transform.size();
    bool isWide = size.x > size.y;
    door->transform.setSize({isWide ? size.x / 2 : size.x, isWide ? size.y : size.y / 2});
}

void GridPieceObjectTest::SetUpAsRoom(RoomPosition position) {
    constexpr float spacing = 18;
    // The piece's place in its room: 0 is the upper left corner, then row by row; -1 if the piece isn't in a room.
    int index = int(position) - 1;
    Room->setActive(index >= 0);
    if (index >= 0) Room->transform.setPosition(Vector2{float(index % 3 - 1) * spacing, float(1 - index / 3) * spacing});
}

void GridTestObjectManager::Started() {
    auto maps = MapGenerationController::Get();
    maps->OnMapGenerated.add(this, &GridTestObjectManager::Show);
    if (maps->CurrentMap().Width > 0) Show();
}

void GridTestObjectManager::Show() {
    auto& map = MapGenerationController::Get()->CurrentMap();
    Reset();
    SetUpGrid(map.Width);
    for (auto& row : map.Grid) for (auto& piece : row) SpawnPiece(piece);
    SetKey(map.Name + ", " + std::to_string(map.Width) + " x " + std::to_string(map.Height));
}

void GridTestObjectManager::SetUpGrid(int gridWidth) { GridLayout->columns = gridWidth; }
void GridTestObjectManager::SetKey(const std::string& key) { KeyText->text = key; }

// A piece can be of several kinds: the colour that is set last wins.
void GridTestObjectManager::SpawnPiece(const MapPiece& piece) {
    auto object = copyHidden(GridPiece, Parent);
    auto cell = object->get<GridPieceObjectTest>();
    if (piece.IsCritical) cell->IsCritical();
    if (piece.IsRoom) cell->IsRoom(), cell->SetUpAsRoom(piece.RoomPosition);
    for (auto side : clockwise) cell->SetUpDoor(side, piece.StatusOf(side));
    if (piece.IsEntrance) cell->IsFirstPiece();
    if (piece.IsExit) cell->IsLastPiece();
    object->setActive(true);
    GridPieces.push_back(object);
}

void GridTestObjectManager::Reset() {
    for (auto& piece : GridPieces) piece->destroy();
    GridPieces.clear();
}

void MapTestUI::Load() {
    fill(ButtonParent, Button, ThemeHandler::Load(), [this](Object& button, const std::shared_ptr<const MapTheme>& theme) {
        button.findBelow<Label>(Find::All)->text = theme->Name;
        button.get<engine::Button>()->OnClick.add(this, [this, name = theme->Name.str()] { OnClickButton(name); });
    });
}

void MapTestUI::OnClickButton(const std::string& themeToLoad) { PlaySetController::Get()->LoadNewGame(themeToLoad); }

// ---- searching for rectangles in a grid

void StructureTest::CreateStructures() {
    constexpr const char* plan[side] = {"1111111111", "1111111011", "1100000011", "1101111011", "1101111011",
                                        "1101111011", "1000100011", "1000000001", "1000111111", "1101111111"};
    for (int y = 0; y < side; ++y) for (int x = 0; x < side; ++x) mGrid[y][x] = plan[y][x] - '0';
    int first = LookForShape({1, 5}, 9), second = LookForShape({3, 3}, 7);

    std::string text;
    for (auto& row : mGrid) {
        for (int cell : row) {
            auto digit = std::to_string(cell);
            text += cell == 9 ? "<color=#e0503c>9</color>" : cell == 7 ? "<color=#2f7fd0>7</color>" : digit;
        }
        text += "\n";
    }
    Text_->text = text;
    Counts_->text = "1 x 5: <color=#e0503c>" + std::to_string(first) + "</color>      3 x 3: <color=#2f7fd0>" + std::to_string(second)
        + "</color>";
    logInfo("Shape 1 Count: " + std::to_string(first));
    logInfo("Shape 2 Count: " + std::to_string(second));
}

int StructureTest::LookForShape(Vector2 shape, int marker) {
    int width = int(shape.x), height = int(shape.y), count = 0;
    for (int top = 0; top < side; ++top)
        for (int left = 0; left < side; ++left) {
            std::vector<int*> cells;
            for (int y = top; y < std::min(top + height, side); ++y)
                for (int x = left; x < std::min(left + width, side); ++x) cells.push_back(&mGrid[y][x]);
            int sum = 0;
            for (auto* cell : cells) sum += *cell;
            if (sum != width * height) continue;
            ++count;
            for (auto* cell : cells) *cell = marker;
        }
    return count;
}

}
