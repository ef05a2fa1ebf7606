// Data that is kept until the game is closed:
// - For stories that start without an intro: the hero that the player chose beforehand.
// - For the workshop (WordCraftingGame.h), where words are made from pieces: the pieces that the player has already put in their places or
//   seen as a hint, so that unfinished words can be continued when the player returns.
//
// The component's settings are the comics that the workshop plays before the first word and after the fifth word.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/kernel/VelmoSingleton.h"

struct SynonymParticle {
    std::string AssociatedWord, Particle;      // for example "Rattle" and one of its pieces, "tle"
    bool operator==(const SynonymParticle&) const = default;
};

class DemoDataHandler : public VelmoSingleton<DemoDataHandler> {
public:
    void SetHeroID(const std::string& id);
    const std::string& GetHeroID() const { return mHeroID; }                   // empty if no hero was chosen yet
    std::shared_ptr<const Hero> GetActiveHero() const { return mActiveHero; }  // null if no hero has this id

    void UnlockParticle(const SynonymParticle&);
    bool IsUnlocked(const SynonymParticle&) const;
    bool IsBegun(const std::string& word) const;               // true if the player has found a piece of this word

    const DesignedSequence& IntroSequence() const { return IntroSequence_; }
    const DesignedSequence& OutroSequence() const { return OutroSequence_; }
    int WordsAtLastComic = -1; // number of words made when the last comic was shown, so that it isn't shown twice; -1: none shown yet

private:
    DesignedSequence IntroSequence_, OutroSequence_;
    std::string mHeroID;
    std::shared_ptr<const Hero> mActiveHero;
    std::vector<SynonymParticle> mUnlockedParticles;
    DESCRIBED(DemoDataHandler);
};
