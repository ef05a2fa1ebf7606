// "Cheer them up!" The player drags presents along lines to an angry character, whose mood gets better.
#pragma once
#include "engine/screen/Drawing.h"
#include "game/minigames/skill/MinigamesBase.h"

namespace engine { class Puppet; }
class CircleSpriteFollowLine;
class LineToFollow;

ENUM(EmojiState, Angry, Annoyed, Happy, Joy)

// A character whose mood gets better. The weather above the character changes with the mood.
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

class Charisma : public MinigameWithLevels<MinigamesSettingsCharisma> {
    struct Delivery { Ref<LineToFollow> line; Ref<CircleSpriteFollowLine> present; };

    std::string Instruction() const override { return "Follow the line! Cheer them up!"; }
    void InitializeMinigame() override;
    void Step(float seconds) override;
    void Arrive(const Delivery&);
    void ShowNext();

    Ref<Object> CircleSpriteFollow_;           // template of a present; each copy gets one of the drawings in Presents_
    Ref<Emoji> Emoji_;
    Ref<Object> DragTarget_;                   // where the pointing hand drags the next present
    List<Ref<LineToFollow>> StraightLineList_, CurvyLineList_, MessyLineList_;
    List<std::shared_ptr<const Drawing>> Presents_;
    List<std::string> Grumps_;                 // figures of the characters who may be angry
    std::vector<Delivery> mDeliveries;         // presents that haven't arrived yet, with their lines
    int mArrivedCount = 0;
    DESCRIBED(Charisma);
};
