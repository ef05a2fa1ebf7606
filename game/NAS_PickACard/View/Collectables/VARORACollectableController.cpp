#include "game/NAS_PickACard/View/Collectables/VARORACollectableController.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Tween.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/QuenorHeroID.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(WrapperAnimationTool)
DESCRIBE(VARORACollectableController, MEMBER(Hero_), MEMBER(Name_), MEMBER(Number_), MEMBER(Pieces_), MEMBER(Rare_), MEMBER(NewLabel_),
    MEMBER(WrapperAnimationTool_), OPERATION(OnClick))

// ---- the wrapper

void WrapperAnimationTool::Tear(int piece, float part) {
    constexpr float Torn[] = {0.5f, 0.5f, 1, 1, 1, 2};         // for each piece, the value of `_Rip` at which it is completely torn off
    if (piece < 1 || piece > int(std::size(Torn))) return;
    object().get<Image>()->material->set("_Rip" + std::to_string(piece), Torn[piece - 1] * part);
}

void WrapperAnimationTool::SetIdle(int pieces) {
    for (int piece = 1; piece <= pieces; ++piece) Remove(piece);
}

void WrapperAnimationTool::Animate(int piece) {
    PlayFX(GameSFX::SFX::SFX_UI_Rip);
    Ref<WrapperAnimationTool> self = this;
    tween(&object(), 0, 1, {0.9f, 0.1f, Ease::InOutSine}, [self, piece](float part) { self->Tear(piece, part); },
        [self] { std::exchange(self->OnAnimationComplete, {})(); });
}

// ---- the comic

Ref<VARORACollectableController> VARORACollectableController::Load(const PlayerCollectableSaveData& data, Ref<Object> parent) {
    const std::string folder = "Prefabs/UI/PickACard/ComicCovers/ComicCovers/";
    bool hasOwn = hasResource(folder + data.UniqueID.str(), ".xml");
    if (!hasOwn) logError("Collectable " + data.UniqueID.str() + " is missing at path " + folder + data.UniqueID.str());
    auto comic = instantiate(loadTemplate(folder + (hasOwn ? data.UniqueID.str() : "__GenericComicCover_Base")), parent)
                     ->get<VARORACollectableController>();
    comic->SetPlayerCollectableData(data);
    return comic;
}

void VARORACollectableController::SetPlayerCollectableData(const PlayerCollectableSaveData& data) {
    mPlayerCollectable = data;
    auto tables = Controller::PickACardDesignerDataManager::Get();
    if (auto comic = tables->CollectableCollection.GetCollectable(data.UniqueID)) {
        auto deck = tables->HeroDecksCollection.GetNoneFTUHeroDeck(comic->PrimaryId);
        Hero_->text = deck ? deck->DisplayName.str() : std::string(nameOf(comic->PrimaryId));
        Name_->text = comic->Title;
        Number_->text = comic->IssueNumber;
    }
    ShowPieces();
    Rare_->setActive(data.Rare);
    WrapperAnimationTool_->SetIdle(data.CollectedPieces);
    UpdateNewLabelState();
}

void VARORACollectableController::ShowPieces() {
    Pieces_->text = std::to_string(mPlayerCollectable.CollectedPieces) + "/" + std::to_string(mPlayerCollectable.NumberOfPieces);
}

void VARORACollectableController::AnimateWrapper(int pieces, Action onComplete) {
    mPlayerCollectable.CollectedPieces = pieces;
    ShowPieces();
    WrapperAnimationTool_->OnAnimationComplete = onComplete;
    WrapperAnimationTool_->Animate(pieces);
}

std::string VARORACollectableController::BannerText() const {
    return mPlayerCollectable.IsFullyCollected() ? "Comic Complete"
                                                 : "Pieces Collected: " + std::to_string(mPlayerCollectable.CollectedPieces);
}

void VARORACollectableController::UpdateNewLabelState() { NewLabel_->setActive(mPlayerCollectable.IsNew); }

}
