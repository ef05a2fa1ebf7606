#include "game/minigames/skill/Dexterity.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/skill/CircleSpriteDrag.h"
#include "game/minigames/skill/CircleSpriteEnemy.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include <cmath>
#include <utility>

DESCRIBE(Dexterity, REQUIRED(CircleSpriteDrag_), REQUIRED(CircleSpriteBlueList_), REQUIRED(DecalTemplate_),
    REQUIRED(Apologies_), REQUIRED(DragTarget_))

void Dexterity::SetUp(const MinigamesSettingsBase& settings, int action) {
    mData = dynamic_cast<const MinigamesSettingsDexterity&>(settings).ForAction(action);
    SetInstruction("Avoid the enemies! Mind the egg.");
}

void Dexterity::InitializeMinigame() {
    SetMaxSuccessPoints(TimeLeft);
    // The pushes are random in both directions, so some pigeons are faster than others.
    constexpr float strongest = 1.5f;
    auto push = [&] { return host().chance.real(-strongest, strongest) * float(mData.BlueCircleSpeed); };
    for (std::size_t i = 0; i < CircleSpriteBlueList_.size(); ++i) {
        auto& pigeon = CircleSpriteBlueList_[i]->object();
        float size = float(mData.BlueCircleSize) / 100;
        pigeon.setActive(int(i) < mData.BlueCircleAmount);
        pigeon.transform.setScale({size, size, 1});
        CircleSpriteBlueList_[i]->SetSpeed({push(), push()});
    }
    PointAt({.drag = CircleSpriteDrag_->object().find("Spoon/Handle"), .to = DragTarget_});
    start(StartPigeons());
}

Routine Dexterity::StartPigeons() {
    co_await seconds(1);
    if (IsRunning()) SetPigeonsFlying(true);
}

void Dexterity::SetPigeonsFlying(bool isOn) { for (auto& pigeon : CircleSpriteBlueList_) pigeon->SetResting(!isOn); }

float Dexterity::TouchDistance() const { return 0.5f + 0.65f * float(mData.BlueCircleSize) / 100; }

// In this game, the player wins when the time is up.
void Dexterity::Countdown(float seconds) {
    // The pointing hand carries the egg up or down, to the other half of the board.
    auto egg = CircleSpriteDrag_->Position();
    DragTarget_->transform.setPosition(Vector2{egg.x, egg.y > 0 ? -3.f : 1.f} * MinigamesManager::Unit);
    float before = std::exchange(TimeLeft, TimeLeft - seconds);
    UI()->SetTimerSliderValue(TimeLeft);
    if (std::ceil(before) > std::ceil(TimeLeft)) AddSuccessPoints(1);
    for (auto& pigeon : CircleSpriteBlueList_) {
        if (!pigeon->object().isSwitchedOn()) continue;
        float distance = (pigeon->Position() - egg).length();
        if (distance < TouchDistance() && CanBeLost) return CollisionDetected();
        bool isNear = distance < TouchDistance() + 0.5f;
        if (std::exchange(pigeon->IsNearEgg, isNear) && !isNear) OnNearMiss(pigeon);
    }
    if (TimeLeft >= 0) return;
    SetPigeonsFlying(false);
    CompleteSucceed();
}

void Dexterity::OnNearMiss(const Ref<CircleSpriteEnemy>& pigeon) {
    auto apology = Exclaim(DecalTemplate_, Apologies_, pigeon->object());
    // The text is drawn behind the egg and all pigeons.
    apology->setSiblingIndex(CircleSpriteBlueList_[0]->object().siblingIndex());
    PlayFX(MinigameSFX::MinigameCoo);
    PlayFX(MinigameSFX::MinigameTone);
}

void Dexterity::CollisionDetected() {
    SetPigeonsFlying(false);
    CircleSpriteDrag_->Hatch();
    CompleteFail();
}
