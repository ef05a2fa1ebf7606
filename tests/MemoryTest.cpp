// Whoever goes back and forth for an evening needs no more memory than at its start. benchmarks/ui/EveningBenchmark.cpp plays a whole one,
// and tells what takes it.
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
    void rest(int seconds) {                   // with a picture now and then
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
            game.tap(screen().size() * 0.5f);                  // through the comic before it
        }
        EXPECT_EQ(currentMode(), EnumName(place).str());
        rest(3);
    }
    double after(int rounds) {                 // MB, at home, when the pictures of other places have left
        for (; rounds > 0; --rounds)
            for (auto place : {GameContextId::Explore, GameContextId::NASVersion01, GameContextId::PAC_Run, GameContextId::FrontEnd})
                go(place);
        rest(25);
        return heapUse();
    }
};

TEST(Memory, StaysTheSameHoweverOftenPlacesAreVisited) {
    Visits visits;
    double first = visits.after(1), later = visits.after(1);
    for (int i = 0; i < 2; ++i) later = std::min(later, visits.after(1));      // one place's tune may stay until the next one's comes
    EXPECT_LT(later - first, 2) << "MB more than the " << first << " after the first round";
}

}
