// Rewards for playing: collectable comics, which the player finds piece by piece, and new heroes.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model {

struct PACCollectable : IDataValidation {
    static constexpr int DEFAULT_NUMBER_OF_Pieces = 6;

    Text UniqueId, IssueNumber, OriginalPrintDate, Title;
    bool Rare = false;
    QuenorHeroID PrimaryId{};              // the hero of this comic
    Text Description;
    // Number of pieces of the comic; always has the default value, because the file doesn't contain it.
    int AvailablePieces = DEFAULT_NUMBER_OF_Pieces;

    explicit PACCollectable(Text id = "") : UniqueId(std::move(id)) {}
    DESCRIBED(PACCollectable);
};

struct PACCollectableCollection {
    static constexpr auto FILE_NAME = "PACCollectableCollection";

    DesignedMap<PACCollectable> DataCollection;

    Designed<PACCollectable> GetCollectable(const std::string& id) const { return lookUp(DataCollection, id); }
    void SortList() { sortById(DataCollection); }
    DESCRIBED(PACCollectableCollection);
};

// How a hero is unlocked. Neither the game nor its tables use this class and its subclasses: HeroUnlockProgression has the same information
// in unlockingMethod.
struct HeroUnlockingInfoBase {
    virtual ~HeroUnlockingInfoBase() = default;
    virtual HeroUnlockingMethod GetUnlockingType() const = 0;
    DESCRIBED(HeroUnlockingInfoBase);
};
struct OnboardingUnlockingHero : HeroUnlockingInfoBase {
    HeroUnlockingMethod GetUnlockingType() const override { return HeroUnlockingMethod::OnBoarding; }
    DESCRIBED(OnboardingUnlockingHero);
};
struct MastermindDefeatUnlockingHero : HeroUnlockingInfoBase {
    HeroUnlockingMethod GetUnlockingType() const override { return HeroUnlockingMethod::MastermindDefeats; }
    DESCRIBED(MastermindDefeatUnlockingHero);
};

struct HeroUnlockProgression {
    int unlockOrder = 0;
    // To unlock this hero, the player must win this number of mastermind runs after unlocking the previous hero (see unlockOrder).
    int pointRequired = 0;
    HeroUnlockingMethod unlockingMethod{};
    DESCRIBED(HeroUnlockProgression);
};

struct PlayerProgressionCollection {
    static constexpr auto FILE_NAME = "PlayerProgressionCollection";
    static constexpr int PLAYERPROGRESSMAX = 3;

    List<QuenorHeroID> HeroUnlockOrder = NONE;
    Map<QuenorHeroID, HeroUnlockProgression> HeroUnlockingData = NONE;  // heroes without an entry can only join at the end of a story

    void UpdateData();                     // fills HeroUnlockingData: the first hero needs one mastermind run, the second two, and so on
    DESCRIBED(PlayerProgressionCollection);
};

}
