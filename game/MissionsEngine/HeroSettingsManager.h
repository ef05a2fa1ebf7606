// The heroes who can be played, and the one who is. It joins each hero's look (HeroSettings) and record in the actor library.
//
//   HeroSettingsManager::Get()->SetHero("lumira");            // all that is needed, wherever a hero is chosen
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

    const HeroRecord& GetActiveHero() const { return mActiveHero; }            // none before the first SetHero
    std::string GetActiveHeroID() const;                                       // the default hero's, when there is none
    SettingsRecord GetActiveHeroSettings() const { return GetHeroSettingsByID(GetActiveHeroID()); }
    std::string GetHeroTheatreID() const;                      // the figure that stands for the player in comics
    void SetHero(const std::string& heroId) override;          // and remembers it. For an unknown one the default hero stands in
    static inline Event<std::string> OnSetHero;

    SettingsRecord GetHeroSettingsByID(std::string_view heroId) const;         // or none
    std::vector<SettingsRecord> GetAllHeroSetting() const override;

    // 0 for what a hero has no level in.
    int GetHeroStatPoints(std::string_view category) const { return mActiveHero ? GetHeroStatPoints(*mActiveHero, category) : 0; }
    static int GetHeroStatPoints(const Hero&, std::string_view category);
    static std::vector<std::string> GetAvailableHeroesForAction(std::string_view category, int threshold);
    bool CheckActionThreshold(const Tarnwick::NAS::StateAction&) const;
    // Whether the hero has an own way to do it, and what it is called.
    bool CheckIfHeroActionAvailable(const Tarnwick::NAS::StateAction&, std::string& name) const;
    std::string GetHeroActionName(const std::string& actionId) const;

private:
    void Created() override;
    const HeroAction* ownAction(std::string_view actionId) const;

    Map<std::string, SettingsRecord> mHeroSettings = EMPTY;
    HeroRecord mActiveHero;
    DESCRIBED(HeroSettingsManager);
};
