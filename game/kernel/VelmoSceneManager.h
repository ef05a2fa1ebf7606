// Brings the game up, from the first scene to the first mode, and loads, unloads and activates scenes for all modes. Its own
// scene, "01_Main", stays for as long as the application runs; all others come on top of it.
#pragma once
#include "engine/core/Scenes.h"
#include "game/kernel/EnumName.h"
#include "game/kernel/VelmoSingleton.h"

// What start-up asks of managers that stand above it.
struct ITutorialProgress {
    virtual ~ITutorialProgress() = default;
    virtual bool IsCoreGamePlayDone() = 0;                 // the scripted first run was completed
};
struct IThemeMusic {
    virtual ~IThemeMusic() = default;
    virtual void PlayQuenorHeroTheme() = 0;
};

struct IActiveView {
    virtual ~IActiveView() = default;
    virtual void ShowScreen(EnumName screen) = 0;
};

// Straight to a mode, without logo, film and title: for whoever works on that place.
struct Shortcut {
    explicit Shortcut(World&) {}
    EnumName mode;
    std::vector<std::string> choice;                       // what the mode takes (ChooseForShortcut), then a screen of its view
};

// Why the game can't be played at all: something of it is missing or damaged. It ends then, and whoever started it tells the player.
struct BrokenGame {
    explicit BrokenGame(World&) {}
    std::string what;
};

class VelmoSceneManager : public VelmoSingleton<VelmoSceneManager> {
public:
    static constexpr auto Main = "01_Main", ForceUpdate = "02_ForceUpdate", Audio = "03_Audio", LoadingScene = "04_LoadingScreen",
        GlobalManagers = "05_GlobalManagers", IntroScene = "06_CompanyLogo", FrontEndScene = "07_FrontEnd",
        ParentsCorner = "08_ParentsCorner", Credits = "09_Credits", VelmoTheatre = "10_VelmoTheatre", PlaySetMain = "11_PlaySetMain",
        UI = "12_UI", Map = "13_Map", Onboarding = "13_Map_NYC_Onboarding", TheaterEvent = "14_TheaterEvent",
        WordConstructionGame = "15_Dictionary", ComicViewerScene = "16_ComicViewer", IntroVideo = "17_IntroVideo",
        QualityWorkBenchSceneName = "Benchmark", CharacterSelectionTest = "CharacterSelectionTest", NAS = "NAS_Main",
        TheaterMain = VelmoTheatre, CharacterMod = "CharacterModification";

    SceneOperation LoadSceneAdditivelyAsync(const std::string& sceneName);     // may be awaited, like the next
    SceneOperation UnloadAdditiveScene(const std::string& sceneName);
    void SetSceneActive(const std::string& sceneName);     // new objects belong to it from now on
    const std::string& CurrentSceneName() const { return mCurrentSceneName; }  // the one that was loaded last

    void IntroAnimFinished() { mIntroIsComplete = true; }  // the logo scene reports its end
    void IntroVideoCompleted() { mIntroVideoComplete = true; }                 // and the film's scene

private:
    static constexpr int MINIMUM_FRAMES_TO_SHOW_LOADING_SCREEN_FOR = 30;

    void Started() override;
    Routine StartUp();
    Routine TakeShortcut();
    Routine PlayIntro(std::string sceneName, const bool* isComplete);

    Ref<Object> Curtain_;                                  // covers what is made ready behind the logo and the film
    bool mIntroIsComplete = false, mIntroVideoComplete = false;
    std::string mCurrentSceneName;
    DESCRIBED(VelmoSceneManager);
};
