// Tests the coins that lie in the street, and those that the player has collected.
#include "engine/screen/Label.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/persistence/Serialization.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "game/world/view/VelmoTraversalScreen.h"
#include "tests/world/CityWalk.h"

namespace {

using ::testing::SizeIs;

struct Tokens : CityWalk {
    Ref<TokenManager> tokens = TokenManager::Get();
    std::vector<Ref<TokenObject>> lying() { return game.findAll<TokenObject>(); }
    void walkTo(Ref<TokenObject> token) {
        Tarnwick::PlayerController::VelmoPlayerController::Get()->Teleport(token->transform().worldPosition());
        game.run(0.5);
    }
    static PlayerProfile stored() { return Serialization::ReadFileFromXML<SaveData>("UserSaveData/GeneralSaveData.xml").Slot.at(0); }
};

TEST_F(Tokens, CollectedCoinsAreCountedAndSavedAndNewOnesAppear) {
    Counter first(TokenManager::OnPickUpFirstToken);
    ASSERT_THAT(lying(), SizeIs(6));
    walkTo(lying().at(0));
    EXPECT_THAT(lying(), SizeIs(5));
    EXPECT_EQ(VelmoTraversalScreen::Current()->TokenText_->text, "01");
    EXPECT_EQ(stored().CollectedTokens, 1);
    EXPECT_TRUE(stored().FirstTokenCollected);
    game.picture("token-first");
    walkTo(lying().at(0));
    EXPECT_EQ(tokens->GetTokenCount(), 2);
    EXPECT_EQ(first, 1);
    game.run(300);
    EXPECT_THAT(lying(), SizeIs(8)) << "new coins must appear, up to the maximum";
    EXPECT_EQ(tokens->GetTokenCount(), 2) << "no coin may appear where the hero stands";
    std::set<Vector3, bool (*)(const Vector3&, const Vector3&)> places(
        [](auto& a, auto& b) { return std::pair(a.x, a.z) < std::pair(b.x, b.z); });
    for (auto& each : lying()) EXPECT_TRUE(places.insert(each->transform().worldPosition()).second) << "two coins are in the same place";
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// Players should find coins, so no coin may appear where the hero stands.
TEST_F(Tokens, NewCoinsAppearAwayFromTheHero) {
    for (auto& token : lying()) token->object().destroyNow();
    auto places = game.findAll<TokenLocation>();
    ASSERT_GE(places.size(), 2u);
    for (std::size_t i = 2; i < places.size(); ++i) places[i]->object().destroyNow();
    auto occupiedPlace = places[0]->transform().worldPosition();
    Tarnwick::PlayerController::VelmoPlayerController::Get()->Teleport(occupiedPlace);
    game.run(120);
    ASSERT_THAT(lying(), SizeIs(1)) << "only the location away from the hero may get a coin";
    EXPECT_GT((lying()[0]->transform().worldPosition() - occupiedPlace).length(), 3);
    EXPECT_EQ(tokens->GetTokenCount(), 0);
}

TEST_F(Tokens, SpendTokenFailsIfThereAreTooFewCoins) {
    EXPECT_FALSE(tokens->SpendToken(1));
    tokens->AddToken();
    tokens->AddToken();
    EXPECT_FALSE(tokens->SpendToken(3));
    EXPECT_TRUE(tokens->SpendToken(2));
    EXPECT_EQ(tokens->GetTokenCount(), 0);
}

TEST_F(Tokens, TokenButtonOpensTheWordGameEvenIfTheCoinWasWonAndNotCollected) {
    tokens->AddToken();
    VelmoTraversalScreen::Current()->OnClickToken();
    arrive(GameContextId::WordGame);
    EXPECT_TRUE(IsIn(GameContextId::WordGame));
}

TEST_F(Tokens, CoinsDisappearWhenThePlayerHasTheMaximum) {
    UserSaveDataManager::Get()->ActiveProfile().CollectedTokens = 99;
    walkTo(lying().at(0));
    EXPECT_THAT(lying(), SizeIs(0));
    game.run(60);
    EXPECT_THAT(lying(), SizeIs(0));
    EXPECT_EQ(tokens->GetTokenCount(), 99);
}

TEST_F(Tokens, NoCoinsAppearDuringTheTutorial) {
    for (auto& each : lying()) each->object().destroyNow();
    Onboarding::OnboardingManager::Get()->ResetOnboarding();
    tokens->SetUpTokenSpawns();
    EXPECT_THAT(lying(), SizeIs(0));
}

}
