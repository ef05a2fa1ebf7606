// An event in the street. Its things are child objects, and a zone around them detects the hero. Its template is "EventMarkers/<name>",
// which generators/rooms.cpp creates from the story files (docs/street.md).
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/nas/EventData.h"
#include "game/nas_1_5/Records.h"
#include "game/world/events/EventMarkers.h"

namespace Tarnwick::NAS_1_5 {

// Marks the speech bubble with which the event's host (the person who needs help) calls a hero who is still far away.
class NASInteractableDialogueContainer : public Component { DESCRIBED(NASInteractableDialogueContainer); };

class NASEvent : public Component, public MissionSystem::IPlacedEvent {
public:
    // Objects with a CameraShot. Both show all things of the event. CameraWithWords_ leaves space for the verbs and adverbs on the right.
    Ref<Object> DefaultCamera_, CameraWithWords_;
    // Host_: instance id of the person who needs help. Asks_: what this person says when the hero comes to the event.
    Text Host_, Asks_;
    Text EventData_;                       // id of the event's record; only used if no story has placed the event
    // Comic panels of all sentences that the player has made in this event. They are kept when the hero leaves the event and comes back.
    std::shared_ptr<MissionSystem::ComicPanelSequence> Sentences = std::make_shared<MissionSystem::ComicPanelSequence>();

    void SetInstanceId(const std::string& id) override { mInstanceId = id; }
    const std::string& InstanceId() const { return mInstanceId; }
    std::shared_ptr<const NAS::EventData> Data() const;        // null if the story has removed the event
    void SetCameraActive(bool);            // true: shows the whole event; false: the camera follows the hero again
    void MakeRoomForWords(bool isNeeded);
    void Greet();                          // the host says Asks_
    Vector3 ExitPosition(Vector3 from) const;                  // the place to which a hero at `from` walks to leave the event
    void Visit();                          // moves the hero into the event immediately
    void ReturnHero();                     // if the hero is leaving the event, moves the hero back into it

private:
    void Created() override;
    void Step(float seconds) override;
    void OnEnterEvent() { SetHeroInside(true); }
    void OnExitEvent() { SetHeroInside(false); }
    void SetHeroInside(bool);
    std::string mInstanceId;
    Ref<NASInteractableDialogueContainer> mCallBubble;         // null if the host doesn't call the hero
    bool mIsHeroInside = false;
    DESCRIBED(NASEvent);
};

// The quest's description, and its conditions (QuestEvents_). When all of them are met, the event is won. QuestEvents_ is empty if the
// event can only be won in the ways that its data names (NewWinConditions).
class NASEventQuestCompleteListener : public Component {
public:
    Text QuestDescription_;
    List<QuestCompleteEvent> QuestEvents_;
    std::string QuestDescription() const { return QuestDescription_.empty() ? "No Quest Description" : QuestDescription_.str(); }
    bool CheckCompleteEventQuests() const;

private:
    DESCRIBED(NASEventQuestCompleteListener);
};

}
