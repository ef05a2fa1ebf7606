// Shows one piece of news. It can have several chapters, one below the other; the last chapter is opened first. The pages of a chapter are
// side by side, and the player turns them with buttons or with a finger. A page counts as read when it has stopped moving.
#pragma once
#include "engine/screen/Input.h"
#include "game/frontend/news/NewsPage.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Image; class Label; }

class FullscreenPopupElement : public Component {              // a page of the popup with a piece of news
public:
    void Initialize(const Tarnwick::NewsAndPollSystem::VelmoNewsPopUpContent& content, const NewsFrameDesignerData& look);
    void OnSettlePopup();

private:
    void Step(float seconds) override;
    Ref<Object> Text_;                         // parent of the texts beside the picture
    Ref<Label> TitleText_, DescriptionText_, FooterText_;
    Ref<Image> NewsImage_, FrogroundImage_;
    Ref<Object> NewContentBannerRoot_;
    std::string mUniqueContentId;
    float mHidesIn = 0;                        // seconds until the mark "new" on this page disappears; 0 or less: no countdown is running
    DESCRIBED(FullscreenPopupElement);
};

class LayoutBlockPopup : public UIPopupBase, public DragHandler {
public:
    using Row = std::shared_ptr<const Tarnwick::NewsAndPollSystem::VelmoNewsBlockContentBase>;
    void SetUpPopup(Row row, const NewsFrameDesignerData& look);
    void Next() { GoTo(mPage + 1); }
    void Previous() { GoTo(mPage - 1); }
    void Up() { OpenChapter(mChapter - 1); }
    void Down() { OpenChapter(mChapter + 1); }

    void DragStarted(const Pointer&) override {}
    void Dragged(const Pointer& pointer) override { mDragged += pointer.moved; }
    void DragEnded(const Pointer&) override;

private:
    void Step(float seconds) override;
    void OpenChapter(int number);              // opens this chapter at its first new page, or else at its first page
    void GoTo(int page);
    Vector2 Size() const;

    Ref<Object> Pages, PageTemplate, Pips, PipTemplate, NextButton, PreviousButton, UpButton, DownButton;
    std::vector<Ref<FullscreenPopupElement>> mElements;
    std::vector<Ref<Image>> mPips;
    Row mRow;
    NewsFrameDesignerData mLook;
    int mChapter = 0, mPage = 0;
    // mPosition is the scroll position, where 1 is the size of a page. Its x is the visible page. Its y is the distance to the open
    // chapter, and shrinks to 0. mDragged is the distance of the current drag, in units of the screen.
    Vector2 mPosition, mDragged;
    bool mHasSettled = false;
    DESCRIBED(LayoutBlockPopup);
};
