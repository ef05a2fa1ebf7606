#include "game/kernel/LoadingScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/ChipPicture.h"

DESCRIBE(LoadingScreen, MEMBER(LoadingScreenRoot_), MEMBER(DynamicLodingScreenRoot_), MEMBER(StartVisible_))

void LoadingScreen::Created() {
    VelmoSingleton::Created();
    if (!StartVisible_) LoadingScreenRoot_->setActive(false);
}

void LoadingScreen::Started() {
    if (StartVisible_) Show(LOADING_SCREEN_TYPE::DEFAULT);
}

Ref<Object> LoadingScreen::Show(LOADING_SCREEN_TYPE loadingScreenType) {
    mDontWaitThreshold = DONT_WAIT_IF_LOADING_IS_MORE_THAN;
    return ShowPage(std::string(nameOf(loadingScreenType)));
}

Ref<Object> LoadingScreen::ShowHeroSpecificScreen(std::string_view heroId) {
    mDontWaitThreshold = DONT_WAIT_IF_LOADING_IS_MORE_THAN;
    return ShowPage("Hero_" + std::string(heroId));
}

Ref<Object> LoadingScreen::ShowPage(const std::string& name) {
    LoadingScreenRoot_->setActive(true);
    for (auto& earlier : DynamicLodingScreenRoot_->children()) earlier->destroy();

    auto original = loadTemplate("Prefabs/LoadingSubScreens/LoadingSubScreen_" + name);
    if (!original) {
        logError("Loading screen [LoadingSubScreen_" + name + " does not exist in [Resources/Prefabs/LoadingSubScreens/LoadingSubScreen_]");
        return nullptr;
    }
    auto page = instantiate(original, DynamicLodingScreenRoot_);
    page->transform.setPosition(Vector3());
    page->transform.setRotation({});
    page->get<ILoadingSubScreen>()->Show();
    mIsVisible = true;
    mVisibleAt = clock().realNow();
    return page;
}

bool LoadingScreen::HasBeenUpLongEnough() const { return clock().realNow() - mVisibleAt > mDontWaitThreshold; }

void LoadingScreen::Hide() {
    if (HasBeenUpLongEnough()) return Uncover();
    mIsHideTimerRunning = true;
    mRestDrawnIn = 0;
    ChipPicture::bringAhead();
}

// What is behind the page is ready now. Drawn once, all that it needs is on the graphics chip before anybody sees it.
void LoadingScreen::DrawRestOnce() {
    if (auto cover = LoadingScreenRoot_->get<Canvas>()) cover->hidesRest = false;
    mRestDrawnIn = World::current().frame();
}

// A page shown meanwhile counts anew, and goes when its own time is over.
void LoadingScreen::Step(float) {
    auto cover = LoadingScreenRoot_->get<Canvas>();
    if (cover && World::current().frame() > mRestDrawnIn) cover->hidesRest = true;
    if (mIsHideTimerRunning && !mRestDrawnIn && !ChipPicture::isBringing()) DrawRestOnce();
    if (mIsHideTimerRunning && HasBeenUpLongEnough()) Uncover();
}

void LoadingScreen::Uncover() {
    mIsHideTimerRunning = false;
    mIsVisible = false;
    if (LoadingScreenRoot_) LoadingScreenRoot_->setActive(false);
    OnLoadComplete();
    OnLoadComplete.clear();
}
