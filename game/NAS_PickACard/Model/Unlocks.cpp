#include "game/NAS_PickACard/Model/Unlocks.h"
#include "engine/core/Describe.h"
#include "game/kernel/QuenorHeroID.h"

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(PACCollectable, MEMBER(UniqueId), MEMBER(IssueNumber), MEMBER(OriginalPrintDate), MEMBER(Title), MEMBER(Rare), MEMBER(PrimaryId),
    MEMBER(Description))
DESCRIBE(PACCollectableCollection, MEMBER(DataCollection))
DESCRIBE(OnboardingUnlockingHero, BASE(HeroUnlockingInfoBase))
DESCRIBE(MastermindDefeatUnlockingHero, BASE(HeroUnlockingInfoBase))
DESCRIBE(HeroUnlockingInfoBase, DERIVED(OnboardingUnlockingHero), DERIVED(MastermindDefeatUnlockingHero))
DESCRIBE(HeroUnlockProgression, MEMBER(unlockOrder), MEMBER(pointRequired), MEMBER(unlockingMethod))
DESCRIBE(PlayerProgressionCollection, MEMBER(HeroUnlockOrder), MEMBER(HeroUnlockingData))

void PlayerProgressionCollection::UpdateData() {
    HeroUnlockingData = {};
    for (int i = 0; i < int(HeroUnlockOrder.size()); ++i)
        HeroUnlockingData[HeroUnlockOrder[i]] = {i, i + 1, HeroUnlockingMethod::MastermindDefeats};
}

}
