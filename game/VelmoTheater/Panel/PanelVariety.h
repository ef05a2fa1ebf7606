// Makes pictures of the same panel look different. This affects the houses, clouds and animals in the background, the weather, the
// light, the camera's distance, and the characters' poses, if there are several with the same meaning. The same seed always gives the same
// picture.
//
// The picture also shows the adverb of the sentence. For "bravely", VelmoTheater/Manners contains what is added to the picture, and the
// hero's face.
#pragma once
#include "engine/core/Host.h"
#include "engine/core/Vector.h"
#include "game/Game.h"

// Belongs to a place in VelmoTheater/Places, and lists what can vary there.
//
//   <PlaceVariety drift="260" shuffles="Houses/Houses" floats="Sun, Cloud" skies="#a9e0e8, #ffd8c8" extras="@VelmoTheater/Extras/Street"/>
class PlaceVariety : public Component {
public:
    float drift = 0;                           // largest random shift of the whole place to the left or right
    Ref<Object> shuffles;                      // the children of this object swap their positions
    List<Ref<Object>> floats;                  // objects with random positions and sizes
    Ref<Object> tide;                          // the sea with its boats, at a random height
    Array<Colour> skies;                       // possible colours of the image "Sky"; a template based on this place can replace the list
    std::string ambience;                      // background sound of the place: NAME in NASAmbiences/SFX_Ambience_NAME
    // Groups of optional objects: up to three are added from the group Ground, and at most one each from Air and Weather. Biscuit the cat
    // (Kitten) and Kevin the fir (Fir) exist only once in town. So if the picture already shows the drawing Things/Kitten, no object called
    // Kitten is added.
    Ref<Object> extras;
    // Objects that exist only once in town. If the picture shows the drawing Things/Lighthouse, the object Lighthouse is hidden.
    List<Ref<Object>> landmarks;

    // `eventId`: the encounter of the card game that the comic belongs to, such as "Event_BallGame". Empty in all other comics
    void Vary(Chance& chance, const std::string& eventId);

private:
    void Created() override { BecomeNight(); } // needed because Vary isn't called if a visible panel gets a new place
    void BecomeNight();                        // if the place contains Parts/Dark, uses the floats and skies of that part
    bool IsInPanel(const std::string& thing) const;
    void Add(const Object& original, Vector2 at);              // adds a copy, unless the panel shows this thing already
    bool mIsNight = false;
    DESCRIBED(PlaceVariety);
};

// Belongs to a template in VelmoTheater/Manners, which shows the adverb of a sentence. The other objects of the template appear around the
// hero's head.
class Manner : public Component {
public:
    // Adverbs that this template shows, without "adverb_" ("bravely"); can also contain ids of categories of adverbs ("Speed")
    List<std::string> words;
    std::string face;                          // the hero's face during the action; after a success, usually also at the end

    static Ref<Object> Find(const std::string& word);          // template for a word such as "adverb_bravely" or "Brave_Success", or null
    DESCRIBED(Manner);
};

class TheaterActiveComicPanel;

struct PanelVariety {
    // Call these two functions only while the panel is hidden.
    static void VaryPlace(TheaterActiveComicPanel& panel, unsigned seed);
    static void VaryStage(TheaterActiveComicPanel& panel, Chance& chance);
    static void VaryPoses(TheaterActiveComicPanel& panel, Chance& chance);
    static void ShowManner(TheaterActiveComicPanel& panel, const std::string& word);
};
