// The heroes to choose from, and the one who is about to join. The map decides what is locked and what a tap does.
#pragma once
#include "game/Game.h"
#include <string>

enum class QuenorHeroID : int;
namespace engine { class Button; class Label; }
class Fidget;

class FrontEndCharacterSelectButton_PAC : public Component {
public:
    QuenorHeroID HeroID{};

    void Initialise(bool isLocked, ActionOf<QuenorHeroID> onSelectCharacter, bool userCanUse = true);      // can be tapped in any case
    void OnClick() { mOnSelectCharacter(HeroID); }
    void OnHeroSelect(bool isSelected) { Selected_->setActive(isSelected); }
    void Pulse(bool isOn);                     // to be noticed

private:
    void Created() override;
    Ref<Button> Button_;
    Ref<Fidget> Pulse_;
    Ref<Object> Unlocked_, Locked_, PadLock_, Selected_;
    ActionOf<QuenorHeroID> mOnSelectCharacter;
    DESCRIBED(FrontEndCharacterSelectButton_PAC);
};

// The hero who joins next, and what has to happen before.
class FrontEndHeroIcon : public Component {
public:
    void InitialiseHeroIcon();                 // nothing when it is shown already
    void ReloadHeroIcon(QuenorHeroID heroToUnlock);            // tovira: nobody is left
    void UnlockKestro();                       // the first one, who comes after one run
    void UnlockHero(QuenorHeroID heroToUnlock);
    Ref<Object> WhoCanJoin() const;            // now, by a touch; or none

private:
    void ShowHero(QuenorHeroID hero, bool isReady, const std::string& text, bool showsNumber);

    Ref<Object> LockHeroIcon_, LockHeroImage_, LockHeroNumber_;
    Ref<Button> Button_;
    Ref<Label> LockHeroNumberText_, LockHeroText_;
    Ref<Fidget> Ready_;                        // the hero can hardly wait
    Ref<Object> Ask_;                          // lies over all of it until then: a touch asks what has to happen first
    DESCRIBED(FrontEndHeroIcon);
};
