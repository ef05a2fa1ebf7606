#include "game/minigames/crafting/DemoDataHandler.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include <algorithm>

DESCRIBE(DemoDataHandler, MEMBER(IntroSequence_), MEMBER(OutroSequence_))

void DemoDataHandler::SetHeroID(const std::string& id) {
    mHeroID = id;
    mActiveHero = std::dynamic_pointer_cast<const Hero>(QuenorWritersToolActorLibrary::GetActor(id));
}

void DemoDataHandler::UnlockParticle(const SynonymParticle& piece) { if (!IsUnlocked(piece)) mUnlockedParticles.push_back(piece); }
bool DemoDataHandler::IsUnlocked(const SynonymParticle& piece) const {
    return std::ranges::find(mUnlockedParticles, piece) != mUnlockedParticles.end();
}
bool DemoDataHandler::IsBegun(const std::string& word) const {
    return std::ranges::find(mUnlockedParticles, word, &SynonymParticle::AssociatedWord) != mUnlockedParticles.end();
}
