// Everything about stories on one page: a row of doors. A touched one grows, and tells what is behind it; its button leads there.
#pragma once
#include "game/frontend/hub/HubScreen.h"

namespace engine { class CanvasGroup; class LayoutElement; class ScrollList; }
class CardPicture;
class DualStatesRectTransform;
class FrontEndStartStoryScreen;

ENUM(ScrollViewItemStatus, Closed, Opening, Opened, Closing)

class FrontEndLandingScrollViewItemBase : public Component {
public:
    void OnUserSelectScrollViewItem();         // opens it, or closes it again; while it moves, it waits for nobody
    void ShowPanel();
    void HidePanel();
    void ResetPanelAndClose();                 // at once
    void PlayOnEnterTweens(float after);       // seconds
    ScrollViewItemStatus CurrentState() const { return mCurrentState; }
    Ref<Object> WayOn() const;                 // what is to be touched next: the door, or the last button behind it

private:
    void Step(float seconds) override;
    void MoveTo(bool isOpen, ScrollViewItemStatus on);
    FrontEndStartStoryScreen& Screen() const;

    Ref<CanvasGroup> InfoGroup;
    Ref<LayoutElement> LayoutElement_;
    Ref<DualStatesRectTransform> TitlePositionHandler;         // its title makes room for what unfolds
    float mTargetHeight = 0, mTargetInfoAlpha = 0;
    ScrollViewItemStatus mCurrentState{};
    DESCRIBED(FrontEndLandingScrollViewItemBase);
};

class FrontEndStartStoryScreen : public HubScreen {
public:
    float RevealSpeed = 9, RevealHeight = 0, PreferdHight = 0;                 // of an open and a closed door

    EnumName GetScreenId() const override { return FrontEndUIViewScreens::StartStoryScreen; }
    void Show() override;
    void Back() override;                      // first closes an open door
    void OnClickScrollViewItem(FrontEndLandingScrollViewItemBase& item);       // opens it, closes the others, and brings it into view
    void OnUserSelectContinue();
    void OnTapTutorial();
    void OnClickButtonNews();
    void OnClickHeroes();
    void OnClickMyComics();

private:
    void Created() override;
    void Step(float seconds) override;
    Ref<Object> WayOn() const override;        // through the open door; otherwise to the stories
    std::vector<Ref<FrontEndLandingScrollViewItemBase>> Items() const;         // those that are there to be touched
    void ShowAllHeroes(const std::string& whoStandsInFront);

    Ref<ScrollList> ScrollRect_;
    Ref<Object> ContinueButton, ContinueText, InactiveHeroImageRef, SmallHero;
    Ref<CardPicture> ContinueHero, ActiveHeroImageRef;         // who played last; who was read about last
    float mTargetScrollPosition = 0;
    bool mScrollMoving = false;
    DESCRIBED(FrontEndStartStoryScreen);
};
