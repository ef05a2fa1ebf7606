// Receives what the player touches and types. Events come from the window, or from other code, such as a test. They are processed at
// the beginning of the next frame.
//
// A press goes to the frontmost element under the finger. It is handled by a component of the element's object. If that object has no
// component that handles presses, the nearest ancestor with such a component handles it.
#pragma once
#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/screen/Window.h"
#include <deque>
#include <set>
#include <vector>

namespace engine {

class Camera;
class World;

// A finger or the mouse.
struct Pointer {
    int number = 0;                            // 0: the mouse; 1 and higher: fingers
    // Positions and distances are in screen units. For Dragged(), `moved` is the distance since the last event. For the pointers that
    // touches() returns, it is the distance since the last frame.
    Vector2 position, start, moved;
    bool isDown = false, wentDown = false, wentUp = false;       // wentDown, wentUp: true if it happened in this frame
    Ref<Object> object;                        // the object that was pressed; null: the press hit no element
    Ref<Camera> camera;                        // the camera that shows the object; null if the object is over the screen
};

// A component that handles pointers or keys also derives from one or more of the following interfaces.
struct PressHandler {
    virtual ~PressHandler() = default;
    // True if another finger can press buttons while this object is pressed, even if Input::allowsSeveralTouches is false.
    virtual bool AllowsOtherPresses() const { return false; }
    virtual void Pressed(const Pointer&) = 0;
    virtual void Released(const Pointer&) = 0;
};
// Handles clicks: the pointer was pressed and released over the object. If another component has handled a drag meanwhile, it is no click.
struct ClickHandler {
    virtual ~ClickHandler() = default;
    virtual void Clicked(const Pointer&) = 0;
};
struct DragHandler {                           // order of the calls when the pointer goes up: Released, Clicked, DragEnded
    virtual ~DragHandler() = default;
    // Called when the pointer has moved far enough for a drag, first on the nearest handler. The first handler that returns true gets the
    // drag. If none does, the press continues, and they are asked again when the pointer moves on.
    virtual bool WantsDrag(const Pointer&) const { return true; }
    virtual void DragStarted(const Pointer&) = 0;
    virtual void Dragged(const Pointer&) = 0;
    virtual void DragEnded(const Pointer&) = 0;
};
struct ScrollHandler {
    virtual ~ScrollHandler() = default;
    virtual void Scrolled(Vector2 steps) = 0;  // `steps`: how far the mouse wheel was turned
};
struct TypingHandler {                         // receives typed text and keys while it has the focus
    virtual ~TypingHandler() = default;
    virtual void Typed(const std::string& text) = 0;
    virtual void KeyPressed(const std::string& key) = 0;
    virtual void FocusLost() = 0;
};

class Input : public Target {
public:
    explicit Input(World&);

    void take(const InputEvent& event) { mWaiting.push_back(event); }

    // The main pointer: the first finger, or the mouse. pointer() returns its number.
    int pointer() const { return mPrimary.number; }
    Vector2 position() const { return mPrimary.position; }
    bool isDown() const { return mPrimary.isDown; }
    bool isBusy() const;                       // true if the pointer is down, and isn't just resting on the screen, see keepActive()
    bool wentDown() const { return mPrimary.wentDown; }
    bool wentUp() const { return mPrimary.wentUp; }
    bool isOverElement() const;                // true if an element is under the pointer, so that touches don't reach the world

    const std::vector<Pointer>& touches() const { return mPointers; }       // pointers that are down, or went up in this frame
    bool anythingWentDown() const { return mAnythingWentDown; }             // in this frame: a key, the left mouse button or a finger
    bool isAnythingDown() const;               // true if a key or a pointer is down; pointers that just rest don't count, see keepActive()
    double untouchedSeconds() const;           // seconds in real time since the last touch, mouse movement or key
    // Lets untouchedSeconds() begin at 0 again. Call this every few seconds while the player watches something that plays by itself.
    // Otherwise, the display could go dark.
    void keepAwake();
    bool isKeyDown(const std::string& key) const { return mKeys.contains(key); }       // key names: "A", "Space", "Escape", "`"
    bool keyWentDown(const std::string& key) const { return mKeysDown.contains(key); }
    bool keyWentUp(const std::string& key) const { return mKeysUp.contains(key); }

    void focus(Ref<TypingHandler>);            // sends typed text and keys to this handler; null: to none
    Ref<TypingHandler> focused() const { return mFocus; }
    Event<bool> OnTyping;                      // true: a field gets the focus while no other has it; false: no field has the focus any more

    bool allowsSeveralTouches = true;          // false: only the first finger counts, but see AllowsOtherPresses()

    // Call this when something new has appeared. If the player has touched the screen within the last second, a touch at the same place is
    // ignored for 0.65 seconds, because many children touch twice. It isn't needed if only a button has moved: that is detected.
    // If the finger stays down, and isn't over anything that can be clicked, it counts from then on: it can steer, for example.
    void ignoreSecondTouch();

    // A finger that hasn't moved for 2 seconds counts as resting: it may be a palm, or the thumb that holds the tablet. The next touch
    // cancels the press of a resting finger, unless both can press at the same time (see AllowsOtherPresses). Code that needs a finger for
    // longer prevents this by calling keepActive() in each frame. The same is true for the mouse while its button is down.
    void keepActive(int pointer);

    // Ends all presses of this object and of everything below it without a click. Call this when a question has been answered: another
    // finger may still hold a second answer, and would otherwise click it if the next question appears at the same place.
    void cancelPressesOn(const Object&);

    static constexpr float dragThreshold = 28; // distance in units after which a press is a drag; large, because children's fingers slip
    static bool isDrag(const Pointer&);        // true if the pointer has moved too far for a tap; fingers may slip further than the mouse

private:
    struct Press {
        int pointer;
        Vector2 restPosition;                  // position near which the pointer has been resting
        double restingSince;                   // time when the pointer came to restPosition, or of the last keepActive(), in real time
        Ref<PressHandler> press;
        Ref<ClickHandler> click;
        std::vector<Ref<DragHandler>> drags;   // handlers that can take a drag, nearest first
        Ref<DragHandler> drag;                 // the handler that took the drag; null: none yet
    };
    struct FirstTouch {                        // a touch that can be followed by an unintended second one
        Vector2 at;
        double until = -1;                     // end of the time in which the second one is ignored, in real time
        Ref<ClickHandler> handler;             // only for mLastTouch: what was touched; null: nothing that can be clicked
    };
    struct SecondTouch {                       // an ignored touch whose finger is still down
        int pointer;
        Vector2 position;
        double since;                          // time when the finger went down, in real time
    };
    void begin();
    void handle(const InputEvent&);
    void press(const InputEvent&);
    void startPress(int pointer, Vector2 at, bool wentDown);
    void countHeldTouches();
    void move(const InputEvent&);
    void release(int pointer, Vector2 position, bool isCancelled);
    void key(const InputEvent&);
    bool isSecondTouch(Vector2 at) const;
    static bool onlyRests(const Press&);
    void cancel(int pointer);
    void cancelAll();                          // cancels all presses when the game is paused: there may be no events for their releases
    Pointer* find(int number);
    Press* pressOf(int number);
    void startDrag(Press&, const Pointer&);

    std::deque<InputEvent> mWaiting;
    std::vector<Pointer> mPointers;
    std::vector<Press> mPresses;
    std::vector<SecondTouch> mSecondTouches;
    Pointer mPrimary;
    FirstTouch mLastTouch, mIgnoredTouch;      // mIgnoredTouch: the last touch before a call of ignoreSecondTouch()
    std::set<std::string> mKeys, mKeysDown, mKeysUp;
    Ref<TypingHandler> mFocus;
    bool mAnythingWentDown = false;
    double mLastUsed = 0;                      // time of the last input, in real time
};

Input& input();                                // the current world's instance

// Returns true if there was no input for a minute. Decorations pause then, so that nothing has to be drawn, which saves power.
bool isPlayerAway();

// True if controls on this object can be used: no CanvasGroup on this object or an ancestor disables them.
bool isInteractable(const Object&);

}
