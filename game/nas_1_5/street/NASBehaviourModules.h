// What several behaviours come to: a heart for the hero, or something that was hidden.
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

struct NASRestoreHealthModule {
    static void Activate(int hearts = 1);
};

struct NASDispenseItemModule {
    static Routine Activate(Ref<NASInteractableObject> from, std::string item);                // once: nothing when it is out already
};

}
