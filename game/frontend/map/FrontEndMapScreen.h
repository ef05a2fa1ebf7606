// The city map, where a child starts: a tap on a run begins it. The hero bar, the way to the next mastermind, the hero who joins
// next and the ways to all other pages stand around it.
//
// Which runs there are is decided by the run manager; the map shows them. It is laid out once a visit, and anew when
// RunIconRespawn says that they changed. On the very first visit the narrator explains it step by step.
#pragma once
#include "game/frontend/hub/HubScreen.h"
#include "game/frontend/map/FrontEndHeroButtons.h"
#include "game/frontend/map/FrontEndMapScreenButton.h"

class FrontMapMainButton;
class FrontendMapProgress;
class Pointing;
class UITween2DPositionFromTo;
namespace engine { class ScrollList; }

class FrontEndMapScreen : public HubScreen {
public:
    FrontEndMapScreen() { mPatience = 4; }
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::MapScreen; }
    void Show() override;
    void Hide() override;
    void Back() override;                      // closes the hero bar
    virtual void Initialise();
    void InitialiseMap(bool firstTimeInitialiseMap);
    void CheckMainScreenButtonsState();
    void ShowStoryRun();                       // a hand taps the run of the story that is played
    bool RunIconRespawn = false;
    void ChooseHero(QuenorHeroID hero) { OnSelectCharacter(hero); }            // who plays; a locked one doesn't
    void DebugLoadStory(const std::string& runID);             // both for developers
    void UnlockNewHeroDebug(QuenorHeroID heroID);

    // ---- what is touched
    void OnClickRunButton(MapRun run);
    void OnClickHerosButton(bool enabled);
    void OnClickUnlockCurrentHero();
    void OnClickLockedHero();                  // who joins next, and can't yet
    void OnClickSidebarButton(EnumName destinationScreen);
    void OnClickCardsButton() { OnClickSidebarButton(FrontEndUIViewScreens::PACHeroDecksScreen); }
    void OnClickDictonaryButton() { OnClickSidebarButton(FrontEndUIViewScreens::PACHeroDeckDictionaryScreen); }
    void OnClickAcheivementsButton() { OnClickSidebarButton(FrontEndUIViewScreens::CollectionScreen); }
    void OnClickMissionHubButton() { OnClickSidebarButton(FrontEndUIViewScreens::PACMissionHubScreen); }
    void OnClickNewsButton();
    void OnClickParentsCornerButton();
    void OnClickLeaveButton();                 // the only way out that is seen while the game fills the screen

private:
    void Started() override;
    void BeginWhenSeen();
    void ShowWhoWaits();

    // ---- runs
    void SpawnRunIcon(const MapRun& run);
    Ref<FrontEndMapScreenButton> CreateIcon(const MapRun& run, const Object& place, const char* trigger);
    Ref<Object> TakePosition(QuenorUniverseRegion region);
    void SetMapIcon(FrontEndMapScreenButton& icon, const MapRun& run);
    void RemoveIcons();
    Routine ShowMapWhenSeen();
    Routine PointOnwards();
    Ref<Object> WayOn() const override;        // in the open hero bar; the map itself has more to show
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

    // ---- guidance
    void InitializeOnboarding();
    void OnBoardingShowCharacter();
    void OnBoardingSwitchCharacter();
    void ShowHeroCorner(bool isShown);
    void OnBoardingOnBoardingShowProgress();
    void OnBoardingSpawnRun();
    void FinishOnboarding();
    void OnBoardingFirstMasterMind(Object& sign);
    void OnBoardingHalcyreTower1(Ref<Object> mastermind);      // who still waits to be beaten; or none
    void ShowRating();
    void ShowAnnouncement();

    List<Ref<Object>> MapPositions_;
    Ref<Object> MapIconsRoot_, HeroIcon_, CharacterSelection_, Curtain_, HalcyreTower_, StoriesButton_;
    Ref<Label> HeroName_;
    Ref<FrontEndHeroIcon> heroIconController_;
    Ref<FrontendMapProgress> ProgressController_;
    Ref<ScrollList> HeroScroll_;
    Ref<FrontMapMainButton> HeroDeckButton_, DictionaryButton_, CollectablesButton_;
    Ref<Pointing> Pointing_;

    MapRun mSelectedRun;
    QuenorHeroID mSelectedHero{};
    bool mIsInitialised = false, RunIconReset = false;
    Ref<Run> mHint;
    Event<> OnBoardingAction;                  // after a hero was picked
    std::vector<Ref<Object>> mSpawnPosition;   // free places, in the order in which they are taken
    DESCRIBED(FrontEndMapScreen);
};
