// Starts the skill games, on top of the current screen (resources/Prefabs/UI/Minigames/Stage.xml):
//
//   MinigamesManager::Get()->ConfigMinigames("Speed", 2, true);         // the game for speed adverbs, third level, as a practice game
//
// The result decides whether the player's sentence succeeds. It is reported with OnComplete and, in rooms, also to NASController. The
// result of a practice game isn't reported. Only one game runs at a time. Sentences without an adverb, and categories without their own
// game, get the balloon game (TwoTapQuickTimeEvent).
#pragma once
#include "engine/screen/Input.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventStage.h"

class MinigamesBase;
class TwoTapQuickTimeEvent;

class MinigamesManager : public VelmoSingleton<MinigamesManager>, public Tarnwick::NAS::ISkillGames {
public:
    static constexpr float Unit = 90;          // screen units per board unit; the games measure positions in board units

    Event<bool> OnComplete;                    // called with the result of a game (true: won), but not for practice games
    std::string CurrentCharacter;              // id of the hero who is shown in the game; empty: the player's active hero

    // `difficulty`: the level, from 0 to 3. If it is negative, the game has the easiest level, and can't be lost. `isSimulated`: true for
    // practice games.
    void ConfigMinigames(const std::string& category, int difficulty, bool isSimulated) override;
    // For developers: plays a game from Minigames/Prefabs/ that no category uses yet, with default settings. SetUp isn't called.
    void PlayBare(const std::string& name);
    bool IsMinigameReady() const override { return mIsReady; } // true if the last call of ConfigMinigames has started a game
    Ref<MinigamesBase> GetMinigame() const { return mMinigame; }               // the current game, including its intro and outro; or null
    void LoseMinigame();                       // called when the player leaves the game or its intro: the game counts as lost
    void WinMinigame();                        // for testers: ends the running game as won
    void DeactivateMinigameAsset();            // removes the finished game, and opens the curtain

    Vector2 GetMousePosition() const { return ToBoard(input().position()); }   // position of the first finger, in board units
    Vector2 ToBoard(Vector2 screenPoint) const;
    void Shake(float amount);                  // shakes the whole board; `amount` in board units

private:
    void Created() override;
    void Disabled() override;                  // ends a running game when its screen closes
    void Step(float) override;

    void SetGame(Ref<MinigamesBase> game, bool isSimulated);

    Ref<Object> Screen_, Board_, Leave_;       // Leave_: the button that leads back
    Ref<TwoTapQuickTimeEvent> QuickTimeEventTest_;             // the balloon game, for categories that don't have their own game
    Ref<MinigamesBase> mMinigame;
    bool mIsReady = false;
    DESCRIBED(MinigamesManager);
};
