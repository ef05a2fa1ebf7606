#include "game/nas_1_5/street/NASEvent.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASPeople.h"
#include "game/world/ExploreContext.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/player/VelmoPlayerController.h"
#include <cmath>

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASEvent, REQUIRED(Look_), REQUIRED(LookBesideWords_), MEMBER(Call_), MEMBER(BoundaryLines_), MEMBER(Host_), MEMBER(Asks_),
    MEMBER(Size_), MEMBER(SizeOnEntry_), OPERATION(Visit))
DESCRIBE(NASEventQuestCompleteListener, MEMBER(QuestEvents_))

using PlayerController::VelmoPlayerController;

std::shared_ptr<const NAS::EventData> NASEvent::Data() const {
    auto missions = MissionSystem::MissionController::Get();
    return missions ? missions->EventController().GetEventData(mInstanceId) : nullptr;
}

bool NASEvent::IsWithin(Vector2 size, Vector3 point) const {
    auto way = point - transform().worldPosition();
    return std::abs(way.x) < size.x / 2 && std::abs(way.z) < size.y / 2;
}

// The hero may be there before the city is ready, or while a comic plays; and may be out of it before all is done that was said.
void NASEvent::Step(float) {
    auto game = NASManager::Get();
    auto hero = VelmoPlayerController::Get();
    if (!game || !hero) return;
    bool wasHere = mIsHeroHere;
    mIsHeroHere = IsWithin(mIsHeroHere ? SizeOnEntry_ : Size_, hero->GetPosition());
    if (mIsHeroHere && !game->IsPlaying()) game->EnterEvent(this);
    if (!mIsHeroHere) game->ExitEvent(this);
    // In here a touch chooses words
    if (mIsHeroHere != wasHere) for (auto& goal : object().findAllBelow<HeroGoal>(Find::All)) goal->setEnabled(!mIsHeroHere);
    if (BoundaryLines_) BoundaryLines_->setActive(mIsHeroHere);
    constexpr Vector2 earshot{34, 30};
    if (Call_) Call_->setActive(!mIsHeroHere && IsWithin(earshot, hero->GetPosition()));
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
    if (auto hero = VelmoPlayerController::Get()) hero->Teleport(transform().worldPosition() + Vector3(-3, 0, -0.6f));
}

Vector3 NASEvent::WayOut(Vector3 from) const {
    constexpr float far = 6.5f;
    auto here = transform().worldPosition();
    return {here.x + (from.x < here.x ? -far : far), 0, here.z};
}

// ---- a quest

bool NASEventQuestCompleteListener::AreAllComplete() const {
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
