// What playing brings: collectable comic issues, a piece at a time, and new heroes.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model {

struct PACCollectable : IDataValidation {
    static constexpr int DEFAULT_NUMBER_OF_Pieces = 6;

    Text UniqueId = "";
    Text IssueNumber, OriginalPrintDate, Title;
    bool Rare = false;
    QuenorHeroID PrimaryId{};              // the hero whose issue it is
    Text Description;
    int AvailablePieces = DEFAULT_NUMBER_OF_Pieces;            // not in the file

    PACCollectable() = default;
    explicit PACCollectable(Text id) : UniqueId(std::move(id)) {}
    bool IsValidData(std::string& error) const override { error.clear(); return true; }
    DESCRIBED(PACCollectable);
};

struct PACCollectableCollection {
    static constexpr auto FILE_NAME = "PACCollectableCollection";

    DesignedMap<PACCollectable> DataCollection = EMPTY;

    Designed<PACCollectable> GetCollectable(const std::string& id) const { return lookUp(DataCollection, id); }
    void SortList() { sortById(DataCollection); }
    DESCRIBED(PACCollectableCollection);
};

// How a hero is won, where a file tells it by its class. HeroUnlockProgression says the same by name.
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
    int pointRequired = 0;                 // finished mastermind runs
    HeroUnlockingMethod unlockingMethod{};
    DESCRIBED(HeroUnlockProgression);
};

struct PlayerProgressionCollection {
    static constexpr auto FILE_NAME = "PlayerProgressionCollection";
    static constexpr int PLAYERPROGRESSMAX = 3;

    List<QuenorHeroID> HeroUnlockOrder;
    Map<QuenorHeroID, HeroUnlockProgression> HeroUnlockingData;      // a hero without an entry stays locked

    void UpdateData();                     // one more mastermind for each hero of the order
    DESCRIBED(PlayerProgressionCollection);
};

}
