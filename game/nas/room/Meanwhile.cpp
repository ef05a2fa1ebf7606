#include "game/nas/room/Meanwhile.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Image.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/room/NASObject.h"
#include "game/nas/room/RoomThing.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(MeanwhileTriggerEvent, MEMBER(NASObject), MEMBER(NewState))
DESCRIBE(MeanwhilePoint, MEMBER(NASObjectsToEnable_), MEMBER(NASObjectsToDisable_), MEMBER(OnArriveTriggerEvents), OPERATION(ActivatePoint))
DESCRIBE(MeanwhilePath, MEMBER(MeanwhilePoints_), MEMBER(ObjectGroup_), MEMBER(Camera_), OPERATION(ProgressMeanwhile))
DESCRIBE(MeanwhileObjectContainer, OPERATION(Activate), OPERATION(Deactivate))
DESCRIBE(MeanwhileObjectManager, MEMBER(MeanwhileObjectContainers_), OPERATION_WITH(SetMeanwhileLevel, int))
DESCRIBE(MeanwhileLocation, MEMBER(Activation_), MEMBER(Deactivation_))
DESCRIBE(MeanwhileController, OPERATION_WITH(SetLocation, int), OPERATION(Reset))
DESCRIBE(MeanwhileTurns)
DESCRIBE(MeanwhileProgressIcon, OPERATION(Activate), OPERATION(Deactivate))

static Ref<NASObject> thingOn(const Ref<Object>& place) { return place ? place->get<NASObject>() : nullptr; }

void MeanwhileProgressIcon::Step(float seconds) {
    mOpacity += (mTarget - mOpacity) * std::min(1.f, 4 * seconds);
    transform().setScale({mOpacity, mOpacity, mOpacity});
    if (auto image = object().get<Image>()) image->colour.a = mOpacity;
}

void MeanwhilePoint::ActivatePoint() {
    if (auto icon = object().findBelow<MeanwhileProgressIcon>()) icon->Activate();
    for (auto& place : NASObjectsToEnable_) if (auto thing = thingOn(place)) {
        place->setActive(true);
        thing->SetEnabled();
    }
    for (auto& place : NASObjectsToDisable_) if (auto thing = thingOn(place)) {
        thing->Deactivate();
        place->setActive(false);
    }
    for (auto& [place, state] : OnArriveTriggerEvents) if (auto thing = thingOn(place)) thing->SetState(state);
}

void MeanwhilePath::Started() { if (!MeanwhilePoints_.empty()) MeanwhilePoints_.front()->ActivatePoint(); }

void MeanwhilePath::ProgressMeanwhile() {
    if (mCurrentLevel + 1 >= int(MeanwhilePoints_.size())) return logWarning("The MeanwhilePath has no further point.");
    auto before = MeanwhilePoints_[std::size_t(mCurrentLevel)], now = MeanwhilePoints_[std::size_t(++mCurrentLevel)];
    now->ActivatePoint();
    auto walker = ObjectGroup_.empty() ? nullptr : ObjectGroup_.front();
    auto thing = walker ? walker->get<RoomThing>() : nullptr;
    if (thing) {
        thing->GoTo(now->transform().worldPosition());
        thing->AnimateMove();
    } else if (walker) {
        walker->transform.setWorldPosition(now->transform().worldPosition());
    }
    if (!Camera_) return;
    auto place = before->transform().worldPosition();
    Camera_->setParent(Ref<Object>(&before->object()));
    Camera_->transform.setWorldPosition({place.x, Camera_->transform.worldPosition().y, place.z});
    Camera_->transform.setWorldRotation(before->transform().worldRotation());
}

void MeanwhileObjectManager::SetMeanwhileLevel(int level) {
    auto& stages = MeanwhileObjectContainers_;
    auto stageAt = [&](int i) { return i >= 0 && i < int(stages.size()) ? stages[std::size_t(i)] : nullptr; };
    if (!stageAt(level)) return;
    if (auto before = stageAt(level - 1)) before->Deactivate();
    stageAt(level)->Activate();
}

void MeanwhileController::Created() {
    VelmoSingleton::Created();
    mMeanwhileLocations = object().findAllBelow<MeanwhileLocation>(Find::All);
    for (auto& location : mMeanwhileLocations) location->DeactivateLocation();
    Reset();
}

void MeanwhileController::SetLocation(int locationNumber) {
    if (locationNumber < 0 || locationNumber >= int(mMeanwhileLocations.size()))
        return logWarning("There is no MeanwhileLocation #" + std::to_string(locationNumber) + ".");
    logInfo("SETTING MEANWHILE: #" + std::to_string(locationNumber));
    if (mActiveMeanwhile) mActiveMeanwhile->DeactivateLocation();
    mActiveMeanwhile = mMeanwhileLocations[std::size_t(locationNumber)];
    mActiveMeanwhile->ActivateLocation();
}

void MeanwhileTurns::Started() {
    auto controller = NASController::Get();
    if (!controller) return;
    controller->OnMeanwhileTrigger.add(this, &MeanwhileTurns::OnMeanwhileTrigger);
    controller->OnRoomShown.add(this, &MeanwhileTurns::OnRoomShown);
    if (auto stages = MeanwhileObjectManager::Get()) stages->SetMeanwhileLevel(0);
}

void MeanwhileTurns::OnRoomShown() { if (mShownTurns < mTurns) start(ShowOtherLocation()); }

Routine MeanwhileTurns::ShowOtherLocation() {
    mShownTurns = mTurns;
    if (auto path = MeanwhilePath::Get()) path->ProgressMeanwhile();
    if (auto stages = MeanwhileObjectManager::Get()) stages->SetMeanwhileLevel(mShownTurns);
    auto places = MeanwhileController::Get();
    if (!places) co_return;
    places->SetLocation(1);
    co_await seconds(NASController::MeanwhileSeconds);
    if (places) places->Reset();
}

}
