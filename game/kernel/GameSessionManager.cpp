#include "game/kernel/GameSessionManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "game/kernel/Manager.h"

DESCRIBE(GameSessionManager)

void GameSessionManager::StartCountingTime() { mFirstTimeVisible = clock().realNow(); }

int GameSessionManager::SecondsSince(double moment) const { return int(clock().realNow() - moment); }

void GameSessionManager::FinishCountingTime() {
    if (auto total = manager<IPlayTimeTotal>()) total->AddSecondsPlayed(SecondsSince(mFirstTimeVisible));
}

int GameSessionManager::GetTotalTime() const { return manager<IPlayTimeTotal>()->TotalSecondsPlayed() + SecondsSince(mFirstTimeVisible); }

void GameSessionManager::AddToTimeLedger(const std::string& name) { mTimeLedger[name] = clock().realNow(); }

int GameSessionManager::GetFromTimeLedger(const std::string& name) const {
    auto found = mTimeLedger.find(name);
    return found == mTimeLedger.end() ? -1 : SecondsSince(found->second);
}
