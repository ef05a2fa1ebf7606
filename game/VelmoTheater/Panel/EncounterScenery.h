// Shows in a comic panel of the card game what its encounter is about: its things, what stands beside them in the street
// (NASPickACard/Events.xml), and the person who asks for help. The words of the comic are about them.
//
// A panel can show more or less than that. docs/cards.md tells how to write this:
//
//   <SceneryInPanel with="3 Duck, Tea 0.8, Mei Wave Joy" without="Bus"/>
#pragma once
#include "game/Game.h"

class TheaterActiveComicPanel;

// "3 Duck 0.8": number, drawing in Things/, scale. "Mei Hold Joy Basketball 0.5": person, pose, face, a thing
// in the hands, and its scale.
// If this person takes part in the panel, as its target does, only the pose, the face and the thing are new.
struct SceneryItem {
    std::string name, pose = "Stand", face = "Happy", held;
    int count = 1;
    float scale = 1;
    DESCRIBED(SceneryItem);
};

class SceneryInPanel : public Component {
public:
    List<SceneryItem> with;
    List<std::string> without;                 // names of things and people of the encounter that the panel leaves out
    bool keepsPlace = false;                   // shows the place in the panel's template instead of the place of the run

    // Adds the scenery to the place in the panel's background, where the panel's characters hide as little of it as possible. `eventId` can
    // be empty. Returns false if there is nothing to show.
    static bool Show(const TheaterActiveComicPanel& panel, Object& place, const std::string& eventId);

    DESCRIBED(SceneryInPanel);
};
