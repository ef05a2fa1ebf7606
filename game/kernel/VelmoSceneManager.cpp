#include "game/kernel/VelmoSceneManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/ShadersAhead.h"
#include "engine/system/Preferences.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include <chrono>

DESCRIBE(VelmoSceneManager, MEMBER(Curtain_))

namespace {

// In their order: what a scene's managers need exists before them.
struct {
    const char* name;
    bool isNeeded;
} constexpr PreIntroStandardScenes[] = {{VelmoSceneManager::Audio, false}, {VelmoSceneManager::UI, true},
    {VelmoSceneManager::GlobalManagers, true}, {VelmoSceneManager::LoadingScene, false}};

// Tells the log how long each step took.
class Stopwatch {
public:
    void Step(const std::string& name) {
        auto now = Clock::now();
        auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(now - mSince).count();
        logInfo("Start-up: " + name + ", " + std::to_string(milliseconds) + " ms");
        mSince = now;
    }
private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point mSince = Clock::now();
};

// While logo, film and loading page are seen. The logo has to come first. The driver keeps them: once for each build is enough.
Routine MakeShadersReady() {
    constexpr const char* ready = "ShadersReadyFor";
    auto build = ReadBuildVersion();
    if (!engine::gpu::isSoftware() || preferences().text(ready) == build) co_return;

    constexpr double logoComes = 0.3;
    co_await seconds(logoComes);
    engine::gpu::Ahead::begin();
    auto areMade = [] { return engine::gpu::Ahead::isDone(); };
    co_await until(areMade);
    preferences().set(ready, build);
}

EnumName FirstMode() {
    auto tutorial = manager<ITutorialProgress>();
    bool isTutorialOver = tutorial && tutorial->IsCoreGamePlayDone();
    return isTutorialOver || !GameContextManager::Get()->GetGameContext(GameContextId::OnboardingPACEvent)
        ? GameContextId::FrontEnd
        : GameContextId::OnboardingPACEvent;
}

}

SceneOperation VelmoSceneManager::LoadSceneAdditivelyAsync(const std::string& sceneName) {
    releaseMemory();                                       // of the scenes that went before
    mCurrentSceneName = sceneName;
    return scenes().load(sceneName);
}

SceneOperation VelmoSceneManager::UnloadAdditiveScene(const std::string& sceneName) { return scenes().unload(sceneName); }

void VelmoSceneManager::SetSceneActive(const std::string& sceneName) {
    scenes().setActive(sceneName);
    logInfo("New Active Scene : " + scenes().active().name);
}

void VelmoSceneManager::Started() { start(StartUp()); }

// The first mode hides the loading screen; when there is no such mode, the title is seen again. A scene that can't be loaded is
// reported by the engine, and start-up goes on, unless nothing works without it.
Routine VelmoSceneManager::StartUp() {
    Stopwatch stopwatch;
    for (auto& scene : PreIntroStandardScenes) {
        bool isLoaded = co_await LoadSceneAdditivelyAsync(scene.name);
        stopwatch.Step(scene.name);
        if (isLoaded || !scene.isNeeded) continue;
        World::current().part<BrokenGame>().what = scene.name;
        World::current().quit();
        co_return;
    }
    co_await nextFrame();
    bool isShort = bool(World::current().part<Shortcut>().mode);
    if (isShort) {
        co_await TakeShortcut();
        co_return;
    }

    start(MakeShadersReady());
    co_await PlayIntro(IntroScene, &mIntroIsComplete);
    stopwatch.Step(IntroScene);

    if (!preferences().has("FirstPlayThrough")) {          // the film's scene sets it when it begins
        co_await PlayIntro(IntroVideo, &mIntroVideoComplete);
        stopwatch.Step(IntroVideo);
    }

    ReportScreen("Company_Logos", ScreenClass::Startup);
    if (auto cover = LoadingScreen::Get()) cover->Show(LOADING_SCREEN_TYPE::INITIAL_LOADING);
    if (Curtain_) Curtain_->setActive(false);
    for (int frames = 0; frames < MINIMUM_FRAMES_TO_SHOW_LOADING_SCREEN_FOR; ++frames) co_await endOfFrame();

    if (auto music = manager<IThemeMusic>()) music->PlayQuenorHeroTheme();
    co_await seconds(0.5);
    stopwatch.Step("loading screen");
    auto contexts = GameContextManager::Get();
    contexts->ChangeContext(FirstMode());
    if (auto cover = LoadingScreen::Get(); cover && !contexts->IsMiddleOfContextChange()) cover->Hide();
}

Routine VelmoSceneManager::TakeShortcut() {
    if (Curtain_) Curtain_->setActive(false);
    auto shortcut = World::current().part<Shortcut>();
    auto modes = GameContextManager::Get();
    if (auto mode = modes->GetGameContext(shortcut.mode)) mode->ChooseForShortcut(shortcut.choice);
    modes->ChangeContext(shortcut.mode);
    auto isThere = [modes] { return !modes->IsMiddleOfContextChange(); };
    co_await until(isThere);
    if (auto view = manager<IActiveView>(); view && !shortcut.choice.empty()) view->ShowScreen(EnumName(shortcut.choice[0]));
}

Routine VelmoSceneManager::PlayIntro(std::string sceneName, const bool* isComplete) {
    bool isLoaded = co_await LoadSceneAdditivelyAsync(sceneName);
    if (!isLoaded) co_return;
    auto isOver = [isComplete] { return *isComplete; };
    co_await until(isOver);
    logInfo("Unloading company intro scene");
    UnloadAdditiveScene(sceneName);
    co_await nextFrame();
    logInfo("Gc.Collect");
    releaseMemory();                                       // for the game's own scenes
}
