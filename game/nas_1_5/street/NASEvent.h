// An event that stands in the street: its things below it, and around them a zone in which the hero is part of it. Its template is
// EventMarkers/ and its name; tools/rooms.cpp makes it from what writers write (docs/street.md).
#pragma once
#include "engine/space/Collider.h"
#include "game/nas/EventData.h"
#include "game/world/events/EventMarkers.h"

namespace Tarnwick::NAS_1_5 {

class NASEvent : public Component, public ZoneHandler, public MissionSystem::IPlacedEvent {
public:
    Ref<Object> Look_, LookBesideWords_;   // from where it is seen, with all its things; the same with room for words on the right
    Text Host_, Asks_;                     // who calls the hero, and what they say
    int Hearts = -1;                       // so many words may still not suit; -1: nobody was here yet

    void SetInstanceId(const std::string& id) override { mInstanceId = id; }
    const std::string& InstanceId() const { return mInstanceId; }
    std::shared_ptr<const NAS::EventData> Data() const;        // none: no story has placed it
    void BeLookedAt(bool);
    void MakeRoomForWords(bool isNeeded);
    void Greet();
    Vector3 WayOut(Vector3 from) const;
    void Visit();                          // for developers: the hero is there at once

private:
    void Step(float seconds) override;
    void ZoneEntered(Collider& who) override;
    void ZoneLeft(Collider& who) override;
    std::string mInstanceId;
    bool mIsHeroHere = false;
    DESCRIBED(NASEvent);
};

}
