// Makes each picture of a panel another one: which houses, clouds and passers-by are behind it, the weather, the light, how near it
// all is, and with which pose somebody says the same thing. One number always makes the same picture.
//
// How something is done is seen, too: VelmoTheater/Manners has what "bravely" adds to a picture, and in which face.
#pragma once
#include "engine/core/Host.h"
#include "engine/core/Vector.h"
#include "game/Game.h"

// On a place of VelmoTheater/Places: what may differ there.
//
//   <PlaceVariety drift="260" shuffles="Houses/Houses" floats="Sun, Cloud" skies="#a9e0e8, #ffd8c8" extras="@VelmoTheater/Extras/Street"/>
class PlaceVariety : public Component {
public:
    float drift = 0;                           // so far to either side
    Ref<Object> shuffles;                      // whose children change places
    List<Ref<Object>> floats;                  // that are somewhere else each time
    Ref<Object> tide;                          // the sea, which is higher or lower, with its boats
    Array<Colour> skies;                       // for the image called Sky; a place made from another has its own
    std::string ambience;                      // heard behind its comics: SFX_Ambience_NAME in NASAmbiences
    // Groups of which some are added: Ground (things on it, up to three), Air and Weather (one each, or none). There is one Biscuit and
    // one Kevin in town: what is named like a drawing of Things/, as Kitten, stays away from pictures that show that one already.
    Ref<Object> extras;

    void Vary(Chance& chance);

private:
    void Created() override { BecomeNight(); } // a panel that is seen already gets another place
    void BecomeNight();                        // where Parts/Dark is: what floats then, and the sky, are that one's
    bool IsActing(const std::string& thing) const;
    void Add(const Object& original, Vector2 at);
    bool mIsNight = false;
    DESCRIBED(PlaceVariety);
};

// On a template of VelmoTheater/Manners, whose other objects appear around the hero's head.
class Manner : public Component {
public:
    List<std::string> words;                   // adverbs, and their category
    std::string face;                          // the hero's, while they do it, and in the end if that went well

    static Ref<Object> Find(const std::string& word);          // "adverb_bravely", "Brave_Success"; or none
    DESCRIBED(Manner);
};

class TheaterActiveComicPanel;

struct PanelVariety {
    static void Dress(TheaterActiveComicPanel& panel, Chance& chance);         // while it is hidden
    static void Pose(TheaterActiveComicPanel& panel, Chance& chance);
    static void ShowManner(TheaterActiveComicPanel& panel, const std::string& word);
};
