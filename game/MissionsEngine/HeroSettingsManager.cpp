#include "game/MissionsEngine/HeroSettingsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/MissionsEngine/StateAction.h"
#include "game/VelmoTheater/Rig.h"
#include <algorithm>

using Tarnwick::NAS::StateAction;

DESCRIBE(HeroSettingsManager)

void HeroSettingsManager::Created() {
    VelmoSingleton::Created();
    for (auto& path : resourcesIn("Data/Hero/", ".xml"))
        if (auto hero = sharedRecord<HeroSettings>(path)) mHeroSettings[hero->HeroID] = hero;
}

std::string HeroSettingsManager::GetActiveHeroID() const { return mActiveHero ? mActiveHero->UniqueID.str() : DefaultHeroID; }

std::string HeroSettingsManager::GetHeroTheatreID() const {
    auto id = GetActiveHeroID();
    auto saves = UserSaveDataManager::Get();
    auto act = saves ? saves->ActiveUserActData() : nullptr;
    auto alterEgos = mActiveHero ? mActiveHero->GetRelatedActors(QuenorWritersToolTag::AlterEgo) : List<Text>();
    if (act && act->IsPlayingAlterEgo && !alterEgos.empty()) {
        id = alterEgos.front();
        logInfo("Accessing in alter ego: " + rigOf(id));
    }
    return rigOf(id);
}

void HeroSettingsManager::SetHero(const std::string& heroId) {
    mActiveHero = std::dynamic_pointer_cast<const Hero>(QuenorWritersToolActorLibrary::GetActor(QuenorWritersToolTag::Hero, heroId));
    if (!mActiveHero) logError("There is no hero '" + heroId + "' in the actor library. " + DefaultHeroID + " is used instead.");
    OnSetHero(heroId);
    auto saves = UserSaveDataManager::Get();
    if (!saves) return;
    saves->ActiveProfile().CurrentSelectedHeroID = heroId;
    saves->Save();
}

HeroSettingsManager::SettingsRecord HeroSettingsManager::GetHeroSettingsByID(std::string_view heroId) const {
    auto* settings = mHeroSettings.find(std::string(heroId));
    return settings ? *settings : nullptr;
}

std::vector<HeroSettingsManager::SettingsRecord> HeroSettingsManager::GetAllHeroSetting() const {
    std::vector<SettingsRecord> all;
    for (auto& [id, settings] : mHeroSettings) all.push_back(settings);
    return all;
}

int HeroSettingsManager::GetHeroStatPoints(const Hero& hero, std::string_view category) {
    auto stat = std::ranges::find_if(hero.HeroStats, [=](auto& each) { return each.Category == category; });
    return stat == hero.HeroStats.end() ? 0 : stat->Level;
}

std::vector<std::string> HeroSettingsManager::GetAvailableHeroesForAction(std::string_view category, int threshold) {
    std::vector<std::string> ids;
    for (auto& hero : QuenorWritersToolActorLibrary::GetHeroes())
        if (GetHeroStatPoints(*hero, category) >= threshold) ids.push_back(hero->UniqueID);
    return ids;
}

bool HeroSettingsManager::CheckActionThreshold(const StateAction& action) const {
    return !action.UseCategoryLevel || GetHeroStatPoints(action.Category) >= action.Level;
}

const HeroAction* HeroSettingsManager::ownAction(std::string_view actionId) const {
    if (!mActiveHero) return nullptr;
    auto action = std::ranges::find_if(mActiveHero->HeroActions, [=](auto& each) { return each.Action == actionId; });
    return action == mActiveHero->HeroActions.end() ? nullptr : &*action;
}

bool HeroSettingsManager::CheckIfHeroActionAvailable(const StateAction& action, std::string& name) const {
    auto* own = action.UseCategoryLevel && CheckActionThreshold(action) ? ownAction(action.Action) : nullptr;
    name = own ? own->Name : action.Action;
    return own;
}

std::string HeroSettingsManager::GetHeroActionName(const std::string& actionId) const {
    auto* own = ownAction(actionId);
    return own ? own->Name.str() : actionId;
}
