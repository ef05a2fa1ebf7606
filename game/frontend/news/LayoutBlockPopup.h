// The pages of one piece of news. They are turned with the buttons or with a finger, always in one direction; a page counts as read once it
// lies still.
#pragma once
#include "engine/screen/Input.h"
#include "game/services/news/NewsAndPollFeed.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Image; class Label; }

class FullscreenPopupElement : public Component {              // a page
public:
    void Initialize(const Tarnwick::NewsAndPollSystem::VelmoNewsPopUpContent& content, const Colour& theme);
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
    void SetUpPopup(Row row, const Colour& theme);             // opens at the first page that is new
    void Next() { GoTo(mPage + 1); }
    void Previous() { GoTo(mPage - 1); }

    void DragStarted(const Pointer&) override {}
    void Dragged(const Pointer& pointer) override { mDragged += pointer.moved.x; }
    void DragEnded(const Pointer&) override;

private:
    void Step(float seconds) override;
    void GoTo(int page);
    float Width() const;

    Ref<Object> Pages, PageTemplate, Pips, PipTemplate, NextButton, PreviousButton;
    std::vector<Ref<FullscreenPopupElement>> mElements;
    std::vector<Ref<Image>> mPips;
    int mPage = 0;
    float mAt = 0, mDragged = 0;               // in pages; in units
    bool mHasSettled = false;
    DESCRIBED(LayoutBlockPopup);
};
