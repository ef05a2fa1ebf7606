// Somebody in a bad mood, who gets into a better one. The weather goes with it.
#pragma once
#include "game/Game.h"

namespace engine { class Puppet; }

ENUM(EmojiState, Angry, Annoyed, Happy, Joy)

class Emoji : public Component {
public:
    void ChangeState(EmojiState);
    void Pulse();                              // touched

private:
    List<std::string> Poses_, Faces_;          // by state
    Ref<Puppet> Figure_;
    Ref<Object> Weather_;                      // its children are seen by state, too
    DESCRIBED(Emoji);
};
