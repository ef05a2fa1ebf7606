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

// The scenes are loaded in this order, because the managers in a scene may need managers from the scenes before it.
struct {
    const char* name;
    bool isNeeded;
} constexpr PreIntroStandardScenes[] = {{VelmoSceneManager::Audio, false}, {VelmoSceneManager::UI, true},
    {VelmoSceneManager::GlobalManagers, true}, {VelmoSceneManager::LoadingScene, false}};

// Logs how long each step of the start-up took.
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

// Compiles the shaders in the background while the logo, the film and the loading page are shown. Starts a moment later than the logo, so
// that the logo appears without delay. Only software rendering needs this, and only once for each build, because the driver stores the
// compiled shaders.
Routine MakeShadersReady() {
    constexpr const char* preferenceKey = "ShadersReadyFor";
    auto build = ReadBuildVersion();
    if (!engine::gpu::isSoftware() || preferences().text(preferenceKey) == build) co_return;

    constexpr double secondsUntilLogo = 0.3;
    co_await seconds(secondsUntilLogo);
    engine::gpu::ShadersAhead::begin();
    auto areReady = [] { return engine::gpu::ShadersAhead::isDone(); };
    co_await until(areReady);
    preferences().set(preferenceKey, build);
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
    releaseMemory();                                       // frees the memory of scenes that were unloaded earlier
    mCurrentSceneName = sceneName;
    return scenes().load(sceneName);
}

SceneOperation VelmoSceneManager::UnloadAdditiveScene(const std::string& sceneName) { return scenes().unload(sceneName); }

void VelmoSceneManager::SetSceneActive(const std::string& sceneName) {
    scenes().setActive(sceneName);
    logInfo("New Active Scene : " + scenes().active().name);
}

void VelmoSceneManager::Started() { start(StartUp()); }

// At the end of the start-up, the first mode hides the loading screen. If the game doesn't have that mode, the loading screen is hidden
// here, and players see the title screen. If a scene can't be loaded, the engine logs an error, and the start-up continues, unless the game
// can't run without that scene.
Routine VelmoSceneManager::StartUp() {
    Stopwatch stopwatch;
    for (auto& scene : PreIntroStandardScenes) {
        bool isLoaded = co_await LoadSceneAdditivelyAsync(scene.name);
        stopwatch.Step(scene.name);
        if (isLoaded || !scene.isNeeded) continue;
        World::current().part<BrokenGame>().sceneName = scene.name;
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

    // This preference is set when the film starts, so that the film is shown only once.
    if (!preferences().has("FirstPlayThrough")) {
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
    if (auto mode = modes->GetGameContext(shortcut.mode)) mode->ChooseForShortcut(shortcut.arguments);
    modes->ChangeContext(shortcut.mode);
    auto hasChanged = [modes] { return !modes->IsMiddleOfContextChange(); };
    co_await until(hasChanged);
    if (auto view = manager<IActiveView>(); view && !shortcut.arguments.empty()) view->ShowScreen(EnumName(shortcut.arguments[0]));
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
    releaseMemory();                                       // frees memory for the scenes that are loaded next
}
