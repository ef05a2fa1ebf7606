#include "engine/core/RecordXml.h"
#include "game/MissionsEngine/Series.h"
#include "game/services/analytics/QuenorAnalytics.h"
#include "tests/TestGame.h"

namespace {

TEST(StoryEventIds, ContainTheNameOfTheSeriesOrTheIdOfAnUnknownSeries) {
    TestGame game;
    auto race = std::make_shared<Series>("the big race");
    SeriesCollection library;
    library.Series[race->UniqueID] = race;
    game.write(std::string(SeriesCollection::DATA_PATH) + ".xml", toXml(library));
    Guid unknown = Guid::random();
    EXPECT_EQ(QuenorAnalytics::GetIssueStartedEventID(*Guid::of("5f54e4f4-b126-4159-aca0-dc7cd250bdb3"), 2), "Murkflood_Iss2_Started");
    EXPECT_EQ(QuenorAnalytics::GetAlterEgoCompletedEventID(race->UniqueID, 1), "TheBigRace_Iss1_AlterEgo_Comp");
    EXPECT_EQ(QuenorAnalytics::GetOutroCompletedEventID(unknown, 0), unknown.str() + "_Iss0_Outro_Comp");
}

}
