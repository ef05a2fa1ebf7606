#include "game/minigames/skill/Speed.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Puppet.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/ListExtensions.h"
#include "game/minigames/skill/CircleSpriteTap.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"

DESCRIBE(Speed, REQUIRED(CircleSpriteTapTemplate_), REQUIRED(SucessDecalTemplate_), REQUIRED(Neighbours_), REQUIRED(Greetings_))

void Speed::InitializeMinigame() {
    SetMaxSuccessPoints(float(mData.HitsNeeded));
    int columns = mData.AmountCircles / 2;
    for (int row = 0; row < 2; ++row)
        for (int column = 0; column < columns; ++column) {
            auto circle = instantiate(CircleSpriteTapTemplate_, &object());
            circle->name = std::to_string(column) + "/" + std::to_string(row);
            circle->transform.setPosition(
                Vector2{float(4 * column + 2 - mData.AmountCircles), float(2 - 4 * row)} * MinigamesManager::Unit);
            mCircles.push_back(circle->get<CircleSpriteTap>());
            mCircles.back()->SetNonInteractable();             // the window can't be tapped until a neighbour looks out of it
        }
    CircleSpriteTap::OnClickCircleObject.add(this, &Speed::OnClickCircle);
    CircleSpriteTap::OnClickNonInteractable.add(this, &Speed::OnClickWrong);
    LightNext();
}

Ref<CircleSpriteTap> Speed::Next() {
    auto columns = mCircles.size() / 2, i = mListIndex++ % mCircles.size();
    switch (mData.TargetMoves) {
    case TargetMovesTo::NextPositionX: return mCircles[i];
    case TargetMovesTo::NextPositionY: return mCircles[i / 2 + i % 2 * columns];
    case TargetMovesTo::RandomPosition: break;
    }
    if (mBag.empty()) mBag = mCircles;
    // Each round contains every window once, in random order, but always ends with the last window of mCircles. The next round can't begin
    // with this window, so no window comes twice in a row.
    auto drawn = mBag.begin() + host().chance.between(0, std::max(1, int(mBag.size()) - 1));
    auto next = *drawn;
    mBag.erase(drawn);
    return next;
}

void Speed::LightNext() {
    auto next = Next();
    next->object().findBelow<Puppet>(Find::All)->figure = RandomItem(Neighbours_);
    next->SetInteractable();
    next->SetDarker(false);
    PointAt({.tap = &next->object()});
}

void Speed::OnClickCircle(Ref<CircleSpriteTap> circle) {
    if (!IsRunning()) return;
    ++mHits;
    AddSuccessPoints(1);
    circle->SetNonInteractable();
    circle->Play("Hit");
    PlayFX(MinigameSFX::MinigamePunch);
    PlayFX(MinigameSFX::MinigameTone);
    Exclaim(SucessDecalTemplate_, Greetings_, circle->object());
    if (mHits < mData.HitsNeeded) return LightNext();
    MinigamesManager::Get()->Shake(0.5f);
    CompleteSucceed();
}

// Takes no point away if the game can't be lost: otherwise a child who always taps twice, and slowly, could never finish the game.
void Speed::OnClickWrong() {
    if (!IsRunning() || !CanBeLost) return;
    mHits = std::max(0, mHits - 1);
    AddSuccessPoints(-1);
    PlayFX(GameSFX::SFX::TAP_MISTAKE);
    MinigamesManager::Get()->Shake(0.1f);
}
