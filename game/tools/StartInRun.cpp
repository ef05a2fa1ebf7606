#include "game/tools/StartInRun.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/VelmoSceneManager.h"
#include <stdexcept>

using Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager;
using Tarnwick::NASPickACard::GamePlay::VARORARunManager;

DESCRIBE(StartInRun, MEMBER(RunId_), MEMBER(Hero_))

Routine StartInRun::SetUp() {
    World::current().part<Shortcut>().mode = GameContextId::PAC_Run;
    auto areManagersThere = [] { return bool(GameContextManager::Get()); };
    co_await until(areManagersThere);
    SetUpRun();
}

void StartInRun::SetUpRun() {
    auto runs = VARORARunManager::Get();
    auto data = PickACardDesignerDataManager::Get();
    auto run = runs->CurrentRunList.empty() ? nullptr : runs->CurrentRunList.front();
    if (!RunId_.empty()) for (auto& each : data->RunCollection.GetAllRuns()) if (each->RunUniqueId == RunId_) run = each;
    auto deck = data->HeroDecksCollection.GetNoneFTUHeroDeck(Hero_);
    if (!run || !deck) throw std::invalid_argument("there is no run " + RunId_.str() + " for " + std::string(nameOf(Hero_)));

    HeroSettingsManager::Get()->SetHero(std::string(nameOf(Hero_)));
    auto global = GlobalData::Get();
    global->ActiveSelectedHero = Hero_;
    global->ActiveSelectedDeckId = deck->UniqueDeckId;
    global->ActiveRun = run;
    runs->SetUpRun(run->GetRunType(), run->RunUniqueId, Hero_, deck->UniqueDeckId);
}
