// For testers: any state of the main game's tutorial, wherever the game is now. It goes to where that state belongs, and begins it there.
#pragma once
#include "game/onboarding/main_tutorial/OnboardingEventBase.h"

namespace engine { class Dropdown; }

class TutorialLauncher : public Component {
public:
    void Go();                                 // to the state that is chosen in the list

private:
    struct Step {
        Ref<Onboarding::IOnboardingEvent> (*event)();
        std::string state;
    };
    template<class Event> void Offer(const std::string& name);
    void Started() override;
    Routine Lead(Step);
    Routine EnterEvent();

    Ref<Dropdown> States_;
    std::vector<Step> mSteps;                  // in the list's order
    DESCRIBED(TutorialLauncher);
};
