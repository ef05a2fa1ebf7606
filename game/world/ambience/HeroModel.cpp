#include "game/world/ambience/HeroModel.h"
#include "engine/core/Describe.h"
#include "engine/screen/Specks.h"

DESCRIBE(IndividualCharacterController, MEMBER(TrailRenderers_), MEMBER(LeftHand_), MEMBER(RightHand_))
DESCRIBE(HeroLandingEffectsController, MEMBER(Root_), MEMBER(AdditionalEffects_), OPERATION(Touchdown))

void HeroLandingEffectsController::EnableLandingSFX() {
    if (Root_) Root_->setActive(true);
    for (auto& effect : AdditionalEffects_) if (effect) effect->setActive(true);
}

void HeroLandingEffectsController::Touchdown() {
    EnableLandingSFX();
    if (Root_) for (auto& specks : Root_->findAllBelow<Specks>()) specks->burst(16);
    OnTouchdown();
}
