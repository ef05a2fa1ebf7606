// journey FILE...: plays the game as each file tells it to.
#include "tests/journeys/Journey.h"
#include <iostream>
#include <span>

int main(int count, char** names) {
    bool isFine = count > 1;
    for (auto* name : std::span(names, std::size_t(count)).subspan(1)) {
        try {
            Journey(name).play();
            std::cout << name << ": arrived\n";
        } catch (std::exception& e) {
            std::cerr << e.what() << "\n";
            isFine = false;
        }
    }
    return isFine ? EXIT_SUCCESS : EXIT_FAILURE;
}
