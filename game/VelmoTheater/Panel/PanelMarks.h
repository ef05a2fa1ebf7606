// Marks that belong to what a panel shows, whatever it is: a star where two things meet, a rope, a dotted way, a ghost, or mud on a thing.
// All positions are PanelSpots, such as "Target top".
#pragma once
#include "engine/screen/Graphic.h"
#include "game/Game.h"
#include "game/VelmoTheater/Panel/PanelAnimation.h"
#include "game/VelmoTheater/Panel/PanelSpot.h"

// Keeps an object at a spot. If the object itself moves, put the movement (Entrance) on a child.
//
//   <object name="Star"><PinnedInPanel at="Target left"/><object size="150 150"><Image drawing="VelmoTheater/Bits/Star"/></object></object>
//   <object name="Nightcap" size="200 150"><PinnedInPanel at="Target top" width="1.1"/>...     as wide as the target's head
class PinnedInPanel : public Component {
public:
    PanelSpot at;
    float width = 0;                           // width of the object, as a multiple of the target's width at this height; 0: as it is
    bool isTurned = true;                      // the object turns with the character or thing

private:
    void LateStep(float seconds) override;
    DESCRIBED(PinnedInPanel);
};

// A line between two spots. It appears in `seconds`, beginning at `from`.
//
//   <object name="Way"><PanelLine from="Hero farHand" to="Second top" arc="160" look="Dots" hasArrow="true"/></object>
ENUM(PanelLineLook, Dots, Solid, Rope)         // Rope: with an ink outline
class PanelLine : public Graphic, public PanelAnimation {
public:
    PanelSpot from, to;
    float arc = 0;                             // how high the line rises between its ends; negative: how far it sags
    PanelLineLook look{};
    float width = 12;
    bool hasArrow = false;
    float at = 0, seconds = 0;                 // when the line begins to appear, and how long this takes

    PanelLine() { isTouchable = false; }
    void Play() override { mTime = 0; }
    void SkipToEnd() override { mTime = at + seconds; }
    void draw(Painter&) const override;

private:
    void Enabled() override { Play(); }
    void LateStep(float passed) override;
    float mTime = 0;
    Vector2 mFrom, mTo;                        // in the object's coordinates
    bool mIsVisible = false;                   // false: one of the spots doesn't exist in this panel
    DESCRIBED(PanelLine);
};

// Gives the Image of its object a picture of what is in a slot, and puts the Image exactly over it. So persons and things can be changed in
// the same ways:
//
//   <object name="Ghost" position="-90 0"><Image colour="#ffffff60"/><PictureInPanel stays="true"/></object>            where it was before
//   <object name="Mud"><Image/><Mask showsItself="false"/><PictureInPanel hasFace="true"/> drawings of mud </object>    only on the thing
//   <object name="Torn"><Image material="VelmoTheater/Effects/Torn"/><PictureInPanel hides="true"/></object>           instead of the thing
//
// The object's own position, rotation and scale are added to those of the slot. The size of the object is that of the thing, so its
// children can use `at` and anchors to be at a certain part of the thing.
class PictureInPanel : public Component, public PanelAnimation {
public:
    std::string of = "Target";                 // name of the slot
    std::string pose, face;                    // of a person in the picture; empty: as in the panel
    bool stays = false;                        // true: stays at the slot's final place while the character or thing moves
    bool hasFace = false;                      // true: draws the face again, in front of the picture's children
    bool hides = false;                        // true: what is in the slot becomes invisible, also in later pictures of it
    float at = 0;                              // seconds until the picture appears

    void Play() override { mTime = 0; }
    void SkipToEnd() override;

private:
    void Started() override;
    void LateStep(float seconds) override;
    void Photograph(Object& shown);
    void AddFace(Object& shown);
    void CopyFaceOfThing();                    // its face can change while the panel plays
    void Place();
    void Grow();                               // when it appears

    float mTime = 0;
    Vector3 mPlacedScale{1, 1, 1};
    Vector3 mOffset, mScale{1, 1, 1};          // of the template
    Quaternion mTurn;
    Rectangle mBounds;                         // the part of the character or thing that the picture shows, in its own coordinates
    Ref<Object> mShown, mFace;
    DESCRIBED(PictureInPanel);
};
