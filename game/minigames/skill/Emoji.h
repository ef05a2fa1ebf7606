// A character whose mood gets better. The weather above the character changes with the mood.
#pragma once
#include "game/Game.h"

namespace engine { class Puppet; }

ENUM(EmojiState, Angry, Annoyed, Happy, Joy)

class Emoji : public Component {
public:
    void ChangeState(EmojiState);
    void Pulse();                              // plays a short animation when a present arrives

private:
    List<std::string> Poses_, Faces_;          // the pose and the face of the character for each EmojiState
    Ref<Puppet> Figure_;
    Ref<Object> Weather_;                      // has a child for each EmojiState; only the current one is shown
    DESCRIBED(Emoji);
};
