#include "game/kernel/LoadingScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/ChipPicture.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/kernel/VelmoUtils.h"
#include <algorithm>

DESCRIBE(LoadingScreen, MEMBER(LoadingScreenRoot_), MEMBER(DynamicLodingScreenRoot_), MEMBER(StartVisible_))

void LoadingScreen::Created() {
    VelmoSingleton::Created();
    if (!StartVisible_) LoadingScreenRoot_->setActive(false);
}

void LoadingScreen::Started() {
    if (StartVisible_) Show(LOADING_SCREEN_TYPE::DEFAULT);
}

Ref<Object> LoadingScreen::Show(LOADING_SCREEN_TYPE loadingScreenType) {
    return ShowPage(std::string(nameOf(loadingScreenType)));
}

Ref<Object> LoadingScreen::ShowHeroSpecificScreen(std::string_view heroId) {
    return ShowPage("Hero_" + std::string(heroId));
}

// One mode covers its end, and the next one its beginning: who has begun to read goes on.
Ref<Object> LoadingScreen::ShowPage(const std::string& name) {
    if (mIsVisible && mPage && mPageName == name) {
        mVisibleAt = clock().realNow();
        return mPage;
    }
    mDontWaitThreshold = DONT_WAIT_IF_LOADING_IS_MORE_THAN;
    for (auto& earlier : DynamicLodingScreenRoot_->children()) earlier->setActive(false);      // or it wakes and uses up a tip
    ClearChildObjects(*DynamicLodingScreenRoot_);
    LoadingScreenRoot_->setActive(true);

    auto original = loadTemplate("Prefabs/LoadingSubScreens/LoadingSubScreen_" + name);
    if (!original) {
        logError("Loading screen [LoadingSubScreen_" + name + " does not exist in [Resources/Prefabs/LoadingSubScreens/LoadingSubScreen_]");
        return nullptr;
    }
    auto page = instantiate(original, DynamicLodingScreenRoot_);
    page->transform.setPosition(Vector3());
    page->transform.setRotation({});
    page->get<ILoadingSubScreen>()->Show();
    mPage = page;
    mPageName = name;
    mIsVisible = true;
    mVisibleAt = clock().realNow();
    return page;
}

bool LoadingScreen::HasBeenUpLongEnough() const { return clock().realNow() - mVisibleAt > mDontWaitThreshold; }

void LoadingScreen::LeaveTimeToRead(const std::string& text) {
    constexpr double secondsPerWord = 0.4;
    auto words = 1 + std::ranges::count(text, ' ');
    mDontWaitThreshold = std::max(DONT_WAIT_IF_LOADING_IS_MORE_THAN, double(words) * secondsPerWord);
}

void LoadingScreen::Hide() {
    if (HasBeenUpLongEnough()) return Uncover();
    mIsHideTimerRunning = true;
    mRestDrawnIn = 0;
    ChipPicture::bringAhead();
}

void LoadingScreen::DrawRest(bool isDrawn) { if (auto cover = LoadingScreenRoot_->get<Canvas>()) cover->hidesRest = !isDrawn; }

// What is behind the page is ready now. Drawn once, all that it needs is on the graphics chip before anybody sees it. A small picture
// does as well, and takes a part of the time.
void LoadingScreen::DrawRestOnce() {
    mRestDrawnIn = World::current().frame();
    auto cover = LoadingScreenRoot_->get<Canvas>();
    if (!cover || !engine::gpu::isReady()) return;
    constexpr int height = 180;
    engine::gpu::Surface small(int(height * screen().size().x / screen().size().y), height, engine::gpu::Format::Colour, 1);
    cover->hidesRest = false;
    screen().draw(small);
    cover->hidesRest = true;
}

// A page shown meanwhile counts anew, and goes when its own time is over.
void LoadingScreen::Step(float) {
    if (mIsHideTimerRunning && !mRestDrawnIn && !ChipPicture::isBringing()) DrawRestOnce();
    if (mIsHideTimerRunning && input().wentDown()) mDontWaitThreshold = DONT_WAIT_IF_LOADING_IS_MORE_THAN;         // it was read
    if (!mIsHideTimerRunning || !HasBeenUpLongEnough()) return;
    Uncover();
    input().ignoreSecondTouch();
}

void LoadingScreen::Uncover() {
    mIsHideTimerRunning = false;
    mIsVisible = false;
    if (LoadingScreenRoot_) LoadingScreenRoot_->setActive(false);
    ChipPicture::stopBringing();               // what is seen now may hide the rest for long
    OnLoadComplete();
    OnLoadComplete.clear();
}
