// The mission room of the tower, where the player chooses one of four stories. Only one story can be played at a time. The runs of this
// story appear on the map.
#pragma once
#include "game/frontend/hub/HubScreen.h"

class FrontMapMainButton;
namespace engine { class Button; class Label; }

struct FrontEndStoryView {                     // the poster of a story
    std::string StoryID;                       // id of the story's first run
    std::string RunIdPart;                     // text that the ids of all the story's runs contain
    std::string AnalyticsEvent;                // name of the event that the analytics get when the story starts
    Ref<Label> Status;
    Ref<engine::Button> StoryButton;

    bool WasCompleted() const;
    void UpdateStatus(const std::string& current) const;       // `current`: id of the current story's run; empty: no story is played
    DESCRIBED(FrontEndStoryView);
};

class FrontEndMissionHubScreen : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::PACMissionHubScreen; }
    void Show() override;
    void SetupStoryEvent() { Play(Brevok); }
    void SetupCadrelStoryEvent() { Play(Cadrel); }
    void SetUpSarnelRun() { Play(Sarnel); }
    void SetUpVantorRun() { Play(Vantor); }
    void SetStoryRun(std::string storyID);     // starts this story; does nothing if the player has already completed any story
    void OnClickHide() { Back(); }
    void OnClickDictonaryScreen() { ShowPage(FrontEndUIViewScreens::PACHeroDecksScreen); }
    void OnClickCollectionScreen() { ShowPage(FrontEndUIViewScreens::CollectionScreen); }
    void OnClickSidebarButton(EnumName destinationScreen) { ShowPage(destinationScreen); }
    void SetButtonsDefaultState();
    bool HasNewStory() const;                  // true if the player has never completed one of the stories
    bool WasStoryJustChosen() const;           // true if the player has chosen a story, and not completed its first run yet

private:
    enum Story { Brevok, Cadrel, Sarnel, Vantor };
    // The poster of a story that wasn't completed yet; while a story is being played, the back button, because its runs are on the map
    Ref<Object> HintTarget() const override;
    void Play(Story story);
    void StartStory(Story story, const std::string& runId);
    void SetStoryStatus();
    void SetOnBoarding();
    void OnBoardingHalcyreTower3();
    void OnBoardingHalcyreTower4();
    void OnBoardingHalcyreTower5();
    void FinishOnboarding();

    List<FrontEndStoryView> Stories;           // in the order of the enumeration Story
    Ref<FrontMapMainButton> HeroDeckButton_, CollectablesButton_;
    DESCRIBED(FrontEndMissionHubScreen);
};
