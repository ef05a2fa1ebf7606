// Starts the games of skill, over whatever else is seen (resources/Prefabs/UI/Minigames/Stage.xml):
//
//   MinigamesManager::Get()->ConfigMinigames("Speed", 2, true);         // the game for quick things, third level, for practice
//
// Otherwise the sentence event hears how it ended. One game is played at a time. What has no game of its own gets the balloon.
#pragma once
#include "engine/screen/Input.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventStage.h"

class MinigamesBase;
class TwoTapQuickTimeEvent;

class MinigamesManager : public VelmoSingleton<MinigamesManager>, public Tarnwick::NAS::ISkillGames {
public:
    static constexpr float Unit = 90;          // the boards are measured in these: so many of the screen's units

    Event<bool> OnComplete;                    // whether it was won, when the curtain is shut again; not of practice
    std::string CurrentCharacter;              // the hero whose game it is; empty: the player's own

    void ConfigMinigames(const std::string& category, int action, bool isSimulated) override;
    void PlayBare(const std::string& name);    // a template in Minigames/Prefabs/ that no category asks for, for who makes it
    bool IsMinigameReady() const override { return mIsReady; }                 // what was asked for last begins
    Ref<MinigamesBase> GetMinigame() const { return mMinigame; }               // that is played; or none
    void LoseMinigame();                       // the player has enough of it
    void WinMinigame();                        // for testers
    void DeactivateMinigameAsset();            // it is over, and the curtain opens on what was there before

    Vector2 GetMousePosition() const { return ToBoard(input().position()); }   // of the first finger, on the board
    Vector2 ToBoard(Vector2 screenPoint) const;
    void Shake(float amount);                  // of the whole board, in its units

private:
    void Created() override;
    void Disabled() override;                  // its page was left in the middle of a game
    void Step(float) override;

    void ShowScreen();
    void Take(Ref<MinigamesBase> game, bool isSimulated);

    Ref<Object> Screen_, Board_;
    Ref<TwoTapQuickTimeEvent> QuickTimeEventTest_;             // for what has no game of its own
    Ref<MinigamesBase> mMinigame;
    bool mIsReady = false;
    DESCRIBED(MinigamesManager);
};
