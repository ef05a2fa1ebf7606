#include "game/nas_1_5/street/NASPlayerManager.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/nas_1_5/street/NASInteractableObject.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "game/world/ambience/HeroModel.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASPlayerManager)

using PlayerController::VelmoPlayerController;

std::string NASPlayerManager::GetHeroId() { return HeroSettingsManager::Get()->GetActiveHeroID(); }

// ---- the hero's position and animations

void NASPlayerManager::SendTo(const NASInteractableObject& thing) {
    auto hero = VelmoPlayerController::Get();
    if (!hero) return;
    SendTo(thing, thing.PlayerPosition(hero->GetPosition()));
}

void NASPlayerManager::SendTo(const NASInteractableObject& thing, Vector3 place) {
    auto hero = VelmoPlayerController::Get();
    if (!hero) return;
    bool looksRight = place.x < thing.transform().worldPosition().x;
    mIsOnTheWay = true;
    hero->SetTarget(place, Quaternion::look({looksRight ? 1.f : -1.f, 0, 0}), {this, &NASPlayerManager::SetArrived}, false);
    hero->Deactive();
}

void NASPlayerManager::TurnTo(Vector3 place) {
    auto hero = VelmoPlayerController::Get();
    if (hero) hero->transform().setWorldRotation(Quaternion::look({place.x > hero->GetPosition().x ? 1.f : -1.f, 0, 0}));
}

void NASPlayerManager::ApplyCharacterAnimation(const std::string& trigger) {
    auto hero = VelmoPlayerController::Get();
    if (hero && hero->CharacterAnimator() && !trigger.empty()) hero->CharacterAnimator()->setTrigger(trigger);
}

// Returns the position at which the player sees the hand. The hero's figure is flat and always turned towards the camera. If the hero looks
// to the left, the figure is drawn mirrored. The result is slightly in front of the figure, for things that the hero holds.
Vector3 NASPlayerManager::HandPosition(bool isLeft) const {
    auto hero = VelmoPlayerController::Get();
    auto model = hero ? hero->object().findBelow<IndividualCharacterController>() : nullptr;
    auto hand = !model ? nullptr : isLeft ? model->LeftHand() : model->RightHand();
    auto place = hand ? hand->transform.localPosition() : Vector3();
    bool looksLeft = hero && (hero->GetRotation() * Vector3(0, 0, 1)).x < 0;
    return (hero ? hero->GetPosition() : Vector3()) + Vector3(looksLeft ? -place.x : place.x, place.y, -0.15f);
}

// ---- the hero's hearts

void NASPlayerManager::Started() {
    auto heroes = HeroSettingsManager::Get();
    if (auto settings = heroes ? heroes->GetActiveHeroSettings() : nullptr) SetUpHeroSettings(*settings);
}

void NASPlayerManager::SetUpHeroSettings(const HeroSettings& settings) {
    if (settings.HP > 0) mPlayerHP = mPlayerMaxHP = settings.HP;
}

UpdateHealthBarEventArgs NASPlayerManager::ChangeHP(int by) {
    std::string how = by < 0 ? "decreasing" : "increasing";
    logInfo("Player HP " + how + " from: " + std::to_string(mPlayerHP) + "... to: " + std::to_string(mPlayerHP + by));
    mPlayerHP = std::clamp(mPlayerHP + by, 0, mPlayerMaxHP);
    if (auto screen = VelmoNASEnvironmentScreen::Current()) screen->ShowHP(mPlayerHP, mPlayerMaxHP);
    return {mPlayerHP};
}

// ---- the hero's adverbs

List<Text> NASPlayerManager::GetHeroAdverbDeck() {
    auto hero = NASDataHandler::GetObjectByID<NASHeroData>(GetHeroId());
    return hero ? hero->AdverbIds : List<Text>{};
}

List<Text> NASPlayerManager::GetAdverbDeck(NASWordClass wordClass) {
    auto settings = HeroSettingsManager::Get()->GetActiveHeroSettings();
    if (!settings) return {};
    auto& id = wordClass == NASWordClass::Physical ? settings->PhysicalAdverbDeck
        : wordClass == NASWordClass::Utility       ? settings->UtilityAdverbDeck
                                                   : settings->ConversationAdverbDeck;
    auto deck = NASDataHandler::GetObjectByID<AdverbDeck>(id.str());
    if (!deck) logError("Missing deck id for hero [" + GetHeroId() + "]");
    return deck ? deck->AdverbIds : List<Text>{};
}

}
