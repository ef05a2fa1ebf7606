#include "game/nas_1_5/street/NASPlayerManager.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/kernel/ListExtensions.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASInteractableObject.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASPlayerManager)

using PlayerController::VelmoPlayerController;

std::string NASPlayerManager::GetHeroId() { return HeroSettingsManager::Get()->GetActiveHeroID(); }

// ---- where, and what they do

void NASPlayerManager::SendTo(const NASInteractableObject& thing) {
    auto hero = VelmoPlayerController::Get();
    if (!hero) return;
    auto place = thing.PlayerPosition(hero->GetPosition());
    bool looksRight = place.x < thing.transform().worldPosition().x;
    mIsOnTheWay = true;
    hero->SetTarget(place, Quaternion::look({looksRight ? 1.f : -1.f, 0, 0}), {this, &NASPlayerManager::Stay}, false);
}

void NASPlayerManager::ApplyCharacterAnimation(const std::string& trigger) {
    auto hero = VelmoPlayerController::Get();
    if (hero && hero->CharacterAnimator() && !trigger.empty()) hero->CharacterAnimator()->setTrigger(trigger);
}

// ---- hearts

int NASPlayerManager::GetMaxHP() const {
    auto settings = HeroSettingsManager::Get()->GetActiveHeroSettings();
    return settings && settings->HP > 0 ? settings->HP : 3;
}

int NASPlayerManager::GetPlayerHP() const {
    auto event = NASManager::Get()->Event();
    return !event ? 0 : event->Hearts < 0 ? GetMaxHP() : event->Hearts;
}

UpdateHealthBarEventArgs NASPlayerManager::SetHP(int hearts) {
    auto event = NASManager::Get()->Event();
    if (!event) return {hearts};
    int before = GetPlayerHP();
    event->Hearts = std::clamp(hearts, 0, GetMaxHP());
    logInfo(std::string("Player HP ") + (hearts < before ? "decreasing" : "increasing") + " from: " + std::to_string(before)
        + "... to: " + std::to_string(event->Hearts));
    if (auto screen = VelmoNASEnvironmentScreen::Current()) screen->ShowHP(event->Hearts, GetMaxHP());
    return {event->Hearts};
}

// ---- words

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

std::string NASPlayerManager::GetRandomAdverb(const List<Text>& from, NASWordClass wordClass) const {
    for (auto& own : {GetHeroAdverbDeck(), GetAdverbDeck(wordClass)}) {
        auto common = from;
        std::erase_if(common, [&](auto& word) { return std::ranges::find(own, word) == own.end(); });
        if (!common.empty()) return RandomItem(common).str();
    }
    return RandomItem(from).str();
}

}
