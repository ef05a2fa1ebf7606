// A panel's own file (game/VelmoTheater/TheaterComicPanelDesignData.h), written from the panel on the stage: how everybody ends there,
// and where its people, things and bubbles are. Who changes it changes the panel. The console's `panel` asks for one.
#pragma once
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"

class TheaterActiveComicPanel;

struct PanelFiles {
    static TheaterComicPanelDesignData DesignOf(const TheaterActiveComicPanel& panel);
    static std::string Write(const TheaterActiveComicPanel& panel);            // and tells its path
};
