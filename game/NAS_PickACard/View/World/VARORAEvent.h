// An encounter as it stands in the street: its people and things, the zone that starts it, the hero's place in it, and its camera shots.
//
// The event's record names the template of the encounter. Usually this is the general one, resources/NASPickACard/Events/Event.xml. It has
// no targets: the code adds those of the record, and the things that resources/NASPickACard/Events.xml lists.
#pragma once
#include "game/NAS_PickACard/GamePlay/VARORACameraManager.h"
#include "game/world/events/NASEventEdge.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VARORAEventTarget;
class VARORAEventSecondaryHero;

class VARORAEventAudioManager : public Component {
public:
    void PlayEventAudio();                     // plays the encounter music for this type of run

private:
    DESCRIBED(VARORAEventAudioManager);
};

class VARORAEvent : public Component, public IEventInStreet {
public:
    Text UniqueEventId_;
    Ref<NASEventEdge> EventEdgeTrigger_;
    Ref<Object> TargetsRoot_, DefaultStandPoint_;
    List<Ref<VARORAEventTarget>> Targets_;              // in the order of their indexes; if empty, they are created from the event's record
    List<Ref<VARORAEventSecondaryHero>> SecondaryHeroes_;

    void SetEventId(const std::string& id) override { if (UniqueEventId_.empty()) UniqueEventId_ = id; }
    void OnEnterEvent() { StartEvent(); }
    void OnExitEvent() { ExitEvent(); }
    void StartEvent();
    void ExitEvent();

private:
    void Created() override;
    void SetUpFromRecord();
    void InitializeCamera();
    Ref<Object> AddBystander(const std::string& figure, const std::string& pose);
    void AddSecondaryHero(QuenorHeroID);
    DESCRIBED(VARORAEvent);
};

// The places for encounters in a street, in the order in which the hero comes to them. Each street has one such object.
class PacEventLocationHandler : public Component {
public:
    List<Ref<Object>> Location_;
    // For each location, the name of the place (in VelmoTheater/Places) that the comics of its encounter show. If there are more locations
    // than names, the last name is used.
    List<Text> ComicPlace_;

    void PlayComicsAt(Ref<Object> location) const;

private:
    void Created() override;
    DESCRIBED(PacEventLocationHandler);
};

// When the hero first comes near an event, starts the dialogs with which the narrator announces it.
class NASPreEventTrigger : public Component, public ZoneHandler {
public:
    int EventNumber_ = 1;                      // number of the event in the run, starting with 1

private:
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override {}
    void ShowEventPreIntroText() const;
    bool mTriggered = false;
    DESCRIBED(NASPreEventTrigger);
};

}
