// The news: what the makers tell, pinned to a board. Each piece has its picture and the colour of its kind; a touch opens its pages.
// Where they come from: game/services/news/ReadersNewsDataController.h.
#pragma once
#include "engine/screen/Drawing.h"
#include "game/services/news/ReadersNewsDataController.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"
#include "game/ui/ViewContext.h"

namespace engine { class Image; class Label; }
class FlashNewsUIHandler;

ENUM(VelmoNewsViewScreens, NewsScreenLanding, NewsLoadingScreen)
ENUM(VelmoNewsViewPopups, FullscreenLayoutBlockPopup, LayoutBlockPopup)

class VelmoNewsContext : public ViewContext {
public:
    Routine OnEnterContextIEnu() override;
    EnumName GetContextId() const override;    // none in a game without news, so that no button leads there
    DESCRIBED(VelmoNewsContext);
};

class VelmoNewsUIView : public UIOverlayViewBase {
public:
    void OpenUiView() override;
    DESCRIBED(VelmoNewsUIView);
};

struct NewsFrameDesignerData {                 // how a kind of news looks
    Tarnwick::NewsAndPollSystem::VelmoNewsBlockContentTheme FrameTheme{};
    std::shared_ptr<const Drawing> FrameImage, Sign;
    Colour FrameColor;
    DESCRIBED(NewsFrameDesignerData);
};

class VelmoNewsUIHandler : public UIOverlayScreenBase {
public:
    using Block = std::shared_ptr<const Tarnwick::NewsAndPollSystem::VelmoNewsBlockLayoutBase>;
    void Show() override;
    void PopulateUi(ReadersNewsDataController::Feed feed);
    const NewsFrameDesignerData& GetDesignerData(Tarnwick::NewsAndPollSystem::VelmoNewsBlockContentTheme theme) const;     // of an unknown one, the first

private:
    void Started() override;
    Ref<Object> ContentRoot, BlockTemplate, NothingYet;
    Ref<FlashNewsUIHandler> FlashNewsHanlder_;
    List<NewsFrameDesignerData> DesingerData_;
    DESCRIBED(VelmoNewsUIHandler);
};

class UIBlockLayoutFullBlockImageRectangle : public Component {                // one piece on the board
public:
    void Initialise(Ref<VelmoNewsUIHandler> handler, VelmoNewsUIHandler::Block block);
    void OnTap();
    void ShowBannerIfNew();                    // and on the way to the news

private:
    Ref<Image> FrameImage_, Image_, Sign_;
    Ref<Label> Text_, UIBottomBarTextRef_;
    Ref<Object> BottomTextBarRoot_, NewContentBannerRoot_;
    Ref<VelmoNewsUIHandler> mNewsUIHandler;
    VelmoNewsUIHandler::Block mData;
    DESCRIBED(UIBlockLayoutFullBlockImageRectangle);
};

// Short news, one line after the other. Each stands still while it is read.
class FlashNewsUIHandler : public Component {
public:
    void SetDataAndActiveScrolling(const List<Text>& lines);

private:
    void Step(float seconds) override;
    Ref<Label> ScrollingText_;
    float Seconds_ = 6;                        // that a line stays
    std::vector<std::string> mLines;
    std::size_t mLine = 0;
    float mSince = 0;
    DESCRIBED(FlashNewsUIHandler);
};
