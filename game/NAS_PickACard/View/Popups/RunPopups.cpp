#include "game/NAS_PickACard/View/Popups/RunPopups.h"
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/View/Popups/CardUpgradePopup.h"
#include "game/NAS_PickACard/View/Popups/HeroPowerPopups.h"
#include "game/NAS_PickACard/View/Popups/ResultPopups.h"
#include "game/NAS_PickACard/View/Popups/UnlockPopups.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(RunPopups)

void RunPopups::ShowMastermindsCards(const CardList& cards, MastermindId mastermind, Action onContinue) {
    auto popup = object().findBelow<VARORAMastermindRunLandingNarativeCardsPopup>();
    popup->SetUpActions(onContinue);
    popup->Show();
    popup->SetUpPopUp(cards);
    popup->PlayMusicOf(mastermind);
}

void RunPopups::ShowUnlockedCards(const CardList& cards, Action onConfirm) {
    auto popup = object().findBelow<VARORAUnlockCardListPopUp>();
    popup->SetUpActions(onConfirm);
    popup->Show();
    popup->SetUp(cards);
}

void RunPopups::ShowPowerUp(const CardList& candidates, const InPlay<RuntimeHeroEffectCard>& effect, ActionOf<InPlay<RuntimeCardBase>> onSelect) {
    auto popup = object().findBelow<VARORAHeroCardPowerUpPopup>();
    popup->Show();
    popup->SetUpPopUpContent(candidates, effect, onSelect);
}

void RunPopups::ShowPowerDown(const CardList&, const InPlay<RuntimeCardBase>& chosen, Action onClose) {
    auto popup = object().findBelow<VARORAHeroCardPowerDownPopup>();
    popup->Show();
    popup->SetUpPopUpContent(chosen, onClose);
}

void RunPopups::ShowSuccess(const std::string& objective, const std::string& chapter, Action onClose) {
    constexpr float ClosesAfter = 3;
    auto popup = object().findBelow<VARORAEventSuccessPopup>();
    popup->SetObjectiveText(objective);
    popup->SetChapterText(chapter);
    popup->SetUpActions(onClose);
    popup->Show();
    popup->StartAutoCloseTimer(ClosesAfter);
}

void RunPopups::ShowFail(Action onRetry, Action onBackToMap) {
    auto popup = object().findBelow<VARORAEventFailPopup>();
    popup->SetUpActions(onRetry, onBackToMap);
    popup->Show();
}

void RunPopups::ShowCardUpgrade(const CardList& offer, Action onOk) {
    auto popup = object().findBelow<NAS_PAC_UpgradeCard>();
    popup->ResetSubscriptions();
    popup->OnPressOk.add(onOk);
    popup->Show();
    popup->SpawnCardToUpgrade(offer);
}

}
