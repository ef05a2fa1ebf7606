// Base class of all popups, for code that must not include headers of the folder game/ui. The audio code listens to these events, to make
// the music quieter while a popup is open.
#pragma once
#include "game/Game.h"

struct PopupSignals {
    virtual ~PopupSignals() = default;
    static inline Event<> OnShowLowerVolumn;               // called by each Show() of a popup
    static inline Event<> OnHideLouderVolumn;              // called by each Hide() of a popup if no other popup is open
};
