#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardRunTimeDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORACameraManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

namespace Tarnwick::NASPickACard::GamePlay {

using Controller::PickACardDesignerDataManager;
using Controller::PickACardRunTimeDataManager;

DESCRIBE(VARORAEventManager, MEMBER(StatesRoot_))

namespace {

// Searches inactive objects, too, because the screen is hidden until the first encounter.
Ref<View::INASPickACardScreen> FindScreen() {
    for (auto* scene : scenes().loaded())
        for (auto& root : scene->roots()) if (auto screen = root->findBelow<View::INASPickACardScreen>(Find::All)) return screen;
    return nullptr;
}

}

void VARORAEventManager::Started() {
    mScreen = FindScreen();
    std::vector<VelmoFiniteStateMatchine<VARORAManagerStates>::State> states;
    for (auto& state : (StatesRoot_ ? *StatesRoot_ : object()).findAllBelow<VARORAStateBase>()) {
        state->StateHolder = this;
        states.push_back(state);
    }
    FSM.emplace(VARORAManagerStates::Inactive, states);
}

void VARORAEventManager::StartEvent(const std::string& eventId, const WorldObjects& worldObjects, std::function<void()> onEnterEvent) {
    auto runs = VARORARunManager::Get();
    mRestartAction = std::move(onEnterEvent);
    if (auto hero = manager<IEncounterHero>()) hero->BookMarkEventEnterdPos();
    Targets3DObjects.clear();
    for (auto& target : worldObjects.targets) {
        if (!Targets3DObjects.emplace(target->TargetIndex(), target).second)
            return logError(eventId + ": There is a conflicting event target ( " + target.as<Component>()->object().name
                + " ) with TargetIndex = " + std::to_string(target->TargetIndex()));
        target->ResetTarget();
    }
    if (auto cameras = manager<VARORACameraManager>()) cameras->SetEventCameraData(worldObjects.cameraShots);
    StandPoint = worldObjects.standPoint;

    auto event = PickACardDesignerDataManager::Get()->EventCollection.GetEventById(eventId);
    if (!event) return logError("We not able to find NAS PAC event with id = " + eventId);
    if (auto designedCount = event->TargetIds.size(), placedCount = worldObjects.targets.size(); designedCount != placedCount)
        logWarning(eventId + ": Designer data and Event Prefab Target count is mismatching.  Designer data contain "
            + std::to_string(designedCount) + " Targets and Prefab data contains " + std::to_string(placedCount) + " Targets");
    auto heroes = GetHeroDataSet(event->EventTriggers);
    if (!heroes[runs->ActiveHeroId].RuntimeHeroDeck) return logError(eventId + " can't start, because the hero has no deck");
    // Data of an earlier encounter only exists if the player has lost it and tries again. Then the last hint still counts.
    auto hintedAction = ActiveEventData ? ActiveEventData->GetHintedAction() : std::nullopt;
    ActiveEventData = std::make_unique<ActiveEventDataContainer>(
        event, ActiveEventDeck(runs->ActiveRunDeck, CreateRuntimeNasTargets(event->TargetIds)), runs->ActiveHeroId, std::move(heroes));
    if (auto tutorial = object().get<IFirstEncounterTutorial>();
        tutorial && runs->IsOnboardingRun && !IsOnboardingDone(OnBoardingEventUniqueId::VARORAEvent)) {
        ActiveEventData->IsOnBoardingEvent = true;
        tutorial->SetUp(*this);
    }
    if (auto helper = object().get<ILaterEncounterTutorial>()) helper->SetUp(*this);
    ActiveEventData->IsThenCardLocked = true;
    ActiveEventData->StartNewRound(hintedAction);
    ReportStart();
    if (CurrentState() == VARORAManagerStates::Inactive) ChangeState(VARORAManagerStates::EnteringEventIntro);
}

void VARORAEventManager::ReportStart() {
    using enum OnBoardingEventUniqueId;
    auto runs = VARORARunManager::Get();
    auto id = ActiveEventData->ActiveEventId().str();
    ReportEvent("Event_Started_PAC", {{"event_name", id}});
    ReportScreen(id, PACScreenClass::Event);
    VARORAAnalytics::LogIntroEventAnalytics();
    if (runs->ActiveRun && runs->ActiveRun->GetRunType() == RunType::Story)
        VARORAAnalytics::LogStoryEvent(runs->ActiveRun->RunUniqueId, true, runs->EventsFinished + 1, GlobalData::Get()->ActiveSelectedHero);
    if (IsOnboardingDone(FrontendMap) && IsOnboardingDone(SecondGeneralRun) && !IsOnboardingDone(ThirdGeneralRun)
        && !IsOnboardingDone(IntroEventZoomCard)) {
        Narrate("NACPAC_Event_Enlarge", {.hasTransparentBlocker = true});
        MarkOnboardingDone(IntroEventZoomCard);
    }
}

std::vector<InPlay<RunTimeCardNASTarget>> VARORAEventManager::CreateRuntimeNasTargets(const List<EventTarget>& targets) {
    auto data = PickACardDesignerDataManager::Get();
    std::vector<InPlay<RunTimeCardNASTarget>> all;
    int index = -1;
    for (auto& target : targets) {
        ++index;
        auto card = lookUp(data->TargetsCollection.CardCollection, target.TargetId);
        if (!card) {
            logError("There is no target " + target.TargetId.str() + ", so it is left out of the encounter");
            continue;
        }
        all.push_back(std::make_shared<RunTimeCardNASTarget>(card,
            target.IsReactionSetOverridden ? data->CustomReactionsCollection.GetReactionById(target.OverridenReactionSetId) : nullptr,
            target.IsTargetAdjectiveOverridden ? target.OverridenAdjectiveId : Text(""), index));
    }
    return all;
}

EventHeroes VARORAEventManager::GetHeroDataSet(const List<VARORAEventTrigger>& triggers) {
    auto runs = VARORARunManager::Get();
    // Loads the hero's deck again, because an encounter can make cards stronger or weaker, but only until the encounter ends.
    runs->ActiveRuntimeHeroDeck = PickACardRunTimeDataManager::Get()->LoadPlayerHeroDeck(runs->ActiveHeroDeckId);
    EventHeroes heroes;
    heroes[runs->ActiveHeroId] = {runs->ActiveHeroId, runs->ActiveRuntimeHeroDeck};
    for (auto& trigger : triggers)
        for (auto& action : trigger.TriggerActions) {
            auto* heroSwitch = dynamic_cast<const EventTriggerActionSwitchHeroAndLoadDeck*>(action.get());
            if (!heroSwitch) continue;
            if (heroes.contains(heroSwitch->HeroId))
                logWarning("Hero Id is already exisit in deck dict' continue with out adding duplicate kvp");
            else
                heroes[heroSwitch->HeroId] = {
                    heroSwitch->HeroId, PickACardRunTimeDataManager::Get()->LoadPlayerHeroDeck(heroSwitch->DeckId)};
        }
    return heroes;
}

void VARORAEventManager::StopActiveEvent() {
    if (auto view = manager<ITraversalView>()) view->ShowDefaultScreen();
    if (auto cameras = manager<VARORACameraManager>()) cameras->TransitFromNasCameraToTraversal();
}

}
