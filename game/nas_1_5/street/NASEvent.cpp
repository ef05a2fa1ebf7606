#include "game/nas_1_5/street/NASEvent.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASPeople.h"
#include "game/world/ExploreContext.h"
#include "game/world/events/NASEventEdge.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASEvent, REQUIRED(Look_), REQUIRED(LookBesideWords_), MEMBER(Call_), MEMBER(Host_), MEMBER(Asks_), OPERATION(Visit))
DESCRIBE(NASEventQuestCompleteListener, MEMBER(QuestEvents_))

using PlayerController::VelmoPlayerController;

std::shared_ptr<const NAS::EventData> NASEvent::Data() const {
    auto missions = MissionSystem::MissionController::Get();
    return missions ? missions->EventController().GetEventData(mInstanceId) : nullptr;
}

void NASEvent::Created() {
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
    if (mIsHeroHere && !game->IsPlaying()) game->EnterEvent(this);
    if (!mIsHeroHere) game->ExitEvent(this);
    constexpr float earshot = 16;
    if (Call_) Call_->setActive(!mIsHeroHere && (hero->GetPosition() - transform().worldPosition()).length() < earshot);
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

DesignedSequence NASEvent::TakeIntro() { return std::exchange(mHasBegun, true) ? nullptr : Data()->IntroComicPanelSequence; }

void NASEvent::PlayMusic() {
    auto audio = std::exchange(mHasMusic, true) ? nullptr : GameAudio();
    if (audio) audio->PlayNAS150Music();
}

void NASEvent::StopMusic() { if (std::exchange(mHasMusic, false)) ExploreContext::PlayMusic(); }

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
