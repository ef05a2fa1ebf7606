// Simulated children who do what the comic recommends.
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
    for (bool usesAdverbs : {true, false, false}) {
        saysHow = usesAdverbs;
        for (auto& run : Controller::PickACardDesignerDataManager::Get()->RunCollection.GetAllRuns()) {
            if (run->RunUniqueId == "OnBoarding_PAC_01") continue;
            runs.SetUpRun(run->GetRunType(), run->RunUniqueId, QuenorHeroID::tovira, "deck_tovira");
            for (auto& event : run->EventIds) {
                table->caption.clear();
                WinEvent(event);
            }
        }
    }
    EXPECT_GT(followed, 40);
}

}
}
