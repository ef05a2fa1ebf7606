// Buttons for who tests the game: to the end of an event, to the next word, to another speed. Each does what the game itself does there,
// and one that has nothing to act on now lies flat.
#pragma once
#include "game/Game.h"

namespace engine { class Label; }

std::string GameVersion();                     // "1.0, build 431"

class Cheats : public Component {
public:
    void Open();
    void Close();
    void Toggle();

    // ---- stories
    void SkipCutscene();
    void WinEvent();
    void LoseEvent();
    void SkipEvent();
    void GiveStoryPoint();
    void FreeRoamLauncher();                   // a list of all acts, to walk about in
    void CloseFreeRoamLauncher();

    // ---- sentences, words and runs
    void AddNASTurns();
    void RemoveNASTurns();
    void WinWordGame();
    void WordCraftingGame();
    void GiveToken();
    void PACOpenCollectalbePopUp();            // something to find in this run

    // ---- the player
    void SkipOnBoarding();
    void SaveLoadDummyData();                  // a story that somebody has begun
    void UnlockAchievement();
    void CallAnalyticsEvent();

    // ---- the machine
    void Stats();
    void Speed();                              // 1, 3, 5
    void SetQualityLevel();
    void FixFPS();                             // 30, 60
    void StartBenchmark();                     // in place of the game, and from there back to it
    void UnloadUnusedAssets();

private:
    void Started() override;
    void Step(float) override;
    Routine ReplaceAll(std::string scene);
    void ShowSpeed();
    void ShowQuality();
    void ShowFrameRate();

    Ref<Object> cheatsPanel, openButton, performanceOverlay, FreeRoamLauncher_;
    Ref<Label> appVersion, statsText, speedText, benchmarkText, QualityLevel_, FixedFPS_;
    bool statsActive = false, IsFixed30 = false;
    DESCRIBED(Cheats);
};
