// "Cheer them up!" Somebody is angry; each present that is drawn along its line to them makes them happier.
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
    struct Way { Ref<LineToFollow> line; Ref<CircleSpriteFollowLine> present; };

    void InitializeMinigame() override;
    void Step(float seconds) override;
    void Arrive(const Way&);
    void ShowNext();
    void ShowWayAhead();

    Ref<Object> CircleSpriteFollow_;           // a present's template; `Presents` are what it may be
    Ref<Emoji> Emoji_;
    Ref<Object> Ahead_;                        // where the hand draws the next present: as far as a finger gets without a bend
    List<Ref<LineToFollow>> StraightLineList_, CurvyLineList_, MessyLineList_;
    List<std::shared_ptr<const Drawing>> Presents_;
    List<std::string> Grumps_;                 // who may be in a bad mood
    CharismaData mData;
    std::vector<Way> mWays;                    // that are still to go
    int mArrived = 0;
    DESCRIBED(Charisma);
};
