// The map of the city, which is the first page of the front end. On the map, each run of the card game has an icon; a tap on the icon
// starts the run. Around the map are the hero bar, the progress to the next mastermind, the hero who joins next, and buttons for other
// pages.
//
// VARORARunManager decides which runs are offered. The map places their icons when the player comes to the front end. If the runs change
// while another page is open, set RunIconRespawn to true: the map then places the icons again when it is shown. When a player sees the map
// for the first time, the narrator explains it step by step.
#pragma once
#include "game/frontend/hub/HubScreen.h"
#include "game/frontend/map/FrontEndHeroButtons.h"
#include "game/frontend/map/FrontEndMapScreenButton.h"

class FrontMapMainButton;
class FrontendMapProgress;
class UITween2DPositionFromTo;
namespace engine { class ScrollList; }

class FrontEndMapScreen : public HubScreen {
public:
    FrontEndMapScreen() { mSecondsUntilHint = 4; }
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::MapScreen; }
    void Show() override;
    void Hide() override;
    void Back() override;                      // closes the hero bar if it is open
    virtual void Initialise();
    void InitialiseMap(bool firstTimeInitialiseMap);
    void CheckMainScreenButtonsState();
    void ShowStoryRun();                       // the pointing hand shows the run of the current story
    bool RunIconRespawn = false;
    // Chooses the hero who plays next. A hero who can join now joins. For other locked heroes, the narrator explains when they can join.
    void ChooseHero(QuenorHeroID hero) { OnSelectCharacter(hero); }
    void DebugLoadStory(const std::string& runID);             // this and the next function are for developers
    void UnlockNewHeroDebug(QuenorHeroID heroID);

    // ---- handlers of buttons
    void OnClickRunButton(MapRun run);
    void OnClickHerosButton(bool enabled);
    void OnClickUnlockCurrentHero();
    void OnClickLockedHero();                  // explains when the next hero can join
    void OnClickSidebarButton(EnumName destinationScreen);
    void OnClickCardsButton() { OnClickSidebarButton(FrontEndUIViewScreens::PACHeroDecksScreen); }
    void OnClickDictonaryButton() { OnClickSidebarButton(FrontEndUIViewScreens::PACHeroDeckDictionaryScreen); }
    void OnClickAcheivementsButton() { OnClickSidebarButton(FrontEndUIViewScreens::CollectionScreen); }
    void OnClickMissionHubButton() { OnClickSidebarButton(FrontEndUIViewScreens::PACMissionHubScreen); }
    void OnClickNewsButton();
    void OnClickParentsCornerButton();
    void OnClickLeaveButton();                 // quits the game, after a confirmation

private:
    void Started() override;
    void InitialiseAfterLoading();
    void UpdateStoriesButton();

    // ---- the runs on the map
    void SpawnRunIcon(const MapRun& run);
    Ref<FrontEndMapScreenButton> CreateIcon(const MapRun& run, const Object& place, const char* trigger);
    Ref<Object> TakePosition(QuenorUniverseRegion region);
    void SetMapIcon(FrontEndMapScreenButton& icon, const MapRun& run);
    void RemoveIcons();
    Routine ShowMapAfterPopups();
    Routine PointAtNextStep();
    Ref<Object> NextStep() const;
    // Returns the icon of the first run of this type; null if there is none.
    Ref<Object> FindRun(Tarnwick::NASPickACard::Model::RunType) const;
    // Returns the object at which the pointing hand points while the hero bar is open: the hero to choose. Returns null while the hero bar
    // is closed: then PointAtNextStep() moves the hand.
    Ref<Object> HintTarget() const override;
    Routine ShowCompletedRun(MapRun run);
    bool CheckEligableHeroes(const MapRun& run) const;
    void OnClickStartButton();
    void EndGame();

    // ---- heroes
    void InitialiseHero();
    void InitialiseHeroButtons();
    std::vector<Ref<FrontEndCharacterSelectButton_PAC>> CharacterButtons() const;
    void OnSelectCharacter(QuenorHeroID hero);
    void ExplainLocked(QuenorHeroID hero);
    void RecruitForStories();
    bool RecruitForStory(QuenorHeroID hero, const std::string& storyRun);
    void ShowNewHero(QuenorHeroID hero, Action onClose);
    void ReloadCharacter();
    void CheckHeroDeckNewlLabelState();

    // ---- tutorials and announcements
    void InitializeOnboarding();
    void OnBoardingShowCharacter();
    void OnBoardingSwitchCharacter();
    void ShowHeroCorner(bool isShown);
    void OnBoardingOnBoardingShowProgress();
    void OnBoardingSpawnRun();
    void OnBoardingFirstMasterMind(Object& sign);
    void OnBoardingHalcyreTower1(Ref<Object> mastermind);      // `mastermind`: icon of a mastermind that isn't beaten yet, or null
    void ShowRating();
    void ShowAnnouncement();

    List<Ref<Object>> MapPositions_;
    Ref<Object> MapIconsRoot_, HeroIcon_, CharacterSelection_, Curtain_, HalcyreTower_, StoriesButton_;
    Ref<Label> HeroName_;
    Ref<FrontEndHeroIcon> heroIconController_;
    Ref<FrontendMapProgress> ProgressController_;
    Ref<ScrollList> HeroScroll_;
    Ref<FrontMapMainButton> HeroDeckButton_, DictionaryButton_, CollectablesButton_;

    MapRun mSelectedRun;
    QuenorHeroID mSelectedHero{};
    bool mIsInitialised = false, RunIconReset = false;
    Ref<Run> mHintDelay;                       // runs PointAtNextStep()
    Event<> OnBoardingAction;                  // called after the player has chosen a hero
    std::vector<Ref<Object>> mSpawnPosition;   // free places for the icons of runs; an icon gets the first place in the run's region
    DESCRIBED(FrontEndMapScreen);
};
