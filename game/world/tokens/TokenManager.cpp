#include "game/world/tokens/TokenManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/IAchievements.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/ListExtensions.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/view/VelmoTraversalScreen.h"

DESCRIBE(TokenLocation)
DESCRIBE(TokenObject)
DESCRIBE(TokenSettings, MEMBER(MaxSpawn), MEMBER(MinSpawn), MEMBER(SpawnRate), MEMBER(SpawnDelay))
DESCRIBE(TokenManager, MEMBER(TokenSettings_), MEMBER(MaxNumberOfTokensCollectable_), REQUIRED(TokenObject_), OPERATION(AddToken))

namespace {

PlayerProfile& profile() { return UserSaveDataManager::Get()->ActiveProfile(); }

int coinsInStreet() { return int(World::current().findAll<TokenObject>().size()); }

}

void TokenLocation::SpawnAtLocation(Ref<Object> original) { mToken = instantiate(original, Ref<Object>(&object())); }

void TokenObject::ZoneEntered(Collider& other) {
    if (other.object().tag != "Player") return;
    TokenManager::Get()->CollectToken(this);
    PlayFX(GameSFX::SFX::TOKEN);
}

void TokenManager::Created() {
    VelmoSingleton::Created();
    UserSaveDataManager::OnClearTokens.add(this, [] { profile().CollectedTokens = 0; });
    OnGiveTokenCheat.add(this, [this] {
        ++profile().CollectedTokens;
        UserSaveDataManager::Get()->Save();
        RefreshTokenUI();
    });
}

// ---- coins in the street

void TokenManager::SetUpTokenSpawns() {
    RefreshTokenUI();
    auto missions = manager<IMissions>();
    if (isTutorial() || (missions && missions->IsNewNAS())) return;
    for (int i = 0; i < TokenSettings_.MinSpawn; ++i) SpawnToken();
    stop(mTimer);
    mTimer = start(TokenSpawnTimer());
}

void TokenManager::SpawnToken() {
    if (GetTokenCount() >= MaxNumberOfTokensCollectable_) return;
    auto free = World::current().findAll<TokenLocation>();
    if (free.empty()) return;                  // there are no places for coins, because no street is loaded
    std::erase_if(free, [](auto& location) { return location->IsOccupied(); });
    if (free.empty()) return logError("Not enough token locations for our tokens! :(");
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    constexpr float clearance = 3; // coins appear at least so many metres from the hero, so that a hero who stands still gets none
    std::erase_if(
        free, [&](auto& location) { return hero && (location->transform().worldPosition() - hero->GetPosition()).length() < clearance; });
    if (free.empty()) return;
    RandomItem(free)->SpawnAtLocation(TokenObject_);
}

Routine TokenManager::TokenSpawnTimer() {
    while (true) {
        co_await seconds(TokenSettings_.SpawnRate);
        if (coinsInStreet() < TokenSettings_.MaxSpawn) start(TokenSpawnDelay());
    }
}

Routine TokenManager::TokenSpawnDelay() {
    co_await seconds(TokenSettings_.SpawnDelay);
    SpawnToken();
}

// If the player already has the maximum number of coins, all coins disappear from the street.
void TokenManager::CollectToken(Ref<TokenObject> token) {
    if (GetTokenCount() >= MaxNumberOfTokensCollectable_) {
        for (auto& each : World::current().findAll<TokenObject>()) each->object().destroy();
        return;
    }
    if (auto missions = manager<IMissions>(); missions && missions->IsSandboxModeOn()) ReportEvent("Sandbox_TokenCollected");
    ReportProgress(AchievementIDS::COLLECTED_TOKEN_5);
    token->object().setActive(false);
    token->object().destroy();
    bool isFirst = !std::exchange(profile().FirstTokenCollected, true);
    if (isFirst) {
        OnPickUpFirstToken();
        if (auto screen = VelmoTraversalScreen::Current()) screen->ShowFlyingToken();
    }
    AddToken();
}

// ---- the coins that the player owns

int TokenManager::GetTokenCount() const { return profile().CollectedTokens; }

void TokenManager::AddToken() {
    auto saves = UserSaveDataManager::Get();
    ++profile().CollectedTokens;
    if (saves->ActiveUserSeriesData()) ++saves->ActiveUserActData()->TokenCollected;
    saves->Save();
    ReportEvent("Tokens_Collected");
    RefreshTokenUI();
    if (auto screen = VelmoTraversalScreen::Current()) screen->CollectToken();
    bool knowsTheCity = Onboarding::OnboardingManager::Get()->ActualOnboardinState() >= Onboarding::OnboardingState::CompletedLevel;
    if (knowsTheCity && coinsInStreet() < TokenSettings_.MinSpawn) SpawnToken();
}

bool TokenManager::SpendToken(int cost) {
    if (GetTokenCount() < cost) return false;
    profile().CollectedTokens -= cost;
    for (int i = 0; i < cost; ++i) ReportEvent("Tokens_Spent");
    return true;
}

void TokenManager::RefreshTokenUI() const {
    if (auto screen = VelmoTraversalScreen::Current()) screen->UpdateTokenValue(GetTokenCount());
}
