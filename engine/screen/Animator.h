// Plays animations that a controller describes: its states, the settings that each state animates, and the transitions between states.
// docs/animation.md shows how to write a controller.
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

// A keyframe: a time in seconds, and a value of up to four numbers. Written as "0.5: 1.2 1.2".
struct AnimationKey {
    float at = 0;
    float value[4] = {};
    int count = 0;
    DESCRIBED(AnimationKey);
};

struct AnimationTrack {
    std::string of;                            // path from the animator's object to the animated one; empty: the animator's object itself
    std::string setting;                       // position, rotation, scale, size, alpha, active, or a component's member: "Image.fill"
    List<AnimationKey> keys;
    Ease ease = Ease::InOutSine;               // how values are interpolated between two keys
    DESCRIBED(AnimationTrack);
};

struct AnimationCall {
    float at = 0;                              // seconds from the state's start
    std::string call;                          // operation to call, written like a listener in a scene file: "Card.Land(3)"
    DESCRIBED(AnimationCall);
};

struct AnimatorState {
    std::string name;
    float length = 1;                          // duration of the state in seconds
    bool loops = false;
    List<AnimationTrack> tracks;
    List<AnimationCall> calls;
    DESCRIBED(AnimatorState);
};

struct AnimatorTransition {
    std::string from;                          // state in which the transition begins; empty: any state except `to`
    std::string to;
    std::string on;                            // required trigger, which is reset when the transition is taken; empty: needs no trigger
    std::string when;                          // conditions, separated by spaces; all must be true: "Open !Busy Mood=3"
    bool atEnd = false;                        // true: the transition waits until the current state has played to its end
    DESCRIBED(AnimatorTransition);
};

struct AnimatorController {
    std::string start;                         // name of the first state to play; empty: the first one in `states`
    List<AnimatorState> states;
    List<AnimatorTransition> transitions;      // if several are possible, the first one is taken
    bool rests = false;                        // true for decorations: they pause after a minute without input, see isPlayerAway()
    const AnimatorState* find(std::string_view name) const;
    DESCRIBED(AnimatorController);
};
const Type& describe(Tag<std::shared_ptr<const AnimatorController>>);

class Animator : public Component {
public:
    std::shared_ptr<const AnimatorController> controller;      // can be changed at any time; the new controller begins at its start state
    float speed = 1;

    // Set the triggers and values that decide which transitions are taken (AnimatorTransition::on and `when`). Names that no transition
    // uses have no effect. A trigger stays set until a transition uses it, or until resetTrigger().
    void setTrigger(std::string name) { mTriggers.insert(std::move(name)); }
    void resetTrigger(const std::string& name) { mTriggers.erase(name); }
    void setBool(const std::string& name, bool value) { mValues[name] = value; }
    void setInt(const std::string& name, int value) { mValues[name] = value; }
    int value(const std::string& name) const;

    std::string state() const;                 // name of the current state; empty if none is playing
    float progress() const;                    // progress through the current state: 1 at its end; in a looping state, it grows beyond 1
    void play(std::string_view state, float progress = 0);     // enters the state immediately; does nothing if it doesn't exist

    Event<std::string, float> OnStateEntered;  // called with the state's name and its length in seconds
    Event<std::string> OnStateEnded;           // called with the state's name at its end; never for looping states

    void update(float seconds);                // plays the next `seconds`; called automatically in each frame

private:
    struct Playing;
    void Enabled() override;
    void enter(const AnimatorState&);
    bool takeTransition();
    bool areMet(std::string_view conditions) const;
    void call(float from, float to);
    std::shared_ptr<const AnimatorController> mPlayed;
    std::shared_ptr<Playing> mPlaying;         // current state, with the objects and settings that it animates; null if none is playing
    std::set<std::string> mTriggers;
    std::map<std::string, int> mValues;
    DESCRIBED(Animator);
};

}
