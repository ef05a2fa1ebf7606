// The page with the developers' news, which looks like a notice board. Each piece of news has a picture, and a frame in the colour of its
// theme. A touch opens a popup with its pages. The news are loaded by game/services/news/ReadersNewsDataController.h.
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
    bool IsAvailable() const override;         // false if the settings contain no address from which to load the news

private:
    bool mWasOpened = false;                   // true if the player has opened the news since the game started
    DESCRIBED(VelmoNewsContext);
};

class VelmoNewsUIView : public UIOverlayViewBase {
public:
    void OpenUiView() override;
    DESCRIBED(VelmoNewsUIView);
};

// A text that looks like the login of a secret agent. It is shown when the player opens the news for the first time since the game started.
// It is typed line by line; after that, or after a touch, the news appear.
class VelmoNewsLoadingScreen : public UIOverlayScreenBase {
public:
    void Show() override;
    void ShowNews();

private:
    Routine AnimateLogin();
    Ref<Label> ConsoleText_;
    DESCRIBED(VelmoNewsLoadingScreen);
};

struct NewsFrameDesignerData {                 // frame, sign and colour of the news that have the same theme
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
    void PopulateUi(ReadersNewsDataController::Feed feed);     // shows these news on the board; does nothing if they are shown already
    // Returns the look of this theme; if the theme is unknown, logs an error and returns the look of the first one.
    const NewsFrameDesignerData& GetDesignerData(Tarnwick::NewsAndPollSystem::VelmoNewsBlockContentTheme theme) const;

private:
    void Created() override;
    void Started() override;
    Map<VelmoNewsBlockLayoutId, Ref<Object>> TemplateIndex;    // the templates in Prefabs/UI/News/Blocks; the key is their layout
    std::vector<Block> mShownBlocks;
    Ref<Object> ContentRoot, NothingYet;
    Ref<FlashNewsUIHandler> FlashNewsHanlder_;
    List<NewsFrameDesignerData> DesingerData_;
    DESCRIBED(VelmoNewsUIHandler);
};

class VelmoNewsLayoutBlockUIBase : public Component {          // a piece of news on the board
public:
    virtual VelmoNewsUIHandler::VelmoNewsBlockLayoutId GetVelmoNewsBlockLayoutId() const = 0;
    virtual void Initialise(Ref<VelmoNewsUIHandler> handler, VelmoNewsUIHandler::Block block) = 0;
    DESCRIBED(VelmoNewsLayoutBlockUIBase);
};

// A piece of news that is shown as a picture with a title.
class UIBlockLayoutFullBlockImageRectangle : public VelmoNewsLayoutBlockUIBase {
public:
    VelmoNewsUIHandler::VelmoNewsBlockLayoutId GetVelmoNewsBlockLayoutId() const override;
    void Initialise(Ref<VelmoNewsUIHandler> handler, VelmoNewsUIHandler::Block block) override;
    void OnTap();
    void ShowBannerIfNew();                    // also updates the marks "new" on the buttons that lead to the news

private:
    Ref<Image> FrameImage_, Image_, Sign_;
    Ref<Label> Text_, UIBottomBarTextRef_;
    Ref<Object> BottomTextBarRoot_, NewContentBannerRoot_, TapToViewGO_;
    Ref<VelmoNewsUIHandler> mNewsUIHandler;
    VelmoNewsUIHandler::Block mData;
    const Tarnwick::NewsAndPollSystem::NewsTextAndImageRow& Row() const;
    DESCRIBED(UIBlockLayoutFullBlockImageRectangle);
};

// Shows short pieces of news in a single line, which scrolls from right to left again and again.
class FlashNewsUIHandler : public Component {
public:
    void SetDataAndActiveScrolling(const List<Text>& lines);

private:
    Routine StartScrollingWithDelay();
    void Step(float seconds) override;
    Ref<Label> ScrollingText_;
    Ref<Object> RectTansform_;                 // the line of text that moves
    float Speed_ = 100;                        // speed of the moving text, in screen units per second
    float mCurrentSpeed = 0;
    bool mActivelyUpdating = false;
    DESCRIBED(FlashNewsUIHandler);
};
