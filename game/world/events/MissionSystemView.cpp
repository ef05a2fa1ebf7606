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

Ref<StartEventWidget> buttonOf(ViewID id) {
    auto views = VelmoUIManager::Get();
    auto* view = views ? views->LoadedUIViews().find(id) : nullptr;
    if (!view) {
        logWarning("The view " + std::string(nameOf(id)) + " isn't open, so there is no button to start an event.");
        return nullptr;
    }
    return view->as<UIOverlayViewBase>()->WidgetsCollection().GetWidget<StartEventWidget>(Widgets::StartEventWidget);
}

}

void MissionSystemView::ShowEventButton() { if (auto button = buttonOf(ViewID::TraversalView)) button->Show(); }
void MissionSystemView::HideEventButton() { if (auto button = buttonOf(ViewID::TraversalView)) button->Hide(); }

void EventCard::Enabled() {
    auto missions = manager<IActiveEvent>();
    auto* event = missions ? missions->ActiveEventData() : nullptr;
    if (!event) return;
    if (Goal_) Goal_->text = event->EventExpositionText;
    std::string kind(event->MissionEventType == MissionEventType::AlterEgo ? "AlterEgo" : event->MissionEventType == MissionEventType::StoryBeat ? "Story" : nameOf(event->EventType));
    if (Icon_) if (auto drawing = Drawing::load("Scenery/Markers/" + kind)) Icon_->drawing = drawing;
}

}
