// Shows the plan of a generated city beside the city itself, and a button for each theme, which generates a new city.
// ./play development PlaySet MapGenerationExample
#pragma once
#include "engine/screen/Image.h"
#include "game/world/mapgen/PlaySetMap.h"

namespace engine { class GridLayout; class Label; }

namespace Tarnwick::MapGenerator {

// One square of the city plan. It shows a piece of the city with its doors. The colour shows the kind of piece, such as an entrance.
class GridPieceObjectTest : public Component {
public:
    void SetUpDoor(DoorPosition position, DoorStatus status);
    void SetUpAsRoom(RoomPosition position);   // `position`: where the piece lies within its room
    // Each of these functions gives the piece the colour of its kind.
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
    void Show();                               // shows the plan of the current city
    void SetUpGrid(int gridWidth);
    void SpawnPiece(const MapPiece& piece);    // draws a piece of the city on the next free square of the plan
    void SetKey(const std::string& key);       // shows a text above the city plan: the name and the size of the city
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
    void Load();                               // shows a button for each theme
    void OnClickButton(const std::string& themeToLoad);        // generates a new city with this theme

private:
    void Started() override { Load(); }
    Ref<Object> Button, ButtonParent;
    DESCRIBED(MapTestUI);
};

// Searches a small grid of numbers for rectangles that are filled with ones, and marks them: ./play development Structures
class StructureTest : public Component {
public:
    void CreateStructures();
    // Searches for rectangles of the size `shape`, overwrites their cells with `marker`, and returns how many it found. A rectangle counts
    // if the sum of its cells equals its area. This sum also includes markers from earlier searches.
    int LookForShape(Vector2 shape, int marker);

private:
    void Started() override { CreateStructures(); }
    static constexpr int side = 10;
    Ref<Label> Text_, Counts_;
    int mGrid[side][side] = {};                // the cells of the grid, row by row
    DESCRIBED(StructureTest);
};

}
