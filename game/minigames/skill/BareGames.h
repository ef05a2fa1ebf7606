// Empty skill games, which developers can copy to begin a new game. To try them: ./play development BareGames. They have the curtain, the
// intro, the timer and the outro, but the player can't win any points.
#pragma once
#include "game/minigames/skill/MinigamesBase.h"

class LineToFollow;

// The board has a door knocker to tap.
class Tap6 : public MinigamesBase {
    Ref<Object> CircleSpriteTap_, CircleSpriteTapRoot_, CircleSpriteMask_;
    float SlotSpeed_ = 0.5f;
    DESCRIBED(Tap6);
};

// The board has a present and some lines, but the present can't be dragged yet.
class FollowLine1 : public MinigamesBase {
    Ref<Object> CircleSpriteFollow_, Water_;
    List<Ref<LineToFollow>> StraightLineList_, CurvyLineList_, MessyLineList_;
    DESCRIBED(FollowLine1);
};
