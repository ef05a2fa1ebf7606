// Covers the screen with a page while a mode is loading. Hide() waits until the page was shown for three seconds, because players couldn't
// read it if it disappeared sooner.
//
// The templates of the pages are "Prefabs/LoadingSubScreens/LoadingSubScreen_", followed by DEFAULT, INITIAL_LOADING, or Hero_ and the id
// of a hero.
#pragma once
#include "game/kernel/VelmoSingleton.h"

ENUM(LOADING_SCREEN_TYPE, DEFAULT, INITIAL_LOADING)

// Interface of a component on the root object of each page. LoadingScreen calls Show when the page appears. It doesn't call Hide: when the
// next page is shown, it destroys the old one.
struct ILoadingSubScreen {
    virtual ~ILoadingSubScreen() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

class LoadingScreen : public VelmoSingleton<LoadingScreen> {
public:
    Ref<Object> Show(LOADING_SCREEN_TYPE loadingScreenType);                   // returns the page; null if it has no template
    Ref<Object> ShowHeroSpecificScreen(std::string_view heroId);
    // Hides the page: immediately, or later if it hasn't been shown long enough.
    void Hide();
    bool IsLoading() const { return mIsVisible; }          // true from the first page until the screen is no longer covered
    static bool IsCovering() { // true while the screen is covered, even if there is no page on the cover
        auto cover = Get();
        return cover && cover->LoadingScreenRoot_ && cover->LoadingScreenRoot_->isSwitchedOn();
    }

    void DrawSceneBehind(bool isDrawn);                    // true: also draws the scene that the page covers

    void UpdateProgress(float progress) { OnUpdatProgress(progress); }
    void SetLoadingMessage(const std::string& message) { OnUpdateText(message); }
    // The current page sets OnUpdatProgress if it shows the progress, and OnUpdateText if it shows messages.
    ActionOf<float> OnUpdatProgress;
    ActionOf<std::string> OnUpdateText;

    Event<> OnLoadComplete;                                // called when the screen is no longer covered; then its handlers are removed

    static constexpr double DONT_WAIT_IF_LOADING_IS_MORE_THAN = 3;             // minimum time for a page, in seconds

private:
    void Created() override;
    void Started() override;
    void Step(float seconds) override;
    Ref<Object> ShowPage(const std::string& name);
    bool HasBeenUpLongEnough() const;
    void DrawSceneBehindOnce();
    void Uncover();

    Ref<Object> LoadingScreenRoot_, DynamicLodingScreenRoot_;
    bool StartVisible_ = false;
    Ref<Object> mPage;
    std::string mPageName;
    bool mIsVisible = false, mIsHideTimerRunning = false;
    double mVisibleAt = 0, mDontWaitThreshold = 0, mTouchedAt = -1;        // mTouchedAt: time of the last touch on a page
    long mSceneDrawnInFrame = 0;                           // frame in which DrawSceneBehindOnce() was called; 0: not called yet
    DESCRIBED(LoadingScreen);
};
