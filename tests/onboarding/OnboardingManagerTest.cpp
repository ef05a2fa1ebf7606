#include "game/onboarding/OnboardingManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "game/onboarding/main_tutorial/OnboardingNASEvent.h"
#include "game/onboarding/main_tutorial/OnboardingTraversalEvent.h"
#include "game/onboarding/main_tutorial/OnboardingWordUnlockEvent.h"
#include "game/persistence/Serialization.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "tests/world/CityWalk.h"

namespace {

using namespace Onboarding;
using WordUnlock = OnboardingWordUnlockState;

ENUM(StreetViews, Street)

struct Tutorial : ::testing::Test {
    TestGame game;
    Ref<OnboardingManager> tutorial = game.add("<object><OnboardingManager/></object>")->get<OnboardingManager>();
    Ref<UserSaveDataManager> saves = game.add("<object><UserSaveDataManager/></object>")->get<UserSaveDataManager>();
    PlayerProfile& profile() { return saves->ActiveProfile(); }
    static PlayerProfile stored() { return Serialization::ReadFileFromXML<SaveData>("UserSaveData/GeneralSaveData.xml").Slot.at(0); }
};

TEST_F(Tutorial, StatesAreStoredByNameInTheProfile) {
    EXPECT_EQ(tutorial->ActualOnboardinState(), OnboardingState::NotPlayed);
    EXPECT_TRUE(profile().OnBoardingState.isNone());
    EXPECT_EQ(tutorial->WordUnlockOnboardingState(), WordUnlock::NotDone);
    EXPECT_EQ(stored().OnboardingWordUnlockState, "NotDone");
    profile().OnBoardingState = "Played";
    EXPECT_EQ(tutorial->ActualOnboardinState(), OnboardingState::Played);
    profile().OnBoardingState = profile().OnboardingWordUnlockState = "nonsense";
    EXPECT_EQ(tutorial->ActualOnboardinState(), OnboardingState::Played);
    EXPECT_EQ(tutorial->WordUnlockOnboardingState(), WordUnlock::NotDone);
    saves->DisableOnboarding = true;
    EXPECT_EQ(tutorial->ActualOnboardinState(), OnboardingState::CompletedAll);
    EXPECT_EQ(tutorial->WordUnlockOnboardingState(), WordUnlock::Done);
}

TEST_F(Tutorial, UnfinishedWordTutorialIsRepeatedUntilThePlayerHasAWord) {
    struct { const char* before; bool hasWord; WordUnlock after;
    } cases[] = {{"BackToExit", false, WordUnlock::NotDone}, {"BackToExit", true, WordUnlock::Done}, {"Done", false, WordUnlock::Done},
        {"", true, WordUnlock::Done}};
    for (auto& c : cases) {
        tutorial->IsInitialize = false;
        profile().OnboardingWordUnlockState = c.before;
        profile().UnlockedSynonyms.clear();
        if (c.hasWord) profile().UnlockedSynonyms.push_back("grab");
        tutorial->Initialize();
        EXPECT_EQ(tutorial->WordUnlockOnboardingState(), c.after) << c.before << c.hasWord;
    }
    tutorial->ResetOnboarding();
    EXPECT_EQ(tutorial->WordUnlockOnboardingState(), WordUnlock::Done)
        << "the screens for words must stay open for players who have a word";
}

TEST_F(Tutorial, EachStateHasADialog) {
    game.add("<object><PickACardDesignerDataManager/></object>");
    auto& dialogs = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get()->NarrativeDialogCollection;
    auto check = [&](auto states) {
        for (auto state : states) {
            auto dialog = dialogs.GetNarrativeDialog(OnboardingManager::PopupMessages(nameOf(state)));
            EXPECT_TRUE(dialog || nameOf(state) == "Hidden") << nameOf(state);
        }
    };
    check(valuesOf<OnboardingTraversalEventStateIDs>());
    check(valuesOf<OnboardingNASEventStateIDs>());
    check(valuesOf<OnboardingMainGameTraversalStateIDs>());
    check(valuesOf<OnboardingWordUnlockEventStateIDs>());
}

TEST_F(Tutorial, ProfileIsNotSavedDuringTheGuidedFirstPlay) {
    tutorial->SetActualOnboardinState(OnboardingState::CompletedAll);
    tutorial->ResetOnboarding();
    EXPECT_EQ(tutorial->ActualOnboardinState(), OnboardingState::NotPlayed);
    profile().CollectedTokens = 3;
    saves->Save();
    EXPECT_EQ(stored().OnBoardingState, "CompletedAll");
    EXPECT_EQ(stored().CollectedTokens, 0);
    tutorial->CompleteOnboarding();
    EXPECT_FALSE(tutorial->IsOnboardingActive());
    EXPECT_EQ(tutorial->CurrentOnboardingProgress, OnboardingProgress::Done);
    EXPECT_EQ(stored().OnBoardingState, "CompletedLevel");
    EXPECT_EQ(stored().CollectedTokens, 3);
}

// Players can find their first coin during an event, when the coin button is hidden. The button is explained only once, so the explanation
// must wait until it is visible.
TEST(FirstCoin, IsExplainedAsSoonAsTheTokenButtonIsVisible) {
    TestGame game("05_GlobalManagers", "12_UI");
    game.write("Prefabs/UI/StreetUI.xml", R"(<object at="fill"><UIOverlayViewBase RootOfUi="Root"/><object name="Root" at="fill">
        <object name="TokenButton" size="200 100" active="false"><Image/></object>
        <template from="Prefabs/UI/Guide/Pointing"/></object></object>)");
    VelmoUIManager::Get()->OpenUIView(StreetViews::Street);
    OnboardingMainGameTraversalEvent::Get()->ChangeState(OnboardingMainGameTraversalStateIDs::PickUpToken);
    game.run(5);
    EXPECT_FALSE(manager<Pointing>()->target);
    VelmoUIManager::Get()->ActiveOverlayView()->object().find("Root/TokenButton")->setActive(true);
    game.run(2);
    ASSERT_TRUE(manager<Pointing>()->target);
    EXPECT_EQ(manager<Pointing>()->target->name, "TokenButton");
}

struct FirstCoinInTheStreet : CityWalk {
    Ref<Tarnwick::PlayerController::VelmoPlayerController> hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    void find() {
        hero->Teleport(game.findAll<TokenObject>().at(0)->transform().worldPosition());
        game.run(3);
        ASSERT_TRUE(game.sees("A coin!"));
    }
};

TEST_F(FirstCoinInTheStreet, StopsTheHeroUntilTheTokenButtonIsTouched) {
    auto run = [&] {
        auto from = hero->GetPosition();
        game.hold("1500,330");
        game.run(2);
        game.letGo();
        return (hero->GetPosition() - from).length();
    };
    find();
    EXPECT_LT(run(), 0.1f);
    for (int i = 0; i < 20 && game.Player::find("Blocker"); ++i) game.tap("Blocker"), game.run(0.5);
    game.run(15);
    ASSERT_TRUE(manager<Pointing>()->target);
    EXPECT_EQ(manager<Pointing>()->target->name, "TokenButton");
    EXPECT_LT(run(), 0.1f);
    game.press("Escape");
    game.run(1);
    EXPECT_TRUE(game.sees("Are you sure you want to return to the main menu?"));
    game.tap("\"No\"");
    game.run(1);
    game.tap("TokenButton");
    arrive(GameContextId::WordGame);
    EXPECT_TRUE(IsIn(GameContextId::WordGame));
}

TEST_F(FirstCoinInTheStreet, LessonEndsWhenThePlayerLeavesTheStreet) {
    find();
    for (auto mode : {GameContextId::FrontEnd, GameContextId::Explore}) {
        GameContextManager::Get()->ChangeContext(mode);
        arrive(mode);
        EXPECT_EQ(OnboardingMainGameTraversalEvent::Get()->CurrentState(), OnboardingMainGameTraversalStateIDs::Hidden);
    }
}

TEST_F(FirstCoinInTheStreet, IsAlsoExplainedAfterAVisitToTheShop) {
    game.tap("DictionaryButton");
    arrive(GameContextId::WordGame);
    game.run(1);
    game.press("Escape");
    arrive(GameContextId::Explore);
    find();
}

}
