// Checks all panels of the card game: no face may be cut off or covered, no speech bubble may leave the picture, and all words must fit.
// Each panel is checked with all groups of characters that it can show, and one hero for each group. With TARNWICK_PANELS=everybody, it is
// checked with every hero, which takes minutes.
#include "game/kernel/QuenorHeroID.h"
#include "tests/InParts.h"
#include "tests/VelmoTheater/CardPanel.h"
#include "tests/VelmoTheater/CastOfPanels.h"
#include "tests/VelmoTheater/PanelFaults.h"

namespace {

struct PanelFaults : testing::Test, InParts<4> {};
TEST_P(PanelFaults, NoFaceIsCutOffOrCoveredAndAllWordsFit) {
    TestScreen world;
    useResources(world);
    std::string asked = std::getenv("TARNWICK_PANELS") ? std::getenv("TARNWICK_PANELS") : "";
    std::vector<std::string> heroes;
    for (auto hero : valuesOf<QuenorHeroID>()) if (hero < QuenorHeroID::vantor) heroes.emplace_back(nameOf(hero));
    int panels = GetParam(), bad = 0;
    for (auto& [id, casts] : partOf(castOfPanels()))
        for (auto& cast : casts)
            for (std::size_t hero = 0; hero < (asked == "everybody" ? heroes.size() : 1); ++hero) {
                std::vector<std::string> actors{heroes[(std::size_t(panels) * 5 + hero) % heroes.size()]};
                actors.insert(actors.end(), cast.begin(), cast.end());
                auto panel = showAtRest(world, cardPanel(id, actors), unsigned(panels) + 1, true);
                ++panels;
                auto faults = faultsOf(*panel);
                bad += !faults.empty();
                std::string names;
                for (auto& actor : actors) names += " " + actor;
                for (auto& fault : faults) ADD_FAILURE() << id << names << ": " << fault;
                panel->object().destroyNow();
            }
    std::cout << bad << " of " << panels - GetParam() << " panels have faults\n";
    EXPECT_THAT(world.errors(), ::testing::IsEmpty());
}
IN_PARTS(PanelFaults);

}
