// Buttons for testers, for example to win an event, to get a token or to change the speed. Most of them call functions that the game itself
// uses. Some functions exist only for testers, such as GiveStoryPoint() and WinMinigame(). A button is disabled while the part of the game
// that it needs isn't there.
#pragma once
#include "game/Game.h"

namespace engine { class Label; }

std::string GameVersion();                     // such as "1.0, build 431"

class Cheats : public Component {
public:
    void Open();
    void Close();
    void Toggle();

    // ---- cheats for stories
    void SkipCutscene();
    void WinEvent();
    void LoseEvent();
    void SkipEvent();
    void GiveStoryPoint();
    void FreeRoamLauncher();                   // opens the list of acts in which the tester can walk about
    void CloseFreeRoamLauncher();

    // ---- cheats for sentences, words and the card game
    void AddNASTurns();
    void RemoveNASTurns();
    void WinWordGame();
    void WordCraftingGame();
    void GiveToken();
    void PACOpenCollectalbePopUp(); // places collectables in the current run of the card game; a popup opens when one is picked up

    // ---- cheats for the tutorial, saved progress, achievements and analytics
    void SkipOnBoarding();
    void SaveLoadDummyData();                  // makes the tutorial's story the active one, with the hero Tovira and no progress
    void UnlockAchievement();
    void CallAnalyticsEvent();

    // ---- tools for speed and memory
    void Stats();
    void Speed();                              // switches between 1, 3 and 5 times the normal speed
    void SetQualityLevel();
    void FixFPS();                             // switches the frame rate limit between 30 and 60
    void StartBenchmark();                     // replaces the game with the benchmark, or the benchmark with the game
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
