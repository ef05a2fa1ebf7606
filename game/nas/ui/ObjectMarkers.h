// Shows the names of things and people in a room, each on a label beside its object. A label goes where it hides least, unless its object
// has a place for it.
#pragma once
#include "game/Game.h"

namespace engine { class Draggable; }
class RoomThing;

float sharedArea(const Rectangle&, const Rectangle&);

class ObjectMarkers : public Component {
public:
    Ref<Object> Marker;                        // the template: a Draggable whose tile has a Label
    Rectangle Character{{}, {300, 440}};       // the screen area that the hero covers
    float Top = 180, Side = 16, Bottom = 230;  // room that labels leave free at the screen's edges

    // If `place` is null or the thing itself, the label looks for the best place. Otherwise it stays at `place`.
    Ref<Draggable> Add(Ref<RoomThing>, const std::string& name, Ref<Object> place = nullptr);
    void Clear();

private:
    void LateStep(float seconds) override;

    // `offset` is the label's current position, `targetOffset` the one that it moves to. Both are relative to the thing's feet.
    struct Label { Ref<Object> object; Ref<RoomThing> thing; Ref<Object> fixedPlace; int side = -1; Vector2 offset, feet, targetOffset; };
    struct VisibleThing { Ref<RoomThing> thing; Rectangle box; };
    float Cost(const Label&, const Rectangle& place, const std::vector<VisibleThing>&, const std::vector<Rectangle>& takenAreas) const;
    std::vector<Label> mLabels;
    DESCRIBED(ObjectMarkers);
};
