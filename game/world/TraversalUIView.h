// The view with the user interface over the city. It has different screens for walks, for sentences in the street and for card runs: walks
// on which the player solves people's problems with cards.
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/ui/UIViewBase.h"

ENUM(TraversalViewScreens, TraversalDefault, NASEnvironment, NAS150Screen, VARORAScreen, EndGame, VARORADefault)
ENUM(TraversalViewPopups, PauseSettingsScreenPopup, EndGamePopup, TokenOnboarding, ProgressOnboarding, LevelComplete, CollectableFound = 50,
    PowerWord, ExitEventEarly = 100, CompleteEvent, FailEvent, NASSentenceBuilderCardPopup, DegreesOfSuccess, OnBoardingAnimation,
    UpgradeCard = 110, ActionCardPowerUp, UnlockedCards, UnlockFinisherCard, VARORAEventSuccessPopUp, VARORAEventFailPopUp,
    ActionCardPowerDown, VARORAMastermindRunLandingNarativePopUp, VARORAUnlockNewHero, NarrativePopUp)

class TraversalUIView : public UIOverlayViewBase, public Tarnwick::NASPickACard::GamePlay::ITraversalView {
public:
    EnumName GetLandingScreenId() const override;              // returns the screen that opens first, which depends on the game's mode
    void OpenEndGameScreen();                                  // opens the screen after the last event of an issue (a comic book)
    void ShowCollectableFoundPopUp();

    // ---- used by encounters
    void ShowEncounterScreen() override { ShowScreen(TraversalViewScreens::VARORAScreen); }
    void ShowDefaultScreen() override;
    void HideRadar() override;
    // Shows or hides the back button. In card runs, the button stays hidden until the player has won three runs of the type General.
    void SetBackButton(bool isEnable) override;

private:
    void Started() override { SetBackButton(true); }
    Ref<Object> BackButtonRoot_;                               // parent of the back button
    DESCRIBED(TraversalUIView);
};

bool IsScreenVisible(TraversalViewScreens);    // true if this screen of the view is open, and no comic covers it
