// The small, square picture of a verb on buttons and in word games. It shows a part of the verb's comic panel, so that players recognise the
// button in the comic. Each deed's template has this component (docs/comics.md).
//
//   <ButtonPicture thing="Cake" middle="40 60" size="500"/>
#pragma once
#include "game/Game.h"

namespace engine { class Drawing; }
class TheaterActiveComicPanel;

class ButtonPicture : public Component {
public:
    std::string thing = "TallPotato";              // what the hero acts on: a thing that doesn't make players think of other verbs
    Vector2 middle;                            // the part of the panel that the picture shows, in the coordinates of Cast
    float size = 800;

    // Loads the panel of a verb such as "Push" for its picture, or returns null if there is none. Await its ComeToRest().
    static Ref<TheaterActiveComicPanel> LoadPanel(const std::string& verb, const std::string& hero, Ref<Object> parent);
    std::shared_ptr<const Drawing> Photograph(int pixels);     // returns null if the game has no window

private:
    DESCRIBED(ButtonPicture);
};
