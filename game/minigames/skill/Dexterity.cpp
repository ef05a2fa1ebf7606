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
#include <numbers>

DESCRIBE(Dexterity, MEMBER(TimeLeft), REQUIRED(CircleSpriteDrag_), REQUIRED(CircleSpriteBlueList_), REQUIRED(DecalTemplate_),
    REQUIRED(Apologies_), REQUIRED(FreePlace_))

void Dexterity::SetUp(const MinigamesSettingsBase& settings, int action) {
    mData = dynamic_cast<const MinigamesSettingsDexterity&>(settings).ForAction(action);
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
    constexpr float enough = 8;                // seconds for who reads first: with four pigeons one choice in a hundred has them
    for (int tries = 0; tries < 1000 && (tries == 0 || SafeFor(CircleSpriteDrag_->Position()) < enough); ++tries) ChooseWays();
    ShowFreePlace();
    PointTheWay();
    start(PushSoon());
}

// A pigeon's way is never nearly level, nor nearly upright: it would be the same one for ever.
void Dexterity::ChooseWays() {
    for (auto& pigeon : CircleSpriteBlueList_) {
        float angle = host().chance.real(0.35f, 1.1f) + float(host().chance.between(0, 4)) * std::numbers::pi_v<float> / 2;
        pigeon->Push(Vector2{std::cos(angle), std::sin(angle)} * float(mData.BlueCircleSpeed));
    }
}

Routine Dexterity::PushSoon() {
    co_await seconds(1);
    if (IsRunning()) LetFly(true);
}

void Dexterity::LetFly(bool isOn) { for (auto& pigeon : CircleSpriteBlueList_) pigeon->Rest(!isOn); }

// ---- the hand

void Dexterity::PointTheWay() { UI()->Hand()->Drag(CircleSpriteDrag_->object().find("Spoon/Handle"), FreePlace_); }

float Dexterity::Reach() const { return 0.5f + 0.65f * float(mData.BlueCircleSize) / 100; }

float Dexterity::SafeFor(Vector2 place) const {
    constexpr float longest = 12, step = 0.1f, aside = 0.3f, onItsWay = 2;       // seconds, units; nobody knows when it is carried there
    auto egg = CircleSpriteDrag_->Position(), way = place - egg;
    for (float time = 0; time < longest; time += step)
        for (auto& pigeon : CircleSpriteBlueList_) {
            if (!pigeon->object().isSwitchedOn()) continue;
            auto there = pigeon->PositionIn(time);
            float part = time > onItsWay ? 1 : std::clamp(dot(there - egg, way) / std::max(dot(way, way), 0.01f), 0.f, 1.f);
            if ((there - egg - way * part).length() < Reach() + aside) return time;
        }
    return longest;
}

// Who only does what the hand does gets through, too. It stays with a place as long as that will do.
void Dexterity::ShowFreePlace() {
    constexpr Vector2 finger{0, -1};           // of the egg
    constexpr float enough = 5, nearest = 1.5f;
    mLooked = 0;
    auto egg = CircleSpriteDrag_->Position(), best = FreePlace_->transform.position().xy() * (1 / MinigamesManager::Unit) - finger;
    auto isAway = [&](Vector2 place) { return (place - egg).length() > nearest; };
    float longest = isAway(best) ? SafeFor(best) : -1;
    if (longest > enough) return Warn();
    for (float x = -6; x <= 6; x += 1.5f)
        for (float y = -2; y <= 2.5f; y += 1.5f)
            if (float safe = isAway({x, y}) ? SafeFor({x, y}) : -1; safe > longest) longest = safe, best = {x, y};
    FreePlace_->transform.setPosition((best + finger) * MinigamesManager::Unit);
    Warn();
}

// Elsewhere the hand takes its time. An egg that lies in a pigeon's way has none.
void Dexterity::Warn() {
    constexpr float soon = 4.5f;
    if (CircleSpriteDrag_->IsHeld()) mIsWarned = false;
    if (mIsWarned || CircleSpriteDrag_->IsHeld() || SafeFor(CircleSpriteDrag_->Position()) > soon) return;
    mIsWarned = true;
    auto usual = std::exchange(UI()->Hand()->waits, 0.f);
    PointTheWay();
    UI()->Hand()->waits = usual;
}

// ---- the pigeons

// Time is on our side here.
void Dexterity::Countdown(float seconds) {
    if ((mLooked += seconds) > 0.5f) ShowFreePlace();
    float before = std::exchange(TimeLeft, TimeLeft - seconds);
    UI()->SetTimerSliderValue(TimeLeft);
    if (std::ceil(before) > std::ceil(TimeLeft)) AddSuccessPoints(1);
    for (auto& pigeon : CircleSpriteBlueList_) {
        if (!pigeon->object().isSwitchedOn()) continue;
        float distance = (pigeon->Position() - CircleSpriteDrag_->Position()).length();
        if (distance < Reach() && CanBeLost) return CollisionDetected();
        bool isNear = distance < Reach() + 0.5f;
        if (std::exchange(pigeon->IsNearEgg, isNear) && !isNear) Pass(pigeon);
    }
    if (TimeLeft >= 0) return;
    LetFly(false);
    CompleteSucceed();
}

void Dexterity::Pass(const Ref<CircleSpriteEnemy>& pigeon) {
    auto apology = Exclaim(DecalTemplate_, Apologies_, pigeon->object());
    apology->setSiblingIndex(CircleSpriteBlueList_[0]->object().siblingIndex());             // behind the egg and whoever comes next
    PlayFX(MinigameSFX::MinigameCoo);
    PlayFX(MinigameSFX::MinigameTone);
}

void Dexterity::CollisionDetected() {
    LetFly(false);
    CircleSpriteDrag_->Hatch();
    CompleteFail();
}
