// An event that stands in the street: its things below it, and around them a zone in which the hero is part of it. Its template is
// EventMarkers/ and its name; generators/rooms.cpp makes it from what writers write (docs/street.md).
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/nas/EventData.h"
#include "game/nas_1_5/Records.h"
#include "game/world/events/EventMarkers.h"

namespace Tarnwick::NAS_1_5 {

// On what the host shouts to whoever is still far away.
class NASInteractableDialogueContainer : public Component { DESCRIBED(NASInteractableDialogueContainer); };

class NASEvent : public Component, public MissionSystem::IPlacedEvent {
public:
    Ref<Object> Look_, LookBesideWords_;   // from where it is seen, with all its things; the same with room for words on the right
    Text Host_, Asks_;                     // who calls the hero, and what they say
    Text EventData_;                       // the record's id, where no story has placed it
    // That were said here, however often the hero came
    std::shared_ptr<MissionSystem::ComicPanelSequence> Sentences = std::make_shared<MissionSystem::ComicPanelSequence>();

    void SetInstanceId(const std::string& id) override { mInstanceId = id; }
    const std::string& InstanceId() const { return mInstanceId; }
    std::shared_ptr<const NAS::EventData> Data() const;        // none: its story has taken it away
    void BeLookedAt(bool);
    void MakeRoomForWords(bool isNeeded);
    void Greet();
    Vector3 WayOut(Vector3 from) const;
    void Visit();                          // the hero is there at once
    void TakeBack();                       // who had just left

private:
    void Created() override;
    void Step(float seconds) override;
    void OnEnterEvent() { SetHeroHere(true); }
    void OnExitEvent() { SetHeroHere(false); }
    void SetHeroHere(bool);
    std::string mInstanceId;
    Ref<NASInteractableDialogueContainer> mCall;               // or none
    bool mIsHeroHere = false;
    DESCRIBED(NASEvent);
};

// What it is all about; and, where the event isn't won by one thing alone, all that must be so.
class NASEventQuestCompleteListener : public Component {
public:
    Text QuestDescription_;
    List<QuestCompleteEvent> QuestEvents_ = EMPTY;
    std::string QuestDescription() const { return QuestDescription_.empty() ? "No Quest Description" : QuestDescription_.str(); }
    bool CheckCompleteEventQuests() const;

private:
    DESCRIBED(NASEventQuestCompleteListener);
};

}
