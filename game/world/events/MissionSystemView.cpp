#include "game/world/events/MissionSystemView.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/kernel/Manager.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/events/EventMarkers.h"
#include "game/world/view/StartEventWidget.h"

namespace Tarnwick::MissionSystem {

DESCRIBE(MissionSystemView, OPERATION(ShowEventButton), OPERATION(HideEventButton))
DESCRIBE(EventCard, MEMBER(Icon_), MEMBER(Goal_))

namespace {

Ref<StartEventWidget> eventButton() {                          // none while the city's view isn't open
    auto views = VelmoUIManager::Get();
    auto* view = views ? views->LoadedUIViews().find(ViewID::TraversalView) : nullptr;
    return view ? view->as<UIOverlayViewBase>()->WidgetsCollection().GetWidget<StartEventWidget>(Widgets::StartEventWidget) : nullptr;
}

}

void MissionSystemView::ShowEventButton() {
    auto button = eventButton();
    if (!button) return logWarning("The city's view isn't open, or has no StartEventWidget: nobody can begin the event.");
    button->Show();
    if (auto card = button->object().findAbove<EventCard>()) card->Tell();
}
void MissionSystemView::HideEventButton() { if (auto button = eventButton()) button->Hide(); }

void EventCard::Tell() {
    auto missions = manager<IActiveEvent>();
    auto* event = missions ? missions->ActiveEventData() : nullptr;
    if (!event) return;
    if (Goal_) Goal_->text = event->EventExpositionText;
    std::string kind(event->MissionEventType == MissionEventType::AlterEgo ? "AlterEgo" : event->MissionEventType == MissionEventType::StoryBeat ? "Story" : nameOf(event->EventType));
    if (Icon_) if (auto drawing = Drawing::load("Scenery/Markers/" + kind)) Icon_->drawing = drawing;
}

}
