// "Cheer them up!" The player drags presents along lines to an angry character, whose mood gets better.
#pragma once
#include "engine/screen/Drawing.h"
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesSettings.h"

class CircleSpriteFollowLine;
class Emoji;
class LineToFollow;

class Charisma : public MinigamesBase {
public:
    void SetUp(const MinigamesSettingsBase&, int action) override;

private:
    struct Delivery { Ref<LineToFollow> line; Ref<CircleSpriteFollowLine> present; };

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
    CharismaData mData;
    std::vector<Delivery> mDeliveries;         // presents that haven't arrived yet, with their lines
    int mArrivedCount = 0;
    DESCRIBED(Charisma);
};
