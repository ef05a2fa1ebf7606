// The card that comes up when the hero stands at an event: what is the matter, and the button that starts it.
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

class EventCard : public Component {           // tells of the active event whenever it comes up, or stays for another one
public:
    void Tell();
    Ref<Image> Icon_;
    Ref<Label> Goal_;
    Ref<Object> TimeRemaining_;                // a sign with a label

private:
    void Enabled() override { Tell(); }
    DESCRIBED(EventCard);
};

}
