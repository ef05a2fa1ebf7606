#include "game/minigames/skill/Dexterity.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/skill/CircleSpriteDrag.h"
#include "game/minigames/skill/CircleSpriteEnemy.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include "game/onboarding/Guide/Pointing.h"
#include <cmath>
#include <numbers>

DESCRIBE(Dexterity, REQUIRED(CircleSpriteDrag_), REQUIRED(CircleSpriteBlueList_), REQUIRED(DecalTemplate_), REQUIRED(Apologies_))

void Dexterity::SetUp(const MinigamesSettingsBase& settings, int action) {
    mData = dynamic_cast<const MinigamesSettingsDexterity&>(settings).ForAction(action);
    TimeLeft = 20;
    Say("Avoid the enemies! Mind the egg.");
}

void Dexterity::InitializeMinigame() {
    SetMaxSuccessPoints(TimeLeft);
    for (std::size_t i = 0; i < CircleSpriteBlueList_.size(); ++i) {
        auto& pigeon = CircleSpriteBlueList_[i]->object();
        float size = float(mData.BlueCircleSize) / 100;
        pigeon.setActive(int(i) < mData.BlueCircleAmount);
        pigeon.transform.setScale({size, size, 1});
    }
    UI()->Hand()->Hold(CircleSpriteDrag_->object().find("Spoon"));
    start(PushSoon());
}

// Pigeons and snail wait until somebody minds the egg; but not for ever. A pigeon's way is never nearly level, nor nearly upright: it would
// be the same one for ever.
Routine Dexterity::PushSoon() {
    constexpr float longest = 6;
    for (float waited = 0; waited < longest && !CircleSpriteDrag_->WasHeld(); waited += host().clock.frameSeconds()) co_await nextFrame();
    mHasBegun = true;
    co_await seconds(1);
    for (auto& pigeon : CircleSpriteBlueList_) {
        float angle = host().chance.real(0.35f, 1.1f) + float(host().chance.between(0, 4)) * std::numbers::pi_v<float> / 2;
        pigeon->Push(Vector2{std::cos(angle), std::sin(angle)} * float(mData.BlueCircleSpeed));
    }
}

// Time is on our side here.
void Dexterity::Countdown(float seconds) {
    if (!mHasBegun) return;
    float before = std::exchange(TimeLeft, TimeLeft - seconds);
    UI()->SetTimerSliderValue(TimeLeft);
    if (std::ceil(before) > std::ceil(TimeLeft)) AddSuccessPoints(1);
    float reach = 0.5f + 0.65f * float(mData.BlueCircleSize) / 100;           // egg and pigeon, where they are roundest
    for (auto& pigeon : CircleSpriteBlueList_) {
        if (!pigeon->object().isSwitchedOn()) continue;
        float distance = (pigeon->Position() - CircleSpriteDrag_->Position()).length();
        if (distance < reach) return CollisionDetected();
        bool isNear = distance < reach + 0.5f;
        if (std::exchange(pigeon->IsNearEgg, isNear) && !isNear) Pass(pigeon);
    }
    if (TimeLeft >= 0) return;
    for (auto& pigeon : CircleSpriteBlueList_) pigeon->Push({});
    CompleteSucceed();
}

void Dexterity::Pass(const Ref<CircleSpriteEnemy>& pigeon) {
    auto apology = Exclaim(DecalTemplate_, Apologies_, pigeon->object());
    apology->setSiblingIndex(CircleSpriteBlueList_[0]->object().siblingIndex());             // behind the egg and whoever comes next
    PlayFX(MinigameSFX::MinigameCoo);
    PlayFX(MinigameSFX::MinigameTone);
}

void Dexterity::CollisionDetected() {
    for (auto& pigeon : CircleSpriteBlueList_) pigeon->Push({});
    CircleSpriteDrag_->Hatch();
    CompleteFail();
}
