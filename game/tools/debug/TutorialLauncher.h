// Lets testers jump to any state of the main game's tutorial, from anywhere in the game. First changes to the mode of that state.
#pragma once
#include "game/onboarding/main_tutorial/OnboardingEventBase.h"

namespace engine { class Dropdown; }

class TutorialLauncher : public Component {
public:
    void Go();                                 // goes to the state that is chosen in the list

private:
    struct Step {
        Ref<Onboarding::IOnboardingEvent> (*event)();
        std::string state;
    };
    template<class Event> void Offer(const std::string& name);
    void Started() override;
    Routine GoToStep(Step);
    Routine EnterEvent();

    Ref<Dropdown> States_;
    std::vector<Step> mSteps;                  // in the order of the list States_
    DESCRIBED(TutorialLauncher);
};
