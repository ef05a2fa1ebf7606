// A page for choosing a hero. The first tap on a hero moves it forward, the second one starts the game in the city with that hero.
// ./play development CharacterSelectionTest
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/GameContext.h"
#include "game/kernel/VelmoSceneManager.h"
#include <algorithm>

class DemoHeroObject : public Component {
public:
    // Selects this hero; returns false if the hero was already selected.
    bool Select() {
        if (mSelected) return false;
        mSelected = true;
        mTargetPosition = CharacterSlot_->transform.worldPosition() - Vector3(0, 0, ForwardMovementAmount_);
        return true;
    }

    void Deselect() {
        mSelected = false;
        mTargetPosition = mDefaultPosition;
    }
    const std::string& HeroName() const { return HeroName_; }

private:
    void Started() override { mDefaultPosition = mTargetPosition = CharacterSlot_->transform.worldPosition(); }
    void Step(float seconds) override {
        auto at = CharacterSlot_->transform.worldPosition();
        CharacterSlot_->transform.setWorldPosition(at + (mTargetPosition - at) * std::min(seconds * MoveSpeed_, 1.f));
    }

    std::string HeroName_;
    Ref<Object> CharacterSlot_;                // the object that moves forward
    float MoveSpeed_ = 1, ForwardMovementAmount_ = 2;
    Vector3 mDefaultPosition, mTargetPosition;
    bool mSelected = false;
    DESCRIBED(DemoHeroObject);
};

class DemoHeroSelection : public Component {
public:
    void SelectHero(int number) {
        if (number < 0 || std::size_t(number) >= Heroes_.size()) return;
        auto hero = Heroes_[std::size_t(number)];
        if (!hero->Select()) OnContinue(hero->HeroName());
        if (mPreviousSelection) mPreviousSelection->Deselect();
        mPreviousSelection = hero;
        PlayFX(GameSFX::SFX::HOVER_OVER_HERO);
    }

    // Replaces this page with the game, which starts in the city with the chosen hero.
    void OnContinue(const std::string& heroName) {
        if (VelmoSceneManager::Get()) return;
        PlayFX(GameSFX::SFX::BUTTON_CLICK);
        auto& shortcut = world().part<Shortcut>();
        shortcut.mode = GameContextId::Explore;
        shortcut.arguments = {heroName};
        scenes().load(VelmoSceneManager::Main);
        scenes().unload(VelmoSceneManager::CharacterSelectionTest);
    }

private:
    List<Ref<DemoHeroObject>> Heroes_;
    Ref<DemoHeroObject> mPreviousSelection;
    DESCRIBED(DemoHeroSelection);
};

DESCRIBE(DemoHeroObject, MEMBER(HeroName_), REQUIRED(CharacterSlot_), MEMBER(MoveSpeed_), MEMBER(ForwardMovementAmount_))
DESCRIBE(DemoHeroSelection, REQUIRED(Heroes_), OPERATION_WITH(SelectHero, int))
