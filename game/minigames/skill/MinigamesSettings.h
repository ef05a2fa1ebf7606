// Difficulty settings of the skill games: four levels for each game, from easy to hard.
//
// Each category of adverbs has a game. "Quickly" belongs to the category Speed, so the settings of its game are in
// resources/Minigames/ScriptableObject/Speed_Settings.xml. The template of the game is in Minigames/Prefabs/, and has the name of its
// MinigamesType.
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

// Settings and type of one game. `action` is the level, from 0 to 3. If it is negative, the game has the easiest level.
template<class Data, MinigamesType Type> class MinigamesSettingsOf : public MinigamesSettingsBase {
public:
    MinigamesType GetMinigamesType() const override { return Type; }
    const Data& ForAction(int action) const {
        return *std::array{&Action1, &Action2, &Action3, &Action4}[std::size_t(std::clamp(action, 0, 3))];
    }

    Data Action1, Action2, Action3, Action4;
};

// ---- Speed: windows to tap

ENUM(TargetMovesTo, RandomPosition, NextPositionX, NextPositionY)
struct SpeedData {
    TargetMovesTo TargetMoves{};               // window that opens next: a random one, the next in reading order, or one in the other row
    int AmountCircles = 0, HitsNeeded = 0;     // AmountCircles: number of windows, in two rows; HitsNeeded: number of taps needed to win
    DESCRIBED(SpeedData);
};
class MinigamesSettingsSpeed : public MinigamesSettingsOf<SpeedData, MinigamesType::Speed> { DESCRIBED(MinigamesSettingsSpeed); };

// ---- Charisma: presents to drag along lines

ENUM(LineStyle, Straight, CurvyLines, MessyLines)
struct CharismaData {
    int NumberLines = 0;
    LineStyle Style{};
    bool ShowsWay = false;                     // true: the first present moves by itself, to show the player what to do
    DESCRIBED(CharismaData);
};
class MinigamesSettingsCharisma : public MinigamesSettingsOf<CharismaData, MinigamesType::Charisma> {
    DESCRIBED(MinigamesSettingsCharisma);
};

// ---- Strength: a stuck door to knock at

struct StrengthData {
    int AmountCircles = 0;                     // number of door knockers, 1 to 3
    bool CircleYMovement = false, CircleXMovement = false;
    int TapsNeeded = 0;
    DESCRIBED(StrengthData);
};
class MinigamesSettingsStrength : public MinigamesSettingsOf<StrengthData, MinigamesType::Strength> {
    DESCRIBED(MinigamesSettingsStrength);
};

// ---- Intellect: windows to light in the right order

struct IntellectData {
    // SequenceSizeX: number of rows of windows; SequenceSizeY: number of windows in each row; SequenceLength: number of windows to tap
    int SequenceSizeX = 0, SequenceSizeY = 0, SequenceLength = 0;
    DESCRIBED(IntellectData);
};
class MinigamesSettingsIntellect : public MinigamesSettingsOf<IntellectData, MinigamesType::Intellect> {
    DESCRIBED(MinigamesSettingsIntellect);
};

// ---- Skill: pillows to throw to ducks

struct SkillData {
    int WhiteSquareSpeed = 0;                  // speed level of the ducks, 1 to 3; any other value: they don't move
    int HitsNeeded = 0, Obstacles = 0;
    bool ObstaclesMovements = false;
    DESCRIBED(SkillData);
};
class MinigamesSettingsSkill : public MinigamesSettingsOf<SkillData, MinigamesType::Skill> { DESCRIBED(MinigamesSettingsSkill); };

// ---- Dexterity: an egg to carry past pigeons

struct DexterityData {
    // BlueCircleSpeed: half the maximum speed of the pigeons in x and in y, in board units per second; BlueCircleSize: their size, in
    // percent; BlueCircleAmount: their number
    int BlueCircleSpeed = 0, BlueCircleSize = 0, BlueCircleAmount = 0;
    DESCRIBED(DexterityData);
};
class MinigamesSettingsDexterity : public MinigamesSettingsOf<DexterityData, MinigamesType::Dexterity> {
    DESCRIBED(MinigamesSettingsDexterity);
};
