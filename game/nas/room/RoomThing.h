// A thing or a person in a room, as they are seen: the template of their state, which hops when it is touched.
//
//   <template from="Events/Thing" name="LETTERBOX" position="0 0 0.5"><RoomThing id="LETTERBOX" name="letterbox"/></template>
//
// In the state "Open" that is VelmoTheater/Props/LETTERBOX_Open, or VelmoTheater/Props/LETTERBOX when it looks the same in all.
#pragma once
#include "engine/screen/Draggable.h"
#include "game/Game.h"
#include <optional>

class RoomThing : public Component, public PressHandler, public ClickHandler, public DragHandler {
public:
    std::string id, name;                      // the name as sentences have it
    std::string state = "Default";             // at first

    void SetState(const std::string&);
    void ShowAnew();                           // comes into its state once more: whoever looked elsewhere sees it happen
    bool HasState(const std::string&) const;
    void GoTo(Vector3 place);                  // in the room; it is there at once
    void Travel();                             // lets see how it got there, from where it stood before
    void Hop();
    void Watch(const std::string& pose, const std::string& face);          // people, until the next one; empty: as they were
    void Show(bool);                           // it may be part of another one's picture
    bool IsShown() const;
    void GiveAway();                           // somebody has it, and for a moment it is gone: later sentences may need it again

    Rectangle Box() const;                     // that it fills on the screen while it stands still
    Vector2 Feet() const;
    Ref<Object> Picture() const { return mShown; }             // of its state
    Vector3 Middle() const;                    // of what is shown, in the room

    Ref<Draggable> Word;                       // is touched and dragged in its place: a word, not the thing, goes into a sentence
    Event<> OnTouch;

    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override {}
    void Clicked(const Pointer& p) override { if (Word) Word->Clicked(p); }
    bool WantsDrag(const Pointer& p) const override { return Word && Word->WantsDrag(p); }
    void DragStarted(const Pointer& p) override { if (Word) Word->DragStarted(p); }
    void Dragged(const Pointer& p) override { if (Word) Word->Dragged(p); }
    void DragEnded(const Pointer& p) override { if (Word) Word->DragEnded(p); }

private:
    void Created() override;
    void LateStep(float seconds) override;
    void GoOn(float seconds);
    void Wobble(float seconds);

    Ref<Object> mShown;
    Vector2 mPlace;                            // of what is shown
    std::string mPose, mFace;                  // its own, while it watches
    float mHop = 1;                            // how far the hop has come; 1: it stands
    std::optional<Vector3> mBefore;            // where it stood when it was last seen; none: where it is
    Vector3 mGoal;
    float mWay = 1;                            // how far it has come; 1: it is there
    float mGone = 0;                           // seconds until it is back; 0: nobody has it
    Vector3 mScale;
    DESCRIBED(RoomThing);
};

// What a new state does to the others in the room, for a moment: people look on, and things that are in its picture leave their places.
class Onlookers : public Component {
public:
    float at = 0.7f, until = 4;                // seconds
    std::string pose = "Cheer", face = "Joy";
    List<std::string> takes;

private:
    void End();                                // the moment is over
    void Take(bool isTaken);
    void Enabled() override { mTime = 0; }
    void Disabled() override { End(); }
    void Step(float seconds) override;
    void Tell(const std::string& pose, const std::string& face);
    float mTime = 0;
    DESCRIBED(Onlookers);
};
