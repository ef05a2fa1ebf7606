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
    Map<Mood, int> ratio;
    for (auto mood : Moods_) ++ratio[mood];
    if (!Moods_.empty()) Initialise(ratio);
}

void PedestrianManager::Initialise(const Map<Mood, int>& moodData) {
    for (auto& pedestrian : mLivePedestrians) {
        if (!pedestrian) continue;
        pedestrian->setActive(false);
        pedestrian->destroy();
    }
    mLivePedestrians.clear();
    mMoodPool.clear();
    SetMoodRatio(moodData);
    SpawnPedestrians();
}

void PedestrianManager::RemoveDoublesOf(const Object& events) {
    for (auto& character : events.findAllBelow<Puppet>(Find::All)) RemoveDoublesOf(character->figure);
}

void PedestrianManager::RemoveDoublesOf(const std::string& figure) {
    for (auto& pedestrian : mLivePedestrians)
        if (pedestrian && pedestrian->findBelow<Puppet>()->figure == figure) pedestrian->destroy();
}

// Fills the pool of moods, from which GetMood() takes one for each pedestrian. The number of entries for a mood depends on its weight in
// `ratio`, but each mood has at least one entry.
void PedestrianManager::SetMoodRatio(const Map<Mood, int>& ratio) {
    int sum = 0;
    for (auto& [mood, weight] : ratio) sum += weight;
    for (auto& [mood, weight] : ratio)
        for (int i = 0; i < (sum ? NumberOfPedestrians_ / sum : 0) * weight + 1; ++i) mMoodPool.push_back(mood);
}

void PedestrianManager::Step(float seconds) {
    StartChats();
    KeepApart(seconds);
    ClearViewOfEncounter(seconds);
}

// Fades out pedestrians who stand between the camera and an encounter, until the encounter ends or the pedestrians have walked on.
void PedestrianManager::ClearViewOfEncounter(float seconds) {
    constexpr float depthMargin = 0.6f, fadeSpeed = 4;         // depthMargin: metres; fadeSpeed: opacity per second
    auto camera = screen().mainCamera();
    auto hero = scenes().find("Player");
    if (!camera || !hero) return;
    Vector3 ahead = camera->transform().worldRotation() * Vector3(0, 0, 1);
    bool isPlayed = IsScreenVisible(TraversalViewScreens::VARORAScreen);
    for (auto& pedestrian : mLivePedestrians) {
        if (!pedestrian) continue;
        bool isInFront = isPlayed && dot(pedestrian->transform.worldPosition() - hero->transform.worldPosition(), ahead) < depthMargin;
        for (auto& part : pedestrian->findAllBelow<Graphic>())
            part->colour.a = std::clamp(part->colour.a + (isInFront ? -fadeSpeed : fadeSpeed) * seconds, 0.f, 1.f);
    }
}

void PedestrianManager::StartChats() {
    constexpr float nearest = 0.9f, farthest = 1.7f;
    std::vector<Ref<PedestrianController>> free;
    for (auto& pedestrian : mLivePedestrians) {
        auto walker = pedestrian ? pedestrian->get<PedestrianController>() : nullptr;
        if (!walker || !walker->CanChat()) continue;
        auto partner = std::ranges::find_if(free, [&](auto& other) {
            float distance = (other->transform().worldPosition() - walker->transform().worldPosition()).length();
            return distance > nearest && distance < farthest;
        });
        if (partner == free.end()) free.push_back(walker);
        else {
            walker->ChatWith(**partner);
            free.erase(partner);
        }
    }
}

// Keeps pedestrians from walking through each other or the hero. A pedestrian who has stopped at a node or is chatting doesn't move aside:
// the others walk around.
void PedestrianManager::KeepApart(float seconds) {
    constexpr float gap = 0.9f, speed = 3.5f;
    auto hero = scenes().find("Player");
    for (auto& pedestrian : mLivePedestrians) {
        auto walker = pedestrian ? pedestrian->get<PedestrianController>() : nullptr;
        if (!walker || walker->IsStaying()) continue;
        Vector3 position = pedestrian->transform.worldPosition(), push;
        auto keepOff = [&](Ref<Object> other) {
            if (!other || other == pedestrian) return;
            Vector3 between = position - other->transform.worldPosition();
            between.y = 0;
            float distance = between.length();
            // The push goes to the side as well as back, so that two pedestrians who meet can pass each other.
            if (distance < gap) push += (between.normalized() + CCustomLibrary::VRotate(between, 90).normalized()) * (1 - distance / gap);
        };
        for (auto& other : mLivePedestrians) keepOff(other);
        keepOff(hero);
        if (push.length() > 0) walker->StepAside(push * (speed * seconds));
    }
}

void PedestrianManager::OnContactWithPlayer(Ref<Object> pedestrian, Mood mood) {
    constexpr int contactsPerGreeting = 15;    // on average, a pedestrian says something at one in 15 meetings with the hero
    if (!Voice_ || host().chance.between(0, contactsPerGreeting) != 0) return;
    Voice_->SetSpeaker(pedestrian->findBelow<Puppet>()->figure, pedestrian);
    Voice_->Say("Hello! " + std::string(nameOf(mood)) + "!");          // Voice turns the text into a tune, so each mood has its own tune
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

// Uses each figure and each start node only once while there are enough. Figures that already stand in the street, for example in an event,
// are used last.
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
        auto pedestrian = instantiate(Pedestrian_, &object());
        mLivePedestrians.push_back(pedestrian);
        pedestrian->findBelow<Puppet>()->figure = figures[std::size_t(i) % figures.size()];
        auto controller = pedestrian->get<PedestrianController>();
        controller->Initialise(nodes[std::size_t(i) % nodes.size()]);
        // Invited figures always get the mood Phone, because it has a talking face.
        controller->SetMood(i < int(mGuests.size()) ? Mood::Phone : GetMood());
    }
}

DESCRIBE(PedestrianManager, MEMBER(PedestrianPathing_), MEMBER(Pedestrian_), MEMBER(Figures_), MEMBER(NumberOfPedestrians_), MEMBER(Moods_),
    MEMBER(Voice_))
