#include "game/nas/room/NASObject.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/room/NASEnvironment.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/room/StateBase.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(NASObject, REQUIRED(GenericObjectData_), MEMBER(PanelObjectOverrideID_), MEMBER(ReplacementDialogue_), MEMBER(DefaultState_),
    MEMBER(Placeholder_), MEMBER(IsContained_), MEMBER(TargetLocation_), MEMBER(AttachedObjects_))
DESCRIBE(MeanwhileState, MEMBER(TriggerNumber), MEMBER(StateNumber), MEMBER(State))
DESCRIBE(NASObjectStatusTracker, MEMBER(MeanwhileStates), MEMBER(UseHitPoints), MEMBER(HitPoints), MEMBER(StateToTriggerOnNoHP))

// ---- adding the object to the room, and removing it

void NASObject::Activate() {
    mThing = object().get<RoomThing>();
    mAffector = object().get<NASEnvironmentAffector>();
    mStatus = object().get<NASObjectStatusTracker>();
    mInteractionStates.clear();
    for (auto& child : object().children()) {
        auto state = child->get<StateBase>();
        if (!state) continue;
        auto id = state->GetStateID();
        if (StateOf(id))
            logError("OBJ: " + object().name + " | We already have a key for [" + id + "] on STATE [" + child->parent()->name + "]");
        else mInteractionStates.emplace_back(id, state);
    }
    if (Placeholder_) Placeholder_->setActive(false);
    if (DefaultState_) mCurrentState = DefaultState_->name;
    else if (StateOf("Default")) mCurrentState = "Default";
    else if (!mInteractionStates.empty()) mCurrentState = mInteractionStates.front().first;
    for (auto& [id, state] : mInteractionStates) if (id != mCurrentState) state->Deactivate();

    auto controller = NASController::Get();
    if (!IsContained_ && controller) controller->SetObject(GenericObjectData_, mCurrentState, this);
    if (IsContained_) {
        if (mThing) mThing->Show(false);
    } else {
        ShowState(mCurrentState);
    }
    if (!isEnabled()) Deactivate();
}

void NASObject::Deactivate() {
    auto controller = NASController::Get();
    if (controller && !mUniqueID.empty()) controller->RemoveObject(mUniqueID);
}

void NASObject::SetEnabled() {
    if (auto controller = NASController::Get()) controller->SetObject(GenericObjectData_, mCurrentState, this);
    if (mThing) mThing->Show(true);
    ShowState(mCurrentState);
}

void NASObject::SetUniqueObject(const std::string& id) { if (mThing) mThing->id = id; }

// ---- states of the object

Ref<StateBase> NASObject::StateOf(const std::string& id) const {
    auto found = std::ranges::find_if(mInteractionStates, [&](auto& each) { return each.first == id; });
    return found == mInteractionStates.end() ? nullptr : found->second;
}

void NASObject::InitialiseState() { if (auto state = GetCurrentState()) state->Activate(); }

void NASObject::ShowState(const std::string& id) {
    if (mThing) mThing->SetState(id);
    auto figure = object().findBelow<Animator>();
    auto state = StateOf(id);
    if (figure && state) state->SetPose(figure);
}

void NASObject::SetState(const std::string& id) {
    if (id == "None") return;
    auto controller = NASController::Get();
    bool isMove = id == "Moved", isKnown = controller && controller->CheckObjectHasState(id, mUniqueID);
    // States that the object's record doesn't have, and "Moved", have no picture. But they can change other objects.
    if (isKnown && !isMove) ShowState(id);
    logInfo("SET STATE: " + id);
    auto before = GetCurrentState(), state = StateOf(id);
    if (state) state->Activate();
    if (isKnown && !isMove) {
        if (before && before != state) before->Deactivate();
        mCurrentState = id;
    }
    if (mAffector) mAffector->TriggerAffector(id);
    if (state && controller) controller->CheckReaction(id, GenericObjectData_);
}

void NASObject::ReplayChange() {
    if (mThing) mThing->ReplayChange();
    for (auto& each : AttachedObjects_) if (auto thing = each ? each->get<RoomThing>() : nullptr) thing->AnimateMove();
}

void NASObject::GiveAway() { if (mThing) mThing->GiveAway(); }

static void moveBy(Object& object, Vector3 offset) {
    auto place = object.transform.worldPosition() + offset;
    if (auto thing = object.get<RoomThing>()) thing->GoTo(place);
    else object.transform.setWorldPosition(place);
}

void NASObject::MoveTo(Vector3 place) {
    auto offset = place - transform().worldPosition();
    moveBy(object(), offset);
    for (auto& each : AttachedObjects_) if (each) moveBy(*each, offset);
}

bool NASObject::HasHP() const { return mStatus && mStatus->UseHitPoints; }
bool NASObject::RemoveHP() { return mStatus && mStatus->RemoveHP(1); }

// ---- information about the object

bool NASObject::TargetingDisabled() const {
    auto state = GetCurrentState();
    return state && state->TargetingDisabled();
}

Vector3 NASObject::Middle() const { return mThing ? mThing->Middle() : transform().worldPosition(); }

Ref<Object> NASObject::TargetLocation() const {
    if (TargetLocation_) return TargetLocation_;
    auto state = GetCurrentState();
    auto own = state ? state->OverrideTargetLocation() : nullptr;
    return own ? own : Ref<Object>(&object());
}

Vector3 NASObject::GetObjectOffset() const {
    return TargetLocation() == Ref<Object>(&object()) ? transform().worldPosition() - Middle() : Vector3();
}

const DefaultDialogueData* NASObject::GetReplacementDialogue(std::string_view verb) const {
    auto found = std::ranges::find(ReplacementDialogue_, verb, [](auto& each) -> std::string_view { return each.ActionID.str(); });
    return found == ReplacementDialogue_.end() ? nullptr : &*found;
}

// ---- changes between turns, and hit points

void NASObjectStatusTracker::Started() {
    if (auto controller = NASController::Get()) controller->OnMeanwhileTrigger.add(this, &NASObjectStatusTracker::OnMeanwhileTrigger);
    if (UseHitPoints) tell(&IHitPoints::SetUp, mCurrentHP, Ref<Object>(&object()));
}

bool NASObjectStatusTracker::RemoveHP(int amount) {
    if (!UseHitPoints) return false;
    mCurrentHP -= amount;
    tell(&IHitPoints::UpdateHP, mCurrentHP);
    if (mCurrentHP > 0) return true;
    logInfo("SETTING HP REACTION");
    NASController::Get()->SetReactionState(StateToTriggerOnNoHP.State, object().get<NASObject>()->GetUniqueID());
    return true;
}

void NASObjectStatusTracker::OnMeanwhileTrigger() {
    ++mMeanwhileCount;
    auto id = object().get<NASObject>()->GetUniqueID();
    logInfo("MEANWHILE TRIGGER ON " + id);
    for (auto& each : MeanwhileStates) {
        if (each.TriggerNumber != mMeanwhileCount) continue;
        logInfo("SETTING MEANWHILE REACTION [" + each.State + "] FOR " + id);
        NASController::Get()->SetReactionState(each.State, id);
    }
}

}
