#include "game/tools/cards/VARORADebugScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Button.h"
#include "engine/screen/Dropdown.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/GamePlay/VARORACameraManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/QuenorHeroID.h"
#include <algorithm>
#include <sstream>

namespace Tarnwick::NASPickACard::GamePlay {

DESCRIBE(VARORADebugScreen, MEMBER(DebugTextRoot_), MEMBER(Text_), REQUIRED(ObjectiveText_), REQUIRED(ObjectiveWindow_), MEMBER(Toggle_),
    MEMBER(ActionsDropDown), MEMBER(ShaderUserButton_), OPERATION(OnToggleDebugButtonPressed), OPERATION(OnUserClickUseAllHeroFinishers),
    OPERATION(OnPressSelectActionButton), OPERATION(DebugFinishRun), OPERATION(DebugFinishRunCardUpgrade), OPERATION(DebugToggleShaderUse),
    OPERATION(OnObjectiveTogglePressed), OPERATION_WITH(TestCamera, int))

namespace {

constexpr ActionCardType selectableActions[] = {ActionCardType::Attack, ActionCardType::Throw, ActionCardType::Give, ActionCardType::Talk,
    ActionCardType::Examine, ActionCardType::Use};

ActiveEventDataContainer* RunningEvent() {
    auto manager = VARORAEventManager::Get();
    return manager ? manager->Event() : nullptr;
}

std::string Number(std::optional<float> value) {
    std::ostringstream text;
    if (value) text << *value; else text << "null";
    return text.str();
}

}

void VARORADebugScreen::Created() {
    DebugTextRoot_->setActive(false);
    if (!host().isDevelopment()) return object().setActive(false);
    // Simulated players touch every button that they see. So the button is only shown together with the other tools for developers.
    Toggle_->setActive(bool(scenes().find("DeveloperTools")));
    ActionsDropDown->addOption("Any action");
    for (auto action : selectableActions) ActionsDropDown->addOption(std::string(nameOf(action)));
}

void VARORADebugScreen::Step(float) {
    if (input().keyWentDown("F2")) OnToggleDebugButtonPressed();
    if (!DebugTextRoot_->isSwitchedOn()) return;
    Text_->text = DebugText();
    auto events = VARORAEventManager::Get();
    // While the damage is shown, the encounter can't be ended.
    bool canWin = !events || events->CurrentState() != VARORAManagerStates::DamageSummaryState;
    for (auto* name : {"Reward", "Map"}) if (auto button = DebugTextRoot_->find(name)) button->get<Button>()->isInteractable = canWin;
    ObjectiveText_->text = events ? events->GetCurrentEventObjectiveStatus() : "";
}

void VARORADebugScreen::OnToggleDebugButtonPressed() { DebugTextRoot_->setActive(!DebugTextRoot_->isSwitchedOn()); }

std::string VARORADebugScreen::DebugText() {
    std::ostringstream text;
    auto runs = VARORARunManager::Get();
    text << "Run Id = " << (runs->ActiveRun ? runs->ActiveRun->RunUniqueId.str() : "-") << "\nRunEvents = { ";
    if (runs->ActiveRun) for (auto& id : runs->ActiveRun->EventIds) text << id.str() << ", ";
    text << "}\n";
    if (auto& deck = runs->ActiveRuntimeHeroDeck) {
        text << "Hero Id = " << nameOf(runs->ActiveHeroId) << "\n";
        constexpr std::pair<NASCardType, const char*> counts[] = {
            {NASCardType::Action, "Action"}, {NASCardType::AdverbMultiplier, "Adverb"}, {NASCardType::HeroFinisher, "Hero finishers"}};
        for (auto& [type, name] : counts) text << name << " count = " << deck->GetCardList(type).size() << "\n";
    }
    if (auto events = VARORAEventManager::Get()) text << "\nState = " << nameOf(events->CurrentState()) << "\n";
    auto* event = RunningEvent();
    if (!event || !event->ActiveRoundData) return text.str();
    auto& chain = event->ActiveRoundData->ActiveChain();
    text << "\nEvent Id = " << event->ActiveEventId().str() << "\nPass value = " << Number(chain.TryGetPassThreholdValue())
         << "\nHero Power = " << Number(chain.TryGetCurrentHeroPower())
         << "\nObjective State = " << nameOf(event->EventObjectiveController.GetLastKnownEventObjectiveState());
    for (auto& objective : event->EventDesignerData->EventObjectives_V2) text << "\nObjective = " << objective.ToString();
    text
         << "\nHero Finishers cheat active: " << (event->ActiveEventDeck.DEBUG_use_locked_hero_finishers ? "True" : "False")
         << "\nCurrent Hero Health = " << event->ActiveHeroHealth() << "\n\n"
         << event->GetDebugActionInfoText() << event->GetDebugNarrativeCardInfoText() << "\n"
         << event->GetDebugTargetInfoText();
    return text.str();
}

void VARORADebugScreen::OnUserClickUseAllHeroFinishers() {
    auto* event = RunningEvent();
    if (event) event->ActiveEventDeck.DEBUG_use_locked_hero_finishers ^= true;
}

void VARORADebugScreen::OnPressSelectActionButton() {
    auto* event = RunningEvent();
    int choice = ActionsDropDown->choice();
    if (event) event->ActiveEventDeck.SetGaranteedActionCard(choice > 0, selectableActions[std::max(choice - 1, 0)]);
}

void VARORADebugScreen::DebugFinishRunCardUpgrade() {
    DebugTextRoot_->setActive(false);
    auto runs = VARORARunManager::Get();
    runs->ActiveEventSuccess = true;
    runs->EventsFinished = runs->NumberOfEvents() - 1;
    runs->CountWin();
    auto events = VARORAEventManager::Get();
    // During an encounter, the state ClearingUp calls CheckRunFinished(), so this function needn't call it.
    if (events && events->CurrentState() != VARORAManagerStates::Inactive) events->ChangeState(VARORAManagerStates::ClearingUp);
    else runs->CheckRunFinished();
}

void VARORADebugScreen::DebugFinishRun() {
    DebugFinishRunCardUpgrade();
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
}

void VARORADebugScreen::DebugToggleShaderUse() {
    auto runs = VARORARunManager::Get();
    runs->UseShaders = !runs->UseShaders;
    ShaderUserButton_->colour = Colour::of(runs->UseShaders ? "leaf" : "coral");
}

void VARORADebugScreen::OnObjectiveTogglePressed() { ObjectiveWindow_->setActive(!ObjectiveWindow_->isSwitchedOn()); }

void VARORADebugScreen::TestCamera(int shot) {
    constexpr void (VARORACameraManager::*tests[])() = {
        &VARORACameraManager::Test1, &VARORACameraManager::Test2, &VARORACameraManager::Test3, &VARORACameraManager::Test4};
    for (auto& cameras : World::current().findAll<VARORACameraManager>()) (cameras.get()->*tests[std::clamp(shot, 1, 4) - 1])();
}

}
