#include "game/tools/debug/FrontEndMapViewDebugger.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Dropdown.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

DESCRIBE(FrontEndMapViewDebugger, MEMBER(DebugPanel_), MEMBER(RunsDropDownList_), MEMBER(HeroUnlockDropDownList_),
    MEMBER(StoryRunsDropDownList_), OPERATION(ToggleDebug), OPERATION(LoadRun), OPERATION(LoadStoryRun), OPERATION(UnlockHero),
    OPERATION(UnlockAllCollectables), OPERATION(LockAllCollectables), OPERATION(SimulateProgress))

using Quenor_2_0::PlayerData::Controller::CardGameProgress;
using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager;
using Tarnwick::NASPickACard::Model::RunType;

static auto AllRuns() { return PickACardDesignerDataManager::Get()->RunCollection.GetAllRuns(); }

void FrontEndMapViewDebugger::Created() { if (host().build != Build::Development) object().setActive(false); }

Ref<FrontEndMapScreen> FrontEndMapViewDebugger::Map() const {
    auto view = LoadedFrontEnd();
    return view ? view->GetScreen(FrontEndUIViewScreens::MapScreen).as<FrontEndMapScreen>() : nullptr;
}

void FrontEndMapViewDebugger::ToggleDebug() {
    DebugPanel_->setActive(!DebugPanel_->isSwitchedOn());
    if (!DebugPanel_->isSwitchedOn()) return;
    for (auto* list : {&RunsDropDownList_, &HeroUnlockDropDownList_, &StoryRunsDropDownList_}) (*list)->setOptions({});
    for (auto& run : AllRuns()) {
        RunsDropDownList_->addOption(run->RunUniqueId);
        if (run->GetRunType() == RunType::Story) StoryRunsDropDownList_->addOption(run->RunUniqueId);
    }
    for (auto hero : valuesOf<QuenorHeroID>()) HeroUnlockDropDownList_->addOption(std::string(nameOf(hero)));
}

void FrontEndMapViewDebugger::LoadRun() {
    auto runs = AllRuns();
    if (auto chosen = std::size_t(RunsDropDownList_->choice()); chosen < runs.size()) Map()->OnClickRunButton(runs[chosen]);
}

void FrontEndMapViewDebugger::LoadStoryRun() { if (auto run = StoryRunsDropDownList_->chosen()) Map()->DebugLoadStory(run->text); }

void FrontEndMapViewDebugger::UnlockHero() {
    auto hero = QuenorHeroID(HeroUnlockDropDownList_->choice());
    if (!CardGameProgress().HeroUnlockedStatus[hero]) Map()->UnlockNewHeroDebug(hero);
}

void FrontEndMapViewDebugger::SetCollectables(bool isFound) {
    for (auto& [id, find] : CardGameProgress().PlayerCollectableController.CollectableProgress) {
        find.CollectedPieces = isFound ? find.NumberOfPieces : 0;
        find.IsNew = isFound;
    }
}

void FrontEndMapViewDebugger::SimulateProgress() {
    using enum OnBoardingEventUniqueId;
    for (auto flag :
        {CoreGamePlay, DictonaryScreen, HeroDeckScreen, FrontendMap, FirstGeneralRun, SecondGeneralRun, ThirdGeneralRun, FirstMastermindRun,
            OnboardingMastermindRunComplete, FirstAnnouncement, HalcyreTower1, HalcyreTower2, FirstSession, ShowRateMe})
        MarkOnboardingDone(flag);
    auto& save = CardGameProgress();
    save.StoryProgressionStep = 2;
    save.GeneralRunFinished = {"Run_HighStreet", "Run_ParkWalk"};
    for (auto hero : {QuenorHeroID::jorrun, QuenorHeroID::kestro, QuenorHeroID::quarrix, QuenorHeroID::lumira})
        save.HeroUnlockedStatus[hero] = true;
    int pieces = 0;
    for (auto& [id, find] : save.PlayerCollectableController.CollectableProgress) {
        find.CollectedPieces = pieces % (find.NumberOfPieces + 1);
        find.IsNew = pieces++ % 5 == 3;
    }
    int cards = 0;
    // Makes two of every three cards known to the player. About one in seven of these is marked as new.
    auto meet = [&](auto& collection) {
        for (auto& [id, card] : collection) {
            if (++cards % 3 == 0) continue;
            save.DictionaryProgressData.TryRegisterNewlyDiscoverdCard(card->GetTypeOfCard(), id);
            if (cards % 7 > 0) save.DictionaryProgressData.MarkCardNoLongerNewlyDiscoverdCard(card->GetTypeOfCard(), id);
        }
    };
    auto data = PickACardDesignerDataManager::Get();
    for (auto& [id, card] : data->ActionCardsCollection.CardCollection)
        save.DictionaryProgressData.TryRegisterNewlyDiscoverdCard(card->GetTypeOfCard(), id);
    meet(data->TargetsCollection.CardCollection);
    meet(data->AdverbMultipilerCardsCollection.CardCollection);
    meet(data->AdjectiveCardsCollection.CardCollection);
    PickACardPlayerSaveDataManager::Get()->Save();
}
