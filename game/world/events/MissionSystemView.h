// The card that appears when the hero reaches an event. It shows the event's goal and the button that starts the event.
#pragma once
#include "game/kernel/EnumName.h"
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Image; class Label; }

namespace Tarnwick::MissionSystem {

class MissionSystemView : public VelmoSingleton<MissionSystemView> {
public:
    void ShowEventButton();
    void HideEventButton();

private:
    DESCRIBED(MissionSystemView);
};

class EventCard : public Component { // shows the event that the hero has reached; updated when the card opens or the event changes
public:
    void ShowActiveEvent();
    Ref<Image> Icon_;
    Ref<Label> Goal_;

private:
    void Enabled() override { ShowActiveEvent(); }
    DESCRIBED(EventCard);
};

}
