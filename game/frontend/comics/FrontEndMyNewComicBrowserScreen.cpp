#include "game/frontend/comics/FrontEndMyNewComicBrowserScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Label.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/content/ResourceContainer.h"
#include "game/content/SavedComics.h"
#include "game/frontend/comics/SavedComicTile.h"
#include "game/frontend/comics/ShelfScreen.h"
#include "game/frontend/story/FrontEndIssueSelectedPopup.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/VelmoUtils.h"
#include "game/persistence/Serialization.h"
#include <algorithm>

DESCRIBE(ComicSeriesIssueLayOutBlock, MEMBER(PrefabPath))
DESCRIBE(ComicScreenLayOutData, MEMBER(LayOutBlocks))
DESCRIBE(FrontEndMyNewComicBrowserCoverSubScreenGridItem, MEMBER(SeriesGUID_), MEMBER(ZeroBasedIssueIndex_), REQUIRED(ComicsCountLabel),
    REQUIRED(NoComicYet_), MEMBER(Sticker_), OPERATION(OnClickButton))
DESCRIBE(FrontEndMyNewComicBrowserScreen, BASE(ShelfScreen), REQUIRED(CoverSelectSubScreen_), REQUIRED(Content_),
    REQUIRED(ComicSelectSubScreen_), REQUIRED(Tile_), REQUIRED(PlayStoryPlaceholder_), OPERATION(PlayAct))

// ---- an act's place

void FrontEndMyNewComicBrowserCoverSubScreenGridItem::SetUp(const Guid& seriesId, int issueNumber) {
    SeriesGUID_ = seriesId.str();
    ZeroBasedIssueIndex_ = issueNumber;
}

static std::shared_ptr<const Series> seriesOf(const std::string& guid) {
    auto id = Guid::of(guid);
    return id ? ResourceContainer::GetISeries(*id) : nullptr;
}

std::string FrontEndMyNewComicBrowserCoverSubScreenGridItem::Title() const { return seriesOf(SeriesGUID_)->Title.str(); }
std::string FrontEndMyNewComicBrowserCoverSubScreenGridItem::FolderName() const {
    return SavedComics::GenerateComicFolderName(seriesOf(SeriesGUID_)->UniqueID, ZeroBasedIssueIndex_);
}

void FrontEndMyNewComicBrowserCoverSubScreenGridItem::Play() const { AskHowToPlay(seriesOf(SeriesGUID_)->UniqueID, ZeroBasedIssueIndex_); }

bool FrontEndMyNewComicBrowserCoverSubScreenGridItem::IsOf(const SeriesIssue& act, const Guid& seriesId) const {
    return act.IssueNumber == ZeroBasedIssueIndex_ && Guid::of(SeriesGUID_) == seriesId;
}

bool FrontEndMyNewComicBrowserCoverSubScreenGridItem::RefreshData() {
    auto series = seriesOf(SeriesGUID_);
    if (!series) return logError(object().name + ": there is no series with the SeriesGUID '" + SeriesGUID_ + "'"), false;
    auto acts = ShownActs(*series);
    if (std::ranges::none_of(acts, [this](auto& act) { return act->IssueNumber == ZeroBasedIssueIndex_; })) return false;
    auto savedComic = SavedComics::CoverInFolder(FolderName());
    Comic cover;
    cover.SeriesTitle = series->Title;
    cover.IssueNumber = ZeroBasedIssueIndex_;
    cover.HeroID = savedComic ? savedComic->HeroID : series->Hero;
    auto place = object().find("Cover");
    dressComicCover(*place, cover);
    if (!savedComic) place->get<Graphic>()->colour = mix(place->get<Graphic>()->colour, Colour::of("cream"), 0.65f);
    ComicsCountLabel->text = completedStories(SavedComics::GetNumComicsOfTitle(FolderName()));
    NoComicYet_->setActive(!savedComic);
    if (Sticker_) Sticker_->setActive(!savedComic);
    return true;
}

// ---- the album

void FrontEndMyNewComicBrowserScreen::FillTitles() {
    ClearChildObjects(*Content_);
    mGridItemList.clear();
    auto layout = SerializationResources::ReadFileFromXML<ComicScreenLayOutData>(cLayOutDataPath).value_or(ComicScreenLayOutData());
    for (auto& block : layout.LayOutBlocks)
        if (auto design = loadTemplate(block.PrefabPath.str())) AddTile(copyHidden(design, Content_)->get<Tile>());
    for (auto& [id, series] : SeriesCollection::Library()->Series) if (!series->IsFreeRoam)
        for (auto& act : ShownActs(*series)) {
            if (std::ranges::any_of(mGridItemList, [&](auto& tile) { return tile->IsOf(*act, id); })) continue;
            auto tile = copyHidden(Tile_, Content_)->get<Tile>();
            tile->SetUp(id, act->IssueNumber);
            AddTile(tile);
        }
    for (auto i = mGridItemList.size(); i < cMaxGridDimension; ++i) instantiate(PlayStoryPlaceholder_, Content_);
}

void FrontEndMyNewComicBrowserScreen::AddTile(Ref<Tile> tile) {
    if (!tile->RefreshData()) return tile->object().destroyNow();
    tile->OnTouched = {this, &FrontEndMyNewComicBrowserScreen::OpenComicIssuesSubScreen};
    tile->object().setActive(true);
    mGridItemList.push_back(tile);
}

void FrontEndMyNewComicBrowserScreen::OpenComicIssuesSubScreen(Ref<Tile> tile) {
    mOpenTile = tile;
    ShowShelf(tile->FolderName(), tile->Title());
}

void FrontEndMyNewComicBrowserScreen::PlayAct() { if (mOpenTile) mOpenTile->Play(); }
