// Brings passers-by into a place, and hands each a mood out of the story's mix.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/world/pedestrians/PedestrianController.h"

class PedestrianManager : public VelmoSingleton<PedestrianManager> {
public:
    Ref<PedestrianPathing> PedestrianPathing_;
    Ref<Object> Pedestrian_;                   // the template of all; each gets a figure of its own
    List<std::string> Figures_;
    int NumberOfPedestrians_ = 5;
    List<Mood> Moods_;                         // when the scene is played by itself, without a story

    void Initialise(const Map<Mood, int>& moodData);           // anew
    void SetMoodRatio(const Map<Mood, int>&);

private:
    void Started() override;
    void SpawnPedestrians();
    Mood GetMood();

    List<Ref<Object>> mLivePedestrians;
    List<Mood> mMoodPool;
    DESCRIBED(PedestrianManager);
};
