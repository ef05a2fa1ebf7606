// Writes the design file of a comic panel (game/VelmoTheater/TheaterComicPanelDesignData.h). The places of characters, things and bubbles
// are taken from the panel as it is shown now. Everything else, such as the poses, is taken from the panel's existing design. To change the
// panel, edit this file. The console command `panel` writes the file for the panel that is being shown.
#pragma once
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"

class TheaterActiveComicPanel;

struct PanelFiles {
    static TheaterComicPanelDesignData DesignOf(const TheaterActiveComicPanel& panel);
    static std::string Write(const TheaterActiveComicPanel& panel);            // returns the resource path of the written file
};
