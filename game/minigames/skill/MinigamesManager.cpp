#include "game/minigames/skill/MinigamesManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Tween.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/minigames/skill/MinigameBanners.h"
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesSettings.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include "game/minigames/skill/TwoTapQuickTimeEvent.h"
#include <cmath>
#include <numbers>

DESCRIBE(MinigamesManager, REQUIRED(Screen_), REQUIRED(Board_), REQUIRED(Leave_), MEMBER(QuickTimeEventTest_), OPERATION(LoseMinigame),
    OPERATION(WinMinigame), OPERATION_WITH(PlayBare, std::string))

void MinigamesManager::Created() {
    VelmoSingleton::Created();
    Screen_->setActive(false);
}

void MinigamesManager::ConfigMinigames(const std::string& category, int difficulty, bool isSimulated) {
    mIsReady = false;
    auto file = "Minigames/ScriptableObject/" + category + "_Settings";
    auto original = !mMinigame && hasResource(file, ".xml") ? loadTemplate(file) : nullptr;
    auto settings = original ? original->get<MinigamesSettingsBase>() : nullptr;
    auto game = settings ? loadTemplate("Minigames/Prefabs/" + std::string(nameOf(settings->GetMinigamesType()))) : nullptr;
    if (mMinigame || (!game && !QuickTimeEventTest_)) return;
    SetGame(game ? instantiate(game, Board_)->get<MinigamesBase>() : QuickTimeEventTest_, isSimulated);
    // The balloon game (`game` is null) has no intro, and is shown immediately. Other games are hidden during their intro.
    mMinigame->object().setActive(!game);
    mMinigame->CanBeLost = difficulty >= 0;
    if (game) mMinigame->SetUp(*settings, difficulty);
    else QuickTimeEventTest_->SetLevel(difficulty);
    mMinigame->StartIntro();
}

void MinigamesManager::PlayBare(const std::string& name) {
    if (mMinigame) return;
    SetGame(instantiate(loadTemplate("Minigames/Prefabs/" + name), Board_)->get<MinigamesBase>(), true);
    mMinigame->object().setActive(false);
    mMinigame->StartIntro();
}

void MinigamesManager::SetGame(Ref<MinigamesBase> game, bool isSimulated) {
    if (CurrentCharacter.empty()) CurrentCharacter = HeroSettingsManager::Get()->GetActiveHeroID();
    Screen_->setActive(true);
    Leave_->setActive(true);
    MinigamesUIHandler::Get()->ResetSliders();
    mMinigame = game;
    mMinigame->SetSimulateMinigames(isSimulated);
    mIsReady = true;
}

void MinigamesManager::LoseMinigame() { if (mMinigame) mMinigame->Leave(); }
void MinigamesManager::WinMinigame() { if (mMinigame && mMinigame->IsRunning()) mMinigame->CompleteSucceed(); }

void MinigamesManager::DeactivateMinigameAsset() {
    MinigamesUIHandler::Get()->ShowInfo(false);
    if (mMinigame && mMinigame != QuickTimeEventTest_) mMinigame->object().destroy();
    if (QuickTimeEventTest_) QuickTimeEventTest_->object().setActive(false);
    mMinigame = nullptr;
    CurrentCharacter.clear();
    TargetCharacter.clear();
    Curtain::Get()->Open();
}

void MinigamesManager::Disabled() { if (mMinigame && MinigamesUIHandler::Get() && Curtain::Get()) DeactivateMinigameAsset(); }

void MinigamesManager::Step(float) {
    if (!mMinigame || mMinigame->HasClosed()) Leave_->setActive(false);
    if (!mMinigame && Curtain::Get() && Curtain::Get()->IsOpen()) Screen_->setActive(false);
}

Vector2 MinigamesManager::ToBoard(Vector2 screenPoint) const { return Board_->transform.toLocal(Vector3(screenPoint)).xy() * (1 / Unit); }

void MinigamesManager::Shake(float amount) {
    auto board = Board_;
    stopTweens(board);
    tween(board, 1.f, 0.f, {.seconds = 0.3f}, [board, amount](float strength) {
        float angle = strength * 8 * std::numbers::pi_v<float>;
        board->transform.setPosition(Vector2{std::sin(angle), std::cos(angle * 0.7f) - 1} * (strength * amount * Unit));
    });
}
