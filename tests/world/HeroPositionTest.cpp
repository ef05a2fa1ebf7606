#include "game/world/player/VelmoPlayerController.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/onboarding/OnboardingManager.h"
#include "tests/world/CityWalk.h"

// Tests where the hero stands when the player comes back to a street.
struct HeroPosition : CityWalk {
    void go(GameContextId next) { GameContextManager::Get()->ChangeContext(next); game.run(1); arrive(next); game.run(1); }
    float x() { return Tarnwick::PlayerController::VelmoPlayerController::Get()->GetPosition().x; }
    void put(float at) { Tarnwick::PlayerController::VelmoPlayerController::Get()->Teleport({at, 0, 0}); game.run(0.5); }
};

TEST_F(HeroPosition, HeroReturnsToTheLastPositionInTheStreet) {
    put(10);
    go(GameContextId::FrontEnd);
    go(GameContextId::Explore);
    EXPECT_NEAR(x(), 10, 1);
    put(-20);
    go(GameContextId::WordGame);
    go(GameContextId::Explore);
    EXPECT_NEAR(x(), -20, 1);
    put(-8);
    go(GameContextId::WordGame);
    go(GameContextId::FrontEnd);
    go(GameContextId::Explore);
    EXPECT_NEAR(x(), -8, 1);
    go(GameContextId::FrontEnd);
    UserSaveDataManager::Get()->ActiveUserActData()->PlayerPosition.x = 90;
    go(GameContextId::Explore);
    EXPECT_NEAR(x(), -5, 1) << "the saved position is beyond the street's end, so the hero must be at the start";
}

TEST_F(HeroPosition, PositionInAStoryIsKeptWhileTheTutorialIsPlayed) {
    auto saves = UserSaveDataManager::Get();
    saves->CreateNewActProfile(*Guid::of("11111111-1111-1111-1111-111111111111"), 0, "tovira");
    put(14);
    go(GameContextId::FrontEnd);
    Onboarding::OnboardingManager::Get()->ResetOnboarding();
    go(GameContextId::OnboardingTraversal);
    EXPECT_NEAR(x(), -5, 1) << "the tutorial must begin at the start of its street";
    put(-12);
    go(GameContextId::FrontEnd);
    EXPECT_NEAR(saves->ActiveUserActData()->PlayerPosition.x, 14, 1);
}
