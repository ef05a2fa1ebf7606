// The menu of the story pages. It is a row of doors: for the stories, the heroes, the prizes, the player's comics, the news and the
// tutorial. When the player touches a door, it grows, and shows a description and a button that leads there.
#pragma once
#include "game/frontend/hub/HubScreen.h"

namespace engine { class CanvasGroup; class LayoutElement; class ScrollList; }
class CardPicture;
class DualStatesRectTransform;
class FrontEndStartStoryScreen;

ENUM(ScrollViewItemStatus, Closed, Opening, Opened, Closing)

class FrontEndLandingScrollViewItemBase : public Component {
public:
    void OnUserSelectScrollViewItem();         // opens a closed door, and closes an open one; does nothing while the door moves
    void ShowPanel();
    void HidePanel();
    void ResetPanelAndClose();                 // closes the door without animation
    void PlayOnEnterTweens(float delay);       // starts the animations with which the door appears; `delay`: seconds until they start
    ScrollViewItemStatus CurrentState() const { return mCurrentState; }
    Ref<Object> HintTarget() const;            // the object to touch next: a closed door, or the last button of an open door

private:
    void Step(float seconds) override;
    void MoveTo(bool isOpen, ScrollViewItemStatus newState);
    FrontEndStartStoryScreen& Screen() const;

    Ref<CanvasGroup> InfoGroup;
    Ref<LayoutElement> LayoutElement_;
    Ref<DualStatesRectTransform> TitlePositionHandler;         // moves the door's title, to make room for the description
    float mTargetHeight = 0, mTargetInfoAlpha = 0;
    ScrollViewItemStatus mCurrentState{};
    DESCRIBED(FrontEndLandingScrollViewItemBase);
};

class FrontEndStartStoryScreen : public HubScreen {
public:
    // RevealSpeed is the speed of the doors, RevealHeight the height of an open door, PreferdHight the height of a closed one.
    float RevealSpeed = 9, RevealHeight = 0, PreferdHight = 0;

    EnumName GetScreenId() const override { return FrontEndUIViewScreens::StartStoryScreen; }
    void Show() override;
    void OnClickScrollViewItem(FrontEndLandingScrollViewItemBase& item);       // opens this door, closes the others, and scrolls to it
    void OnUserSelectContinue();
    void OnTapTutorial();
    void OnClickButtonNews();
    void OnClickHeroes();
    void OnClickMyComics();

private:
    void Created() override;
    void Step(float seconds) override;
    Ref<Object> HintTarget() const override;   // calls HintTarget() of the open door; if none is open, of the first door
    std::vector<Ref<FrontEndLandingScrollViewItemBase>> Items() const;         // the active doors
    void ShowHeroes();

    Ref<ScrollList> ScrollRect_;
    Ref<Object> ContinueButton, ContinueText, InactiveHeroImageRef, SmallHero;
    // ContinueHero shows the hero who plays the next story, ActiveHeroImageRef the hero whose biography the player has read last.
    Ref<CardPicture> ContinueHero, ActiveHeroImageRef;
    float mTargetScrollPosition = 0;
    bool mScrollMoving = false;
    DESCRIBED(FrontEndStartStoryScreen);
};
