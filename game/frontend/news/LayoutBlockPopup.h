// The pages of one piece of news, turned with the buttons or with a finger. Its chapters lie above each other, and it opens with the last
// one. A page counts as read once it lies still.
#pragma once
#include "engine/screen/Input.h"
#include "game/frontend/news/NewsPage.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Image; class Label; }

class FullscreenPopupElement : public Component {              // a page
public:
    void Initialize(const Tarnwick::NewsAndPollSystem::VelmoNewsPopUpContent& content, const NewsFrameDesignerData& look);
    void OnSettlePopup();

private:
    void Step(float seconds) override;
    Ref<Object> Text_;                         // beside the picture
    Ref<Label> TitleText_, DescriptionText_, FooterText_;
    Ref<Image> NewsImage_, FrogroundImage_;
    Ref<Object> NewContentBannerRoot_;
    std::string mUniqueContentId;
    float mHidesIn = 0;                        // seconds until the mark goes; 0: it stays
    DESCRIBED(FullscreenPopupElement);
};

class LayoutBlockPopup : public UIPopupBase, public DragHandler {
public:
    using Row = std::shared_ptr<const Tarnwick::NewsAndPollSystem::VelmoNewsBlockContentBase>;
    EnumName GetPopupId() const override;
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
    void OpenChapter(int number);              // at the first page that is new
    void GoTo(int page);
    Vector2 Size() const;

    Ref<Object> Pages, PageTemplate, Pips, PipTemplate, NextButton, PreviousButton, UpButton, DownButton;
    std::vector<Ref<FullscreenPopupElement>> mElements;
    std::vector<Ref<Image>> mPips;
    Row mRow;
    NewsFrameDesignerData mLook;
    int mChapter = 0, mPage = 0;
    Vector2 mAt, mDragged;                     // in pages, from where it will lie above; in units
    bool mHasSettled = false;
    DESCRIBED(LayoutBlockPopup);
};
