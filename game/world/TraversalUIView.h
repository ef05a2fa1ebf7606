// The view over the city: of walks, sentence rooms and card runs.
#pragma once
#include "game/ui/UIViewBase.h"

ENUM(TraversalViewScreens, TraversalDefault, NASEnvironment, NAS150Screen, VARORAScreen, EndGame, VARORADefault)
ENUM(TraversalViewPopups, PauseSettingsScreenPopup, EndGamePopup, TokenOnboarding, ProgressOnboarding, CollectableFound = 50, PowerWord, ExitEventEarly = 100, CompleteEvent, FailEvent,
    NASSentenceBuilderCardPopup, DegreesOfSuccess, OnBoardingAnimation, UpgradeCard = 110, ActionCardPowerUp, UnlockedCards, UnlockFinisherCard, VARORAEventSuccessPopUp, VARORAEventFailPopUp,
    ActionCardPowerDown, VARORAMastermindRunLandingNarativePopUp, VARORAUnlockNewHero, NarrativePopUp)

class TraversalUIView : public UIOverlayViewBase {
public:
    DESCRIBED(TraversalUIView);
};
