// Tells how the targets of encounters look (resources/Encounters/Targets.xml), and which other things stand around them
// (resources/NASPickACard/Events.xml).
#pragma once
#include "game/NAS_PickACard/View/World/VARORAEventTarget.h"

namespace Tarnwick::NASPickACard::GamePlay {

struct TargetLook {                            // how a target looks; `id`: the id of the target's card without "Target_"
    Text id;
    Text figure;                               // name of a character's figure; empty: the target is a thing, with a drawing in Things/
    NASTargetStartIdleId idle{};               // animation while the target waits
    float scale = 1, height = 0;               // scale of a thing, and its height above the ground
    DESCRIBED(TargetLook);
};

struct TargetLooks {
    List<TargetLook> targets;
    static std::shared_ptr<const TargetLooks> Get();
    TargetLook LookOf(std::string_view targetId) const;
    DESCRIBED(TargetLooks);
};

struct StreetProp { // In files, "Bus 4.6 1.4 2.2 0": name, metres along the street and towards the houses, scale, height above the ground.
    std::string name;
    Vector2 position;
    float scale = 1, height = 0;
    DESCRIBED(StreetProp);
};
struct EventSetting {                          // the scenery of an event; `id`: the event's id without "Event_"
    Text id;
    Text shows;                                // drawing that the event's target shows instead of its own, if the target is a thing
    List<StreetProp> things;                   // scenery beside the targets, also people of the cast
    DESCRIBED(EventSetting);
};

struct EventSettings {
    List<EventSetting> events;
    static std::shared_ptr<const EventSettings> Get();
    const EventSetting* SettingOf(std::string_view eventId) const;             // null if the file has no setting for this event
    DESCRIBED(EventSettings);
};

}
