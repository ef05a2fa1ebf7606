// Covers the screen while a mode loads. A page stays up for three seconds at least, so that short loads don't flash; with more to read it
// stays longer, until somebody touches it.
//
// Its pages are templates: "Prefabs/LoadingSubScreens/LoadingSubScreen_" and DEFAULT, INITIAL_LOADING, or Hero_ and a hero's id.
#pragma once
#include "game/kernel/VelmoSingleton.h"

ENUM(LOADING_SCREEN_TYPE, DEFAULT, INITIAL_LOADING)

// What a page does when it comes. It goes with the next page, without being told.
struct ILoadingSubScreen {
    virtual ~ILoadingSubScreen() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

class LoadingScreen : public VelmoSingleton<LoadingScreen> {
public:
    Ref<Object> Show(LOADING_SCREEN_TYPE loadingScreenType);                   // the page, or none when there is no such template
    Ref<Object> ShowHeroSpecificScreen(std::string_view heroId);
    void Hide();                                           // at once, or when the page has been up long enough
    bool IsLoading() const { return mIsVisible; }          // false when only the bare cover is up, for want of a page
    static bool IsCovering() {                             // with a page or without; what moves behind it is missed
        auto cover = Get();
        return cover && cover->LoadingScreenRoot_ && cover->LoadingScreenRoot_->isSwitchedOn();
    }

    void LeaveTimeToRead(const std::string& text);         // for the page that is shown now
    double StaysAtLeast() const { return mDontWaitThreshold; }                 // seconds
    void DrawRest(bool isDrawn);                           // what is behind the page, though nobody sees it

    void UpdateProgress(float progress) { OnUpdatProgress(progress); }
    void SetLoadingMessage(const std::string& message) { OnUpdateText(message); }
    ActionOf<float> OnUpdatProgress;                       // the page's, if it shows such things
    ActionOf<std::string> OnUpdateText;

    Event<> OnLoadComplete;                                // raised when the cover goes, then emptied

    static constexpr double DONT_WAIT_IF_LOADING_IS_MORE_THAN = 3;             // seconds that a page stays up at least

private:
    void Created() override;
    void Started() override;
    void Step(float seconds) override;
    Ref<Object> ShowPage(const std::string& name);
    bool HasBeenUpLongEnough() const;
    void DrawRestOnce();
    void Uncover();

    Ref<Object> LoadingScreenRoot_, DynamicLodingScreenRoot_;
    bool StartVisible_ = false;
    Ref<Object> mPage;
    std::string mPageName;
    bool mIsVisible = false, mIsHideTimerRunning = false;
    double mVisibleAt = 0, mDontWaitThreshold = 0;
    long mRestDrawnIn = 0;                                 // the frame
    DESCRIBED(LoadingScreen);
};
