#include "game/NAS_PickACard/View/World/VARORAPlayerManager.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/View/World/VARORAEventTarget.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NASPickACard::GamePlay {

using PlayerController::VelmoPlayerController;

DESCRIBE(VARORAPlayerManager)

void VARORAPlayerManager::BookMarkEventEnterdPos() {
    auto hero = VelmoPlayerController::Get();
    if (!hero) return;
    mEventEnteredPos = hero->GetPosition();
    mEventEnteredRot = hero->GetRotation();
}

void VARORAPlayerManager::ResetToEventEnterdPosAndRotation() {
    // The second argument of Reset() is the opposite of the hero's direction.
    if (auto hero = VelmoPlayerController::Get()) hero->Reset(mEventEnteredPos, -(mEventEnteredRot * Vector3(0, 0, 1)));
}

void VARORAPlayerManager::MoveToDefaultPos(Ref<Object> standPoint, Action onArrival) {
    auto hero = VelmoPlayerController::Get();
    if (!hero || !standPoint) return onArrival();
    hero->SetTarget(standPoint->transform.worldPosition(), standPoint->transform.worldRotation(), onArrival, false);
}

void VARORAPlayerManager::LockUserControl() { if (auto hero = VelmoPlayerController::Get()) hero->Deactive(); }
void VARORAPlayerManager::UnlockUserControl() { if (auto hero = VelmoPlayerController::Get()) hero->Active(); }
void VARORAPlayerManager::Pause() { if (auto hero = VelmoPlayerController::Get()) hero->Pause(); }

bool VARORAPlayerManager::EnableDamageEffect(bool isShown) {
    auto hero = VelmoPlayerController::Get();
    return hero && hero->EnableDamageEffect(isShown);
}

void VARORAPlayerManager::ShowHero(QuenorHeroID id) {
    auto hero = VelmoPlayerController::Get();
    auto figure = hero ? hero->object().findBelow<Puppet>() : nullptr;
    if (!figure) return;
    auto before = std::exchange(figure->figure, std::string(nameOf(id)));
    for (auto& other : World::current().findAll<VARORAEventSecondaryHero>()) other->OnHeroChanged(before, figure->figure);
}

}
