// A screen for developers, with the data of the running encounter and buttons to win the run. In development builds, F2 and a small button
// at the top show and hide the screen. In other builds, the screen deactivates itself.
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

class VARORADebugScreen : public Component {
public:
    void OnToggleDebugButtonPressed() { DebugTextRoot_->setActive(!DebugTextRoot_->isSwitchedOn()); }          // shows or hides the screen
    // Switches an option on or off; while it is on, every new hand contains the hero's finisher.
    void OnUserClickUseAllHeroFinishers() {
        auto* event = RunningEvent();
        if (event) event->ActiveEventDeck.DEBUG_use_locked_hero_finishers ^= true;
    }
    // From now on, every new hand contains the action that is chosen in the dropdown.
    void OnPressSelectActionButton() {
        auto* event = RunningEvent();
        int choice = ActionsDropDown->choice();
        if (event) event->ActiveEventDeck.SetGaranteedActionCard(choice > 0, selectableActions[std::max(choice - 1, 0)]);
    }
    // Wins the run and returns to the map.
    void DebugFinishRun() {
        DebugFinishRunCardUpgrade();
        GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    }

    // Wins the run and continues with its reward.
    void DebugFinishRunCardUpgrade() {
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

    void DebugToggleShaderUse() {
        auto runs = VARORARunManager::Get();
        runs->UseShaders = !runs->UseShaders;
        ShaderUserButton_->colour = Colour::of(runs->UseShaders ? "leaf" : "coral");
    }
    // Shows or hides a window with the objectives.
    void OnObjectiveTogglePressed() { ObjectiveWindow_->setActive(!ObjectiveWindow_->isSwitchedOn()); }
    // Shows one of the camera shots (1 to 4) of the encounter and its first target.
    void TestCamera(int shot) {
        constexpr void (VARORACameraManager::*tests[])() = {
            &VARORACameraManager::Test1, &VARORACameraManager::Test2, &VARORACameraManager::Test3, &VARORACameraManager::Test4};
        for (auto& cameras : World::current().findAll<VARORACameraManager>()) (cameras.get()->*tests[std::clamp(shot, 1, 4) - 1])();
    }

private:
    void Created() override {
        DebugTextRoot_->setActive(false);
        if (!host().isDevelopment()) return object().setActive(false);
        // Simulated players touch every button that they see. So the button is only shown together with the other tools for developers.
        Toggle_->setActive(bool(scenes().find("DeveloperTools")));
        ActionsDropDown->addOption("Any action");
        for (auto action : selectableActions) ActionsDropDown->addOption(std::string(nameOf(action)));
    }

    void Step(float) override {
        if (input().keyWentDown("F2")) OnToggleDebugButtonPressed();
        if (!DebugTextRoot_->isSwitchedOn()) return;
        Text_->text = DebugText();
        auto events = VARORAEventManager::Get();
        // While the damage is shown, the encounter can't be ended.
        bool canWin = !events || events->CurrentState() != VARORAManagerStates::DamageSummaryState;
        for (auto* name : {"Reward", "Map"}) if (auto button = DebugTextRoot_->find(name)) button->get<Button>()->isInteractable = canWin;
        ObjectiveText_->text = events ? events->GetCurrentEventObjectiveStatus() : "";
    }

    static std::string DebugText() {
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

    Ref<Object> DebugTextRoot_;
    Ref<Label> Text_, ObjectiveText_;
    Ref<Object> ObjectiveWindow_, Toggle_;
    Ref<Dropdown> ActionsDropDown;
    Ref<Image> ShaderUserButton_;
    DESCRIBED(VARORADebugScreen);
};

DESCRIBE(VARORADebugScreen, MEMBER(DebugTextRoot_), MEMBER(Text_), REQUIRED(ObjectiveText_), REQUIRED(ObjectiveWindow_), MEMBER(Toggle_),
    MEMBER(ActionsDropDown), MEMBER(ShaderUserButton_), OPERATION(OnToggleDebugButtonPressed), OPERATION(OnUserClickUseAllHeroFinishers),
    OPERATION(OnPressSelectActionButton), OPERATION(DebugFinishRun), OPERATION(DebugFinishRunCardUpgrade), OPERATION(DebugToggleShaderUse),
    OPERATION(OnObjectiveTogglePressed), OPERATION_WITH(TestCamera, int))

}
