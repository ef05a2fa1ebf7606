#include "game/NAS_PickACard/View/Popups/RunPopups.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/NAS_PickACard/View/Popups/CardUpgradePopup.h"
#include "game/NAS_PickACard/View/Popups/HeroPowerPopups.h"
#include "game/NAS_PickACard/View/Popups/ResultPopups.h"
#include "game/NAS_PickACard/View/Popups/UnlockPopups.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(RunPopups)

namespace {

// Shows a popup. If it is missing or throws an exception, calls `answer` immediately, because the run waits for this call.
template<class Popup, class Use, class Answer> void ShowPopup(Object& popups, Use show, Answer answer) {
    if (!guarded("a popup of the run", [&] { show(*popups.findBelow<Popup>()); })) answer();
}

}

void RunPopups::ShowMastermindsCards(const CardList& cards, MastermindId mastermind, Action onContinue) {
    ShowPopup<VARORAMastermindRunLandingNarativeCardsPopup>(object(), [&](auto& popup) {
        popup.SetUpActions(onContinue);
        popup.Show();
        popup.SetUpPopUp(cards);
        popup.PlayMusicOf(mastermind);
    }, onContinue);
}

void RunPopups::ShowUnlockedCards(const CardList& cards, Action onConfirm) {
    ShowPopup<VARORAUnlockCardListPopUp>(object(), [&](auto& popup) {
        popup.SetUpActions(onConfirm);
        popup.Show();
        popup.SetUp(cards);
    }, onConfirm);
}

void RunPopups::ShowPowerUp(
    const CardList& candidates, const InPlay<RuntimeHeroEffectCard>& effect, ActionOf<InPlay<RuntimeCardBase>> onSelect) {
    ShowPopup<VARORAHeroCardPowerUpPopup>(object(), [&](auto& popup) {
        popup.Show();
        popup.SetUpPopUpContent(candidates, effect, onSelect);
    }, [&] { onSelect(candidates.empty() ? nullptr : candidates.front()); });
}

void RunPopups::ShowPowerDown(const CardList&, const InPlay<RuntimeCardBase>& chosen, Action onClose) {
    ShowPopup<VARORAHeroCardPowerDownPopup>(object(), [&](auto& popup) {
        popup.Show();
        popup.SetUpPopUpContent(chosen, onClose);
    }, onClose);
}

void RunPopups::ShowSuccess(const std::string& objective, const std::string& chapter, Action onClose) {
    constexpr float ClosesAfter = 3;
    ShowPopup<VARORAEventSuccessPopup>(object(), [&](auto& popup) {
        popup.SetObjectiveText(objective);
        popup.SetChapterText(chapter);
        popup.SetUpActions(onClose);
        popup.Show();
        popup.StartAutoCloseTimer(ClosesAfter);
    }, onClose);
}

void RunPopups::ShowFail(const std::string& advice, Action onRetry, Action onBackToMap) {
    ShowPopup<VARORAEventFailPopup>(object(), [&](auto& popup) {
        popup.SetAdvice(advice);
        popup.SetUpActions(onRetry, onBackToMap);
        popup.Show();
    }, onBackToMap);
}

void RunPopups::ShowCardUpgrade(const CardList& offer, Action onOk) {
    ShowPopup<NAS_PAC_UpgradeCard>(object(), [&](auto& popup) {
        popup.ResetSubscriptions();
        popup.OnPressOk.add(onOk);
        popup.Show();
        popup.SpawnCardToUpgrade(offer);
    }, onOk);
}

}
