#include "game/tools/demo/HeroSelection.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/GameContext.h"
#include "game/kernel/VelmoSceneManager.h"
#include <algorithm>

DESCRIBE(DemoHeroObject, MEMBER(HeroName_), REQUIRED(CharacterSlot_), MEMBER(MoveSpeed_), MEMBER(ForwardMovementAmount_))
DESCRIBE(DemoHeroSelection, REQUIRED(Heroes_), OPERATION_WITH(SelectHero, int))

bool DemoHeroObject::Select() {
    if (mSelected) return false;
    mSelected = true;
    mTargetPosition = CharacterSlot_->transform.worldPosition() - Vector3(0, 0, ForwardMovementAmount_);
    return true;
}

void DemoHeroObject::Deselect() {
    mSelected = false;
    mTargetPosition = mDefaultPosition;
}

void DemoHeroObject::Step(float seconds) {
    auto at = CharacterSlot_->transform.worldPosition();
    CharacterSlot_->transform.setWorldPosition(at + (mTargetPosition - at) * std::min(seconds * MoveSpeed_, 1.f));
}

void DemoHeroSelection::SelectHero(int number) {
    if (number < 0 || std::size_t(number) >= Heroes_.size()) return;
    auto hero = Heroes_[std::size_t(number)];
    if (!hero->Select()) OnContinue(hero->HeroName());
    if (mPreviousSelection) mPreviousSelection->Deselect();
    mPreviousSelection = hero;
    PlayFX(GameSFX::SFX::HOVER_OVER_HERO);
}

// Replaces this page with the game, which starts in the city with the chosen hero.
void DemoHeroSelection::OnContinue(const std::string& heroName) {
    if (VelmoSceneManager::Get()) return;
    PlayFX(GameSFX::SFX::BUTTON_CLICK);
    auto& shortcut = world().part<Shortcut>();
    shortcut.mode = GameContextId::Explore;
    shortcut.arguments = {heroName};
    scenes().load(VelmoSceneManager::Main);
    scenes().unload(VelmoSceneManager::CharacterSelectionTest);
}
