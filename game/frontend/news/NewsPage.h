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
    Routine OnExitContextIEnu(EnumName nextContext) override;
    bool IsOnOffer() const override;           // not in a game without news

private:
    bool mIsConnected = false;                 // since the game started
    DESCRIBED(VelmoNewsContext);
};

class VelmoNewsUIView : public UIOverlayViewBase {
public:
    void OpenUiView() override;
    DESCRIBED(VelmoNewsUIView);
};

// The first time after each start agents have to log in. It does so by itself, line by line, and leads to the news; a touch is faster.
class VelmoNewsLoadingScreen : public UIOverlayScreenBase {
public:
    void Show() override;
    void GoOn();

private:
    Routine AnimateLogin();
    Ref<Label> ConsoleText_;
    DESCRIBED(VelmoNewsLoadingScreen);
};

struct NewsFrameDesignerData {                 // how a kind of news looks
    Tarnwick::NewsAndPollSystem::VelmoNewsBlockContentTheme FrameTheme{};
    std::shared_ptr<const Drawing> FrameImage, Sign;
    Colour FrameColor;
    DESCRIBED(NewsFrameDesignerData);
};

class VelmoNewsUIHandler : public UIOverlayScreenBase {
public:
    using VelmoNewsBlockLayoutId = Tarnwick::NewsAndPollSystem::VelmoNewsBlockLayoutId;
    using Block = std::shared_ptr<const Tarnwick::NewsAndPollSystem::VelmoNewsBlockLayoutBase>;
    void Show() override;
    void PopulateUi(ReadersNewsDataController::Feed feed);     // what hangs there already stays as it is
    // Of an unknown one, the first
    const NewsFrameDesignerData& GetDesignerData(Tarnwick::NewsAndPollSystem::VelmoNewsBlockContentTheme theme) const;

private:
    void Created() override;
    void Started() override;
    Map<VelmoNewsBlockLayoutId, Ref<Object>> TemplateIndex;    // what stands in Prefabs/UI/News/Blocks, by the layout that it shows
    std::vector<Block> mShown;
    Ref<Object> ContentRoot, NothingYet;
    Ref<FlashNewsUIHandler> FlashNewsHanlder_;
    List<NewsFrameDesignerData> DesingerData_;
    DESCRIBED(VelmoNewsUIHandler);
};

class VelmoNewsLayoutBlockUIBase : public Component {          // one piece on the board
public:
    virtual VelmoNewsUIHandler::VelmoNewsBlockLayoutId GetVelmoNewsBlockLayoutId() const = 0;
    virtual void Initialise(Ref<VelmoNewsUIHandler> handler, VelmoNewsUIHandler::Block block) = 0;
    DESCRIBED(VelmoNewsLayoutBlockUIBase);
};

class UIBlockLayoutFullBlockImageRectangle : public VelmoNewsLayoutBlockUIBase {           // a picture, and what it is about
public:
    VelmoNewsUIHandler::VelmoNewsBlockLayoutId GetVelmoNewsBlockLayoutId() const override;
    void Initialise(Ref<VelmoNewsUIHandler> handler, VelmoNewsUIHandler::Block block) override;
    void OnTap();
    void ShowBannerIfNew();                    // and on the way to the news

private:
    Ref<Image> FrameImage_, Image_, Sign_;
    Ref<Label> Text_, UIBottomBarTextRef_;
    Ref<Object> BottomTextBarRoot_, NewContentBannerRoot_, TapToViewGO_;
    Ref<VelmoNewsUIHandler> mNewsUIHandler;
    VelmoNewsUIHandler::Block mData;
    const Tarnwick::NewsAndPollSystem::NewsTextAndImageRow& Row() const;
    DESCRIBED(UIBlockLayoutFullBlockImageRectangle);
};

// Short news, all in one line that passes by from right to left, again and again.
class FlashNewsUIHandler : public Component {
public:
    void SetDataAndActiveScrolling(const List<Text>& lines);

private:
    Routine StartScrollingWithDelay();
    void Step(float seconds) override;
    Ref<Label> ScrollingText_;
    Ref<Object> RectTansform_;                 // what moves
    float Speed_ = 100;                        // units a second
    float mCurrentSpeed = 0;
    bool mActivelyUpdating = false;
    DESCRIBED(FlashNewsUIHandler);
};
