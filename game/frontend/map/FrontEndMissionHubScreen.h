// The tower's mission room: four stories to play, one at a time. A story that was started sends its runs to the map.
#pragma once
#include "game/frontend/hub/HubScreen.h"

class FrontMapMainButton;
class Pointing;
namespace engine { class Button; class Label; }

struct FrontEndStoryView {                     // one poster
    std::string StoryID;                       // its first run
    std::string Word;                          // that all its runs have in their ids
    std::string Event;                         // reported when it is started
    Ref<Label> Status;
    Ref<engine::Button> StoryButton;
    Ref<Object> GoOn;                          // over it all while it is played: leads to its run

    bool WasCompleted() const;
    void UpdateStatus(const std::string& current) const;       // the run that is played; empty: none
    DESCRIBED(FrontEndStoryView);
};

class FrontEndMissionHubScreen : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::PACMissionHubScreen; }
    void Show() override;
    void Hide() override;
    void SetupStoryEvent() { Play(Brevok); }
    void SetupCadrelStoryEvent() { Play(Cadrel); }
    void SetUpSarnelRun() { Play(Sarnel); }
    void SetUpVantorRun() { Play(Vantor); }
    void SetStoryRun(std::string storyID);     // for those who never finished one; stays here
    void GoOn();                               // to the map, where a hand shows the story's run
    void OnClickHide() { Back(); }
    void OnClickDictonaryScreen() { ShowPage(FrontEndUIViewScreens::PACHeroDecksScreen); }
    void OnClickCollectionScreen() { ShowPage(FrontEndUIViewScreens::CollectionScreen); }
    void OnClickSidebarButton(EnumName destinationScreen) { ShowPage(destinationScreen); }
    void SetButtonsDefaultState();

private:
    enum Story { Brevok, Cadrel, Sarnel, Vantor };
    Ref<Object> WayOn() const override;        // to the story that is played, or to a new one
    void Play(Story story);
    void StartStory(Story story, const std::string& runId);
    void SetStoryStatus();
    void SetOnBoarding();
    void OnBoardingHalcyreTower3();
    void OnBoardingHalcyreTower4();
    void OnBoardingHalcyreTower5();
    void FinishOnboarding();

    List<FrontEndStoryView> Stories;           // in the order above
    Ref<FrontMapMainButton> HeroDeckButton_, CollectablesButton_;
    Ref<Pointing> Pointing_;
    DESCRIBED(FrontEndMissionHubScreen);
};
