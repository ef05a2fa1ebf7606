// Games of skill that are only a frame: curtain, "Go!", the snail and the end, around pieces that nobody counts yet. Who
// makes a new one begins here (./play development BareGames).
#pragma once
#include "game/minigames/skill/MinigamesBase.h"

class LineToFollow;

// Something to tap.
class Tap6 : public MinigamesBase {
    Ref<Object> CircleSpriteTap_, CircleSpriteTapRoot_, CircleSpriteMask_;
    float SlotSpeed_ = 0.5f;
    DESCRIBED(Tap6);
};

// Something to draw along a line.
class FollowLine1 : public MinigamesBase {
    Ref<Object> CircleSpriteFollow_, Water_;
    List<Ref<LineToFollow>> StraightLineList_, CurvyLineList_, MessyLineList_;
    DESCRIBED(FollowLine1);
};
