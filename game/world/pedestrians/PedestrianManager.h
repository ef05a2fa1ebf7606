// Brings passers-by into a place, and hands each a mood out of the story's mix. They make room for each other and for the hero, and now
// and then one says what is on their mind.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/world/pedestrians/PedestrianController.h"

class Voice;

class PedestrianManager : public VelmoSingleton<PedestrianManager> {
public:
    Ref<PedestrianPathing> PedestrianPathing_;
    Ref<Object> Pedestrian_;                   // the template of all; each gets a figure of its own
    List<std::string> Figures_;
    int NumberOfPedestrians_ = 5;
    List<Mood> Moods_;                         // when the scene is played by itself, without a story
    Ref<Voice> Voice_;                         // speaks for all of them

    // They are there whenever people come, where the hero sees them
    void Invite(std::vector<std::string> figures) { mGuests = std::move(figures); }
    void Initialise(const Map<Mood, int>& moodData);           // anew
    void CallAway(const std::vector<std::string>& figures);    // who is needed elsewhere isn't out for a walk as well
    void SetMoodRatio(const Map<Mood, int>&);
    void OnContactWithPlayer(Ref<Object> pedestrian, Mood);

private:
    void Started() override;
    void Step(float seconds) override;
    void KeepApart(float seconds);
    void LeaveStage(float seconds);            // to the hero and whom an encounter is about
    void BringTogether();                      // two who have time for a chat
    void SpawnPedestrians();
    Mood GetMood();

    List<Ref<Object>> mLivePedestrians;
    std::vector<std::string> mGuests;
    List<Mood> mMoodPool;
    DESCRIBED(PedestrianManager);
};
