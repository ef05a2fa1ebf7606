#include "game/minigames/skill/BareGames.h"
#include "engine/core/Describe.h"
#include "game/minigames/skill/LineToFollow.h"

DESCRIBE(Tap6, MEMBER(CircleSpriteTap_), MEMBER(CircleSpriteTapRoot_), MEMBER(CircleSpriteMask_), MEMBER(SlotSpeed_))
DESCRIBE(FollowLine1, MEMBER(CircleSpriteFollow_), MEMBER(Water_), MEMBER(StraightLineList_), MEMBER(CurvyLineList_),
    MEMBER(MessyLineList_))
