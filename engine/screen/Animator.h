// Plays what a controller describes: states, what moves in them, and what leads from one to the next. docs/animation.md
// shows how one is written.
#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Object.h"
#include "engine/screen/Ease.h"
#include <map>
#include <memory>
#include <set>
#include <string>

namespace engine {

// A value of up to four numbers at a moment; written "0.5: 1.2 1.2".
struct AnimationKey {
    float at = 0;
    float value[4] = {};
    int count = 0;
    DESCRIBED(AnimationKey);
};

struct AnimationTrack {
    std::string of;                            // the object, from the animator's on; empty: that one itself
    std::string setting;                       // position, rotation, scale, size, alpha, active; or Component.setting
    List<AnimationKey> keys;
    Ease ease = Ease::InOutSine;               // between two keys
    DESCRIBED(AnimationTrack);
};

struct AnimationCall {
    float at = 0;                              // seconds from the state's start
    std::string call;                          // as a listener in a scene file: "Card.Land(3)"
    DESCRIBED(AnimationCall);
};

struct AnimatorState {
    std::string name;
    float length = 1;                          // seconds
    bool loops = false;
    List<AnimationTrack> tracks;
    List<AnimationCall> calls;
    DESCRIBED(AnimatorState);
};

struct AnimatorTransition {
    std::string from;                          // empty: any state but its own target
    std::string to;
    std::string on;                            // the trigger that it uses up
    std::string when;                          // "Open", "!Open", "Mood=3": all that are named must hold
    bool atEnd = false;                        // only once the state has played to its end
    DESCRIBED(AnimatorTransition);
};

struct AnimatorController {
    std::string start;                         // a state; empty: the first
    List<AnimatorState> states;
    List<AnimatorTransition> transitions;      // the first that fits is taken
    bool rests = false;                        // when nobody is there, as what only decorates does (engine/screen/Rest.h)
    const AnimatorState* find(std::string_view name) const;
    DESCRIBED(AnimatorController);
};
const Type& describe(Tag<std::shared_ptr<const AnimatorController>>);

class Animator : public Component {
public:
    std::shared_ptr<const AnimatorController> controller;      // may be changed at any time: the new one begins at its start
    float speed = 1;

    // What no transition asks for does no harm. A trigger stays set until one uses it up.
    void setTrigger(std::string name) { mTriggers.insert(std::move(name)); }
    void resetTrigger(const std::string& name) { mTriggers.erase(name); }
    void setBool(const std::string& name, bool value) { mValues[name] = value; }
    void setInt(const std::string& name, int value) { mValues[name] = value; }
    int value(const std::string& name) const;

    std::string state() const;                 // the current one's name
    float progress() const;                    // through it: 1 at its end, more in later rounds of a loop
    void play(std::string_view state, float progress = 0);     // at once; nothing when there is no such state

    Event<std::string, float> OnStateEntered;  // its name and its length in seconds
    Event<std::string> OnStateEnded;           // of one that doesn't loop

    void update(float seconds);                // each frame, by itself

private:
    struct Playing;
    void Enabled() override;
    void enter(const AnimatorState&);
    bool takeTransition();
    bool holds(std::string_view conditions) const;
    void call(float from, float to);
    std::shared_ptr<const AnimatorController> mPlayed;
    std::shared_ptr<Playing> mPlaying;         // the current state, with what it moves already found
    std::set<std::string> mTriggers;
    std::map<std::string, int> mValues;
    DESCRIBED(Animator);
};

}
