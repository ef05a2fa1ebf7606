#include "game/minigames/skill/MinigamesSettings.h"
#include "engine/core/Describe.h"

DESCRIBE(MinigamesSettingsBase, MEMBER(MinigamesType_))
DESCRIBE(SpeedData, MEMBER(TargetMoves), MEMBER(AmountCircles), MEMBER(HitsNeeded))
DESCRIBE(MinigamesSettingsSpeed, MEMBER(Action1), MEMBER(Action2), MEMBER(Action3), MEMBER(Action4))
DESCRIBE(CharismaData, MEMBER(NumberLines), MEMBER(Style))
DESCRIBE(MinigamesSettingsCharisma, MEMBER(Action1), MEMBER(Action2), MEMBER(Action3), MEMBER(Action4))
