// Shows a city that was drawn just now as its plan, beside the city itself, and offers all themes that it can be drawn by:
// ./play development PlaySet MapGenerationExample
#pragma once
#include "game/world/mapgen/PlaySetMap.h"

namespace engine { class GridLayout; class Image; class Label; }

namespace Tarnwick::MapGenerator {

// One piece: its doors, and in its colour what it is.
class GridPieceObjectTest : public Component {
public:
    void Show(const MapPiece&);

private:
    Colour EntranceColour, ExitColour, RoomColour, CriticalPathColour;
    Ref<Image> BG;
    Ref<Object> North, East, South, West, Room;
    DESCRIBED(GridPieceObjectTest);
};

class GridTestObjectManager : public Component {
public:
    void Show();                               // the city that stands there

private:
    void Started() override;
    Ref<Object> GridPiece, Parent;
    Ref<engine::GridLayout> GridLayout;
    Ref<Label> KeyText;
    DESCRIBED(GridTestObjectManager);
};

class MapTestUI : public Component {
    void Started() override;                   // a button for each theme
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
