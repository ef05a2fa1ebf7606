#include "game/VelmoTheater/ComicBooks/QuenorComicViewerManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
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
    // If there is no space for the player's new comic, the player should go back instead.
    if (!ComicRecorderManager::Get()->IsSpaceNeeded) start(ShowHowToTurn());
}

// Leaves out sentences that failed if the player's next sentence shows the same deed. Otherwise, players who often lose matching games would
// get a book full of failures. Also leaves out what happened elsewhere after such a sentence, because the book would tell it twice in a row.
static List<ComicPanel> withoutRepeatedFailures(const List<ComicPanel>& all) {
    auto isSentence = [](auto& panel) { return panel.UseReadyToCloseTrigger; };
    auto isFailure = [](auto& panel) { return panel.TypeOfPanel.str().starts_with("ComicPanel_NotDoing"); };
    List<ComicPanel> rest;
    for (auto panel = all.begin(); panel != all.end(); ++panel) {
        auto answer = std::next(panel);
        if (isSentence(*panel) && answer != all.end() && isFailure(*answer)) {
            auto next = std::find_if(answer, all.end(), isSentence);
            bool isRepeated = next != all.end() && next->TypeOfPanel == panel->TypeOfPanel && next->Characters == panel->Characters
                && next->Props == panel->Props;
            if (isRepeated) {
                panel = std::prev(next);
                continue;
            }
        }
        rest.push_back(*panel);
    }
    return rest;
}

void QuenorComicViewerManager::InitialiseComicViewer(const Comic& comic) {
    mComic = comic;
    mComic.Opened = true;
    if (mComic.UniqueID != Guid()) SavedComics::SaveComic(mComic); // a comic without an id was just played, and isn't saved yet
    mComic.Sequence.ComicPanels = withoutRepeatedFailures(mComic.Sequence.ComicPanels);
    ClearChildObjects(*CoverPage_);
    auto cover = makeComicCover(mComic, CoverPage_);
    auto page = CoverPage_->transform.rectangle().size, size = cover->transform.rectangle().size;
    cover->transform.setScale({page.x / size.x, page.y / size.y, 1});
    if (auto number = cover->find("Number")) number->transform.setPosition(Vector2{-10, -9}); // moves the issue's number inside the page
    SetupPages();
    SetupInfoPage();
    start(SetupPanelPages());
}

// Each page has two pictures; the last page can have fewer. The info page is always a right-hand page.
void QuenorComicViewerManager::SetupPages() {
    auto& panels = mComic.Sequence.ComicPanels;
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
    auto resting = panel->ComeToRest();
    co_await std::move(resting);
    if (auto picture = panel->Photograph(int(1040 * scale), int(780 * scale))) {
        auto image = mPictures[index].slot->get<Image>();
        image->drawing = picture;
        image->colour = {1, 1, 1, 1};
    }
    panel->object().destroy();
}

static bool hasNextPart(const Comic& comic) {
    for (auto& [id, series] : SeriesCollection::Library()->Series)
        if (series && series->Title == comic.SeriesTitle) return comic.IssueNumber + 1 < int(series->IssueID.size());
    return false;
}

// Fills the info page, for example with small pictures. These are chosen at random, but their order isn't random.
void QuenorComicViewerManager::SetupInfoPage() {
    auto pictures = resourcesIn("InfoPageAssets", ".drawing");
    auto slots = InfoPage_->find("Pictures")->children();
    InfoPage_->find("End")->get<Label>()->text = hasNextPart(mComic) ? "More soon!" : "The end";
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
    auto strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>(mComic.Sequence);
    // When these panels were new, the comic waited at their end until the player had finished a game.
    for (auto& panel : strip->ComicPanels) panel.UseReadyToCloseTrigger = false;
    TheaterSession::Get()->Play({.strip = strip, .isSkippable = true}, {this, &QuenorComicViewerManager::OnComicOver});
    start(PlayLikeAFilm());
}

Routine QuenorComicViewerManager::PlayLikeAFilm() {
    auto hasBegun = [this] { return TheaterManager::Get() || !mIsPlaying; };
    co_await until(hasBegun);
    Canvas_->setActive(!mIsPlaying);           // hides the book
    for (float idle = 0; mIsPlaying; idle += clock().frameSeconds()) {
        co_await nextFrame();
        auto theater = TheaterManager::Get();
        if (input().wentDown() || !theater) idle = 0;
        if (theater && idle > theater->ReadingSeconds()) {
            theater->OnUserClick();
            input().keepAwake();
            idle = 0;
        }
    }
}

void QuenorComicViewerManager::OnComicOver() {
    mIsPlaying = false;
    Canvas_->setActive(true);
}

void QuenorComicViewerManager::ExitComicViewer() { GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd); }
