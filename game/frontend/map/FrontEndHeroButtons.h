// Buttons with which players choose a hero, and an icon that shows which hero joins next.
#pragma once
#include "game/Game.h"
#include <string>

enum class QuenorHeroID : int;
namespace engine { class Button; class Label; }
class Fidget;

// The button of a hero. Several pages have such buttons. The page decides whether the hero is locked, and what a tap does.
class FrontEndCharacterSelectButton_PAC : public Component {
public:
    QuenorHeroID HeroID{};

    void Initialise(bool isLocked, ActionOf<QuenorHeroID> onSelectCharacter, bool userCanUse = true);      // userCanUse has no effect
    void OnClick() { mOnSelectCharacter(HeroID); }
    void OnHeroSelect(bool isSelected) { Selected_->setActive(isSelected); }
    void Pulse(bool isOn);                     // true: the button pulses, so that players notice it

private:
    void Created() override;
    Ref<Button> Button_;
    Ref<Fidget> Pulse_;
    Ref<Object> Unlocked_, Locked_, PadLock_, Selected_;
    ActionOf<QuenorHeroID> mOnSelectCharacter;
    DESCRIBED(FrontEndCharacterSelectButton_PAC);
};

// Shows the hero who joins next, and what the player has to do before that.
class FrontEndHeroIcon : public Component {
public:
    void InitialiseHeroIcon();                 // shows the hero who joins next; does nothing if the icon shows a hero already
    // Shows this hero as the one who joins next; tovira means that no more heroes join, and hides the icon
    void ReloadHeroIcon(QuenorHeroID heroToUnlock);
    // Shows Kestro as the next hero if the player has Jorrun, but not Kestro.
    void UnlockKestro();
    void UnlockHero(QuenorHeroID hero);        // shows this hero, and what has to happen before the hero joins
    Ref<Object> JoinButton() const;            // the button that lets the hero join; null if no hero can join now

private:
    Ref<Object> LockHeroIcon_, LockHeroImage_, LockHeroNumber_;
    Ref<Button> Button_;
    Ref<Label> LockHeroNumberText_, LockHeroText_;
    Ref<Fidget> Ready_;                        // moves the hero's picture while the hero can join
    Ref<Object> ExplainButton_;                // covers the icon while the hero can't join; a touch explains what has to happen first
    DESCRIBED(FrontEndHeroIcon);
};
