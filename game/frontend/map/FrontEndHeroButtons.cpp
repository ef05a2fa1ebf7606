#include "game/frontend/map/FrontEndHeroButtons.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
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

void FrontEndHeroIcon::ShowHero(QuenorHeroID hero, bool isReady, const std::string& text, bool showsNumber) {
    LockHeroIcon_->setActive(true);
    ShowHeroIcon(LockHeroImage_, hero, !isReady);
    Button_->isInteractable = isReady;
    float size = isReady ? 1.16f : 1;
    Button_->transform().setScale({size, size, 1});
    Ready_->setEnabled(isReady);
    ExplainButton_->setActive(!isReady);
    LockHeroText_->text = text;
    LockHeroNumberText_->text = std::to_string(Lookups::MissingMasterminds(hero));
    LockHeroNumber_->setActive(showsNumber && !isReady);
}

static constexpr auto Recruit = "Tap To Recruit", Defeat = "DEFEAT MASTERMIND \n TO UNLOCK", Continue = "CONTINUE PLAYING TO RECRUIT";

void FrontEndHeroIcon::InitialiseHeroIcon() {
    auto next = Lookups::CheckNextHeroToUnlock();
    if (next == QuenorHeroID::tovira || LockHeroIcon_->isSwitchedOn()) return;
    bool isReady = Lookups::CheckHeroUnlock(next);
    ShowHero(next, isReady, isReady ? Recruit : Defeat, true);
}

void FrontEndHeroIcon::ReloadHeroIcon(QuenorHeroID heroToUnlock) {
    LockHeroIcon_->setActive(false);
    if (heroToUnlock == QuenorHeroID::tovira) return;
    bool isReady = Lookups::CheckHeroUnlock(heroToUnlock);
    ShowHero(heroToUnlock, isReady, isReady ? Recruit : Defeat, true);
}

void FrontEndHeroIcon::UnlockKestro() {
    using enum QuenorHeroID;
    if (!Lookups::IsHeroUnlocked(jorrun) || Lookups::IsHeroUnlocked(kestro)) return;
    auto& save = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get()->ActiveData;
    bool isReady = save.StoryProgressionStep > 0 || save.MastermindFinished > 0;
    ShowHero(kestro, isReady, isReady ? Recruit : Continue, false);
}

Ref<Object> FrontEndHeroIcon::JoinButton() const {
    return LockHeroIcon_->isSwitchedOn() && Button_->isInteractable ? Ref<Object>(&Button_->object()) : nullptr;
}

void FrontEndHeroIcon::UnlockHero(QuenorHeroID heroToUnlock) {
    bool isFirst = heroToUnlock == QuenorHeroID::kestro;
    ShowHero(heroToUnlock, Lookups::CheckHeroUnlock(heroToUnlock), isFirst ? Continue : Defeat, !isFirst);
}
