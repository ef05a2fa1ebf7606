// A page for choosing a hero. The first tap on a hero moves it forward, the second one starts the game in the city with that hero.
// ./play development CharacterSelectionTest
#pragma once
#include "game/Game.h"

class DemoHeroObject : public Component {
public:
    bool Select();                             // selects this hero; returns false if the hero was already selected
    void Deselect();
    const std::string& HeroName() const { return HeroName_; }

private:
    void Started() override { mDefaultPosition = mTargetPosition = CharacterSlot_->transform.worldPosition(); }
    void Step(float seconds) override;

    std::string HeroName_;
    Ref<Object> CharacterSlot_;                // the object that moves forward
    float MoveSpeed_ = 1, ForwardMovementAmount_ = 2;
    Vector3 mDefaultPosition, mTargetPosition;
    bool mSelected = false;
    DESCRIBED(DemoHeroObject);
};

class DemoHeroSelection : public Component {
public:
    void SelectHero(int number);
    void OnContinue(const std::string& heroName);

private:
    List<Ref<DemoHeroObject>> Heroes_;
    Ref<DemoHeroObject> mPreviousSelection;
    DESCRIBED(DemoHeroSelection);
};
