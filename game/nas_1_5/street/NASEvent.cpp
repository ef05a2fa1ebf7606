#include "game/nas_1_5/street/NASEvent.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASPeople.h"
#include "game/world/events/NASEventEdge.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASEvent, REQUIRED(Look_), REQUIRED(LookBesideWords_), MEMBER(Host_), MEMBER(Asks_), MEMBER(EventData_), OPERATION(Visit))
DESCRIBE(NASInteractableDialogueContainer)
DESCRIBE(NASEventQuestCompleteListener, MEMBER(QuestDescription_), MEMBER(QuestEvents_))

using PlayerController::VelmoPlayerController;

std::shared_ptr<const NAS::EventData> NASEvent::Data() const {
    if (mInstanceId.empty()) return sharedRecord<NAS::EventData>("SerialisedData/EventData/" + EventData_);
    auto missions = MissionSystem::MissionController::Get();
    return missions ? missions->EventController().GetEventData(mInstanceId) : nullptr;
}

void NASEvent::Created() {
    mCall = object().findBelow<NASInteractableDialogueContainer>(Find::All);
    object().get<NASEventEdge>()->SetUp({this, &NASEvent::OnEnterEvent}, {this, &NASEvent::OnExitEvent});
}

// In here a touch chooses words.
void NASEvent::SetHeroHere(bool isHere) {
    mIsHeroHere = isHere;
    for (auto& goal : object().findAllBelow<HeroGoal>(Find::All)) goal->setEnabled(!isHere);
}

// The hero may be there before the city is ready, or while a comic plays; and may be out of it before all is done that was said.
void NASEvent::Step(float) {
    auto game = NASManager::Get();
    auto hero = VelmoPlayerController::Get();
    if (!game || !hero) return;
    float way = (hero->GetPosition() - transform().worldPosition()).length();
    constexpr float inside = 3, earshot = 16;
    if (game->Event() == this && way < inside && !mIsHeroHere) SetHeroHere(true);          // the zone tells only once who is back
    if (mIsHeroHere && !game->IsPlaying()) game->EnterEvent(this);
    using enum NASStates;
    bool isBusy = NASStateController::Get()->IsIn({Tracks, Behaviour, EventComplete, EventFailure, LeaveEarly});
    if (!mIsHeroHere && game->Event() == this && !isBusy) game->ExitEvent();
    if (!mIsHeroHere && game->Event() != this) object().get<NASEventEdge>()->ConfirmExit();    // also of who was gone before it could begin
    if (mCall) mCall->object().setActive(!mIsHeroHere && way < earshot);
}

void NASEvent::BeLookedAt(bool isLookedAt) {
    Look_->setActive(isLookedAt);
    LookBesideWords_->setActive(false);
}

void NASEvent::MakeRoomForWords(bool isNeeded) { LookBesideWords_->setActive(isNeeded); }

void NASEvent::Greet() {
    auto host = object().get<NASLiveDataHandler>()->GetInteractableObject(Host_.str());
    if (host) host->Say(Asks_.str());
}

void NASEvent::Visit() {
    auto hero = VelmoPlayerController::Get();
    if (!hero) return;
    hero->Teleport(transform().worldPosition() + Vector3(-3, 0, -0.6f));
    hero->ResetTargetToPosition();
}

void NASEvent::TakeBack() {
    Visit();
    object().get<NASEventEdge>()->ConfirmExit();               // its zone meets the hero anew
    SetHeroHere(true);
}

Vector3 NASEvent::WayOut(Vector3 from) const {
    constexpr float far = 6.5f;
    auto here = transform().worldPosition();
    return {here.x + (from.x < here.x ? -far : far), 0, here.z};
}

// ---- a quest

bool NASEventQuestCompleteListener::CheckCompleteEventQuests() const {
    auto event = object().get<NASLiveDataHandler>();
    return !QuestEvents_.empty() && std::ranges::all_of(QuestEvents_, [&](const QuestCompleteEvent& quest) {
        auto thing = event->GetInteractableObject(quest.InteractableInstance.str());
        if (!thing) return false;
        if (quest.QuestRule == NASQuestRule::QuestItemDelivered)
            return thing->object().get<NASQuestItemRequest>()->HasReceived(quest.StateId.str());
        return thing->IsIn(quest.StateId.str()) == (quest.QuestRule == NASQuestRule::IsInState);
    });
}

}
