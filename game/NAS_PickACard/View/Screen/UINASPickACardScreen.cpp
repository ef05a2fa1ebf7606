#include "game/NAS_PickACard/View/Screen/UINASPickACardScreen.h"
#include "engine/core/Describe.h"
#include "game/kernel/GameContextManager.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/world/TraversalUIView.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(RunScreen, BASE(UIOverlayScreenBase))
DESCRIBE(PACTraversalDefaultScreen, BASE(RunScreen))
DESCRIBE(UINASPickACardScreen, BASE(RunScreen), MEMBER(HandOfCardHandler_), MEMBER(NASThresholdMeterHandler_), MEMBER(ChainCardHandler_),
    MEMBER(SentenceBuilder_), MEMBER(DirectionArrows_), MEMBER(PlayButton_))

EnumName PACTraversalDefaultScreen::GetScreenId() const { return TraversalViewScreens::VARORADefault; }
EnumName UINASPickACardScreen::GetScreenId() const { return TraversalViewScreens::VARORAScreen; }

void AskToLeaveRun(Action ifYes) { AskFirst("GO HOME?", "This run isn't over yet. Next time it starts again.", ifYes); }

void RunScreen::Back() { AskToLeaveRun({this, &RunScreen::GiveUp}); }

void RunScreen::GiveUp() { GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd); }

void UINASPickACardScreen::RestScreen() {
    HandOfCards().Reset();
    HandOfCards().Hide();
    PlayButtonHandler().Hide();
    ThresholdMeter().Hide();
    ThresholdMeter().Reset();
    ChainCard().Reset();
    ChainCard().Hide();
    SentenceBuilder().Reset();
    HandGuide().SetArrowsActive(false);
    PlayButtonHandler().SetInteractable(false);
}

}
