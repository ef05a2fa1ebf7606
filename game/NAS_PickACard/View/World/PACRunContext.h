// The mode of a card run: the hero runs through a course and meets its encounters. Who enters it has set the run up:
//
//   VARORARunManager::Get()->SetUpRun(type, runId, hero, heroDeckId);
//   GameContextManager::Get()->ChangeContext(GameContextId::PAC_Run);
#pragma once
#include "game/kernel/GameContext.h"

namespace Tarnwick::NASPickACard::GamePlay {

class PACRunContext : public Component, public IGameContext {
public:
    // Scenes of courses
    static constexpr auto GeneralRun = "01_GeneralRun", RooftopRun = "20_RooftopRun", RooftopNight = "21_RooftopNight";

    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::PAC_Run; }

    // A run or a single event, and a hero: {"Run_Evening", "lumira"}, {"Event_BallGame"}. Without any, the first run that the map offers.
    void ChooseForShortcut(std::vector<std::string>& words) override;

protected:
    virtual void StartMusic();

private:
    Routine LoadCourse();
    void ChooseCourse();
    void CallPeople();
    void StartSounds();
    void TryRenderHeroSpecificLoadingScreen();
    void OnFinishLoading();
    bool IsOnRoofs() const { return runScene == RooftopRun || runScene == RooftopNight; }

    std::string runScene;                      // the course that is loaded
    DESCRIBED(PACRunContext);
};

}
