#include "game/nas_1_5/street/NASEvent.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASPeople.h"
#include "game/world/events/NASEventEdge.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASEvent, REQUIRED(DefaultCamera_), REQUIRED(CameraWithWords_), MEMBER(Host_), MEMBER(Asks_), MEMBER(EventData_), OPERATION(Visit))
DESCRIBE(NASInteractableDialogueContainer)
DESCRIBE(NASEventQuestCompleteListener, MEMBER(QuestDescription_), MEMBER(QuestEvents_))

using PlayerController::VelmoPlayerController;

std::shared_ptr<const NAS::EventData> NASEvent::Data() const {
    if (mInstanceId.empty()) return sharedRecord<NAS::EventData>("SerialisedData/EventData/" + EventData_);
    return MissionSystem::MissionController::Get()->EventController().GetEventData(mInstanceId);
}

void NASEvent::Created() {
    mCallBubble = object().findBelow<NASInteractableDialogueContainer>(Find::All);
    object().get<NASEventEdge>()->SetUp({this, &NASEvent::OnEnterEvent}, {this, &NASEvent::OnExitEvent});
}

// While the hero is in the event, a touch on one of its things chooses a word, and doesn't send the hero to the thing.
void NASEvent::SetHeroInside(bool isInside) {
    mIsHeroInside = isInside;
    for (auto& goal : object().findAllBelow<HeroGoal>(Find::All)) goal->setEnabled(!isInside);
}

// Tells NASManager that the hero has come or gone. The functions that the zone calls don't do this, because NASManager may have to wait:
// the city may not be ready, a comic may be playing, or a sentence may not be finished.
void NASEvent::Step(float) {
    auto game = NASManager::Get();
    auto hero = VelmoPlayerController::Get();
    if (!game || !hero) return;
    float distance = (hero->GetPosition() - transform().worldPosition()).length();
    constexpr float returnDistance = 3, callDistance = 16;     // distances between the hero and the event, in metres
    // If the hero has left the zone, but comes back before NASManager has left the event, the zone doesn't report it. So the distance is
    // checked here.
    if (game->Event() == this && distance < returnDistance && !mIsHeroInside) SetHeroInside(true);
    if (mIsHeroInside && !game->IsPlaying()) game->EnterEvent(this);
    using enum NASStates;
    bool isBusy = NASStateController::Get()->IsIn({Tracks, Behaviour, EventComplete, EventFailure, LeaveEarly});
    if (!mIsHeroInside && game->Event() == this && !isBusy) game->ExitEvent();
    // The zone has to know that the hero has left, even if the hero left before the event could start.
    if (!mIsHeroInside && game->Event() != this) object().get<NASEventEdge>()->ConfirmExit();
    if (mCallBubble) mCallBubble->object().setActive(!mIsHeroInside && distance < callDistance);
}

void NASEvent::SetCameraActive(bool isActive) {
    DefaultCamera_->setActive(isActive);
    CameraWithWords_->setActive(false);
}

void NASEvent::MakeRoomForWords(bool isNeeded) { CameraWithWords_->setActive(isNeeded); }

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

void NASEvent::ReturnHero() {
    Visit();
    object().get<NASEventEdge>()->ConfirmExit();               // makes the zone report the hero again
    SetHeroInside(true);
}

Vector3 NASEvent::ExitPosition(Vector3 from) const {
    constexpr float exitDistance = 6.5f;
    auto centre = transform().worldPosition();
    return {centre.x + (from.x < centre.x ? -exitDistance : exitDistance), 0, centre.z};
}

// ---- the event's quest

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
