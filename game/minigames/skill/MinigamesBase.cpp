#include "game/minigames/skill/MinigamesBase.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/VelmoTheater/Rig.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/ListExtensions.h"
#include "game/minigames/skill/MinigameBanners.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include "game/nas/controller/NASController.h"
#include <algorithm>
#include <cmath>
#include <utility>

Ref<MinigamesUIHandler> MinigamesBase::UI() { return MinigamesUIHandler::Get(); }
void MinigamesBase::SetInstruction(const std::string& instruction) { UI()->SetInstructions(instruction); }

std::string MinigamesBase::ChooseFigure(const List<std::string>& townspeople) {
    auto rig = rigPath(MinigamesManager::Get()->TargetCharacter);
    auto character = hasResource(rig, ".xml") ? loadTemplate(rig) : nullptr;
    if (auto figure = character ? character->findBelow<Puppet>(Find::All) : nullptr; figure && !figure->figure.empty())
        return figure->figure;
    return RandomItem(townspeople);
}

std::string MinigamesBase::HeroFigure() const {
    auto& hero = MinigamesManager::Get()->CurrentCharacter;
    auto heroes = HeroSettingsManager::Get();
    bool isPlayersHero = hero == heroes->GetActiveHeroID();
    return isPlayersHero && !mIsSimulated ? characterOfRig(heroes->GetHeroTheatreID()) : hero;
}

void MinigamesBase::PopIn(Ref<Object> item) {
    tween(item, 0.6f, 1.f, {.seconds = 0.35f, .ease = Ease::OutBack}, [item](float size) { item->transform.setScale({size, size, 1}); });
}

Ref<Object> MinigamesBase::Exclaim(const Ref<Object>& decal, const List<std::string>& words, const Object& beside) {
    auto exclamation = instantiate(decal, &object());
    constexpr float largestX = 6.2f;           // in board units; keeps the whole text visible on the narrowest screen
    auto place = beside.transform.position().xy() * (1 / MinigamesManager::Unit);
    exclamation->transform.setPosition(Vector2{std::clamp(place.x + 0.8f, -largestX, largestX), place.y + 1.4f} * MinigamesManager::Unit);
    exclamation->findBelow<Label>()->text = RandomItem(words);
    exclamation->destroy(2);
    return exclamation;
}

void MinigamesBase::PointAt(HintSettings hint) {
    hint.after = std::max(hint.after, mHint ? 2.5f : 0.5f);
    mHint = UI()->Hand()->Show(hint);
}

void MinigamesBase::SetMaxSuccessPoints(float points) { UI()->SetSuccessSliderMaxValue(points); }
void MinigamesBase::SetSuccessPoints(float points) { UI()->SetSuccessSliderValue(points); }
void MinigamesBase::AddSuccessPoints(float points) { UI()->SetSuccessSliderValue(GetSuccessPoints() + points); }
float MinigamesBase::GetSuccessPoints() const { return UI()->GetSuccessSliderValue(); }

// ---- from the intro to the outro

void MinigamesBase::StartIntro() {
    ReadySetGo::OnAnimationFinish.add(this, &MinigamesBase::StartMinigame);
    UI()->GetReadySetGo()->PlayIntro();
}

void MinigamesBase::StartMinigame() {
    ReadySetGo::OnAnimationFinish.remove(this, &MinigamesBase::StartMinigame);
    mStartTimeLeft = TimeLeft;
    mIsRunning = true;
    object().setActive(true);
    UI()->SetTimerSliderMaxValue(TimeLeft);
    UI()->ShowInfo(true);
    InitializeMinigame();
}

void MinigamesBase::Step(float seconds) { if (mIsRunning) Countdown(seconds); }

void MinigamesBase::Countdown(float seconds) {
    float before = std::exchange(TimeLeft, TimeLeft - (CanBeLost ? seconds : 0));
    UI()->SetTimerSliderValue(TimeLeft);
    if (TimeLeft <= mStartTimeLeft / 2) {
        UI()->StartFlashTimerSlider();
        if (std::ceil(before) > std::ceil(TimeLeft)) PlayFX(MinigameSFX::MinigameTick);
    }
    if (TimeLeft < 0) CompleteFail();
}

void MinigamesBase::Leave() {
    if (mIsRunning) return CompleteFail();
    if (std::exchange(mHasClosed, true)) return;
    UI()->GetReadySetGo()->Stop();
    ReturnToNAS(false);
}

void MinigamesBase::CloseMinigame(bool isSuccess) {
    if (std::exchange(mHasClosed, true)) return;
    mHasSucceeded = isSuccess;
    mIsRunning = false;
    UI()->StopFlashTimerSlider();
    mHint = nullptr;
    Outro::OnAnimationFinish.add(this, &MinigamesBase::OutroEnded);
    UI()->GetOutro()->PlayOutro(mHasSucceeded);
}

void MinigamesBase::OutroEnded() {
    Outro::OnAnimationFinish.remove(this, &MinigamesBase::OutroEnded);
    ReturnToNAS(mHasSucceeded);
}

void MinigamesBase::ReturnToNAS(bool isSuccess) {
    MinigamesManager::Get()->DeactivateMinigameAsset();
    if (mIsSimulated) return;
    if (auto rules = Tarnwick::NAS::NASController::Get()) rules->CompleteWordGame(isSuccess);
    MinigamesManager::Get()->OnComplete(isSuccess);
}
