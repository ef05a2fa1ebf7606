// What is remembered until the game is closed: of a quick start the hero who was chosen there, before there is a story to be in; and of the
// workshop which pieces were found of words that aren't won yet, so that whoever comes back finds them in their places. It also has the
// comics with which the workshop begins and ends.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/kernel/VelmoSingleton.h"

struct SynonymParticle {
    std::string AssociatedWord, Particle;      // "Rattle", "tle"
    bool operator==(const SynonymParticle&) const = default;
};

class DemoDataHandler : public VelmoSingleton<DemoDataHandler> {
public:
    void SetHeroID(const std::string& id);
    const std::string& GetHeroID() const { return mHeroID; }                   // empty: nobody yet
    std::shared_ptr<const Hero> GetActiveHero() const { return mActiveHero; }  // or none, when no hero is called so

    void UnlockParticle(const SynonymParticle&);
    bool IsUnlocked(const SynonymParticle&) const;
    bool IsBegun(const std::string& word) const;               // a piece of it was found

    const DesignedSequence& IntroSequence() const { return IntroSequence_; }
    const DesignedSequence& OutroSequence() const { return OutroSequence_; }
    int ToldAfter = -1;                        // so many words the last comic was told: who only looks in again knows it

private:
    DesignedSequence IntroSequence_, OutroSequence_;
    std::string mHeroID;
    std::shared_ptr<const Hero> mActiveHero;
    std::vector<SynonymParticle> mUnlockedParticles;
    DESCRIBED(DemoDataHandler);
};
