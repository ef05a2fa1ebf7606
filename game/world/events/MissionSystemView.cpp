#include "game/world/events/MissionSystemView.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/space/Cutout.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/kernel/Manager.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/events/EventMarkers.h"
#include "game/world/view/StartEventWidget.h"

namespace Tarnwick::MissionSystem {

DESCRIBE(MissionSystemView, OPERATION(ShowEventButton), OPERATION(HideEventButton))
DESCRIBE(EventCard, MEMBER(Icon_), MEMBER(Goal_))

namespace {

Ref<StartEventWidget> eventButton() { // returns the button that starts the event; null while the city's view isn't open
    auto views = VelmoUIManager::Get();
    auto* view = views ? views->LoadedUIViews().find(isTutorial() ? ViewID::TraversalOnboardingView : ViewID::TraversalView) : nullptr;
    return view ? view->as<UIOverlayViewBase>()->WidgetsCollection().GetWidget<StartEventWidget>(Widgets::StartEventWidget) : nullptr;
}

}

void MissionSystemView::ShowEventButton() {
    auto button = eventButton();
    if (!button) return logWarning("The city's view isn't open, or has no StartEventWidget, so the player can't start the event.");
    button->Show();
    if (auto card = button->object().findAbove<EventCard>()) card->ShowActiveEvent();
}
void MissionSystemView::HideEventButton() { if (auto button = eventButton()) button->Hide(); }

void EventCard::ShowActiveEvent() {
    auto missions = manager<IMissions>();
    auto event = missions ? missions->ActiveEvent() : nullptr;
    if (!event) return;
    if (Goal_) Goal_->text = event->EventExpositionText;
    auto sign = EventMarkerManager::SignOf(*event);
    auto icon = sign ? sign->find("Icon") : nullptr;
    if (Icon_ && icon) Icon_->drawing = icon->get<Cutout>()->drawing;
}

}
