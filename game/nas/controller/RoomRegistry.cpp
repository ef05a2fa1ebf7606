// NASController: who and what is in the room.
#include "engine/core/World.h"
#include "game/nas/IStoryInPlay.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASObject.h"
#include <algorithm>

namespace Tarnwick::NAS {

using Store = NASObjectDataHandler;

NASController::RoomObject* NASController::Find(const std::string& roomKey) {
    auto found = std::ranges::find(mRoomObjects, roomKey, &RoomObject::key);
    return found == mRoomObjects.end() ? nullptr : &*found;
}

Ref<NASObject> NASController::GetRoomObject(const std::string& roomKey) const {
    auto* found = Find(roomKey);
    return found ? found->object : nullptr;
}

const GenericObject* NASController::GetObjectData(const std::string& roomKey) const {
    auto* found = Find(roomKey);
    return found ? &found->data : nullptr;
}

std::vector<std::string> NASController::RoomKeys() const {
    std::vector<std::string> keys;
    for (auto& each : mRoomObjects) keys.push_back(each.key);
    return keys;
}

void NASController::SetObject(const std::string& id, const std::string& state, Ref<NASObject> object) {
    if (auto* here = Find(object->GetUniqueID())) return void(here->isLeaving = false);
    auto designed = Store::GetGenericObjectByID(id);
    if (!designed) return;
    RoomObject joining{.key = id + "_" + std::to_string(++mObjectCounter),
        .object = object,
        .data = designed->CopyForRoom(),
        .uniqueName = {},
        .uniqueId = {}};
    if (auto* current = designed->GetState(state)) joining.data.CurrentState = own<GenericObjectState>(*current);
    object->SetUniqueID(joining.key);

    auto& overrideId = object->PanelObjectOverrideID_;
    auto unique = ChooseUniqueObject(joining.data, overrideId);
    joining.uniqueId = unique ? unique->ID.str() : id;         // nobody fits: it stands for itself
    joining.uniqueName = unique ? unique->Name.str() : id;
    if (!overrideId.empty()) tell(&IPanelBuilder::AddToReplacementDictionary, overrideId, joining.uniqueId);
    object->SetUniqueObject(joining.uniqueId);
    logInfo("Add object: " + joining.key + ", " + joining.uniqueId);
    if (auto story = manager<IStoryInPlay>(); story && !overrideId.empty()) story->RecordPersistentObject(overrideId, joining.uniqueId);
    mRoomObjects.push_back(std::move(joining));
}

std::shared_ptr<const UniqueObject> NASController::ChooseUniqueObject(const GenericObject& object, const std::string& overrideId) const {
    auto story = manager<IStoryInPlay>();
    if (auto persistent = story && !overrideId.empty() ? story->PersistentObject(overrideId) : ""; !persistent.empty()) {
        logInfo("Using persistent object [" + overrideId + "] as unique object [" + persistent + "]");
        return Store::GetUniqueObjectByID(persistent);
    }
    auto theater = object.IsImportant ? manager<IEventTheater>() : nullptr;
    // As this room shows them, or any other one
    if (auto actor = theater ? theater->ActorOf(object.ImportantTag) : ""; !actor.empty())
        for (auto& id : {object.ID.str() + "_" + actor, actor}) if (auto found = Store::GetUniqueObjectByID(id)) return found;
    std::vector<std::string> taken;
    for (auto& each : mRoomObjects) taken.push_back(each.uniqueId);
    return Store::GetRandomUniqueObject(object.CurrentState ? object.CurrentState->ObjectTags : List<Text>(), taken);
}

void NASController::RemoveObject(const std::string& roomKey) { if (auto* leaving = Find(roomKey)) leaving->isLeaving = true; }

void NASController::RemoveAllObjectsFromRemovalList() {
    std::erase_if(mRoomObjects, [](auto& each) {
        if (each.isLeaving) logInfo("REMOVING: " + each.key);
        return each.isLeaving;
    });
}

bool NASController::CheckObjectHasState(const std::string& state, const std::string& roomKey) const {
    auto* data = GetObjectData(roomKey);
    return data && data->GetState(state);
}

}
