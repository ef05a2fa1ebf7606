#include "game/nas/room/Meanwhile.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Image.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/room/NASObject.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(MeanwhileTriggerEvent, MEMBER(NASObject), MEMBER(NewState))
DESCRIBE(MeanwhilePoint, MEMBER(NASObjectsToEnable_), MEMBER(NASObjectsToDisable_), MEMBER(OnArriveTriggerEvents), OPERATION(ActivatePoint))
DESCRIBE(MeanwhilePath, MEMBER(MeanwhilePoints_), MEMBER(ObjectGroup_), MEMBER(Camera_), OPERATION(ProgressMeanwhile))
DESCRIBE(MeanwhileTurns)
DESCRIBE(MeanwhileLocation, MEMBER(Activation_), MEMBER(Deactivation_))
DESCRIBE(MeanwhileController, OPERATION_WITH(SetLocation, int), OPERATION(Reset))
DESCRIBE(MeanwhileObjectContainer, OPERATION(Activate), OPERATION(Deactivate))
DESCRIBE(MeanwhileObjectManager, MEMBER(MeanwhileObjectContainers_), OPERATION_WITH(SetMeanwhileLevel, int))
DESCRIBE(MeanwhileProgressIcon, OPERATION(Activate), OPERATION(Deactivate))

static Ref<NASObject> thingOn(const Ref<Object>& place) { return place ? place->get<NASObject>() : nullptr; }

void MeanwhilePoint::ActivatePoint() {
    for (auto& each : NASObjectsToEnable_) if (auto thing = thingOn(each)) thing->Activate();
    for (auto& each : NASObjectsToDisable_) if (auto thing = thingOn(each)) thing->Deactivate();
    for (auto& [place, state] : OnArriveTriggerEvents) if (auto thing = thingOn(place)) thing->SetState(state);
}

void MeanwhilePath::Started() { if (!MeanwhilePoints_.empty()) MeanwhilePoints_.front()->ActivatePoint(); }

void MeanwhilePath::ProgressMeanwhile() {
    if (mCurrentLevel + 1 >= int(MeanwhilePoints_.size())) return logWarning("What happens elsewhere has come to its last point.");
    auto before = MeanwhilePoints_[std::size_t(mCurrentLevel)], now = MeanwhilePoints_[std::size_t(++mCurrentLevel)];
    now->ActivatePoint();
    if (!ObjectGroup_.empty()) ObjectGroup_.front()->transform.setWorldPosition(now->transform().worldPosition());
    if (!Camera_) return;
    auto place = before->transform().worldPosition();
    Camera_->setParent(Ref<Object>(&before->object()));
    Camera_->transform.setWorldPosition({place.x, Camera_->transform.worldPosition().y, place.z});
    Camera_->transform.setWorldRotation(before->transform().worldRotation());
}

void MeanwhileTurns::Started() { if (auto controller = NASController::Get()) controller->OnMeanwhileTrigger.add(this, &MeanwhileTurns::OnMeanwhileTrigger); }

void MeanwhileTurns::OnMeanwhileTrigger() {
    ++mTurns;
    if (auto path = MeanwhilePath::Get()) path->ProgressMeanwhile();
    if (auto places = MeanwhileController::Get()) places->SetLocation(mTurns);
    if (auto things = MeanwhileObjectManager::Get()) things->SetMeanwhileLevel(mTurns);
}

void MeanwhileController::Created() {
    VelmoSingleton::Created();
    mMeanwhileLocations = object().findAllBelow<MeanwhileLocation>(Find::All);
    for (auto& location : mMeanwhileLocations) location->DeactivateLocation();
    Reset();
}

void MeanwhileController::Reset() { if (!mMeanwhileLocations.empty()) SetLocation(0); }

void MeanwhileController::SetLocation(int locationNumber) {
    logInfo("SETTING MEANWHILE: #" + std::to_string(locationNumber));
    if (locationNumber < 0 || locationNumber >= int(mMeanwhileLocations.size())) return;
    if (mActiveMeanwhile) mActiveMeanwhile->DeactivateLocation();
    mActiveMeanwhile = mMeanwhileLocations[std::size_t(locationNumber)];
    mActiveMeanwhile->ActivateLocation();
}

void MeanwhileObjectManager::SetMeanwhileLevel(int level) {
    if (level < 0 || level >= int(MeanwhileObjectContainers_.size())) return;
    if (level > 0) MeanwhileObjectContainers_[std::size_t(level - 1)]->Deactivate();
    MeanwhileObjectContainers_[std::size_t(level)]->Activate();
}

void MeanwhileProgressIcon::Started() { Step(0); }

void MeanwhileProgressIcon::Step(float seconds) {
    mShown += (mTarget - mShown) * std::min(1.f, 4 * seconds);
    object().transform.setScale({mShown, mShown, mShown});
    if (auto image = object().get<Image>()) image->colour.a = mShown;
}

}
