// How the people and things of encounters stand in the street: resources/NASPickACard/Events.xml.
#pragma once
#include "game/NAS_PickACard/View/World/VARORAEventTarget.h"

namespace Tarnwick::NASPickACard::GamePlay {

struct TargetLook {                            // by the target card's id, without "Target_"
    Text id;
    Text figure;                               // of the cast; none: a thing, which is drawn as in Things/
    NASTargetStartIdleId waits{};
    float scale = 1, height = 0;               // of a thing; over the ground
    DESCRIBED(TargetLook);
};

struct SetThing {                              // written "Bus 4.6 1.4 2.2": what, where along and across the street, how large, how high
    std::string what;
    Vector2 at;
    float scale = 1, height = 0;
    DESCRIBED(SetThing);
};
struct EventSetting {                          // by the event's id, without "Event_"
    Text id;
    List<SetThing> with = EMPTY;
    DESCRIBED(EventSetting);
};

struct EventSettings {
    List<TargetLook> targets = EMPTY;
    List<EventSetting> events = EMPTY;
    static std::shared_ptr<const EventSettings> Get();
    TargetLook LookOf(std::string_view targetId) const;
    const EventSetting* SettingOf(std::string_view eventId) const;             // or none
    DESCRIBED(EventSettings);
};

}
