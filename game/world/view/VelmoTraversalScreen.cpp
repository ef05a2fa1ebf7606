#include "game/world/view/VelmoTraversalScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/Manager.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/TraversalUIView.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/view/StartEventWidget.h"
#include <algorithm>
#include <cstdio>

using Tarnwick::PlayerController::ActionState;
using Tarnwick::PlayerController::VelmoPlayerController;

DESCRIBE(VelmoTraversalScreen, BASE(UIOverlayScreenBase), MEMBER(TokenText_), MEMBER(TokenImage_), MEMBER(TokenAnimator_),
    MEMBER(TokenTransform_), MEMBER(FlyingToken_), MEMBER(DictionaryButton_), MEMBER(GameProgressSlider_), MEMBER(HeroPowerUnlockSlider_),
    MEMBER(DisableUI), OPERATION(OnClickToken))

namespace {

// True if the player has ever found a coin in the city, or owns coins from elsewhere.
bool hasFoundToken() {
    auto saves = UserSaveDataManager::Get();
    return saves && (saves->ActiveProfile().FirstTokenCollected || saves->ActiveProfile().CollectedTokens > 0);
}

}

Ref<VelmoTraversalScreen> VelmoTraversalScreen::Current() {
    auto view = VelmoUIManager::ActiveOverlayView();
    return view ? view->object().findBelow<VelmoTraversalScreen>(Find::All) : nullptr;
}

EnumName VelmoTraversalScreen::GetScreenId() const { return TraversalViewScreens::TraversalDefault; }

void VelmoTraversalScreen::Construct(Ref<UIViewBase> container) {
    UIOverlayScreenBase::Construct(container);
    auto view = container.as<UIOverlayViewBase>();
    if (!view) return;
    if (auto narrator = view->PopupLibrary().GetPopUp(GlobalPopUps::NarrativePopUp)) narrator->Hide();
    if (auto start = view->WidgetsCollection().GetWidget<StartEventWidget>(Widgets::StartEventWidget))
        start->OnTapLetsGoButton.add(this, &VelmoTraversalScreen::OnTapLetsGoButton);
    ShowTokenColour();
}

void VelmoTraversalScreen::Show() {
    UIOverlayScreenBase::Show();
    auto missions = manager<IMissions>();
    if (!missions || !missions->HasStory()) HideGameProgressSlider();
    auto heroes = HeroSettingsManager::Get();
    if (!heroes) return logWarning("Can't load sprites because Mission Controller is not accessible ");
    if (GameProgressSlider_)
        GameProgressSlider_->SetAlterEgoSprite(Drawing::load("Sprite/Radar/" + heroes->GetActiveHeroID() + "/Radar_UI_AlterEgo"));
}

void VelmoTraversalScreen::Step(float seconds) {
    FlyToken(seconds);
    constexpr float pause = 0.5f;
    auto hero = VelmoPlayerController::Get();
    bool isBusy = hero && hero->CurrentActionState() != ActionState::Default;
    mTokenLock = isBusy ? pause : std::max(0.f, mTokenLock - seconds);
}

// ---- tokens

void VelmoTraversalScreen::ShowTokenColour() { if (TokenImage_ && hasFoundToken()) TokenImage_->colour = {1, 1, 1, 1}; }

void VelmoTraversalScreen::UpdateTokenValue(int value) {
    char text[16];
    std::snprintf(text, sizeof text, "%02d", value);
    if (TokenText_) TokenText_->text = text;
}

void VelmoTraversalScreen::ShowFlyingToken() {
    if (!FlyingToken_) return;
    FlyingToken_->setActive(true);
    mIsTokenFlying = true;
}

void VelmoTraversalScreen::FlyToken(float seconds) {
    if (!mIsTokenFlying || !FlyingToken_ || !TokenTransform_) return;
    auto &token = FlyingToken_->transform, &goal = TokenTransform_->transform;
    float part = std::min(1.f, 5 * seconds);
    token.setWorldPosition(mix(token.worldPosition(), goal.worldPosition(), part));
    token.setWorldRotation(slerp(token.worldRotation(), goal.worldRotation(), part));
    token.setSize(mix(token.size(), goal.size(), part));
    constexpr float near = 2;                  // if the flying coin is nearer to the counter than this, it has arrived
    if ((token.worldPosition() - goal.worldPosition()).xy().length() > near) return;
    mIsTokenFlying = false;
    FlyingToken_->setActive(false);
    CollectToken();
}

void VelmoTraversalScreen::CollectToken() {
    if (mIsTokenFlying) return;
    ShowTokenColour();
    if (TokenAnimator_) TokenAnimator_->setTrigger("Pulse");
}

bool VelmoTraversalScreen::OpensWordGame() const { return hasFoundToken(); }

void VelmoTraversalScreen::OnClickToken() {
    if (DisableUI || mTokenLock > 0) return;
    if (OpensWordGame()) {
        OnTapTokenButton();
        GameContextManager::Get()->ChangeContext(GameContextId::WordGame);
    } else if (auto explanation = FindPopup(TraversalViewPopups::TokenOnboarding)) {
        explanation->Show();
    }
}

// ---- starting an event, and going home

// If a tap starts an event, further taps are ignored until the view is opened again. A tap that starts nothing doesn't block later taps,
// for example while the city is still opening.
void VelmoTraversalScreen::OnTapLetsGoButton() {
    auto start = mViewBaseContainer.as<UIOverlayViewBase>()->WidgetsCollection().GetWidget<StartEventWidget>(Widgets::StartEventWidget);
    auto isChanging = [] { return GameContextManager::Get()->IsMiddleOfContextChange(); };
    if (start && isChanging()) return start->AcceptNextTap();
    if (auto missions = manager<IMissions>()) missions->StartActiveEvent();
    if (start && isChanging()) start->OnTapLetsGoButton.clear();
}

void VelmoTraversalScreen::Back() {
    auto missions = manager<IMissions>();
    bool isWalk = missions && missions->IsSandboxModeOn();
    AskFirst(isWalk ? "EXIT ON PATROL?" : "EXIT STORY?",
        "Are you sure you want to return to the main menu? The heroes will wait for you.",
        {"UI/Icons/Home", heroInTheStreet}, {this, &VelmoTraversalScreen::LeaveCity});
    if (auto hint = FindPopup(TraversalViewPopups::OnBoardingAnimation)) hint->Hide();
}

void VelmoTraversalScreen::LeaveCity() {
    auto modes = GameContextManager::Get();
    // During a change of the mode, ChangeContext() would do nothing, but ClearMission() would still remove the events.
    if (modes->IsMiddleOfContextChange()) return;
    modes->ChangeContext(GameContextId::FrontEnd);
    if (auto missions = manager<IMissions>()) missions->ClearMission();
}
