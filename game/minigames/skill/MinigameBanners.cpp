#include "game/minigames/skill/MinigameBanners.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/StringExtensions.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesManager.h"
#include <algorithm>

DESCRIBE(Curtain, REQUIRED(Left_), REQUIRED(Right_), MEMBER(Seconds_))
DESCRIBE(ReadySetGo, REQUIRED(Root_), REQUIRED(Hero_), MEMBER(Dots_), REQUIRED(Tips_), REQUIRED(HeaderUpRoot_), REQUIRED(HeaderDownRoot_))
DESCRIBE(Outro, REQUIRED(Root_), REQUIRED(Hero_), MEMBER(Dots_), REQUIRED(Header_), REQUIRED(Joy_), REQUIRED(Result_))

// ---- the curtain

void Curtain::Created() {
    VelmoSingleton::Created();
    SetShut(mShut);
}

void Curtain::SetShut(float shut) {
    mShut = shut;
    for (auto& half : {Left_, Right_}) {
        half->setActive(shut > 0);             // otherwise a thin red line would stay visible at the screen's edge
        half->transform.setScale({std::max(shut, 0.001f), 1, 1});
    }
}

void Curtain::SlideTo(float to) {
    stopTweens(&object());
    if (to == mShut) return;
    if (!object().isActive()) return SetShut(to);              // nobody would see the animation
    PlayFX(MinigameSFX::MinigameCurtain);
    Ref<Curtain> self = this;
    tween(&object(), mShut, to, {.seconds = Seconds_, .ease = Ease::InOutQuad}, [self](float shut) { self->SetShut(shut); });
}

// ---- functions that both banners use

void MinigameBanner::Show(const char* pose, const char* face) {
    Root_->setActive(true);
    auto& hero = MinigamesManager::Get()->CurrentCharacter;
    if (!hero.empty()) Hero_->figure = MinigamesManager::Get()->GetMinigame()->HeroFigure();
    Hero_->setPose(pose);
    Hero_->setFace(face);
    if (auto settings = HeroSettingsManager::Get()->GetHeroSettingsByID(hero))
        for (auto& dots : Dots_) dots->get<Image>()->colour = settings->UIColour;
}

void MinigameBanner::ScaleIn(Ref<Object> item, float fromSize, float seconds) {
    tween(item, fromSize, 1.f, {.seconds = seconds, .ease = fromSize < 1 ? Ease::OutBack : Ease::OutQuad}, [item](float size) {
        item->transform.setScale({size, size, 1});
    });
}

// ---- the banner before a game

void ReadySetGo::SetInstruction(const std::string& instruction) { Tips_.at(0) = StringExtensions::ToUpper(instruction); }

void ReadySetGo::PlayIntro() {
    Stop();
    start(Play());
}

void ReadySetGo::Stop() {
    Root_->setActive(false);
    stopRoutines();
}

Routine ReadySetGo::Play() {
    Curtain::Get()->Close();
    while (!Curtain::Get()->IsShut()) co_await nextFrame();
    Show("Proud", "Determined");
    for (auto& root : {HeaderUpRoot_, HeaderDownRoot_}) root->setActive(false);
    for (std::size_t i = 0; i < Tips_.size(); ++i) {
        bool isLast = i + 1 == Tips_.size();
        auto root = i == 0 ? HeaderUpRoot_ : HeaderDownRoot_;
        root->setActive(true);
        root->findBelow<Label>(Find::All)->text = Tips_[i];
        ScaleIn(root, 3, 0.25f);
        PlayFX(isLast ? MinigameSFX::MinigameGo : MinigameSFX::MinigameReady);
        if (isLast) Hero_->setPose("Jump");
        co_await seconds(1.25);
    }
    Root_->setActive(false);
    OnAnimationFinish();
    Curtain::Get()->Open();
}

// ---- the banner after a game

void Outro::PlayOutro(bool isSuccess) {
    if (auto audio = GameAudio()) audio->PlayMinigameSuccessFailSting(isSuccess);
    stopRoutines();
    start(Play(isSuccess));
}

Routine Outro::Play(bool isSuccess) {
    co_await seconds(0.6);                     // time to see how the game ends: a door flies open, or an egg hatches
    Show(isSuccess ? "Cheering" : "Shrug", isSuccess ? "Joy" : "Happy");
    Result_->text = isSuccess ? "AWESOME" : "ALMOST";
    Joy_->setActive(isSuccess);
    ScaleIn(Header_, 0, 0.35f);
    co_await seconds(3.35);
    Curtain::Get()->Close();
    while (!Curtain::Get()->IsShut()) co_await nextFrame();
    Root_->setActive(false);
    OnAnimationFinish();
}
