#include "game/frontend/map/FrontEndHeroButtons.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/ui/Fidget.h"

DESCRIBE(FrontEndCharacterSelectButton_PAC, MEMBER(Button_), MEMBER(Pulse_), MEMBER(Unlocked_), MEMBER(Locked_), MEMBER(PadLock_),
    MEMBER(Selected_), MEMBER(HeroID))
DESCRIBE(FrontEndHeroIcon, MEMBER(LockHeroIcon_), MEMBER(LockHeroImage_), MEMBER(LockHeroNumber_), MEMBER(Button_),
    MEMBER(LockHeroNumberText_), MEMBER(LockHeroText_), MEMBER(Ready_), MEMBER(ExplainButton_))

using Lookups = FrontEndMapDataManager;

// ---- the button of a hero

void FrontEndCharacterSelectButton_PAC::Created() {
    ShowHeroIcon(Unlocked_, HeroID);
    ShowHeroIcon(Locked_, HeroID, true);
}

void FrontEndCharacterSelectButton_PAC::Initialise(bool isLocked, ActionOf<QuenorHeroID> onSelectCharacter, bool) {
    Unlocked_->setActive(!isLocked);
    Locked_->setActive(isLocked);
    PadLock_->setActive(isLocked);
    mOnSelectCharacter = onSelectCharacter;
    Button_->OnClick.clear();
    Button_->OnClick.add(this, &FrontEndCharacterSelectButton_PAC::OnClick);
    Button_->isInteractable = true;
}

void FrontEndCharacterSelectButton_PAC::Pulse(bool isOn) { Pulse_->setEnabled(isOn); }

// ---- the hero who joins next

void FrontEndHeroIcon::UnlockHero(QuenorHeroID hero) {
    bool isReady = Lookups::CanJoinNow(hero);
    bool needsMasterminds = hero != QuenorHeroID::kestro;
    LockHeroIcon_->setActive(true);
    ShowHeroIcon(LockHeroImage_, hero, !isReady);
    Button_->isInteractable = isReady;
    float size = isReady ? 1.16f : 1;
    Button_->transform().setScale({size, size, 1});
    Ready_->setEnabled(isReady);
    ExplainButton_->setActive(!isReady);
    LockHeroText_->text = isReady ? "Tap To Recruit" : needsMasterminds ? "DEFEAT MASTERMIND \n TO UNLOCK" : "CONTINUE PLAYING TO RECRUIT";
    LockHeroNumberText_->text = std::to_string(Lookups::MissingMasterminds(hero));
    LockHeroNumber_->setActive(needsMasterminds && !isReady);
}

void FrontEndHeroIcon::InitialiseHeroIcon() { if (!LockHeroIcon_->isSwitchedOn()) ReloadHeroIcon(Lookups::CheckNextHeroToUnlock()); }

void FrontEndHeroIcon::ReloadHeroIcon(QuenorHeroID heroToUnlock) {
    LockHeroIcon_->setActive(false);
    if (heroToUnlock != QuenorHeroID::tovira) UnlockHero(heroToUnlock);
}

void FrontEndHeroIcon::UnlockKestro() {
    using enum QuenorHeroID;
    if (Lookups::IsHeroUnlocked(jorrun) && !Lookups::IsHeroUnlocked(kestro)) UnlockHero(kestro);
}

Ref<Object> FrontEndHeroIcon::JoinButton() const {
    return LockHeroIcon_->isSwitchedOn() && Button_->isInteractable ? Ref<Object>(&Button_->object()) : nullptr;
}
