#include "game/frontend/hub/HubScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Input.h"
#include "engine/screen/ScrollList.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/BackKey.h"
#include "game/ui/UIWidgetCollection.h"

DESCRIBE(HubScreen, BASE(UIOverlayScreenBase), MEMBER(BackButtonColor), MEMBER(BackButtonTextGlowColor), MEMBER(HintTarget_),
    MEMBER(ParentPage_), OPERATION_WITH(ShowPage, EnumName))

// When the player last touched a page, or opened it. Movements of the mouse don't count: otherwise, the pointing hand would disappear as
// soon as the player moves the mouse towards it.
struct LastTouch {
    explicit LastTouch(World&) {}
    double time = 0;                           // in real time
};

void HubScreen::Show() {
    UIOverlayScreenBase::Show();
    world().part<LastTouch>().time = clock().realNow();
    ReportScreen(object().name, PACScreenClass::UIScreen);
}

void HubScreen::Hide() {
    mHint = mIdleHint = nullptr;
    UIOverlayScreenBase::Hide();
}

// The mission room is in the tower. As long as the tower isn't on the map, Back() leads to the map instead.
void HubScreen::Back() {
    bool isOpen = ParentPage_ != FrontEndUIViewScreens::PACMissionHubScreen || IsOnboardingDone(OnBoardingEventUniqueId::ThirdGeneralRun);
    ShowPage(isOpen ? ParentPage_ : EnumName(FrontEndUIViewScreens::MapScreen));
}

void HubScreen::Step(float seconds) {
    auto& touchedAt = world().part<LastTouch>().time;
    if (input().anythingWentDown() || input().isAnythingDown()) touchedAt = clock().realNow();
    if (clock().realNow() - touchedAt < mSecondsUntilHint) {
        mIdleHint = nullptr;
        return;
    }
    // True if a skill game is on this page: it has its own pointing hand
    bool isGameOn = object().findBelow<Pointing>() != nullptr;
    if ((mIdleHint && mIdleHint->tap) || isGameOn) return;
    auto next = HintTarget();
    auto row = next ? next->findAbove<ScrollList>() : nullptr;
    if (!row || row->bringIntoSight(*next, seconds)) mIdleHint = PointAt({.tap = next});
}

Ref<Object> HubScreen::HintTarget() const {
    // Back buttons have a BackKey. The first one is on the page's own back button. If there is another one, it belongs to an open popup,
    // which covers the page.
    auto backKeys = object().findAllBelow<BackKey>();
    bool isPopupOpen = backKeys.size() > 1;
    if (HintTarget_ && !isPopupOpen) return HintTarget_;
    if (backKeys.empty() && BackButton()) backKeys = BackButton()->object().findAllBelow<BackKey>();
    return backKeys.empty() ? nullptr : Ref<Object>(&backKeys.back()->object());
}

// Lets the narrator explain an object. While the narrator speaks, everything except the object is darkened.
void HubScreen::Explain(
    Ref<Object> target, const std::string& dialog, Action onEnd, Tarnwick::NASPickACard::GamePlay::NarratorLocation location) {
    mHint = PointAt({.look = target, .isTutorial = true, .isDark = true});
    auto end = [this, onEnd] {
        mHint = nullptr;
        onEnd();
    };
    Tarnwick::NASPickACard::GamePlay::Narrate(dialog, {.location = location, .hasTransparentBlocker = true, .onHide = Action(this, end)});
}

Ref<FrontEndMapScreen> HubScreen::Map() const {
    return mViewBaseContainer->GetScreen(FrontEndUIViewScreens::MapScreen).as<FrontEndMapScreen>();
}

Ref<BackButtonFrontEndWidgets> HubScreen::BackButton() const {
    auto view = mViewBaseContainer.as<UIOverlayViewBase>();
    return view ? view->WidgetsCollection().GetWidget<BackButtonFrontEndWidgets>(Widgets::BackButtonFrontEndWidgets) : nullptr;
}

void HubScreen::ShowBackButton(const std::string& title) {
    auto back = BackButton();
    if (!back) return;
    back->SetText(title);
    back->SetCustomColor(BackButtonColor);
    back->SetTextGlowColor(BackButtonTextGlowColor);
    back->Show();
}
