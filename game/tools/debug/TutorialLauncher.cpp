// Lets testers jump to any state of the main game's tutorial, from anywhere in the game. First changes to the mode of that state.
#include "engine/core/Describe.h"
#include "engine/screen/Dropdown.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/nas/controller/NASController.h"
#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "game/onboarding/main_tutorial/OnboardingNASEvent.h"
#include "game/onboarding/main_tutorial/OnboardingTraversalEvent.h"
#include "game/onboarding/main_tutorial/OnboardingWordUnlockEvent.h"
#include <set>

using namespace Onboarding;
using Tarnwick::MissionSystem::MissionController;
using Tarnwick::NAS::NASController;
using Tarnwick::NAS::NASState;

namespace {

// Tutorial states of the second walk through the city, and of the event to which this walk leads.
const std::set<std::string> secondHalf{"GoToSecondEvent", "TapTrashcan", "TapThrow", "SelectThrowAdverb", "SelectThrowTarget",
    "RecentlyUnlockedWord", "GrabMercenary"};

bool isIn(GameContextId mode) { return GameContextManager::IsIn(mode) && !GameContextManager::Get()->IsMiddleOfContextChange(); }

}

class TutorialLauncher : public Component {
public:
    // Goes to the state that is chosen in the list.
    void Go() {
        auto choice = std::size_t(States_->choice());
        stopRoutines();
        if (choice < mSteps.size() && mSteps[choice].event()) start(GoToStep(mSteps[choice]));
    }

private:
    struct Step {
        Ref<Onboarding::IOnboardingEvent> (*event)();
        std::string state;
    };

    template<class Event> void Offer(const std::string& name) {
        for (auto state : valuesOf<typename Event::States>()) {
            if (state == Event::States::Hidden) continue;
            mSteps.push_back({[] { return Event::Get().template as<IOnboardingEvent>(); }, std::string(nameOf(state))});
            States_->addOption(name + ": " + mSteps.back().state);
        }
    }

    void Started() override {
        Offer<OnboardingTraversalEvent>("Walk");
        Offer<OnboardingNASEvent>("Sentence");
        Offer<OnboardingMainGameTraversalEvent>("Coin");
        Offer<OnboardingWordUnlockEvent>("Word");
    }

    Routine GoToStep(Step step) {
        auto type = step.event()->GetOnboardingEventType();
        bool isWord = type == OnboardingEventUniqueID::WordUnlock;
        auto mode = isWord ? GameContextId::WordGame : GameContextId::OnboardingTraversal;
        auto tutorial = OnboardingManager::Get();
        tutorial->ResetOnboarding();
        tutorial->CurrentOnboardingProgress =
            secondHalf.contains(step.state) ? OnboardingProgress::SecondTraversal : OnboardingProgress::FirstTraversal;
        GameContextManager::Get()->ChangeContext(mode);
        auto isThere = [mode] { return isIn(mode); };
        co_await until(isThere);
        if (type == OnboardingEventUniqueID::NAS) co_await EnterEvent();
        step.event()->GoTo(step.state);
    }

    // Starts the event to which the walk leads, and skips the event's comic. Ends when the player can make sentences.
    Routine EnterEvent() {
        auto missions = MissionController::Get();
        missions->SetActiveEvent(missions->EventController().InstanceOf(OnboardingManager::Get()->WalkEventId()));
        missions->StartActiveEvent();
        auto isSeen = [] {
            auto comic = TheaterManager::Get();
            auto room = NASController::Get();
            if (comic && comic->ActivePanel() && room && room->CurrentState() == NASState::Intro) comic->SkipTheater();
            auto event = OnboardingNASEvent::Get();
            return event && event->IsActive();
        };
        co_await until(isSeen);
    }

    Ref<Dropdown> States_;
    std::vector<Step> mSteps;                  // in the order of the list States_
    DESCRIBED(TutorialLauncher);
};

DESCRIBE(TutorialLauncher, REQUIRED(States_), OPERATION(Go))
