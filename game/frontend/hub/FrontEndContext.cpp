#include "game/frontend/hub/FrontEndContext.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Input.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/ExploreContext.h"

DESCRIBE(FrontEndContext, MEMBER(OverrideLandingContext), MEMBER(LandingScreen))

Routine FrontEndContext::OnEnterContextIEnu() {
    input().allowsSeveralTouches = false;
    world().part<FrameRate>().maxAtRest = 30;  // frames per second without input; saves power if the game is left open for a long time
    // While the tutorial is active, the player's progress isn't saved. So when the player comes back from it, the tutorial counts as
    // completed, even if they left it early.
    if (isTutorial()) Onboarding::OnboardingManager::Get()->CompleteOnboarding();
    co_await nextFrame();
    // Unloads the street. If the player left it to play in a room or in the word game, it is still loaded, and its hero would appear in the
    // middle of the next run.
    co_await ExploreContext::LeaveStreet();
    // guarded() catches and logs exceptions. So if the view can't be opened, the next lines still hide the loading screen.
    guarded("opening the front end", [] { VelmoUIManager::Get()->OpenUIView(ViewID::FrontEndView); });
    if (GameContextManager::Get()->ComesFrom(GameContextId::PAC_Run)) {
        auto view = VelmoUIManager::ActiveOverlayView();
        if (view) view->ShowScreen(FrontEndUIViewScreens::MapScreen);
        if (auto audio = GameAudio()) audio->PlayNewsLetterMusic();
    }
    if (!LoadingScreen::IsCovering()) co_return;
    co_await endOfFrame();
    LoadingScreen::Get()->Hide();
}

Routine FrontEndContext::OnExitContextIEnu(EnumName nextContext) {
    bool needsHeroPage = nextContext == GameContextId::PAC_Run || nextContext == GameContextId::VelmoNews;
    if (auto loading = LoadingScreen::Get(); loading && needsHeroPage)
        loading->ShowHeroSpecificScreen(nameOf(GlobalData::Get()->ActiveSelectedHero));
    world().part<FrameRate>().maxAtRest = 0;
    OverrideLandingContext = false;
    VelmoUIManager::Get()->CloseUiView(ViewID::FrontEndView);
    co_await nextFrame();
}

void FrontEndContext::ChooseForShortcut(std::vector<std::string>& words) {
    if (words.empty()) return;
    OverrideLandingScreen(EnumName(words.front()));
    words.clear();
}

void FrontEndContext::OverrideLandingScreen(EnumName newLandingScreen) {
    LandingScreen = newLandingScreen;
    OverrideLandingContext = true;
}

Ref<FrontEndContext> FrontEndContext::Find() {
    return GameContextManager::Get()->GetGameContext(GameContextId::FrontEnd).as<FrontEndContext>();
}

void FrontEndContext::OpenFrontEnd(EnumName screen) {
    if (auto mode = Find()) mode->OverrideLandingScreen(screen);
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
}
