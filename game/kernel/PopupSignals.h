// What all popups are to those who know nothing else of them. The events are for whoever makes the music quieter meanwhile.
#pragma once
#include "game/Game.h"

struct PopupSignals {
    virtual ~PopupSignals() = default;
    static inline Event<> OnShowLowerVolumn;               // by every Show
    static inline Event<> OnHideLouderVolumn;              // when no popup is open any more
};
