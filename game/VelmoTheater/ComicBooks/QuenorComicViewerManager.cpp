#include "game/VelmoTheater/ComicBooks/QuenorComicViewerManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/content/SavedComics.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/VelmoUtils.h"
#include "game/ui/PageTurnBook.h"
#include <algorithm>

using Tarnwick::MissionSystem::ComicPanel;

DESCRIBE(QuenorComicViewerManager, MEMBER(CoverPage_), MEMBER(InfoPage_), MEMBER(PanelPage_), MEMBER(EndPaper_), MEMBER(PanelRoot_),
    MEMBER(Canvas_), MEMBER(Book_), MEMBER(TurnExampleStartPoint_), MEMBER(TurnExampleEndPoint_), OPERATION(LaunchComic),
    OPERATION(ExitComicViewer))

void QuenorComicViewerManager::Started() {
    Book_->OnFlip.add(this, &QuenorComicViewerManager::OnPageTurned);
    ReportScreen("ComicRead", ScreenClass::Comic);
    start(ShowHowToTurn());
}

void QuenorComicViewerManager::InitialiseComicViewer(const Comic& comic) {
    mComic = comic;
    mComic.Opened = true;
    if (mComic.UniqueID != Guid()) SavedComics::SaveComic(mComic); // a comic without an id was just played, and isn't saved yet
    ClearChildObjects(*CoverPage_);
    auto cover = makeComicCover(mComic, CoverPage_);
    auto page = CoverPage_->transform.rectangle().size, size = cover->transform.rectangle().size;
    cover->transform.setScale({page.x / size.x, page.y / size.y, 1});
    if (auto number = cover->find("Number")) number->transform.setPosition(Vector2{-10, -9}); // moves the number inside the page
    SetupPages();
    SetupInfoPage();
    start(SetupPanelPages());
}

// Leaves out the panel between a sentence and a picture of its result, if the panel only shows one character's reaction. In the book, the
// result then follows the sentence directly.
static List<ComicPanel> panelsToPrint(const List<ComicPanel>& all) {
    List<ComicPanel> printed;
    for (std::size_t i = 0; i < all.size(); ++i) {
        bool isAside = i > 0 && i + 1 < all.size() && all[i - 1].UseReadyToCloseTrigger && all[i].Characters.size() == 1
            && all[i + 1].Characters.empty();
        if (!isAside) printed.push_back(all[i]);
    }
    return printed;
}

// Each page has two pictures; the last page can have fewer. The info page is always a right-hand page.
void QuenorComicViewerManager::SetupPages() {
    auto panels = panelsToPrint(mComic.Sequence.ComicPanels);
    auto count = std::max<std::size_t>((panels.size() + 1) / 2, 1);
    std::vector<Ref<Object>> pages{CoverPage_};
    if (count % 2 == 0) pages.push_back(EndPaper_);
    mPictures.clear();
    for (std::size_t page = 0; page < count; ++page) {
        auto sheet = page == 0 ? PanelPage_ : Ref<Object>(&world().adopt(*PanelPage_->parent(), copyObject(*PanelPage_)));
        for (std::size_t i = 0; i < 2; ++i) {
            auto slot = sheet->find("Panel" + std::to_string(i + 1));
            auto panel = page * 2 + i;
            slot->setActive(panel < panels.size());
            // A single picture is centred on its page
            if (panel + 1 == panels.size() && i == 0)
                slot->transform.setPosition(Vector2{0, -(sheet->transform.rectangle().size.y - slot->transform.rectangle().size.y) / 2});
            if (panel < panels.size()) mPictures.push_back({panels[panel], slot, int(pages.size()), 0});
        }
        pages.push_back(sheet);
    }
    pages.push_back(InfoPage_);
    Book_->SetPages(pages);
}

static float maxResolution() { return std::min(1.f, screen().pixelsInUnit()); }

Routine QuenorComicViewerManager::SetupPanelPages() {
    constexpr int maxPagesAway = 3;            // within this distance are the visible pages, and the next ones on both sides
    while (true) {
        int open = Book_->CurrentPaper() * 2;
        auto isNear = [=](const Picture& picture) { return std::abs(picture.page - open) <= maxPagesAway; };
        for (auto& picture : mPictures)
            if (!isNear(picture) && std::exchange(picture.resolution, 0) > 0) picture.slot->get<Image>()->drawing = nullptr;
        // Pictures are also created again when the window has grown
        auto next = std::ranges::find_if(mPictures, [&](auto& picture) { return isNear(picture) && picture.resolution < maxResolution(); });
        if (next == mPictures.end() || mIsPlaying) {
            co_await nextFrame();
            continue;
        }
        auto printing = CreatePicture(std::size_t(next - mPictures.begin()));
        co_await std::move(printing);
    }
}

Routine QuenorComicViewerManager::CreatePicture(std::size_t index) {
    float scale = mPictures[index].resolution = maxResolution();
    auto panel = TheaterActiveComicPanel::Load(mPictures[index].panel, PanelRoot_);
    panel->MainCamera()->viewport = {};        // an empty viewport, so that the panel isn't drawn on the screen
    panel->object().setActive(true);
    panel->RefreshPanelWritersTool();
    panel->GetDialogHandler().ShowAllDialogue();
    panel->SkipToEnd();
    co_await nextFrame();
    panel->SkipToEnd();
    co_await nextFrame();
    if (auto picture = panel->Photograph(int(1040 * scale), int(780 * scale))) {
        auto image = mPictures[index].slot->get<Image>();
        image->drawing = picture;
        image->colour = {1, 1, 1, 1};
    }
    panel->object().destroy();
}

// Fills the info page, for example with small pictures. These are chosen at random, but their order isn't random.
void QuenorComicViewerManager::SetupInfoPage() {
    auto pictures = resourcesIn("InfoPageAssets", ".drawing");
    auto slots = InfoPage_->find("Pictures")->children();
    InfoPage_->find("Hero")->get<Label>()->text = "with " + heroName(mComic.HeroID);
    InfoPage_->find("Day")->get<Label>()->text = mComic.SavedAt.empty() ? "" : "on " + mComic.SavedAt.str();
    while (pictures.size() > slots.size()) pictures.erase(pictures.begin() + host().chance.between(0, int(pictures.size())));
    for (std::size_t i = 0; i < pictures.size(); ++i) slots[i]->get<Image>()->drawing = Drawing::load(pictures[i]);
}

Routine QuenorComicViewerManager::ShowHowToTurn() {
    while (!mPageTurned) {
        co_await seconds(5);
        for (float time = 0; time < mTurnTime && !mPageTurned && Canvas_->isActive(); time += clock().frameSeconds()) {
            Book_->DragRightPageToPoint(TurnExampleStartPoint_ + (TurnExampleEndPoint_ - TurnExampleStartPoint_) * (time / mTurnTime));
            co_await nextFrame();
        }
        Book_->ReleasePage();
    }
}

void QuenorComicViewerManager::LaunchComic() {
    if (mIsPlaying) return;
    mIsPlaying = true;
    Canvas_->setActive(false);
    auto strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>(mComic.Sequence);
    TheaterSession::Get()->Play({.strip = strip, .isSkippable = true}, {this, &QuenorComicViewerManager::OnComicOver});
}

void QuenorComicViewerManager::OnComicOver() {
    mIsPlaying = false;
    Canvas_->setActive(true);
}

void QuenorComicViewerManager::ExitComicViewer() { GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd); }
