// Shows a city that was drawn just now as its plan, beside the city itself, and offers all themes that it can be drawn by:
// ./play development PlaySet MapGenerationExample
#pragma once
#include "engine/screen/Image.h"
#include "game/world/mapgen/PlaySetMap.h"

namespace engine { class GridLayout; class Label; }

namespace Tarnwick::MapGenerator {

// One piece: its doors, and in its colour what it is.
class GridPieceObjectTest : public Component {
public:
    void SetUpDoor(DoorPosition position, DoorStatus status);
    void SetUpAsRoom(RoomPosition position);   // where in its room it lies
    // Each gives it the colour of what it is
    void IsFirstPiece() { BG->colour = EntranceColour; }
    void IsLastPiece() { BG->colour = ExitColour; }
    void IsRoom() { BG->colour = RoomColour; }
    void IsCritical() { BG->colour = CriticalPathColour; }

private:
    Colour EntranceColour, ExitColour, RoomColour{1, 0, 0}, CriticalPathColour;
    Ref<Image> BG;
    Ref<Object> North, East, South, West, Room;
    DESCRIBED(GridPieceObjectTest);
};

class GridTestObjectManager : public Component {
public:
    void Show();                               // the city that stands there
    void SetUpGrid(int gridWidth);
    void SpawnPiece(const MapPiece& piece);    // row by row
    void SetKey(const std::string& key);       // what stands below it
    void Reset();

private:
    void Started() override;
    Ref<Object> GridPiece, Parent;
    std::vector<Ref<Object>> GridPieces;
    Ref<engine::GridLayout> GridLayout;
    Ref<Label> KeyText;
    DESCRIBED(GridTestObjectManager);
};

class MapTestUI : public Component {
public:
    void Load();                               // a button for each theme
    void OnClickButton(const std::string& themeToLoad);        // a new city by it

private:
    void Started() override { Load(); }
    Ref<Object> Button, ButtonParent;
    DESCRIBED(MapTestUI);
};

// Looks for shapes of ones in a small plan, and marks what it has found: ./play development Structures
class StructureTest : public Component {
public:
    void CreateStructures();
    int LookForShape(Vector2 shape, int marker);               // how many there are; what was marked counts with its marker from then on

private:
    void Started() override { CreateStructures(); }
    static constexpr int side = 10;
    Ref<Label> Text_, Counts_;
    int mGrid[side][side] = {};                // row by row
    DESCRIBED(StructureTest);
};

}
