#include "game/world/pedestrians/PedestrianManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "game/audio/Voice.h"
#include "game/world/TraversalUIView.h"
#include "game/world/camera/CCustomLibrary.h"
#include <algorithm>
#include <set>

void PedestrianManager::Started() {
    Map<Mood, int> ratio = EMPTY;
    for (auto mood : Moods_) ++ratio[mood];
    if (!Moods_.empty()) Initialise(ratio);
}

void PedestrianManager::Initialise(const Map<Mood, int>& moodData) {
    for (auto& somebody : mLivePedestrians) {
        if (!somebody) continue;
        somebody->setActive(false);
        somebody->destroy();
    }
    mLivePedestrians.clear();
    mMoodPool.clear();
    SetMoodRatio(moodData);
    SpawnPedestrians();
}

void PedestrianManager::CallAway(const std::vector<std::string>& figures) {
    for (auto& somebody : mLivePedestrians)
        if (somebody && std::ranges::count(figures, somebody->findBelow<Puppet>()->figure)) somebody->destroy();
}

// As many of each as its weight asks for, and one more.
void PedestrianManager::SetMoodRatio(const Map<Mood, int>& ratio) {
    int sum = 0;
    for (auto& [mood, weight] : ratio) sum += weight;
    for (auto& [mood, weight] : ratio)
        for (int i = 0; i < (sum ? NumberOfPedestrians_ / sum : 0) * weight + 1; ++i) mMoodPool.push_back(mood);
}

void PedestrianManager::Step(float seconds) {
    BringTogether();
    KeepApart(seconds);
    LeaveStage(seconds);
}

// Who would stand in front of an encounter isn't seen until it is over, or they are past it.
void PedestrianManager::LeaveStage(float seconds) {
    constexpr float beside = 0.6f, pace = 4;   // metres; parts of a second
    auto camera = screen().mainCamera();
    auto hero = scenes().find("Player");
    if (!camera || !hero) return;
    Vector3 ahead = camera->transform().worldRotation() * Vector3(0, 0, 1);
    bool isPlayed = IsSeen(TraversalViewScreens::VARORAScreen);
    for (auto& somebody : mLivePedestrians) {
        if (!somebody) continue;
        bool isInFront = isPlayed && dot(somebody->transform.worldPosition() - hero->transform.worldPosition(), ahead) < beside;
        for (auto& part : somebody->findAllBelow<Graphic>())
            part->colour.a = std::clamp(part->colour.a + (isInFront ? -pace : pace) * seconds, 0.f, 1.f);
    }
}

void PedestrianManager::BringTogether() {
    constexpr float nearest = 0.9f, farthest = 1.7f;
    std::vector<Ref<PedestrianController>> free;
    for (auto& somebody : mLivePedestrians) {
        auto walker = somebody ? somebody->get<PedestrianController>() : nullptr;
        if (!walker || !walker->HasTime()) continue;
        auto met = std::ranges::find_if(free, [&](auto& other) {
            float distance = (other->transform().worldPosition() - walker->transform().worldPosition()).length();
            return distance > nearest && distance < farthest;
        });
        if (met == free.end()) free.push_back(walker);
        else {
            walker->ChatWith(**met);
            free.erase(met);
        }
    }
}

// Nobody walks through somebody. Who stays somewhere keeps their place, and others go around them.
void PedestrianManager::KeepApart(float seconds) {
    constexpr float room = 0.9f, pace = 3.5f;
    auto hero = scenes().find("Player");
    for (auto& somebody : mLivePedestrians) {
        auto walker = somebody ? somebody->get<PedestrianController>() : nullptr;
        if (!walker || walker->IsStaying()) continue;
        Vector3 here = somebody->transform.worldPosition(), away;
        auto keepOff = [&](Ref<Object> other) {
            if (!other || other == somebody) return;
            Vector3 between = here - other->transform.worldPosition();
            between.y = 0;
            float distance = between.length();
            // To the side rather than back, so that two who meet get past each other.
            if (distance < room) away += (between.normalized() + CCustomLibrary::VRotate(between, 90).normalized()) * (1 - distance / room);
        };
        for (auto& other : mLivePedestrians) keepOff(other);
        keepOff(hero);
        if (away.length() > 0) walker->StepAside(away * (pace * seconds));
    }
}

void PedestrianManager::OnContactWithPlayer(Ref<Object> pedestrian, Mood mood) {
    constexpr int silentOnes = 15;
    if (!Voice_ || host().chance.between(0, silentOnes) != 0) return;
    Voice_->Take(pedestrian->findBelow<Puppet>()->figure, pedestrian);
    Voice_->Say("Hello! " + std::string(nameOf(mood)) + "!");          // each mood has its tune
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

// Nobody meets themselves, and nobody starts where somebody stands: figures and places take turns. Who has an event in the street comes
// last.
void PedestrianManager::SpawnPedestrians() {
    auto nodes = PedestrianPathing_->GetNodesList();
    if (nodes.empty() || Figures_.empty()) return;
    auto figures = Figures_;
    for (auto& guest : mGuests) std::erase(figures, guest);
    host().chance.shuffle(figures);
    std::set<std::string> seen;
    for (auto& puppet : world().findAll<Puppet>()) if (screen().cameraOf(puppet->object())) seen.insert(puppet->figure);
    std::ranges::stable_partition(figures, [&](auto& figure) { return !seen.contains(figure); });
    figures.insert(figures.begin(), mGuests.begin(), mGuests.end());
    host().chance.shuffle(nodes);
    if (auto hero = mGuests.empty() ? nullptr : scenes().find("Player"))
        std::ranges::stable_partition(nodes, [&](auto& node) {
            float distance = (node->transform().worldPosition() - hero->transform.worldPosition()).length();
            return distance > 3 && distance < 9;
        });
    for (int i = 0; i < NumberOfPedestrians_; ++i) {
        auto somebody = instantiate(Pedestrian_, &object());
        mLivePedestrians.push_back(somebody);
        somebody->findBelow<Puppet>()->figure = figures[std::size_t(i) % figures.size()];
        auto controller = somebody->get<PedestrianController>();
        controller->Initialise(nodes[std::size_t(i) % nodes.size()]);
        controller->SetMood(i < int(mGuests.size()) ? Mood::Phone : GetMood());            // guests have come for a talk
    }
}

DESCRIBE(PedestrianManager, MEMBER(PedestrianPathing_), MEMBER(Pedestrian_), MEMBER(Figures_), MEMBER(NumberOfPedestrians_), MEMBER(Moods_),
    MEMBER(Voice_))
