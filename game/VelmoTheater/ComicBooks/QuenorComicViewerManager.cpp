#include "game/VelmoTheater/ComicBooks/QuenorComicViewerManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Image.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/content/SavedComics.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/ui/PageTurnBook.h"
#include <algorithm>

DESCRIBE(QuenorComicViewerManager, MEMBER(CoverPage_), MEMBER(InfoPage_), MEMBER(PanelPage_), MEMBER(PanelRoot_), MEMBER(Canvas_), MEMBER(Book_),
    MEMBER(TurnExampleStartPoint_), MEMBER(TurnExampleEndPoint_), OPERATION(LaunchComic), OPERATION(ExitComicViewer))

void QuenorComicViewerManager::Started() {
    Book_->OnFlip.add(this, &QuenorComicViewerManager::OnPageTurned);
    ReportScreen("ComicRead", ScreenClass::Comic);
    start(ShowHowToTurn());
}

void QuenorComicViewerManager::InitialiseComicViewer(const Comic& comic) {
    mComic = comic;
    mComic.Opened = true;
    if (mComic.UniqueID != Guid()) SavedComics::SaveComic(mComic);             // the one that was just played isn't saved yet
    for (auto& old : CoverPage_->children()) old->destroy();
    auto cover = makeComicCover(mComic, CoverPage_);
    auto page = CoverPage_->transform.rectangle().size, size = cover->transform.rectangle().size;
    cover->transform.setScale({page.x / size.x, page.y / size.y, 1});
    if (auto number = cover->find("Number")) number->transform.setPosition(Vector2{-10, -9});          // within the page
    SetupInfoPage();
    start(SetupPanelPage(mComic));
}

// A comic of one picture has it alone on its page.
Routine QuenorComicViewerManager::SetupPanelPage(Comic comic) {
    auto& panels = comic.Sequence.ComicPanels;
    for (std::size_t i = 0; i < 2; ++i) {
        auto place = PanelPage_->find("Panel" + std::to_string(i + 1));
        place->setActive(i < panels.size());
        if (i >= panels.size()) continue;
        auto panel = TheaterActiveComicPanel::Load(panels[i], PanelRoot_);
        panel->MainCamera()->viewport = {};                    // it isn't on the screen
        panel->object().setActive(true);
        panel->RefreshPanelWritersTool();
        panel->GetDialogHandler().ShowAllDialogue();
        panel->Rest();
        co_await nextFrame();
        panel->Rest();
        co_await nextFrame();
        if (auto picture = panel->Photograph(1280, 720)) {
            place->get<Image>()->drawing = picture;
            place->get<Image>()->colour = {1, 1, 1, 1};
        }
        panel->object().destroy();
    }
}

// Some of what there is, in its order.
void QuenorComicViewerManager::SetupInfoPage() {
    auto pictures = resourcesIn("InfoPageAssets", ".drawing");
    auto places = InfoPage_->find("Pictures")->children();
    while (pictures.size() > places.size()) pictures.erase(pictures.begin() + host().chance.between(0, int(pictures.size())));
    for (std::size_t i = 0; i < pictures.size(); ++i) places[i]->get<Image>()->drawing = Drawing::load(pictures[i]);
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
