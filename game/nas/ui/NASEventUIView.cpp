#include "game/nas/ui/NASEventUIView.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/minigames/synonyms/WordMiniGameManager.h"
#include "game/nas/ui/NASObjectiveUI.h"
#include "game/nas/ui/NASSimpleUI.h"
#include "game/ui/BtnBackWidgets.h"
#include "game/ui/UIWidgetCollection.h"

namespace Tarnwick::NAS {

DESCRIBE(CounterColourSet, MEMBER(Face), MEMBER(Outline), MEMBER(Underlay), MEMBER(Glow))
DESCRIBE(NASEventUIView, BASE(UIOverlayViewBase))
DESCRIBE(NASDefaultScreen, BASE(UIOverlayScreenBase))
DESCRIBE(NASFinalPanelScreen, BASE(UIOverlayScreenBase), REQUIRED(ObjectiveBar_), MEMBER(TimeToHide_), REQUIRED(TurnsText_),
    REQUIRED(TurnsCounter_))

void CounterColourSet::ApplyTo(Label& label) const {
    label.colour = Face;
    label.outlineColour = Outline;
    label.shadowColour = Underlay;
    label.glowColour = Glow;
}

void NASEventUIView::Construct() {
    UIOverlayViewBase::Construct();
    auto look = HeroSettingsManager::Get()->GetActiveHeroSettings();
    auto back = WidgetsCollection().GetWidget<BtnBackWidgets>(Widgets::BtnBackWidgets);
    if (look && back) back->SetCustomColor(look->UIColour, look->DarkUIColour, look->AltUIColour);
}

// The back button also leaves the tutorial's matching games. In the first one, the time stands still until the player drags a word. Without
// the back button, players could be stuck there.
void NASDefaultScreen::Back() {
    auto hud = NASSimpleUI::Get();
    auto match = isTutorial() ? WordMiniGameManager::Get() : nullptr;
    if (!hud || !(hud->IsShown() || (match && match->IsRunning()))) return;
    if (isTutorial()) GameContextManager::Get()->ChangeContext(GameContextId::OnboardingTraversal);
    else hud->OnClickBack();
}

// ---- the turn counter over the comic

void NASFinalPanelScreen::SetTurns(int turns, int, const CounterColourSet& colours) {
    mTurnsDisplayed = true;
    TurnsCounter_->setActive(true);
    colours.ApplyTo(*TurnsText_);
    TurnsText_->text = std::to_string(turns);
    auto theater = TheaterManager::Get();
    if (!theater) return;
    theater->OnNextPanelEvent.remove(this, &NASFinalPanelScreen::OnNextPanel);
    theater->OnNextPanelEvent.add(this, &NASFinalPanelScreen::OnNextPanel);
}

void NASFinalPanelScreen::OnNextPanel() { if (!std::exchange(mTurnsDisplayed, false)) HideTurnCounter(); }

void NASFinalPanelScreen::HideTurnCounter() {
    if (auto theater = TheaterManager::Get()) theater->OnNextPanelEvent.remove(this, &NASFinalPanelScreen::OnNextPanel);
    TurnsCounter_->setActive(false);
}

// A new notice replaces the current one.
void NASFinalPanelScreen::SetObjectiveBar(const std::string& text, engine::Action onComplete) {
    stop(mNotice);
    ObjectiveBar_->SetObjectiveText(text);
    ObjectiveBar_->ShowBar();
    mNotice = start(WaitToHideObjectiveBar(std::move(onComplete)));
}

// The notice is hidden while the matching game runs, because the game's words are in the same place. Only the time in which the notice is
// visible counts.
Routine NASFinalPanelScreen::WaitToHideObjectiveBar(engine::Action onComplete) {
    for (float shownSeconds = 0; shownSeconds < TimeToHide_;) {
        auto words = WordMiniGameManager::Get();
        bool isFree = !words || !words->IsRunning();
        ObjectiveBar_->object().setActive(isFree);
        co_await nextFrame();
        if (isFree) shownSeconds += clock().frameSeconds();
    }
    ObjectiveBar_->HideBar();
    onComplete();
}

void NASFinalPanelScreen::DisableObjectiveBar() {
    stop(mNotice);
    ObjectiveBar_->Disable();
}

}
