#include "game/frontend/hub/FrontEndContext.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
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
    world().part<FrameRate>().atRest = 30;     // a tablet may lie open for an hour
    // Who comes home from the first steps has seen enough, whichever way they took: nothing is saved while those run
    if (isTutorial()) Onboarding::OnboardingManager::Get()->CompleteOnboarding();
    co_await nextFrame();
    // It was left through a room or the word game: the hero would stand in the middle of the next run
    co_await ExploreContext::LeaveStreet();
    guarded("opening the front end", [] { VelmoUIManager::Get()->OpenUIView(ViewID::FrontEndView); });         // the cover goes in any case
    if (GameContextManager::Get()->ComesFrom(GameContextId::PAC_Run)) {
        auto view = VelmoUIManager::Get()->ActiveOverlayView();
        if (view) view->ShowScreen(FrontEndUIViewScreens::MapScreen);
        if (auto audio = GameAudio()) audio->PlayNewsLetterMusic();
        if (view && ShowsTricks) view->ShowScreen(FrontEndUIViewScreens::PACHeroDecksScreen);
    }
    if (!LoadingScreen::IsCovering()) co_return;
    co_await endOfFrame();
    LoadingScreen::Get()->Hide();
}

Routine FrontEndContext::OnExitContextIEnu(EnumName nextContext) {
    bool needsHeroPage = nextContext == GameContextId::PAC_Run || nextContext == GameContextId::VelmoNews;
    if (auto loading = LoadingScreen::Get(); loading && needsHeroPage)
        loading->ShowHeroSpecificScreen(nameOf(GlobalData::Get()->ActiveSelectedHero));
    world().part<FrameRate>().atRest = 0;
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
    auto modes = GameContextManager::Get();
    return modes ? modes->GetGameContext(GameContextId::FrontEnd).as<FrontEndContext>() : nullptr;
}

void FrontEndContext::OpenFrontEnd(EnumName screen) {
    if (auto mode = Find()) mode->OverrideLandingScreen(screen);
    if (auto modes = GameContextManager::Get()) modes->ChangeContext(GameContextId::FrontEnd);
}
