#include "game/frontend/collections/FrontEndCollectableScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/View/Collectables/VARORACollectableController.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoUtils.h"
#include "game/ui/ScrollToItem.h"

DESCRIBE(FullScreenCollectablePopUp, MEMBER(CollectableTitle_), MEMBER(CollectableSynopsis_), MEMBER(CollectableIssue_),
    MEMBER(BannerText_), MEMBER(CollectableCover_), MEMBER(Sheet_), OPERATION(OnClickClose))
DESCRIBE(FrontEndCollectableScreen, BASE(HubScreen), MEMBER(ContentRoot_), MEMBER(ScrollRect_), MEMBER(CollectablePopUp_))

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

static auto& FoundComics() { return PickACardPlayerSaveDataManager::Get()->ActiveData.PlayerCollectableController; }

// ---- the enlarged comic

void FullScreenCollectablePopUp::SetUp(
    const Tarnwick::NASPickACard::Model::PACCollectable& comic, const Quenor_2_0::PlayerData::Model::PlayerCollectableSaveData& found) {
    bool isComplete = found.CollectedPieces >= found.NumberOfPieces;
    CollectableTitle_->text = comic.Title;
    CollectableSynopsis_->text = isComplete ? comic.Description.str() : "";
    CollectableIssue_->text = isComplete
        ? "Number " + comic.IssueNumber.str() + (comic.OriginalPrintDate.empty() ? "" : ", " + comic.OriginalPrintDate.str())
        : "";
    BannerText_->text = isComplete ? "Comic Completed"
                                   : "Pieces Found: " + std::to_string(found.CollectedPieces) + "/" + std::to_string(comic.AvailablePieces);
    Sheet_->colour = Colour::of(comic.Rare ? "#ffe7ad" : "paper");
    ClearChildObjectsImmidiate(*CollectableCover_);
    Tarnwick::NASPickACard::View::VARORACollectableController::Load(found, CollectableCover_);
    object().setActive(true);
}

// ---- the page with all comics

void FrontEndCollectableScreen::Show() {
    HubScreen::Show();
    CollectablePopUp_->OnClickClose();
    InitializeScreen();
    FoundComics().FirstCollectable = false;
    ReportEvent("Comics_Opened");
}

std::vector<Ref<FrontEndCharacterSelectButton_PAC>> FrontEndCollectableScreen::HeroButtons() const {
    return object().findAllBelow<FrontEndCharacterSelectButton_PAC>(Find::All);
}

void FrontEndCollectableScreen::InitializeScreen() {
    ClearChildObjectsImmidiate(*ContentRoot_);
    mHeroTransform = {};
    for (auto& button : HeroButtons()) LoadHeroComic(*button);
}

void FrontEndCollectableScreen::LoadHeroComic(FrontEndCharacterSelectButton_PAC& button) {
    for (auto& found : FoundComics().GetCollectableByHero(button.HeroID)) {
        auto cover = Cover::Load(found, ContentRoot_);
        cover->OnUserClickLoadCollectableObj.add(this, &FrontEndCollectableScreen::OnClickCard);
        if (!mHeroTransform.contains(button.HeroID)) mHeroTransform[button.HeroID] = &cover->object();
    }
    button.object().setActive(mHeroTransform.contains(button.HeroID));
    bool isUnlocked = FrontEndMapDataManager::IsHeroUnlocked(button.HeroID);
    button.Initialise(!isUnlocked, {this, &FrontEndCollectableScreen::SnapTo});
    button.object().findBelow<Button>(Find::All)->isInteractable = isUnlocked;
    button.OnHeroSelect(false);
}

void FrontEndCollectableScreen::SnapTo(QuenorHeroID hero) {
    if (auto* first = mHeroTransform.find(hero)) ScrollRect_->CenterOnItem(*first);
    for (auto& button : HeroButtons()) button->OnHeroSelect(button->HeroID == hero);
}

void FrontEndCollectableScreen::OnClickCard(Ref<Cover> cover) {
    auto& id = cover->GetPlayerCollectableData().UniqueID;
    auto comic = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get()->CollectableCollection.GetCollectable(id);
    auto* found = FoundComics().GetCollectableInfo(id);
    if (!comic || !found) return;
    found->MarkCollectableNotNew();
    PickACardPlayerSaveDataManager::Get()->Save();
    cover->SetPlayerCollectableData(*found);
    CollectablePopUp_->SetUp(*comic, *found);
}

void FrontEndCollectableScreen::Back() {
    if (CollectablePopUp_->object().isSwitchedOn()) return CollectablePopUp_->OnClickClose();
    if (auto map = Map()) map->CheckMainScreenButtonsState();
    HubScreen::Back();
}
