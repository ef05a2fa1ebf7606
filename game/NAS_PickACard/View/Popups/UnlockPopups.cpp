#include "game/NAS_PickACard/View/Popups/UnlockPopups.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include "game/NAS_PickACard/View/Popups/CardRow.h"
#include "game/audio/QuenorMastermindTrack.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameSessionManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoUtils.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(VARORAUnlockCardListPopUp, BASE(UIPopupBase), MEMBER(CardsRoot_), MEMBER(SingleCardUnLockText_), MEMBER(MultipleCardsUnLockText_),
    OPERATION(OnClickContinue))
DESCRIBE(VARORAUnlockHeroFinisherCard, BASE(UIPopupBase), MEMBER(CardsRoot_), OPERATION(OnClickViewDeck), OPERATION(OnClickContinue))
DESCRIBE(VARORAMastermindRunLandingNarativeCardsPopup, BASE(UIPopupBase), MEMBER(RootOfCards_), MEMBER(Track_), OPERATION(OnClickContinue))
DESCRIBE(VARORAUnlockNewHero, BASE(UIPopupBase), MEMBER(HeroRoot_), MEMBER(LoadingTime_))

static void DealPictures(CardRow& row, const CardList& cards) {
    row.Clear();
    for (auto& card : cards) {
        if (card) row.DealPicture(*card);
        else logError("Skipping Null card load.");
    }
}

// ---- popups for new cards

void VARORAUnlockCardListPopUp::SetUp(const CardList& cards) {
    MultipleCardsUnLockText_->setActive(cards.size() > 1);
    SingleCardUnLockText_->setActive(cards.size() <= 1);
    DealPictures(*CardsRoot_, cards);
}

void VARORAUnlockCardListPopUp::Show() {
    UIPopupBase::Show();
    PlayFX(GameSFX::SFX::SFX_UI_Card_Unlock);
}

void VARORAUnlockHeroFinisherCard::SetUp(const CardList& finishers) {
    DealPictures(*CardsRoot_, finishers);
    for (auto& texts : CardsRoot_->object().findAllBelow<VARORACardUI>()) texts->ShowFlavorText();
}

void VARORAUnlockHeroFinisherCard::Show() {
    UIPopupBase::Show();
    PlayFX(GameSFX::SFX::SFX_UI_Card_Unlock);
}

void VARORAMastermindRunLandingNarativeCardsPopup::SetUpPopUp(const CardList& cards) {
    DealPictures(*RootOfCards_, cards);
    // These texts tell what the player can do about the card
    for (auto& texts : RootOfCards_->object().findAllBelow<VARORACardUI>()) texts->ShowFlavorText();
}
void VARORAMastermindRunLandingNarativeCardsPopup::PlayMusicOf(MastermindId mastermind) { Track_->PlayMusci(mastermind); }

void VARORAMastermindRunLandingNarativeCardsPopup::OnClickContinue() {
    Track_->StopMusic();
    Answer(OnPressOption01Action);
}

// ---- the popup for a new hero

void VARORAUnlockNewHero::LoadHeroUnlockAnimation(QuenorHeroID hero) {
    const std::string folder = "Prefabs/UI/Hero/HeroUnlock/HeroUnlockUI_", id{nameOf(hero)};
    bool hasOwn = hasResource(folder + id, ".xml");
    auto arrival = instantiate(loadTemplate(folder + (hasOwn ? id : "Generic")), HeroRoot_);
    auto deck = Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection.GetNoneFTUHeroDeck(hero);
    if (!hasOwn) {
        arrival->findBelow<Puppet>()->figure = id;
        arrival->find("Name/Words")->get<Label>()->text = deck ? deck->DisplayName.str() : id;
    }
    start(EnableClosingLater());
    if (auto audio = GameAudio()) audio->InterruptWithSFX(GameSFX::SFX::SFX_UI_Hero_Unlocked); // the music is silent during the fanfare
}

Routine VARORAUnlockNewHero::EnableClosingLater() {
    co_await seconds(LoadingTime_);
    heroLoaded = true;
}

void VARORAUnlockNewHero::Step(float) {
    if (!IsVisible() || !heroLoaded || !input().anythingWentDown()) return;
    ClearChildObjects(*HeroRoot_);
    Answer(OnPressOption01Action);
    SendAnalyticHeroUnlockCount();
}

void VARORAUnlockNewHero::SendAnalyticHeroUnlockCount() {
    auto& heroes = Quenor_2_0::PlayerData::Controller::CardGameProgress().HeroUnlockedStatus;
    int count = 0;
    for (auto& [hero, isUnlocked] : heroes) count += isUnlocked && hero != QuenorHeroID::tovira;
    if (count >= 1 && count <= 10)
        ReportEvent("Character_Unlock_" + std::to_string(count),
            {{"Total_Play_Time", std::int64_t(GameSessionManager::Get()->GetTotalTime())}});
}

}
