// What the player touches and types. Events come from the window, from a journey or from a test, all the same way, and count at
// the beginning of the next frame.
//
// A press goes to the frontmost element there: to its object, or the nearest one above it, that has a component for it.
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
    int number = 0;                            // 0 the mouse, 1 and on the fingers
    Vector2 position, start, moved;            // in the screen's units; moved: since the last event, or in this frame
    bool isDown = false, wentDown = false, wentUp = false;       // the last two: in this frame
    Ref<Object> object;                        // that it pressed; none: the world
    Ref<Camera> camera;                        // that shows the object; none for what lies over the screen
};

// Components that handle pointers derive from these too.
struct PressHandler {
    virtual ~PressHandler() = default;
    virtual bool LeavesButtons() const { return false; }       // to the other hand, also where only the first finger counts
    virtual void Pressed(const Pointer&) = 0;
    virtual void Released(const Pointer&) = 0;
};
struct ClickHandler {                          // pressed and released there, without dragging something else meanwhile
    virtual ~ClickHandler() = default;
    virtual void Clicked(const Pointer&) = 0;
};
struct DragHandler {                           // the order at the end: Released, Clicked, DragEnded
    virtual ~DragHandler() = default;
    // Asked when a drag begins, from the nearest to the farthest; the first that answers true gets it. While none does the press goes on.
    virtual bool WantsDrag(const Pointer&) const { return true; }
    virtual void DragStarted(const Pointer&) = 0;
    virtual void Dragged(const Pointer&) = 0;
    virtual void DragEnded(const Pointer&) = 0;
};
struct ScrollHandler {
    virtual ~ScrollHandler() = default;
    virtual void Scrolled(Vector2 steps) = 0;  // of a mouse wheel
};
struct TypingHandler {                         // gets the keys while it has the focus
    virtual ~TypingHandler() = default;
    virtual void Typed(const std::string& text) = 0;
    virtual void KeyPressed(const std::string& key) = 0;
    virtual void FocusLost() = 0;
};

class Input : public Target {
public:
    explicit Input(World&);

    void take(const InputEvent& event) { mWaiting.push_back(event); }

    // The first finger or the mouse.
    int pointer() const { return mPrimary.number; }
    Vector2 position() const { return mPrimary.position; }
    bool isDown() const { return mPrimary.isDown; }
    bool isBusy() const;                       // it is down, and doesn't only rest
    bool wentDown() const { return mPrimary.wentDown; }
    bool wentUp() const { return mPrimary.wentUp; }
    bool isOverElement() const;                // touches there don't reach the world

    const std::vector<Pointer>& touches() const { return mPointers; }       // that are down, or went up in this frame
    bool anythingWentDown() const { return mAnythingWentDown; }             // a key, a button or a finger
    bool isAnythingDown() const;               // that does something: no finger that only rests
    double untouchedSeconds() const;           // since anybody touched, moved or typed anything, in real time
    bool isKeyDown(const std::string& key) const { return mKeys.contains(key); }       // "A", "Space", "Escape", "`"
    bool keyWentDown(const std::string& key) const { return mKeysDown.contains(key); }
    bool keyWentUp(const std::string& key) const { return mKeysUp.contains(key); }

    void focus(Ref<TypingHandler>);            // none: nobody types
    Ref<TypingHandler> focused() const { return mFocus; }
    Event<bool> OnTyping;                      // a field has the focus now, or none has any more

    bool allowsSeveralTouches = true;          // otherwise only the first finger counts

    // Something new lies where a finger just was. Many children touch twice: for a moment the second touch there counts for nothing.
    // Another button that has come under the finger needn't ask for it.
    void ignoreSecondTouch();

    // A finger that hasn't moved for a while only rests there, as a palm does, or the thumb that holds the tablet. It gives way to the
    // next one, unless whoever follows it says so in each frame.
    void keep(int pointer);

    static constexpr float dragThreshold = 28; // units that a press may wander before it is a drag: small and slow fingers do

private:
    struct Press {
        int pointer;
        Vector2 rests;                         // there, more or less,
        double since;                          // in real time
        Ref<PressHandler> press;
        Ref<ClickHandler> click;
        std::vector<Ref<DragHandler>> drags;   // that may want it, the nearest first
        Ref<DragHandler> drag;                 // that got it
    };
    struct FirstTouch {                        // a second one may follow
        Vector2 at;
        double until = -1;                     // in real time
        Ref<ClickHandler> touched;             // that lay there
    };
    void begin();
    void handle(const InputEvent&);
    void press(const InputEvent&);
    void move(const InputEvent&);
    void release(const InputEvent&, bool isCancelled);
    void key(const InputEvent&);
    bool isSecondTouch(Vector2 at) const;
    static bool onlyRests(const Press&);
    void cancel(int pointer);
    void letGo();                              // the window went away: nobody will tell of what is released meanwhile
    Pointer* find(int number);
    Press* pressOf(int number);
    void startDrag(Press&, const Pointer&);

    std::deque<InputEvent> mWaiting;
    std::vector<Pointer> mPointers;
    std::vector<Press> mPresses;
    Pointer mPrimary;
    FirstTouch mLast, mIgnoring;               // of all clicks; before something that asked to be spared the second one
    std::set<std::string> mKeys, mKeysDown, mKeysUp;
    Ref<TypingHandler> mFocus;
    bool mAnythingWentDown = false;
    double mLastUsed = 0;                      // in real time
};

Input& input();                                // of the running world

// Whether controls on this object work: no CanvasGroup around it says otherwise.
bool isInteractable(const Object&);

}
