// The view over the city: of walks, sentences in the street and card runs, each with screens of its own.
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
    EnumName GetLandingScreenId() const override;              // by the game's mode
    void OpenEndGameScreen();                                  // an issue's last event is over
    void ShowCollectableFoundPopUp();

    // ---- for encounters
    void ShowEncounterScreen() override { ShowScreen(TraversalViewScreens::VARORAScreen); }
    void ShowDefaultScreen() override;
    void HideRadar() override;
    void SetBackButton(bool isEnable) override;                // in card runs it comes with the third that was won, and not before

private:
    void Started() override { SetBackButton(true); }
    Ref<Object> BackButtonRoot_;                               // holds the button
    DESCRIBED(TraversalUIView);
};

bool IsSeen(TraversalViewScreens);             // that screen is up, and no comic in front of it
