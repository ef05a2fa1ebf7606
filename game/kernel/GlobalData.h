// What the player has chosen since the application started. Nothing of it is saved.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <memory>
#include <string>

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model { struct NASPickACardRunBase; }

class GlobalData : public VelmoSingleton<GlobalData> {
public:
    QuenorHeroID ActiveSelectedHero{};
    std::string ActiveSelectedDeckId;                      // the deck chosen with that hero
    std::shared_ptr<const Tarnwick::NASPickACard::Model::NASPickACardRunBase> ActiveRun;       // being set up or played
    bool FirstLaunchApp = true;                            // no card run since the application started
    bool FirstSession = false;                             // the player's very first start, known once it was checked
    bool CheckFirstSession = false;
    DESCRIBED(GlobalData);
};
