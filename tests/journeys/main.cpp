// journey FILE...: plays the game from scripts (docs/journeys.md). Returns a failure if a step of any script fails.
#include "tests/journeys/Journey.h"
#include <iostream>
#include <span>

int main(int count, char** names) {
    bool isFine = count > 1;
    if (!isFine) std::cerr << "Name the scripts to play: journey FILE... (docs/journeys.md)\n";
    for (auto* name : std::span(names, std::size_t(count)).subspan(1)) {
        try {
            Journey(name).play();
            std::cout << name << ": passed\n";
        } catch (std::exception& e) {
            std::cerr << e.what() << "\n";
            isFine = false;
        }
    }
    return isFine ? EXIT_SUCCESS : EXIT_FAILURE;
}
