#include "game/NAS_PickACard/View/Screen/UINASPickACardScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include "game/kernel/GameContextManager.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/ScreenAspectRatio.h"
#include "game/world/TraversalUIView.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(RunScreen, BASE(UIOverlayScreenBase))
DESCRIBE(PACTraversalDefaultScreen, BASE(RunScreen))
DESCRIBE(UINASPickACardScreen, BASE(RunScreen), MEMBER(HandOfCardHandler_), MEMBER(NASThresholdMeterHandler_), MEMBER(ChainCardHandler_),
    MEMBER(SentenceBuilder_), MEMBER(DirectionArrows_), MEMBER(PlayButton_), MEMBER(Goal_))

EnumName PACTraversalDefaultScreen::GetScreenId() const { return TraversalViewScreens::VARORADefault; }
EnumName UINASPickACardScreen::GetScreenId() const { return TraversalViewScreens::VARORAScreen; }

void RunScreen::Back() {
    AskFirst("GO HOME?", "This job isn't done yet. Next time it starts again.", {"UI/Icons/Home", heroInTheStreet},
        {this, &RunScreen::GiveUp});
}

void RunScreen::GiveUp() { GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd); }

// The ribbon with the goal chooses its position for the aspect ratio only once, when it starts. Therefore, SetCurrentRatio() is also called
// whenever the window is resized.
void UINASPickACardScreen::Construct(Ref<UIViewBase> viewBaseContainer) {
    RunScreen::Construct(viewBaseContainer);
    for (auto& part : object().findAllBelow<RatioTransformModifier>(Find::All))
        screen().OnResized.add(part.get(), &RatioTransformModifier::SetCurrentRatio);
}

// On narrow screens, the ribbon and the narrator's text would overlap, so the ribbon is hidden while the narrator speaks.
void UINASPickACardScreen::LateStep(float) {
    auto shape = ScreenAspectRatio::GetAspectRatio();
    bool isNarrow = shape == AspectRatio::R_4x3 || shape == AspectRatio::R_3x2;
    auto narrator = FindPopup(GlobalPopUps::NarrativePopUp);
    if (Goal_) Goal_->setActive(!isNarrow || !narrator || !narrator->IsVisible());
}

void UINASPickACardScreen::RestScreen() {
    HandOfCards().Reset();
    HandOfCards().Hide();
    PlayButtonHandler().Hide();
    PlayButtonHandler().Reset();
    ThresholdMeter().Hide();
    ThresholdMeter().Reset();
    ChainCard().Reset();
    ChainCard().Hide();
    SentenceBuilder().Reset();
    HandGuide().SetArrowsActive(false);
    PlayButtonHandler().SetInteractable(false);
}

}
