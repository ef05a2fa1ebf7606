#include "game/ui/UIViewBase.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/screen/Input.h"
#include "game/ui/BtnBackWidgets.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIScreenCollection.h"
#include "game/ui/UIWidgetCollection.h"

DESCRIBE(UIViewBase, REQUIRED(RootOfUi_), MEMBER(DefaultScreen_), OPERATION(Back), OPERATION_WITH(ShowScreen, EnumName))
DESCRIBE(UIOverlayViewBase, BASE(UIViewBase), MEMBER(HaveUIExtendedToScreenSpace_), MEMBER(HaveUIExtendedTo3DUISpace_))
DESCRIBE(UISecondaryViewBase, BASE(UIViewBase))

// Returns the screens, widgets or popups of a view. Throws an exception if they don't exist, because Construct() has failed or wasn't
// called yet.
template<class T> static T& built(const std::unique_ptr<T>& part, const UIViewBase& view) {
    if (!part) throw std::logic_error(view.object().path() + ": call Construct() before you use the view's screens, widgets or popups");
    return *part;
}

UIViewBase::UIViewBase() = default;
UIViewBase::~UIViewBase() = default;

// Logs which components of the view lack a required setting. Without this check, the mistake might be noticed much later, for example in a
// popup that is rarely shown.
static void ReportMissingSettings(const Object& view) {
    for (auto& part : view.findAllBelow<Component>(Find::All))
        for (auto& setting : missingSettings(*part))
            logError(part->object().path() + ": " + className(typeid(*part)) + " needs " + setting);
}

void UIViewBase::Construct() {
    mScreensCollection = std::make_unique<UIScreenCollection>(*this, DefaultScreen_);
    ReportMissingSettings(object());
    HideUiView();
}

void UIViewBase::ShowUiView() { RootOfUi_->setActive(true); }
void UIViewBase::HideUiView() { RootOfUi_->setActive(false); }
void UIViewBase::DestroyView() { object().destroy(); }

UIScreenCollection& UIViewBase::ScreenCollection() const { return built(mScreensCollection, *this); }
Ref<UIScreenBase> UIViewBase::GetScreen(const EnumName& screenId) const { return ScreenCollection().GetScreen(screenId); }
Ref<UIScreenBase> UIViewBase::GetActiveScreen() const { return ScreenCollection().GetCurrentActive(); }

void UIViewBase::ShowScreen(const EnumName& screenId) {
    auto screen = ScreenCollection().Find(screenId);
    if (!screen) return;
    HideActiveScreen();
    ScreenCollection().SetCurrentActive(screenId);
    screen->Show();
}

void UIViewBase::HideActiveScreen() {
    if (auto active = GetActiveScreen()) active->Hide();
}

void UIViewBase::Back() {
    if (auto active = GetActiveScreen()) active->Back();
    input().ignoreSecondTouch();               // ignores the second touch of a double tap, which would go back once more
}

void UIViewBase::LandOn(Ref<UIScreenBase> screen) {
    if (!screen) return;
    ScreenCollection().SetCurrentActive(screen->GetScreenId());
    screen->Show();
}

// ---- the overlay part

UIOverlayViewBase::UIOverlayViewBase() = default;
UIOverlayViewBase::~UIOverlayViewBase() = default;

void UIOverlayViewBase::Construct() {
    mWidgetsCollection = std::make_unique<UIWidgetCollection>(*this);
    if (auto back = mWidgetsCollection->GetWidget<BtnBackWidgets>(Widgets::BtnBackWidgets)) back->OnClickEvent.add(this, &UIViewBase::Back);
    mPopupCollection = std::make_unique<UIPopupCollection>(*this);
    UIViewBase::Construct();
}

void UIOverlayViewBase::OpenUiView() {
    UIViewBase::OpenUiView();
    input().ignoreSecondTouch();
    if (auto screenId = GetLandingScreenId()) LandOn(ScreenCollection().Find(screenId));
    logInfo(">> In UIOverlayViewBase.OpenViewBase()");
}

UIWidgetCollection& UIOverlayViewBase::WidgetsCollection() const { return built(mWidgetsCollection, *this); }
UIPopupCollection& UIOverlayViewBase::PopupLibrary() const { return built(mPopupCollection, *this); }

// Returns the screen, and the screens with the same id in the view's secondary parts.
std::vector<Ref<UIScreenBase>> UIOverlayViewBase::WithExtensions(Ref<UIScreenBase> screen) const {
    std::vector<Ref<UIScreenBase>> all{screen};
    auto add = [&](Ref<UIViewBase> part) {
        if (auto twin = part ? part->GetScreen(screen->GetScreenId()) : nullptr) all.push_back(twin);
    };
    if (auto overlay = screen.as<UIOverlayScreenBase>()) {
        if (overlay->IsExtendedToWorldSpaceUi()) add(WorldSpaceViewReference);
        if (overlay->IsExtendedToScreenSpaceUi()) add(ScreenSpaceViewReference);
    }
    return all;
}

void UIOverlayViewBase::ShowScreen(const EnumName& screenId) {
    auto screen = ScreenCollection().Find(screenId);
    if (!screen) return;
    HideActiveScreen();
    ScreenCollection().SetCurrentActive(screenId);
    input().ignoreSecondTouch();
    // The Show() of one part may switch to another screen. Then the remaining parts of this screen aren't shown.
    for (auto& part : WithExtensions(screen)) if (GetActiveScreen() == screen) part->Show();
}

void UIOverlayViewBase::HideActiveScreen() {
    auto active = GetActiveScreen();
    if (!active) return;
    for (auto& part : WithExtensions(active)) part->Hide();
}

// ---- the secondary parts

void UISecondaryViewBase::OpenUiView() {
    UIViewBase::OpenUiView();
    logInfo(">> In UISecondaryViewBase.OpenViewBase()");
    LandOn(GetScreen(Overlay->GetLandingScreenId()));
}
