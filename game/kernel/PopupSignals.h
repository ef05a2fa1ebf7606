// Raised by popups, for whoever makes the music quieter meanwhile.
#pragma once
#include "game/Game.h"

struct PopupSignals {
    static inline Event<> OnShowLowerVolumn;               // by every Show
    static inline Event<> OnHideLouderVolumn;              // when no popup is open any more
};
