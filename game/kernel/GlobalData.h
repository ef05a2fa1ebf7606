// What the player has chosen since the game was started. This class saves nothing; PickACardPlayerSaveData also contains the chosen hero.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <memory>
#include <string>

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model { struct NASPickACardRunBase; }

class GlobalData : public VelmoSingleton<GlobalData> {
public:
    QuenorHeroID ActiveSelectedHero{};
    std::string ActiveSelectedDeckId;                      // the deck of ActiveSelectedHero
    // The run that the player has chosen, or is playing.
    std::shared_ptr<const Tarnwick::NASPickACard::Model::NASPickACardRunBase> ActiveRun;
    bool FirstLaunchApp = true;                            // true until the player starts the first run since the game was started
    // If this is true, the game doesn't ask the player for a rating. It is true in the first session in which the player sees the map, and
    // for the rest of the session in which the player was first asked. It is only valid if CheckFirstSession is true.
    bool FirstSession = false;
    bool CheckFirstSession = false;
    DESCRIBED(GlobalData);
};
