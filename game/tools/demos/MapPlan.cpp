#include "game/tools/demos/MapPlan.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "game/kernel/HiddenCopy.h"
#include "game/world/mapgen/PlaySet.h"

namespace Tarnwick::MapGenerator {

DESCRIBE(GridPieceObjectTest, MEMBER(EntranceColour), MEMBER(ExitColour), MEMBER(RoomColour), MEMBER(CriticalPathColour), REQUIRED(BG), REQUIRED(North),
    REQUIRED(East), REQUIRED(South), REQUIRED(West), REQUIRED(Room))
DESCRIBE(GridTestObjectManager, REQUIRED(GridPiece), REQUIRED(Parent), REQUIRED(GridLayout), REQUIRED(KeyText))
DESCRIBE(MapTestUI, REQUIRED(Button), REQUIRED(ButtonParent))

// A small door is half as wide as a large one, and a raised way has none.
void GridPieceObjectTest::Show(const MapPiece& piece) {
    auto& colour = piece.IsExit ? ExitColour : piece.IsEntrance ? EntranceColour : piece.IsRoom ? RoomColour : CriticalPathColour;
    if (piece.IsExit || piece.IsEntrance || piece.IsRoom || piece.IsCritical) BG->colour = colour;
    const std::pair<DoorPosition, Ref<Object>> doors[] = {{DoorPosition::North, North}, {DoorPosition::East, East}, {DoorPosition::South, South}, {DoorPosition::West, West}};
    for (auto& [side, door] : doors) {
        auto status = piece.StatusOf(side);
        door->setActive(status == DoorStatus::OpenSmall || status == DoorStatus::OpenLarge);
        if (status != DoorStatus::OpenSmall) continue;
        Vector2 size = door->transform.size();
        bool isWide = size.x > size.y;
        door->transform.setSize({isWide ? size.x / 2 : size.x, isWide ? size.y : size.y / 2});
    }
    int place = int(piece.RoomPosition) - 1;                   // from the upper left corner, row by row
    Room->setActive(piece.IsRoom && place >= 0);
    constexpr float apart = 18;
    if (place >= 0) Room->transform.setPosition(Vector2{float(place % 3 - 1) * apart, float(1 - place / 3) * apart});
}

void GridTestObjectManager::Started() {
    auto maps = MapGenerationController::Get();
    maps->OnMapGenerated.add(this, &GridTestObjectManager::Show);
    if (maps->CurrentMap().Width > 0) Show();
}

void GridTestObjectManager::Show() {
    auto& map = MapGenerationController::Get()->CurrentMap();
    GridLayout->columns = map.Width;
    std::vector<const MapPiece*> pieces;
    for (auto& row : map.Grid) for (auto& piece : row) pieces.push_back(&piece);
    fill(Parent, GridPiece, pieces, [](Object& cell, const MapPiece* piece) { cell.get<GridPieceObjectTest>()->Show(*piece); });
    KeyText->text = map.Name + ", " + std::to_string(map.Width) + " x " + std::to_string(map.Height);
}

void MapTestUI::Started() {
    fill(ButtonParent, Button, ThemeHandler::Load(), [this](Object& button, const std::shared_ptr<const MapTheme>& theme) {
        button.findBelow<Label>(Find::All)->text = theme->Name;
        button.get<engine::Button>()->OnClick.add(this, [name = theme->Name.str()] { PlaySetController::Get()->LoadNewGame(name); });
    });
}

}
