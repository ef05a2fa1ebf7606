// Starts the real game directly in the mode Explore, in High Street by day, and waits until the loading screen has gone.
#pragma once
#include "game/Launch.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/VelmoSceneManager.h"
#include "tests/TestGame.h"

struct CityWalk : testing::Test {
    TestGame game;

    CityWalk() { enter(); }
    void enter() {
        game.part<Shortcut>().mode = GameContextId::Explore;
        game.load("01_Main");
        arrive(GameContextId::Explore);
    }
    void arrive(EnumName mode) {
        for (int i = 0; i < 30 && !IsIn(mode); ++i) game.run(0.5);
        for (int i = 0; i < 20 && LoadingScreen::Get()->IsLoading(); ++i) game.run(0.5);
    }
    static bool IsIn(EnumName mode) {
        auto modes = GameContextManager::Get();
        return modes && currentMode() == mode.str() && !modes->IsMiddleOfContextChange();
    }
};
