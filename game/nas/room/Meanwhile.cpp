#include "game/nas/room/Meanwhile.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/room/NASObject.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(MeanwhileTriggerEvent, MEMBER(NASObject), MEMBER(NewState))
DESCRIBE(MeanwhilePoint, MEMBER(OnArriveTriggerEvents), OPERATION(ActivatePoint))
DESCRIBE(MeanwhilePath, MEMBER(MeanwhilePoints_), MEMBER(ObjectGroup_), MEMBER(Camera_), OPERATION(ProgressMeanwhile))
DESCRIBE(MeanwhileTurns)
DESCRIBE(MeanwhileProgressIcon, OPERATION(Activate), OPERATION(Deactivate))

static Ref<NASObject> thingOn(const Ref<Object>& place) { return place ? place->get<NASObject>() : nullptr; }

void MeanwhileProgressIcon::Step(float seconds) {
    mShown += (mTarget - mShown) * std::min(1.f, 4 * seconds);
    transform().setScale({mShown, mShown, mShown});
}

void MeanwhilePoint::ActivatePoint() {
    if (auto icon = object().findBelow<MeanwhileProgressIcon>()) icon->Activate();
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

void MeanwhileTurns::OnMeanwhileTrigger() { if (auto path = MeanwhilePath::Get()) path->ProgressMeanwhile(); }

}
