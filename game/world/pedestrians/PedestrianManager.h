// Creates the pedestrians of a place, and gives each of them a mood. Pedestrians keep a distance from each other and from the hero.
// Sometimes a pedestrian says something when the hero comes near.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/world/pedestrians/PedestrianController.h"

class Voice;

class PedestrianManager : public VelmoSingleton<PedestrianManager> {
public:
    Ref<PedestrianPathing> PedestrianPathing_;
    Ref<Object> Pedestrian_;                   // template of all pedestrians; each copy gets one of the figures
    List<std::string> Figures_;
    int NumberOfPedestrians_ = 5;
    List<Mood> Moods_;                         // moods of the pedestrians, unless the story has its own moods
    Ref<Voice> Voice_;                         // the voice with which all pedestrians speak

    // These figures are the first ones that become pedestrians, and start near the hero if possible. Takes effect at the next call of
    // Initialise().
    void Invite(std::vector<std::string> figures) { mGuests = std::move(figures); }
    void Initialise(const Map<Mood, int>& moodData);           // removes all pedestrians, and creates new ones with these moods
    // Removes pedestrians who look like a character below `events`: otherwise the same character would be visible twice.
    void RemoveDoublesOf(const Object& events);
    void RemoveDoublesOf(const std::string& figure);           // removes pedestrians with this figure
    void SetMoodRatio(const Map<Mood, int>&);
    void OnContactWithPlayer(Ref<Object> pedestrian, Mood);

private:
    void Started() override;
    void Step(float seconds) override;
    void KeepApart(float seconds);
    void ClearViewOfEncounter(float seconds);  // fades out pedestrians who stand in front of an encounter
    void StartChats();                         // lets pedestrians who are close to each other chat
    void SpawnPedestrians();
    Mood GetMood();

    List<Ref<Object>> mLivePedestrians;
    std::vector<std::string> mGuests;
    List<Mood> mMoodPool;
    DESCRIBED(PedestrianManager);
};
