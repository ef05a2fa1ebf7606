// Displays a thing or a person in a room or in the street: shows the template of its state, and hops when it is touched.
//
//   <template from="Events/Thing" name="LETTERBOX" position="0 0 0.5"><RoomThing id="LETTERBOX" name="letterbox"/></template>
//
// In the state "Open", it shows VelmoTheater/Props/LETTERBOX_Open, or VelmoTheater/Props/LETTERBOX if there is no such template.
#pragma once
#include "engine/screen/Draggable.h"
#include "game/Game.h"
#include <optional>

class RoomThing : public Component, public PressHandler, public ClickHandler, public DragHandler {
public:
    std::string id, name;                      // `name` is used in sentences in the street; rooms use the name of the UniqueObject
    std::string state = "Default";             // the thing's current state; at first, its initial state

    void SetState(const std::string&);
    void ReplayChange();                       // shows the thing's last change again, for example because a comic covered the room
    bool HasState(const std::string&) const;
    void GoTo(Vector3 place);                  // moves the thing to this place in the room, immediately
    void AnimateMove();                        // lets the thing glide from its old position to the one that GoTo has set
    void Hop();
    // Changes the pose and face of the person in the current picture. Empty: the person's own pose or face.
    void ShowPose(const std::string& pose, const std::string& face);
    // true: shows the thing; false: hides it, for example while it is part of another thing's picture.
    void Show(bool);
    bool IsShown() const;
    // Hides a thing that was given away. It returns after a moment, because later sentences may need it.
    void GiveAway();

    Rectangle Box() const;                     // area that the thing covers on the screen; small movements (Fidget) don't change it
    Vector2 Feet() const;
    Ref<Object> Picture() const { return mPicture; }           // picture of the current state: an instance of a template
    Vector3 Middle() const;                    // centre of the picture, in world coordinates

    // The label with the thing's name. Taps and drags on the thing are passed on to this label, which puts the name into the sentence. But
    // a drag to the side turns the view of the room instead (NASCameraControl).
    Ref<Draggable> NameLabel;
    Event<> OnTouch;

    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override {}
    void Clicked(const Pointer& p) override { if (NameLabel && !mIsDragged) NameLabel->Clicked(p); }
    bool WantsDrag(const Pointer& p) const override { return NameLabel && NameLabel->WantsDrag(p); }
    void DragStarted(const Pointer&) override { mIsDragged = true; }
    void Dragged(const Pointer&) override;
    void DragEnded(const Pointer&) override;

private:
    void Created() override;
    void LateStep(float seconds) override;
    void StepMove(float seconds);
    void Wobble(float seconds);

    Ref<Object> mPicture;
    Vector2 mPicturePosition;
    std::string mPose, mFace;                  // the person's own pose and face, while ShowPose replaces them
    float mHop = 1;                            // progress of a hop, from 0 to 1; 1: stands still
    std::optional<Vector3> mMoveStart;         // the thing's position before GoTo; empty: there is no movement to show
    Vector3 mMoveGoal;
    float mMoveProgress = 1;                   // progress of the movement, from 0 to 1; 1: the thing has arrived
    bool mIsDragged = false;                   // true while a finger drags the thing's name, or turns the view
    float mSecondsUntilVisible = 0; // after GiveAway: time until the thing is visible again; otherwise 0 or less
    Vector3 mScale;
    DESCRIBED(RoomThing);
};

// On the picture of a thing's state: shows for a moment how the rest of the room reacts when the thing gets this state. All other people
// take the pose and face that are set here, and things and people that the picture already contains are hidden. Afterwards, these people
// stand in the room again, and the picture shows them no longer, so that players never see them twice.
//
//   <RoomReaction pose="Cheer" face="Joy" hides="BUN"/>
class RoomReaction : public Component {
public:
    float delay = 0.7f;                        // seconds until people react; things are hidden immediately
    float duration = 4;                        // seconds until everything is as before, including `delay`
    std::string pose = "Cheer", face = "Joy";
    List<std::string> hides;                   // ids of the RoomThings that are hidden during the reaction

private:
    void End();
    void SetThingsHidden(bool areHidden);
    void SetPeopleInPicture(bool areShown);
    void Enabled() override { mTime = 0; }
    void Disabled() override { End(); }
    void Step(float seconds) override;
    void SetPoses(const std::string& pose, const std::string& face);
    float mTime = 0;
    DESCRIBED(RoomReaction);
};
