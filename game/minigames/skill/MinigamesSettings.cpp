#include "game/minigames/skill/MinigamesSettings.h"
#include "engine/core/Describe.h"

DESCRIBE(MinigamesSettingsBase, MEMBER(MinigamesType_))
DESCRIBE(SpeedData, MEMBER(TargetMoves), MEMBER(AmountCircles), MEMBER(HitsNeeded))
DESCRIBE(MinigamesSettingsSpeed, MEMBER(Action1), MEMBER(Action2), MEMBER(Action3), MEMBER(Action4))
DESCRIBE(CharismaData, MEMBER(NumberLines), MEMBER(Style), MEMBER(ShowsWay))
DESCRIBE(MinigamesSettingsCharisma, MEMBER(Action1), MEMBER(Action2), MEMBER(Action3), MEMBER(Action4))
DESCRIBE(StrengthData, MEMBER(AmountCircles), MEMBER(CircleYMovement), MEMBER(CircleXMovement), MEMBER(TapsNeeded))
DESCRIBE(MinigamesSettingsStrength, MEMBER(Action1), MEMBER(Action2), MEMBER(Action3), MEMBER(Action4))
DESCRIBE(IntellectData, MEMBER(SequenceSizeX), MEMBER(SequenceSizeY), MEMBER(SequenceLength))
DESCRIBE(MinigamesSettingsIntellect, MEMBER(Action1), MEMBER(Action2), MEMBER(Action3), MEMBER(Action4))
DESCRIBE(SkillData, MEMBER(WhiteSquareSpeed), MEMBER(HitsNeeded), MEMBER(Obstacles), MEMBER(ObstaclesMovements))
DESCRIBE(MinigamesSettingsSkill, MEMBER(Action1), MEMBER(Action2), MEMBER(Action3), MEMBER(Action4))
DESCRIBE(DexterityData, MEMBER(BlueCircleSpeed), MEMBER(BlueCircleSize), MEMBER(BlueCircleAmount))
DESCRIBE(MinigamesSettingsDexterity, MEMBER(Action1), MEMBER(Action2), MEMBER(Action3), MEMBER(Action4))
