#include "game/world/pedestrians/PedestrianController.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Puppet.h"
#include "engine/space/Agent.h"
#include "engine/space/NavigationMesh.h"
#include "game/kernel/ListExtensions.h"
#include "game/world/pedestrians/PedestrianManager.h"
#include "game/world/pedestrians/PedestrianUI.h"

namespace {
constexpr float arrivalDistance = 0.5f, greetDistance = 2, forgetDistance = 3;
// Metres; if somebody stands at a node, others have reached it at this distance, because they can't get nearer.
constexpr float occupiedArrivalDistance = 1.2f;
constexpr float crossingWait = 2, waveSeconds = 1.4f;
constexpr float turnSeconds = 1.9f, laughSeconds = 1.3f;       // a chat has four turns, then both pedestrians laugh
float flatDistance(Vector3 a, Vector3 b) { return Vector3(a.x - b.x, 0, a.z - b.z).length(); }

// Returns the facial expression for a mood. Moods that aren't in the table have a neutral face.
const char* faceOf(Mood mood) {
    static constexpr std::pair<Mood, const char*> faces[] = {{Mood::Delivery, "Determined"}, {Mood::Mordrake, "Fear"},
        {Mood::Hungry, "Sad"}, {Mood::Money, "Happy"}, {Mood::Phone, "Talking"}, {Mood::Shoes, "Eyebrows"}, {Mood::Shopping, "Thinking"},
        {Mood::Sick, "Sad"}, {Mood::Toilet, "Fear"}, {Mood::Meteor, "Shocked"}};
    for (auto& [one, face] : faces) if (one == mood) return face;
    return "Rest";
}
}

void PedestrianController::Initialise(Ref<PedestrianPathNode> start) {
    mAgent = object().get<Agent>();
    mFigure = object().findBelow<Puppet>();
    mTargetNode = start;
    mSideOffset = host().chance.real(-0.7f, 0.7f);
    mChatCooldown = host().chance.real(2, 15);
    mAgent->warp(start->transform().worldPosition());
    SetTarget();
}

void PedestrianController::SetSpeed(float speed) { mAgent->speed = speed; }

void PedestrianController::StepAside(Vector3 by) {
    auto mesh = NavigationMesh::current();
    auto on = mesh ? mesh->nearest(transform().worldPosition() + by, mAgent->areas, 0.5f) : std::nullopt;
    if (!on) return;
    transform().setWorldPosition({on->x, transform().worldPosition().y, on->z});
    if (!mAgent->isStopped()) mAgent->setDestination(mAgent->destination());
}

void PedestrianController::SetMood(Mood mood) {
    mCurrentMood = mood;
    mFigure->face = faceOf(mood);
    if (mood != Mood::Sick) return;
    mFigure->colour = Colour::of("rose");
    mWalkingPose = "Hop";
    SetState(PedestrianState::Walking);
}

void PedestrianController::SetTarget() {
    mPreviousNode = mTargetNode;
    auto& connections = mPreviousNode->Connections_;
    if (connections.empty()) return;
    mTargetNode = RandomItem(connections);
    mAgent->setDestination(mTargetNode->transform().worldPosition() + Vector3(mSideOffset, 0, 0));
    if (mPreviousNode->IsTrafficCrossing_ && mTargetNode->IsTrafficCrossing_) SetState(PedestrianState::Waiting);
    else if (!mPreviousNode->Pose_.empty() && !mPreviousNode->Occupant) StopAt(*mPreviousNode);
    else SetState(PedestrianState::Walking);
}

void PedestrianController::SetState(PedestrianState state) {
    mWait = state == PedestrianState::Waiting ? crossingWait : 0;
    mFigure->pose = state == PedestrianState::Walking ? mWalkingPose : "Idle";
    mFigure->face = faceOf(mCurrentMood);
    mIsChatting = false;
    if (mPreviousNode->Occupant == this) mPreviousNode->Occupant = nullptr;
    if (state != PedestrianState::Waiting) return mAgent->resume();
    mAgent->stop();
    transform().setWorldRotation(Quaternion::look(mTargetNode->transform().worldPosition() - mPreviousNode->transform().worldPosition()));
}

void PedestrianController::StopAt(PedestrianPathNode& place) {
    place.Occupant = this;
    mAgent->stop();
    mWait = place.Stay_ * host().chance.real(0.5f, 1);
    mFigure->pose = place.Pose_;
    mFigure->face = place.Face_;
    transform().setWorldRotation(Quaternion::euler({0, place.Heading_, 0}));
}

bool PedestrianController::CanChat() const {
    bool isInAHurry = mCurrentMood == Mood::Toilet || mCurrentMood == Mood::Sick;
    return mChatCooldown <= 0 && mWait <= 0 && mWave <= 0 && !isInAHurry;
}

void PedestrianController::ChatWith(PedestrianController& other) {
    BeginChat(other.transform().worldPosition(), true);
    other.BeginChat(transform().worldPosition(), false);
}

void PedestrianController::BeginChat(Vector3 with, bool speaksFirst) {
    mIsChatting = true;
    mSpeaksFirst = speaksFirst;
    mWait = 4 * turnSeconds + laughSeconds;
    mChatCooldown = mWait + host().chance.real(20, 50);
    mAgent->stop();
    Vector3 direction = with - transform().worldPosition();
    transform().setWorldRotation(Quaternion::look({direction.x, 0, direction.z}));
    Chat();
}

// Two pedestrians talk in turns, and both laugh at the end.
void PedestrianController::Chat() {
    bool isOver = mWait <= laughSeconds;
    int turnsLeft = int((mWait - laughSeconds) / turnSeconds);
    bool speaks = turnsLeft % 2 == (mSpeaksFirst ? 1 : 0);
    mFigure->pose = isOver ? "Laugh" : speaks ? "Talking" : "Idle";
    mFigure->face = isOver ? "Joy" : speaks ? "Talking" : "Happy";
}

void PedestrianController::Step(float seconds) {
    if (!mTargetNode) return;
    mChatCooldown -= seconds;
    LookForHero(seconds);
    if (mWave > 0) return;
    if (mWait > 0) {
        mWait -= seconds;
        if (mWait > 0 && mIsChatting) Chat();
        if (mWait > 0) return;
        SetState(PedestrianState::Walking);
    } else if (mAgent->hasArrived() || flatDistance(transform().worldPosition(), mTargetNode->transform().worldPosition())
        < (mTargetNode->Occupant ? occupiedArrivalDistance : arrivalDistance)) {
        SetTarget();
    }
}

void PedestrianController::LookForHero(float seconds) {
    if (mWave > 0 && (mWave -= seconds) <= 0 && mWait <= 0) SetState(PedestrianState::Walking);
    if (!mHero) mHero = scenes().find("Player");
    if (!mHero) return;
    float distance = flatDistance(transform().worldPosition(), mHero->transform.worldPosition());
    auto ui = PedestrianUI::Get();
    if (distance < greetDistance && !mSpottedPlayer) {
        mSpottedPlayer = true;
        if (ui) ui->AddMarker(&object(), mCurrentMood);
        if (auto people = PedestrianManager::Get()) people->OnContactWithPlayer(&object(), mCurrentMood);
        if (mWait > 0) return;                 // pedestrians don't wave while they have stopped
        mWave = waveSeconds;
        mAgent->stop();
        Vector3 direction = mHero->transform.worldPosition() - transform().worldPosition();
        if (distance > 0.1f) transform().setWorldRotation(Quaternion::look({direction.x, 0, direction.z}));
        mFigure->pose = "Waving";
        mFigure->face = "Happy";
    } else if (distance > forgetDistance && mSpottedPlayer) {
        mSpottedPlayer = false;
        if (ui) ui->RemoveMarker(&object());
    }
}

DESCRIBE(PedestrianController)
