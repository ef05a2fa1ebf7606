// Points on what a comic panel shows, whatever that is: a bus, a comma or a person. Layouts use them to put hands, marks and lines where
// they belong.
//
//   "Target left 0.6"      the left edge of the target, at 60 % of its height
//   "Target top 0.5 0 20"  20 units above the middle of its upper edge
//   "Hero farHand"         the hero's hand
//   "-120 40"              a point of the panel
//
// The first word is the name of a slot, such as Hero, Target or Second, the id of a person in any slot, such as Grizzle, or the name of any
// other object on the stage. Then comes a part:
// - left, right, top or bottom, and where on this edge: 0 is the lower or left end, 1 the other one. Default: 0.5
// - middle (the default), face, chin (the lower edge of the face), brow (its upper edge), nearHand, farHand
// - head: where a hat belongs. For people, also if they sit or lean, this is the brow; for things, the middle of the upper edge
// The last two numbers are a distance to the right and upwards. Edges are those of the drawing, without its white border. They turn with
// it.
#pragma once
#include "engine/core/Vector.h"
#include "game/Game.h"
#include <optional>
#include <string>
#include <vector>

namespace engine { class Puppet; class PuppetAim; }

class PanelSpot {
public:
    std::string name, part = "middle";
    float along = 0.5f;
    Vector2 offset;

    bool isSet() const { return mIsSet; }
    // Returns the point in the world. None if nobody is in the slot. `panel` is any object of the panel.
    std::optional<Vector3> Find(const Object& panel) const;
    static PanelSpot Read(std::string_view text);              // throws if the text is no spot

private:
    bool mIsSet = false;
};
const Type& describe(Tag<PanelSpot>);          // lets templates contain spots

// The visible shape of an object: the outlines of its drawings and figures, in the coordinates of `frame`.
struct PanelShape {
    std::vector<Vector2> edge;
    Rectangle bounds;

    static PanelShape Of(const Object& object, const Transform& frame);
    Vector2 At(std::string_view side, float along) const;      // a point on the side "left", "right", "top" or "bottom"
    float WidthAt(float height) const;                         // `height`: 0 is the lower end, 1 the upper one
};

// Returns the rectangle around `bounds` and all visible signs and speech bubbles of the thing, in the coordinates of `frame`.
Rectangle WithWordsOf(const Object& shown, const Rectangle& bounds, const Transform& frame);

// Returns what the panel shows with this name: the character or thing in a slot, or another object on the stage. Can be null.
Ref<Object> ShownInPanel(const Object& panel, std::string_view name);
// Returns the figure of such an object if it is a person. Null for things, even if somebody is in their picture: a passenger on a bus.
Ref<engine::Puppet> PersonIn(const Object& shown);
// Returns the coordinates in which the shape of such an object is measured: they turn with it, but keep left and right.
const Transform& FrameOfShown(const Object& shown);
// Returns the face of a character or a thing, in the coordinates of `frame`. None if it has no face.
std::optional<Rectangle> FaceOfShown(const Object& shown, const Transform& frame);

// Returns the component that moves the hands and the eyes of a figure. `figure` is the object with the Puppet.
Ref<engine::PuppetAim> AimOf(Object& figure);

// Makes whatever comes into a slot as large as the slot's rectangle allows, and aligns it with the slot's pivot: with the pivot "0 0", a
// thing stands on the lower edge, and its left edge is that of the slot, which suits a thing that is pushed from the left.
//
//   <object name="Target" pivot="0 0" position="130 -400" size="560 430"><FitsInPanel personHeight="690"/></object>
class FitsInPanel : public Component {
public:
    float personHeight = 0;                    // how tall a person becomes here; 0: as tall as the rectangle
    float personBelow = 0;                     // how far a person's feet are below the slot; in close-ups, they are outside the picture
    bool withWords = false;                    // true: signs and speech bubbles in the picture of a thing need space, too
    bool standsOnEnd = false;                  // true: things that are wide and low, such as a bus, are put on their end

    void Fit(Object& shown) const;

private:
    DESCRIBED(FitsInPanel);
};
