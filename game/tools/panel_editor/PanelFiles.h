// Writes the design file of a comic panel (game/VelmoTheater/TheaterComicPanelDesignData.h), with the poses, faces and places that the panel
// shows now. What the file says about poses and faces replaces the panel's template. The console command `panel` writes the file for the
// panel that is being shown.
#pragma once
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"

class TheaterActiveComicPanel;

struct PanelFiles {
    static TheaterComicPanelDesignData DesignOf(const TheaterActiveComicPanel& panel);
    static std::string Write(const TheaterActiveComicPanel& panel);            // returns the resource path of the written file
};
