// The game context of a card run: the hero runs along a street and meets the run's encounters. Set up the run before you change to this
// context:
//
//   VARORARunManager::Get()->SetUpRun(type, runId, hero, heroDeckId);
//   GameContextManager::Get()->ChangeContext(GameContextId::PAC_Run);
#pragma once
#include "game/kernel/GameContext.h"

namespace Tarnwick::NASPickACard::GamePlay {

class PACRunContext : public Component, public IGameContext {
public:
    // Scenes with streets: GeneralRun is used if the run's own street is missing; the other two are on the roofs.
    static constexpr auto GeneralRun = "01_GeneralRun", RooftopRun = "20_RooftopRun", RooftopNight = "21_RooftopNight";

    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::PAC_Run; }

    // Sets up the run that `words` describes: a run or a single event, and optionally a hero: {"Run_Evening", "lumira"},
    // {"Event_BallGame"}. If `words` is empty, takes the first run that the map offers.
    void ChooseForShortcut(std::vector<std::string>& words) override;

protected:
    virtual void StartMusic();

private:
    Routine ReturnToMap();
    Routine LoadStreet();
    void ChooseStreet();
    void RemoveDuplicatePedestrians();
    void StartSounds();
    void TryRenderHeroSpecificLoadingScreen();
    void OnFinishLoading();
    bool IsOnRoofs() const { return runScene == RooftopRun || runScene == RooftopNight; }

    std::string runScene;                      // name of the scene with the current street
    DESCRIBED(PACRunContext);
};

}
