// Shows the names of things and people in a room or in the street, each on a label beside its object. A label goes where it hides least,
// unless its object has a place for it.
#pragma once
#include "game/Game.h"

namespace engine { class Draggable; }
class RoomThing;

float sharedArea(const Rectangle&, const Rectangle&);

class ObjectMarkers : public Component {
public:
    Ref<Object> Marker;                        // template of the labels: a Draggable whose tile has a Label
    Rectangle Character{{}, {300, 440}};       // the screen area that the hero covers
    List<Ref<Object>> Avoids;                  // other elements on the screen; labels don't go where one of these is visible
    float Top = 180, Side = 16, Bottom = 230;  // space that labels leave free at the screen's edges

    // If `place` is null or the thing itself, the label looks for the best place. Otherwise it stays at `place`.
    Ref<Draggable> Add(Ref<RoomThing>, const std::string& name, Ref<Object> place = nullptr);
    void Clear();

private:
    void LateStep(float seconds) override;

    struct Label {
        Ref<Object> object;
        Ref<RoomThing> thing;
        Ref<Object> fixedPlace;                // null: the label looks for the best side of the thing
        int side = -1;                         // index of the label's place in placesBeside(); -1: the label wasn't placed yet
        Vector2 feet;                          // screen position of the thing's feet in the last frame
        Vector2 offset, targetOffset;          // from the feet to the label's current position, and to the one that it moves to
    };
    struct VisibleThing { Ref<RoomThing> thing; Rectangle box; };
    void PlaceLabel(Label&, const std::vector<VisibleThing>&, float seconds);
    static Rectangle AreaOf(const Label&);     // where the label is as soon as it stops moving
    std::vector<Rectangle> AvoidedAreas() const;
    float Cost(const Label&, const Rectangle& place, const std::vector<VisibleThing>&, const std::vector<Rectangle>& takenAreas) const;
    std::vector<Label> mLabels;
    DESCRIBED(ObjectMarkers);
};
