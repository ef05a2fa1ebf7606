// How hard the games of skill are: four records for each, from easy to hard.
//
// Each way of doing things has a game: "Quickly" is of the category Speed, so resources/Minigames/ScriptableObject/Speed_Settings.xml tells
// how that is played. The type names the game's template in Minigames/Prefabs/.
#pragma once
#include "game/Game.h"
#include <algorithm>

ENUM(MinigamesType, None, Dexterity, Skill, Charisma, Strength, Intellect, Speed)

class MinigamesSettingsBase : public Component {
public:
    virtual MinigamesType GetMinigamesType() const { return MinigamesType_; }

private:
    MinigamesType MinigamesType_{};
    DESCRIBED(MinigamesSettingsBase);
};

// Data and type of one game. `action` is the level, from 0.
template<class Data, MinigamesType Type> class MinigamesSettingsOf : public MinigamesSettingsBase {
public:
    MinigamesType GetMinigamesType() const override { return Type; }
    const Data& ForAction(int action) const {
        return *std::array{&Action1, &Action2, &Action3, &Action4}[std::size_t(std::clamp(action, 0, 3))];
    }

    Data Action1, Action2, Action3, Action4;
};

// ---- who looks out next

ENUM(TargetMovesTo, RandomPosition, NextPositionX, NextPositionY)
struct SpeedData {
    TargetMovesTo TargetMoves{};
    int AmountCircles = 0, HitsNeeded = 0;
    DESCRIBED(SpeedData);
};
class MinigamesSettingsSpeed : public MinigamesSettingsOf<SpeedData, MinigamesType::Speed> { DESCRIBED(MinigamesSettingsSpeed); };

// ---- the ways to somebody's heart

ENUM(LineStyle, Straight, CurvyLines, MessyLines)
struct CharismaData {
    int NumberLines = 0;
    LineStyle Style{};
    bool ShowsWay = false;                     // the first present goes by itself
    DESCRIBED(CharismaData);
};
class MinigamesSettingsCharisma : public MinigamesSettingsOf<CharismaData, MinigamesType::Charisma> {
    DESCRIBED(MinigamesSettingsCharisma);
};

// ---- the door that is stuck

struct StrengthData {
    int AmountCircles = 0;                     // knockers, up to three
    bool CircleYMovement = false, CircleXMovement = false;
    int TapsNeeded = 0;
    DESCRIBED(StrengthData);
};
class MinigamesSettingsStrength : public MinigamesSettingsOf<StrengthData, MinigamesType::Strength> {
    DESCRIBED(MinigamesSettingsStrength);
};

// ---- who puts on the light, and in which order

struct IntellectData {
    int SequenceSizeX = 0, SequenceSizeY = 0, SequenceLength = 0;              // rows of windows, windows in a row; how many light up
    DESCRIBED(IntellectData);
};
class MinigamesSettingsIntellect : public MinigamesSettingsOf<IntellectData, MinigamesType::Intellect> {
    DESCRIBED(MinigamesSettingsIntellect);
};

// ---- pillows for ducks

struct SkillData {
    int WhiteSquareSpeed = 0;                  // the duck's, from 1 to 3; otherwise it rests
    int HitsNeeded = 0, Obstacles = 0;
    bool ObstaclesMovements = false;
    DESCRIBED(SkillData);
};
class MinigamesSettingsSkill : public MinigamesSettingsOf<SkillData, MinigamesType::Skill> { DESCRIBED(MinigamesSettingsSkill); };

// ---- an egg among pigeons

struct DexterityData {
    int BlueCircleSpeed = 0, BlueCircleSize = 0, BlueCircleAmount = 0;         // the pigeons': units a second, percent, how many
    DESCRIBED(DexterityData);
};
class MinigamesSettingsDexterity : public MinigamesSettingsOf<DexterityData, MinigamesType::Dexterity> {
    DESCRIBED(MinigamesSettingsDexterity);
};
