// Memory use must not grow while the player switches between modes. benchmarks/ui/EveningBenchmark.cpp plays for a whole evening, and shows
// what uses the memory.
#include "game/Launch.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/HeapUse.h"
#include "tests/TestGame.h"

namespace {

struct Visits {
    TestGame game{Build::Release};

    Visits() {
        game.openWindow(640, 360);
        game.part<Shortcut>().mode = GameContextId::FrontEnd;
        game.load("01_Main");
        rest(5);
    }
    void rest(int seconds) {                   // waits, and draws a picture every second
        for (int i = 0; i < seconds; ++i) {
            game.frames(20, 0.05f);
            screen().drawWindow();
        }
    }
    void go(GameContextId place) {
        auto modes = GameContextManager::Get();
        std::vector<std::string> words;
        modes->GetGameContext(place)->ChooseForShortcut(words);
        modes->ChangeContext(place);
        for (int i = 0;
             i < 60 && (currentMode() != EnumName(place).str() || modes->IsMiddleOfContextChange() || LoadingScreen::Get()->IsCovering());
             ++i) {
            rest(1);
            game.tap(screen().size() * 0.5f);                  // turns the pages, if the mode begins with a comic
        }
        EXPECT_EQ(currentMode(), EnumName(place).str());
        rest(3);
    }
    double heapAfterRounds(int rounds) {       // visits all places, and returns the memory in use in MB after their pictures were evicted
        for (; rounds > 0; --rounds)
            for (auto place : {GameContextId::Explore, GameContextId::NASVersion01, GameContextId::PAC_Run, GameContextId::FrontEnd})
                go(place);
        rest(25);
        return heapUse();
    }
};

TEST(Memory, MemoryUseDoesNotGrowWhenThePlayerVisitsTheSamePlacesAgain) {
    Visits visits;
    double first = visits.heapAfterRounds(1), later = visits.heapAfterRounds(1);
    // Memory use varies a little from round to round, so only the lowest value counts. A leak would increase all values.
    for (int i = 0; i < 2; ++i) later = std::min(later, visits.heapAfterRounds(1));
    EXPECT_LT(later - first, 2) << "MB more than the " << first << " after the first round";
}

}
