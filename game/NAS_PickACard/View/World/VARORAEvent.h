// An encounter where it waits in the street: its people and things, the zone that starts it, where the hero stands in it, and how it is
// looked at.
//
// An event may have a template of its own, at the path that its record names. Most need none: they are set up by rule from the record,
// with the things that resources/NASPickACard/Events.xml puts around them.
#pragma once
#include "game/NAS_PickACard/GamePlay/VARORACameraManager.h"
#include "game/world/events/NASEventEdge.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VARORAEventTarget;
class VARORAEventSecondaryHero;

class VARORAEventAudioManager : public Component {
public:
    void PlayEventAudio();                     // by the kind of run

private:
    DESCRIBED(VARORAEventAudioManager);
};

class VARORAEvent : public Component, public IEventInStreet {
public:
    Text UniqueEventId_;
    Ref<NASEventEdge> EventEdgeTrigger_;
    Ref<Object> TargetsRoot_, DefaultStandPoint_;
    List<Ref<VARORAEventTarget>> Targets_ = EMPTY;             // by their number; none: as the event's record says
    List<Ref<VARORAEventSecondaryHero>> SecondaryHeroes_ = EMPTY;

    void SetEventId(const std::string& id) override { if (UniqueEventId_.empty()) UniqueEventId_ = id; }
    void OnEnterEvent() { StartEvent(); }
    void OnExitEvent() { ExitEvent(); }
    void StartEvent();
    void ExitEvent();

private:
    void Created() override;
    void SetUpByRule();
    void InitializeCamera();
    Ref<Object> StandBy(const std::string& figure, const std::string& pose);
    DESCRIBED(VARORAEvent);
};

class PacEventLocationHandler : public Component {             // in each street, in the course's order
public:
    List<Ref<Object>> Location_ = EMPTY;
    List<Text> ComicPlace_ = EMPTY;            // in VelmoTheater/Places: where comics play that begin there; the last one goes on

    void PlayComicsAt(Ref<Object> location) const;

private:
    void Created() override;
    DESCRIBED(PacEventLocationHandler);
};

class NASPreEventTrigger : public Component, public ZoneHandler {      // the narrator speaks before an event is reached, once
public:
    int EventNumber_ = 1;                      // of the run, from 1

private:
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override {}
    void ShowEventPreIntroText() const;
    bool mTriggered = false;
    DESCRIBED(NASPreEventTrigger);
};

}
