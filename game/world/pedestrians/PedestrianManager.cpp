#include "game/world/pedestrians/PedestrianManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Puppet.h"

void PedestrianManager::Started() {
    Map<Mood, int> ratio = EMPTY;
    for (auto mood : Moods_) ++ratio[mood];
    if (!Moods_.empty()) Initialise(ratio);
}

void PedestrianManager::Initialise(const Map<Mood, int>& moodData) {
    for (auto& somebody : mLivePedestrians) if (somebody) somebody->destroy();
    mLivePedestrians.clear();
    mMoodPool.clear();
    SetMoodRatio(moodData);
    SpawnPedestrians();
}

// As many of each as its weight asks for, and one more.
void PedestrianManager::SetMoodRatio(const Map<Mood, int>& ratio) {
    int sum = 0;
    for (auto& [mood, weight] : ratio) sum += weight;
    for (auto& [mood, weight] : ratio) for (int i = 0; i < (sum ? NumberOfPedestrians_ / sum : 0) * weight + 1; ++i) mMoodPool.push_back(mood);
}

Mood PedestrianManager::GetMood() {
    if (mMoodPool.empty()) {
        logWarning("We're looking for too many moods and our pool is too small. Fix me.");
        return Mood::Shopping;
    }
    auto i = host().chance.between(0, int(mMoodPool.size()));
    auto mood = mMoodPool[std::size_t(i)];
    mMoodPool.erase(mMoodPool.begin() + i);
    return mood;
}

// Nobody meets themselves: the figures take turns.
void PedestrianManager::SpawnPedestrians() {
    auto& nodes = PedestrianPathing_->GetNodesList();
    if (nodes.empty() || Figures_.empty()) return;
    auto figures = Figures_;
    host().chance.shuffle(figures);
    for (int i = 0; i < NumberOfPedestrians_; ++i) {
        auto somebody = instantiate(Pedestrian_, &object());
        mLivePedestrians.push_back(somebody);
        somebody->findBelow<Puppet>()->figure = figures[std::size_t(i) % figures.size()];
        auto controller = somebody->get<PedestrianController>();
        controller->Initialise(nodes[std::size_t(host().chance.between(0, int(nodes.size())))]);
        controller->SetMood(GetMood());
    }
}

DESCRIBE(PedestrianManager, MEMBER(PedestrianPathing_), MEMBER(Pedestrian_), MEMBER(Figures_), MEMBER(NumberOfPedestrians_), MEMBER(Moods_))
