// The button that shows and hides the panels with all objects and their settings, for devices without an F1 key.
#pragma once
#include "game/Game.h"

class RuntimeHierarchyAndInspector : public Component {
public:
    void OnToggleButton();
    DESCRIBED(RuntimeHierarchyAndInspector);
};
