#include "game/world/pedestrians/PedestrianController.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Puppet.h"
#include "engine/space/Agent.h"
#include "engine/space/NavigationMesh.h"
#include "game/world/pedestrians/PedestrianManager.h"
#include "game/world/pedestrians/PedestrianUI.h"

namespace {
constexpr float reached = 0.5f, seesFrom = 2, losesFrom = 3;
constexpr float crossingWait = 2, waveSeconds = 1.4f;
float flatDistance(Vector3 a, Vector3 b) { return Vector3(a.x - b.x, 0, a.z - b.z).length(); }
}

void PedestrianController::Initialise(Ref<PedestrianPathNode> start) {
    mAgent = object().get<Agent>();
    mFigure = object().findBelow<Puppet>();
    mTargetNode = start;
    mAside = host().chance.real(-0.7f, 0.7f);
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
    if (mood != Mood::Sick) return;
    mFigure->colour = Colour::of("rose");      // too long in a pink pond
    mWalkingPose = "Hop";
    SetState(PedestrianState::Walking);
}

void PedestrianController::SetTarget() {
    mPreviousNode = mTargetNode;
    auto& ways = mPreviousNode->Connections_;
    if (ways.empty()) return;
    mTargetNode = ways[std::size_t(host().chance.between(0, int(ways.size())))];
    mAgent->setDestination(mTargetNode->transform().worldPosition() + Vector3(mAside, 0, 0));
    if (mPreviousNode->IsTrafficCrossing_ && mTargetNode->IsTrafficCrossing_) SetState(PedestrianState::Waiting);
    else if (!mPreviousNode->Pose_.empty() && !mPreviousNode->Guest) Stay(*mPreviousNode);
    else SetState(PedestrianState::Walking);
}

void PedestrianController::SetState(PedestrianState state) {
    mWait = state == PedestrianState::Waiting ? crossingWait : 0;
    mFigure->pose = state == PedestrianState::Walking ? mWalkingPose : "Idle";
    mFigure->face = "Rest";
    if (state != PedestrianState::Waiting) return mAgent->resume();
    mAgent->stop();
    transform().setWorldRotation(Quaternion::look(mTargetNode->transform().worldPosition() - mPreviousNode->transform().worldPosition()));
}

void PedestrianController::Stay(PedestrianPathNode& place) {
    place.Guest = this;
    mAgent->stop();
    mWait = place.Stay_ * host().chance.real(0.5f, 1);
    mFigure->pose = place.Pose_;
    mFigure->face = place.Face_;
    transform().setWorldRotation(Quaternion::euler({0, place.Heading_, 0}));
}

void PedestrianController::Step(float seconds) {
    if (!mTargetNode) return;
    LookForHero(seconds);
    if (mWave > 0) return;
    if (mWait > 0) {
        mWait -= seconds;
        if (mWait > 0) return;
        if (mPreviousNode->Guest == this) mPreviousNode->Guest = nullptr;
        SetState(PedestrianState::Walking);
    } else if (flatDistance(transform().worldPosition(), mTargetNode->transform().worldPosition()) < reached || mAgent->hasArrived()) {
        SetTarget();
    }
}

void PedestrianController::LookForHero(float seconds) {
    if (mWave > 0 && (mWave -= seconds) <= 0 && mWait <= 0) SetState(PedestrianState::Walking);
    if (!mHero) mHero = scenes().find("Player");
    if (!mHero) return;
    float distance = flatDistance(transform().worldPosition(), mHero->transform.worldPosition());
    auto ui = PedestrianUI::Get();
    if (distance < seesFrom && !mSpottedPlayer) {
        mSpottedPlayer = true;
        if (ui) ui->AddMarker(&object(), mCurrentMood);
        if (auto people = PedestrianManager::Get()) people->OnContactWithPlayer(&object(), mCurrentMood);
        if (mWait > 0) return;                 // busy
        mWave = waveSeconds;
        mAgent->stop();
        mFigure->pose = "Waving";
        mFigure->face = "Happy";
    } else if (distance > losesFrom && mSpottedPlayer) {
        mSpottedPlayer = false;
        if (ui) ui->RemoveMarker(&object());
    }
}

DESCRIBE(PedestrianController)
