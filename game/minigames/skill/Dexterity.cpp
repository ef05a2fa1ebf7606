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
#include <algorithm>
#include <cmath>

DESCRIBE(Dexterity, REQUIRED(CircleSpriteDrag_), REQUIRED(CircleSpriteBlueList_), REQUIRED(DecalTemplate_),
    REQUIRED(Apologies_), REQUIRED(FreePlace_))

void Dexterity::SetUp(const MinigamesSettingsBase& settings, int action) {
    mData = dynamic_cast<const MinigamesSettingsDexterity&>(settings).ForAction(action);
    SetInstruction("Avoid the enemies! Mind the egg.");
}

void Dexterity::InitializeMinigame() {
    SetMaxSuccessPoints(TimeLeft);
    for (std::size_t i = 0; i < CircleSpriteBlueList_.size(); ++i) {
        auto& pigeon = CircleSpriteBlueList_[i]->object();
        float size = float(mData.BlueCircleSize) / 100;
        pigeon.setActive(int(i) < mData.BlueCircleAmount);
        pigeon.transform.setScale({size, size, 1});
    }
    // At the start, the egg must be safe for so many seconds, so that the player has time to read the instruction. This can take many
    // tries: with four pigeons, about one random choice of pushes in a hundred is safe for that long.
    constexpr float safeSeconds = 8;
    auto isSafe = [&] { return SafeSeconds(CircleSpriteDrag_->Position()) >= safeSeconds; };
    ChoosePushes();
    for (int tries = 1; tries < 1000 && !isSafe(); ++tries) ChoosePushes();
    ShowFreePlace();
    ShowDragHint();
    start(StartPigeons());
}

// The pushes are random in both directions, so some pigeons are faster than others.
void Dexterity::ChoosePushes() {
    constexpr float strongest = 2;
    auto push = [&] { return host().chance.real(-strongest, strongest) * float(mData.BlueCircleSpeed); };
    for (auto& pigeon : CircleSpriteBlueList_) pigeon->SetSpeed({push(), push()});
}

Routine Dexterity::StartPigeons() {
    co_await seconds(1);
    if (IsRunning()) SetPigeonsFlying(true);
}

void Dexterity::SetPigeonsFlying(bool isOn) { for (auto& pigeon : CircleSpriteBlueList_) pigeon->SetResting(!isOn); }

// ---- the hand that helps the player

void Dexterity::ShowDragHint() { UI()->Hand()->Drag(CircleSpriteDrag_->object().find("Spoon/Handle"), FreePlace_); }

float Dexterity::TouchDistance() const { return 0.5f + 0.65f * float(mData.BlueCircleSize) / 100; }

float Dexterity::SafeSeconds(Vector2 place) const {
    // `margin` is in board units. For the first `carrySeconds`, the player may still be carrying the egg to `place`, so the whole way has
    // to be safe.
    constexpr float maxSeconds = 12, step = 0.1f, margin = 0.3f, carrySeconds = 2;
    auto egg = CircleSpriteDrag_->Position(), path = place - egg;
    for (float time = 0; time < maxSeconds; time += step)
        for (auto& pigeon : CircleSpriteBlueList_) {
            if (!pigeon->object().isSwitchedOn()) continue;
            auto pigeonPosition = pigeon->PositionIn(time);
            float part = time > carrySeconds ? 1 : std::clamp(dot(pigeonPosition - egg, path) / std::max(dot(path, path), 0.01f), 0.f, 1.f);
            if ((pigeonPosition - egg - path * part).length() < TouchDistance() + margin) return time;
        }
    return maxSeconds;
}

// Chooses the place to which the pointing hand drags the egg. It should be safe from pigeons, so that players who only follow the hand
// can win, too. Keeps the previous place while it is safe for long enough and the egg isn't there yet.
void Dexterity::ShowFreePlace() {
    constexpr Vector2 finger{0, -1};           // offset from the egg to the finger
    constexpr float safeSeconds = 5, minDistance = 1.5f;
    mSinceSearch = 0;
    auto egg = CircleSpriteDrag_->Position(), best = FreePlace_->transform.position().xy() * (1 / MinigamesManager::Unit) - finger;
    auto isAway = [&](Vector2 place) { return (place - egg).length() > minDistance; };
    float bestSeconds = isAway(best) ? SafeSeconds(best) : -1;
    if (bestSeconds > safeSeconds) return WarnIfInDanger();
    for (float x = -6; x <= 6; x += 1.5f)
        for (float y = -2; y <= 2.5f; y += 1.5f)
            if (float safe = isAway({x, y}) ? SafeSeconds({x, y}) : -1; safe > bestSeconds) bestSeconds = safe, best = {x, y};
    FreePlace_->transform.setPosition((best + finger) * MinigamesManager::Unit);
    WarnIfInDanger();
}

// Shows the hand without its usual delay if nobody holds the egg and a pigeon will soon reach it.
void Dexterity::WarnIfInDanger() {
    constexpr float dangerSeconds = 4.5f;
    if (CircleSpriteDrag_->IsHeld()) mIsWarned = false;
    if (mIsWarned || CircleSpriteDrag_->IsHeld() || SafeSeconds(CircleSpriteDrag_->Position()) > dangerSeconds) return;
    mIsWarned = true;
    auto usual = std::exchange(UI()->Hand()->waits, 0.f);
    ShowDragHint();
    UI()->Hand()->waits = usual;
}

// ---- the pigeons

// In this game, the player wins when the time is up.
void Dexterity::Countdown(float seconds) {
    if ((mSinceSearch += seconds) > 0.5f) ShowFreePlace();
    float before = std::exchange(TimeLeft, TimeLeft - seconds);
    UI()->SetTimerSliderValue(TimeLeft);
    if (std::ceil(before) > std::ceil(TimeLeft)) AddSuccessPoints(1);
    for (auto& pigeon : CircleSpriteBlueList_) {
        if (!pigeon->object().isSwitchedOn()) continue;
        float distance = (pigeon->Position() - CircleSpriteDrag_->Position()).length();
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
