#include "game/NAS_PickACard/View/World/EventSettings.h"
#include "engine/core/Describe.h"
#include "engine/resources/Records.h"
#include <algorithm>
#include <sstream>

namespace Tarnwick::NASPickACard::GamePlay {

DESCRIBE(TargetLook, MEMBER(id), MEMBER(figure), MEMBER(idle), MEMBER(scale), MEMBER(height))
DESCRIBE(EventSetting, MEMBER(id), MEMBER(shows), MEMBER(things))
DESCRIBE(TargetLooks, MEMBER(targets))
DESCRIBE(EventSettings, MEMBER(events))

const Type& describe(Tag<StreetProp>) {
    static const Type type = record<StreetProp>("StreetProp", {}, [](void* to, std::string_view text) {
        auto& thing = *static_cast<StreetProp*>(to);
        std::istringstream words{std::string(text)};
        if (!(words >> thing.name >> thing.position.x >> thing.position.y)) return false;
        if (words >> thing.scale) words >> thing.height;
        return true;
    });
    return type;
}

namespace {

std::string_view withoutPrefix(std::string_view prefix, std::string_view id) {
    return id.starts_with(prefix) ? id.substr(prefix.size()) : id;
}

}

// The build writes this file.
std::shared_ptr<const TargetLooks> TargetLooks::Get() { return sharedRecord<TargetLooks>("NASPickACard/Targets"); }
std::shared_ptr<const EventSettings> EventSettings::Get() { return sharedRecord<EventSettings>("NASPickACard/Events"); }

TargetLook TargetLooks::LookOf(std::string_view targetId) const {
    auto id = withoutPrefix("Target_", targetId);
    auto found = std::ranges::find_if(targets, [=](auto& target) { return target.id == id; });
    if (found != targets.end()) return *found;
    TargetLook look;
    look.id = id;
    return look;
}

const EventSetting* EventSettings::SettingOf(std::string_view eventId) const {
    auto id = withoutPrefix("Event_", eventId);
    auto found = std::ranges::find_if(events, [=](auto& event) { return event.id == id; });
    return found == events.end() ? nullptr : &*found;
}

}
