// The way to the panels with all objects and their settings, for who has no F1.
#pragma once
#include "game/Game.h"

class RuntimeHierarchyAndInspector : public Component {
public:
    void OnToggleButton();
    DESCRIBED(RuntimeHierarchyAndInspector);
};
