#include "game/frontend/news/NewsPage.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/frontend/hub/NewBanners.h"
#include "game/frontend/news/LayoutBlockPopup.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/VelmoUtils.h"
#include "game/services/cloud/VelmoCloudStorageClient.h"
#include "game/services/news/NewsUserSaveDataController.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include <algorithm>

using namespace Tarnwick::NewsAndPollSystem;

DESCRIBE(VelmoNewsContext, BASE(ViewContext))
DESCRIBE(VelmoNewsUIView, BASE(UIOverlayViewBase))
DESCRIBE(VelmoNewsLoadingScreen, BASE(UIOverlayScreenBase), REQUIRED(ConsoleText_), OPERATION(ShowNews))
DESCRIBE(NewsFrameDesignerData, MEMBER(FrameTheme), MEMBER(FrameImage), MEMBER(Sign), MEMBER(FrameColor))
DESCRIBE(VelmoNewsUIHandler, BASE(UIOverlayScreenBase), REQUIRED(ContentRoot), REQUIRED(NothingYet), REQUIRED(FlashNewsHanlder_),
    MEMBER(DesingerData_))
DESCRIBE(VelmoNewsLayoutBlockUIBase)
DESCRIBE(UIBlockLayoutFullBlockImageRectangle, BASE(VelmoNewsLayoutBlockUIBase), REQUIRED(FrameImage_), REQUIRED(Image_), REQUIRED(Sign_),
    REQUIRED(Text_), REQUIRED(UIBottomBarTextRef_), REQUIRED(BottomTextBarRoot_), REQUIRED(NewContentBannerRoot_), REQUIRED(TapToViewGO_),
    OPERATION(OnTap))
DESCRIBE(FlashNewsUIHandler, REQUIRED(ScrollingText_), REQUIRED(RectTansform_), MEMBER(Speed_))

// ---- the mode that shows the news

bool VelmoNewsContext::IsAvailable() const { return !VelmoCloudStorageClient::GetStorageBucket().empty(); }

Routine VelmoNewsContext::OnEnterContextIEnu() {
    auto news = ReadersNewsDataController::Get();
    if (VelmoCloudStorageClient::CanBeReached()) co_await news->IEnuRefreshDataSynchronous();
    co_await news->Pictures()->IEnuLoadImages(news->ActiveNewsFeed);
    if (auto audio = GameAudio()) audio->PlayNewsLetterMusic();
    co_await ViewContext::OnEnterContextIEnu();
    auto view = VelmoUIManager::ActiveOverlayView();
    if (view && !std::exchange(mWasOpened, true)) view->ShowScreen(VelmoNewsViewScreens::NewsLoadingScreen);
    if (LoadingScreen::IsCovering()) LoadingScreen::Get()->Hide();
}

Routine VelmoNewsContext::OnExitContextIEnu(EnumName nextContext) {
    if (auto loading = LoadingScreen::Get()) loading->Show(LOADING_SCREEN_TYPE::DEFAULT);
    co_await ViewContext::OnExitContextIEnu(nextContext);
    ReadersNewsDataController::Get()->Pictures()->ForgetImages();
}

void VelmoNewsUIView::OpenUiView() {
    UIOverlayViewBase::OpenUiView();
    if (auto buttons = WidgetsCollection().GetWidget(Widgets::FrontEndNavigationButtonsWidget)) buttons->Show();
    ReportScreen("My_News_Hub", ScreenClass::Menus);
}

// ---- the text that looks like a login

void VelmoNewsLoadingScreen::Show() {
    UIOverlayScreenBase::Show();
    ConsoleText_->text = "";
    start(AnimateLogin());
}

Routine VelmoNewsLoadingScreen::AnimateLogin() {
    constexpr const char* lines[] = {"CONNECTING TO TESSALY HEADQUARTERS...", "LEVEL 4 ACCESS NEEDED.", "Scanning agent face.",
        "Face recognised.", "Welcome agent 175345", ">"};
    auto isSeen = [] { return !LoadingScreen::IsCovering(); };
    co_await until(isSeen);
    for (auto* line : lines) {
        float pause = host().chance.real(0.5f, 1.5f);
        co_await seconds(pause);
        ConsoleText_->text += std::string("\n") + line;
    }
    co_await nextFrame();
    ShowNews();
}

void VelmoNewsLoadingScreen::ShowNews() { mViewBaseContainer->ShowScreen(VelmoNewsViewScreens::NewsScreenLanding); }

// ---- the notice board with the news

void VelmoNewsUIHandler::Created() {
    for (auto& path : resourcesIn("Prefabs/UI/News/Blocks", ".xml")) {
        auto tile = loadTemplate(path);
        auto block = tile ? tile->get<VelmoNewsLayoutBlockUIBase>() : nullptr;
        if (block && !TemplateIndex.contains(block->GetVelmoNewsBlockLayoutId())) TemplateIndex[block->GetVelmoNewsBlockLayoutId()] = tile;
    }
}

void VelmoNewsUIHandler::Started() {
    ReadersNewsDataController::Get()->OnNewDataRecevedEvent.add(this, &VelmoNewsUIHandler::PopulateUi);
}

void VelmoNewsUIHandler::Show() {
    UIOverlayScreenBase::Show();
    mShownBlocks.clear();
    PopulateUi(ReadersNewsDataController::Get()->ActiveNewsFeed);
}

void VelmoNewsUIHandler::PopulateUi(ReadersNewsDataController::Feed feed) {
    std::vector<Block> pieces;
    if (feed) for (auto& block : feed->LayoutBlocks) {
        if (block->IsNotAvailbleToPublic) continue;
        if (!ReadersNewsDataController::HaveGotAllImagesInImageCache(*block)) {
            logWarning("Missing Velmo News Image in the news block so we are not rendering this news block. " + block->UUID.str());
            continue;
        }
        if (TemplateIndex.contains(block->GetVelmoNewsBlockType())) pieces.emplace_back(feed, block.get());
    }
    if (!pieces.empty() && pieces == mShownBlocks) return;     // the board already shows exactly these news
    mShownBlocks = pieces;
    ClearChildObjects(*ContentRoot);
    for (auto& block : pieces)
        instantiate(TemplateIndex[block->GetVelmoNewsBlockType()], ContentRoot)->get<VelmoNewsLayoutBlockUIBase>()->Initialise(this, block);
    NothingYet->setActive(pieces.empty());
    FlashNewsHanlder_->SetDataAndActiveScrolling(feed ? feed->FlashNewsList : List<Text>());
}

const NewsFrameDesignerData& VelmoNewsUIHandler::GetDesignerData(VelmoNewsBlockContentTheme theme) const {
    auto found = std::ranges::find(DesingerData_, theme, &NewsFrameDesignerData::FrameTheme);
    if (found != DesingerData_.end()) return *found;
    logError("DesingerData of the news page has no frame for the theme " + std::string(nameOf(theme)) + ". The first one is used.");
    return DesingerData_.at(0);
}

// ---- a piece of news on the board

VelmoNewsBlockLayoutId UIBlockLayoutFullBlockImageRectangle::GetVelmoNewsBlockLayoutId() const {
    return VelmoNewsBlockLayoutId::BlockLayout_FullBlock_Image_Rectangle;
}
const NewsTextAndImageRow& UIBlockLayoutFullBlockImageRectangle::Row() const {
    return static_cast<const VelmoNewsFullBlockImageRectangleBlockLayout&>(*mData).ImageBlockContent;
}

void UIBlockLayoutFullBlockImageRectangle::Initialise(Ref<VelmoNewsUIHandler> handler, VelmoNewsUIHandler::Block block) {
    mNewsUIHandler = handler;
    mData = block;
    auto& row = Row();
    auto& look = handler->GetDesignerData(block->FrameTheme);
    if (look.FrameImage) FrameImage_->drawing = look.FrameImage;
    FrameImage_->colour = look.FrameColor;
    Sign_->drawing = look.Sign;
    Text_->text = row.NewsTitle;
    ReadersNewsDataController::Get()->Pictures()->ShowImage(row.ImageUniqueId, Image_);
    BottomTextBarRoot_->setActive(block->HasBottomBarTextOverlay);
    UIBottomBarTextRef_->text = block->BottomBarOverlayText;
    bool canBeOpened = row.IsInteractable && !PagesOf(row).empty();
    TapToViewGO_->setActive(canBeOpened);
    // If there is nothing to open, disables the Button component. Setting isInteractable to false would also make the text pale.
    if (auto button = object().findBelow<Button>()) button->setEnabled(canBeOpened);
    ShowBannerIfNew();
}

void UIBlockLayoutFullBlockImageRectangle::ShowBannerIfNew() {
    NewContentBannerRoot_->setActive(mData && HaveNewNewsItems(*mData));
    auto view = object().findAbove<UIViewBase>();
    if (view) for (auto& mark : view->object().findAllBelow<MyNewsNewBanner>()) mark->ShowBannerIfNew();
}

void UIBlockLayoutFullBlockImageRectangle::OnTap() {
    auto popup = FindPopup<LayoutBlockPopup>(VelmoNewsViewPopups::LayoutBlockPopup);
    if (!popup || !mData) return;
    popup->SetUpPopup({mData, &Row()}, mNewsUIHandler->GetDesignerData(mData->FrameTheme));
    // The board owns the handler of OnClose, because `this` may be destroyed before the popup closes.
    auto board = mNewsUIHandler.get();
    popup->OnClose.removeAll(board);
    popup->OnClose.add(board, [board](Ref<UIPopupBase>) {
        for (auto& piece : board->object().findAllBelow<UIBlockLayoutFullBlockImageRectangle>()) piece->ShowBannerIfNew();
    });
    NewsUserSaveDataController::Get()->MarkContentNotNew(mData->UUID);
    popup->Show();
}

// ---- short news in a moving line

void FlashNewsUIHandler::SetDataAndActiveScrolling(const List<Text>& lines) {
    std::string all;
    for (auto& line : lines) all += line.str();
    ScrollingText_->text = all;
    object().setActive(!all.empty());
    mCurrentSpeed = Speed_;
    stopRoutines();
    start(StartScrollingWithDelay());
}

Routine FlashNewsUIHandler::StartScrollingWithDelay() {
    co_await seconds(2);
    mActivelyUpdating = true;
}

void FlashNewsUIHandler::Step(float seconds) {
    if (!mActivelyUpdating) return;
    constexpr float beyond = 50;               // how far outside of the visible area the text appears and disappears
    auto& line = RectTansform_->transform;
    float x = line.position().x - mCurrentSpeed * seconds;
    if (x < -beyond - line.rectangle().size.x) x = transform().rectangle().size.x + beyond;
    line.setPosition(Vector2{x, line.position().y});
}
