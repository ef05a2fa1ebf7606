// Starts the game, from the first scene to the first mode. Later, the modes use this class to load and unload their scenes. Its own scene,
// "01_Main", is never unloaded; all other scenes are loaded in addition to it.
#pragma once
#include "engine/core/Scenes.h"
#include "game/kernel/EnumName.h"
#include "game/kernel/VelmoSingleton.h"

// With these interfaces, the start-up code can call managers whose headers it must not include (see Manager.h).
struct ITutorialProgress {
    virtual ~ITutorialProgress() = default;
    virtual bool IsCoreGamePlayDone() = 0;                 // true if the player has completed the scripted first run
};
struct IThemeMusic {
    virtual ~IThemeMusic() = default;
    virtual void PlayQuenorHeroTheme() = 0;
};

struct IActiveView {
    virtual ~IActiveView() = default;
    virtual void ShowScreen(EnumName screen) = 0;
};

// Lets developers start the game directly in the mode on which they work, without the logo, the film and the title screen.
struct Shortcut {
    explicit Shortcut(World&) {}
    EnumName mode;
    // Arguments for the mode's ChooseForShortcut(). If that function leaves some of them unused, the first unused one is the name of the
    // screen to show.
    std::vector<std::string> arguments;
};

// If the game can't run because a scene is missing or damaged, sceneName is the name of this scene. The game then quits, and main() shows a
// message to the player.
struct BrokenGame {
    explicit BrokenGame(World&) {}
    std::string sceneName;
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

    SceneOperation LoadSceneAdditivelyAsync(const std::string& sceneName);     // a routine can co_await this function and the next one
    SceneOperation UnloadAdditiveScene(const std::string& sceneName);
    void SetSceneActive(const std::string& sceneName);     // new objects are then added to this scene
    const std::string& CurrentSceneName() const { return mCurrentSceneName; }  // the scene that was loaded last

    void IntroAnimFinished() { mIntroIsComplete = true; }  // called when the logo scene ends
    void IntroVideoCompleted() { mIntroVideoComplete = true; }                 // called when the scene with the film ends

private:
    static constexpr int MINIMUM_FRAMES_TO_SHOW_LOADING_SCREEN_FOR = 30;

    void Started() override;
    Routine StartUp();
    Routine TakeShortcut();
    Routine PlayIntro(std::string sceneName, const bool* isComplete);

    Ref<Object> Curtain_;                                  // covers the screen, so that only the logo and the film can be seen
    bool mIntroIsComplete = false, mIntroVideoComplete = false;
    std::string mCurrentSceneName;
    DESCRIBED(VelmoSceneManager);
};
