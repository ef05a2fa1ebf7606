// The playable heroes, and the active one. Combines each hero's HeroSettings with the hero's record in the actor library.
//
//   HeroSettingsManager::Get()->SetHero("lumira");            // the only call that is needed to choose a hero
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/MissionsEngine/HeroSettings.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NAS { struct StateAction; }

class HeroSettingsManager : public VelmoSingleton<HeroSettingsManager>, public IHeroRegistry {
public:
    static constexpr auto DefaultHeroID = "tovira";
    using HeroRecord = std::shared_ptr<const Hero>;
    using SettingsRecord = std::shared_ptr<const HeroSettings>;

    const HeroRecord& GetActiveHero() const { return mActiveHero; }            // null before SetHero is called, and after an unknown id
    std::string GetActiveHeroID() const;                                       // the id of the default hero if no hero is active
    SettingsRecord GetActiveHeroSettings() const { return GetHeroSettingsByID(GetActiveHeroID()); }
    // Returns the name of the player's figure (rig) in comics: the hero, or the alter ego while the player plays as the alter ego.
    std::string GetHeroTheatreID() const;
    // Makes this hero the active one, and saves the choice. If the id is unknown, no hero is active, and GetActiveHeroID() returns the id
    // of the default hero.
    void SetHero(const std::string& heroId) override;
    static inline Event<std::string> OnSetHero;

    SettingsRecord GetHeroSettingsByID(std::string_view heroId) const;         // returns null if no hero has this id
    std::vector<SettingsRecord> GetAllHeroSetting() const override;

    // The hero's level in a category such as "Strength"; 0 if the hero has no level in this category.
    int GetHeroStatPoints(std::string_view category) const { return mActiveHero ? GetHeroStatPoints(*mActiveHero, category) : 0; }
    static int GetHeroStatPoints(const Hero&, std::string_view category);
    // Returns the ids of all heroes whose level in this category is at least `threshold`.
    static std::vector<std::string> GetAvailableHeroesForAction(std::string_view category, int threshold);
    bool CheckActionThreshold(const Tarnwick::NAS::StateAction&) const; // true if the active hero's level is high enough for this action
    // Returns true if the action needs a level, the active hero has this level, and there is a special version of the action for this hero.
    // Sets `name` to the name of the special version, or if the result is false, to the action's id.
    bool CheckIfHeroActionAvailable(const Tarnwick::NAS::StateAction&, std::string& name) const;
    // The active hero's name for the action, or the action's id if the hero has no name for it.
    std::string GetHeroActionName(const std::string& actionId) const;

private:
    void Created() override;
    const HeroAction* ownAction(std::string_view actionId) const;

    Map<std::string, SettingsRecord> mHeroSettings;
    HeroRecord mActiveHero;
    DESCRIBED(HeroSettingsManager);
};
