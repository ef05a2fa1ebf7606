// The names of things and people in a room, each on a label beside its thing. A label finds the place where it hides least, unless the
// thing has one for it.
#pragma once
#include "game/Game.h"

namespace engine { class Draggable; }
class RoomThing;

float sharedArea(const Rectangle&, const Rectangle&);

class ObjectMarkers : public Component {
public:
    Ref<Object> Marker;                        // the template: a Draggable whose tile has a Label
    Rectangle Character{{}, {300, 440}};       // where the hero stands
    float Top = 180, Side = 16, Bottom = 230;  // room that labels leave free at the screen's edges

    // The place: another one than the thing itself
    Ref<Draggable> Add(Ref<RoomThing>, const std::string& name, Ref<Object> place = nullptr);
    void Clear();

private:
    void LateStep(float seconds) override;

    // At, and where it wants to be: from the thing
    struct Label { Ref<Object> object; Ref<RoomThing> thing; Ref<Object> own; int side = -1; Vector2 at, feet, wanted; };
    struct Seen { Ref<RoomThing> thing; Rectangle box; };
    float Cost(const Label&, const Rectangle& place, const std::vector<Seen>&, const std::vector<Rectangle>& taken) const;
    std::vector<Label> mLabels;
    DESCRIBED(ObjectMarkers);
};
