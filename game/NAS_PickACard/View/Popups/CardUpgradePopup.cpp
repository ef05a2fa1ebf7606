#include "game/NAS_PickACard/View/Popups/CardUpgradePopup.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "game/NAS_PickACard/View/Popups/CardRow.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

namespace Tarnwick::NASPickACard::View {

using namespace GamePlay;
using Quenor_2_0::PlayerData::Controller::CardGameProgress;
using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

DESCRIBE(NAS_PAC_UpgradeCard, BASE(UIPopupBase), MEMBER(DeckRoot_), MEMBER(ContineButton_), MEMBER(Title_), OPERATION(OnClickContinue))

namespace {

int PointsNeeded(NASCardType type, int level) {                // points that a card needs to reach the next level
    auto* levels = Controller::PickACardDesignerDataManager::Get()->CardLevelingDataCollection.GetCardLevelingInfo(type);
    auto info = levels ? levels->GetLevel(level) : std::nullopt;
    return info ? info->UpdatePointRequired : 0;
}

// Pointers to a card's level and points in the player's save; null if the save doesn't have the card.
struct SavedLevel { int* level = nullptr; float* points = nullptr; };
SavedLevel SavedLevelOf(const RuntimeCardBase& card) {
    auto* deck = CardGameProgress().GetHeroDeck(VARORARunManager::Get()->ActiveHeroDeckId);
    if (!deck) return {};
    bool isAction = card.CardType() == NASCardType::Action;
    auto& levels = isAction ? deck->ActionLevels : deck->AdverbLevels;
    auto& points = isAction ? deck->ActionEXP : deck->AdverbEXP;
    return {levels.find(card.CardId()), points.find(card.CardId())};
}

}

void NAS_PAC_UpgradeCard::Show() {
    UIPopupBase::Show();
    if (IsOnboardingDone(OnBoardingEventUniqueId::CardUpgradePopUp)) return;
    Narrate("Onboarding_CardUpgrade_FTUE", {.location = NarratorLocation::Left_Bottom, .onHide = [] {
        MarkOnboardingDone(OnBoardingEventUniqueId::CardUpgradePopUp);
        ReportEvent("FTUE_card_upgraded");
    }});
}

void NAS_PAC_UpgradeCard::SpawnCardToUpgrade(CardList offer) {
    ReportEvent("Card_Upgrade_Screen");
    if (mQuestion.empty()) mQuestion = Title_->text;
    Title_->text = offer.empty() ? "Every word is at the top!" : mQuestion;
    DeckRoot_->Clear();
    host().shuffles.shuffle(offer);
    for (auto& card : offer) {
        auto face = DeckRoot_->Offer(card);
        face->OnUserClickUpgradeCard.add(this, &NAS_PAC_UpgradeCard::UpgradeCard);
        face->showLevel = true;
        ShowLevel(*face);
    }
    // If all cards have the highest level, the player can continue without a choice
    ContineButton_->isInteractable = offer.empty();
}

// The bar assumes that the next level needs at least one point. Otherwise, it could be full although the player can still win a star.
void NAS_PAC_UpgradeCard::ShowLevel(VARORAHeroDeckCard& face) {
    auto saved = SavedLevelOf(*face.cardBase);
    int level = saved.level ? *saved.level : 0;
    face.SetLevelStar(level, true);
    face.SetLevelBar(float(std::max(PointsNeeded(face.cardBase->CardType(), level), 1)), saved.points ? *saved.points : 0);
}

void NAS_PAC_UpgradeCard::UpgradeCard(InPlay<RuntimeCardBase> card) {
    auto& analytics = VARORARunManager::Get()->UserAnalyticsController;
    analytics.RegisterNASEventCardInteraction(card->CardType(), card->CardId());
    ReportEvent("Card_Upgraded", {{"Card_Upgraded", card->CardName().str()}});
    PlayFX(GameSFX::SFX::SFX_UI_Card_Upgrade);
    auto progress = AddUpgradePoint(*card);
    analytics.OnFinishRun();
    CardGameProgress().DeckToUpgrade = {};
    PickACardPlayerSaveDataManager::Get()->Save();

    Title_->text = "\"" + card->CardName().str() + "\" grows!";
    DeckRoot_->Choose(*card);
    for (auto& view : DeckRoot_->object().findAllBelow<VARORACard>())
        if (view->CardRunTimeData == card)
            view->AnimateLevelBar(std::max(progress.needed, 1), progress.points, progress.needed > 0 ? progress.gain : 1,
                {this, [this, view] { Finish(*view); }});
}

NAS_PAC_UpgradeCard::Progress NAS_PAC_UpgradeCard::AddUpgradePoint(const RuntimeCardBase& card) {
    auto saved = SavedLevelOf(card);
    if (!saved.level || !saved.points) return {};
    Progress progress{PointsNeeded(card.CardType(), *saved.level), *saved.points, 1};
    if (!IsOnboardingDone(OnBoardingEventUniqueId::FirstUpgradeCard)) {
        MarkOnboardingDone(OnBoardingEventUniqueId::FirstUpgradeCard);
        progress.gain = float(progress.needed) - progress.points;
    }
    float total = progress.points + progress.gain;
    bool isNextLevel = total >= float(progress.needed);
    if (isNextLevel) ++*saved.level;
    *saved.points = isNextLevel ? total - float(progress.needed) : total;
    return progress;
}

void NAS_PAC_UpgradeCard::Finish(VARORACard& card) {
    ShowLevel(*card.object().get<VARORAHeroDeckCard>());
    DeckRoot_->Celebrate(*card.CardRunTimeData);
    ContineButton_->isInteractable = true;
}

void NAS_PAC_UpgradeCard::OnClickContinue() {
    if (!IsVisible()) return;
    DeckRoot_->Clear();
    Hide();
    OnPressOk();
}

}
