#include "game/tools/StartInRun.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/NAS_PickACard/View/World/PACRunContext.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/VelmoSceneManager.h"

using Tarnwick::NASPickACard::GamePlay::PACRunContext;

DESCRIBE(StartInRun, MEMBER(RunId_), MEMBER(Hero_))

Routine StartInRun::SetUp() {
    World::current().part<Shortcut>().mode = GameContextId::PAC_Run;
    auto areManagersThere = [] { return bool(GameContextManager::Get()); };
    co_await until(areManagersThere);
    PACRunContext::ChooseRun(RunId_, Hero_);
}
