// What a quick start remembers: the hero who was chosen there, before there is a story to be in.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/kernel/VelmoSingleton.h"

class DemoDataHandler : public VelmoSingleton<DemoDataHandler> {
public:
    void SetHeroID(const std::string& id);
    const std::string& GetHeroID() const { return mHeroID; }                   // empty: nobody yet
    std::shared_ptr<const Hero> GetActiveHero() const { return mActiveHero; }  // or none, when no hero is called so

private:
    std::string mHeroID;
    std::shared_ptr<const Hero> mActiveHero;
    DESCRIBED(DemoDataHandler);
};
