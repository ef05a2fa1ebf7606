#include "game/kernel/LoadingScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/screen/CachedPicture.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/kernel/VelmoUtils.h"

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

// If the same page is shown already, keeps it, so that the player can continue to read. This happens often: the old mode shows the page
// when it ends, and the new mode shows it again when it starts.
Ref<Object> LoadingScreen::ShowPage(const std::string& name) {
    if (mIsVisible && mPage && mPageName == name) {
        mVisibleAt = clock().realNow();
        return mPage;
    }
    mDontWaitThreshold = DONT_WAIT_IF_LOADING_IS_MORE_THAN;
    // Deactivates the old page before it is destroyed. Otherwise it would become active again for a moment, and choose a new tip that
    // nobody sees.
    for (auto& earlier : DynamicLodingScreenRoot_->children()) earlier->setActive(false);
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

void LoadingScreen::Hide() {
    if (HasBeenUpLongEnough()) return Uncover();
    mIsHideTimerRunning = true;
    mSceneDrawnInFrame = 0;
    CachedPicture::startPreloading();
}

void LoadingScreen::DrawSceneBehind(bool isDrawn) {
    if (auto cover = LoadingScreenRoot_->get<Canvas>()) cover->hidesEverythingBehind = !isDrawn;
}

// Draws the scene behind the page once, before players see it. This loads everything that the scene needs onto the graphics chip. The
// picture is small, because that is enough and takes less time.
void LoadingScreen::DrawSceneBehindOnce() {
    mSceneDrawnInFrame = World::current().frame();
    auto cover = LoadingScreenRoot_->get<Canvas>();
    if (!cover || !engine::gpu::isReady()) return;
    constexpr int height = 180;
    engine::gpu::Surface small(int(height * screen().size().x / screen().size().y), height, engine::gpu::Format::Colour, 1);
    cover->hidesEverythingBehind = false;
    screen().draw(small);
    cover->hidesEverythingBehind = true;
}

// Hides the page when it has been shown long enough. If another page has appeared since the call of Hide(), first waits until players had
// enough time for that page.
void LoadingScreen::Step(float) {
    if (mIsVisible && input().wentDown()) mTouchedAt = clock().realNow();
    if (mIsHideTimerRunning && !mSceneDrawnInFrame && !CachedPicture::isPreloading()) DrawSceneBehindOnce();
    if (!mIsHideTimerRunning || !HasBeenUpLongEnough()) return;
    Uncover();
    // A player who touches the page again and again doesn't mean the button that appears under the finger. Without such touches, the next
    // one is meant, and so is the Escape key, which presses the back button with a touch.
    constexpr double restlessSeconds = 1;
    if (clock().realNow() - mTouchedAt < restlessSeconds) input().ignoreSecondTouch();
}

void LoadingScreen::Uncover() {
    mIsHideTimerRunning = false;
    mIsVisible = false;
    if (LoadingScreenRoot_) LoadingScreenRoot_->setActive(false);
    // Stops loading pictures that aren't visible yet: they may not be needed for a long time.
    CachedPicture::stopPreloading();
    CachedPicture::loadAllInNextFrame();
    OnLoadComplete();
    OnLoadComplete.clear();
}
