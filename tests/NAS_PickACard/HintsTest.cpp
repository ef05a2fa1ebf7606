// Simulated children who do what the game recommends: the comic in its captions, or the pointing hand.
#include "game/NAS_PickACard/GamePlay/Advice.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/NAS_PickACard/PlayedRuns.h"
#include <regex>

namespace Tarnwick::NASPickACard::GamePlay {
namespace {

// If the last caption names an action, as in "Use the trombone!", the player chooses this action.
struct FollowedCaptions : PlayedRuns {
    int followed = 0;

    void ChooseCards() override {
        static const std::regex recommendation("\\b(Attack|Throw|Examine|Talk|Give|Use)\\b");
        std::smatch verb;
        bool isHint = std::regex_search(table->caption, verb, recommendation);
        likes.clear();
        if (isHint) {
            for (auto action : valuesOf<ActionCardType>()) if (nameOf(action) == verb.str()) likes = {action};
            hintedActions.clear();             // the player may have tried this action before
        }
        PlayedRuns::ChooseCards();
        if (!isHint) return;
        auto& sentence = VARORAEventManager::Get()->Event()->ActiveRoundData->ActiveChain();
        EXPECT_EQ(sentence.SelectedAcionCard->ActionCardType(), likes[0]) << "after the hint: " << table->caption;
        ++followed;
    }
};

TEST_F(FollowedCaptions, ActionThatTheLastCaptionNamesCanBePlayedNextAlsoAfterALoss) {
    saysHow = false;                           // weak sentences lead to more hints
    for (auto& run : Controller::PickACardDesignerDataManager::Get()->RunCollection.GetAllRuns()) {
        if (run->RunUniqueId == "OnBoarding_PAC_01") continue;
        runs.SetUpRun(run->GetRunType(), run->RunUniqueId, QuenorHeroID::tovira, "deck_tovira");
        for (auto& event : run->EventIds) {
            table->caption.clear();
            WinEvent(event);
        }
    }
    EXPECT_GT(followed, 20);
}

struct FollowedHand : PlayedRuns {
    void ChooseCards() override {
        auto& sentence = VARORAEventManager::Get()->Event()->ActiveRoundData->ActiveChain();
        for (auto& card : BestSentence(sentence)) table->Tap(card);
    }
};

// If no sentence in the hand works, the pointing hand must not waste hearts. A loss is possible, but rare: 1 in 2,000 encounters.
TEST_F(FollowedHand, LeadsEveryHeroToAWinAgainstMasterminds) {
    auto data = Controller::PickACardDesignerDataManager::Get();
    int played = 0, won = 0;
    for (auto& [deck, designed] : data->HeroDecksCollection.QuenorHeroDecks)
        for (auto& run : data->RunCollection.GetAllRuns()) {
            if (designed->IsOnBoardingVarient || run->GetRunType() != RunType::Mastermind) continue;
            runs.SetUpRun(RunType::Mastermind, run->RunUniqueId, designed->UniqueHeroId, deck);
            for (auto& event : run->EventIds) {
                ++played;
                bool isWon = PlayEvent(event);
                won += isWon;
                if (!isWon) table->backToMap();
            }
        }
    EXPECT_GT(played, 100);
    EXPECT_GE(won, played - 1);
}

}
}
