// The button that shows and hides the panels with all objects and their settings, for devices without an F1 key.
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/DeveloperView.h"
#include "game/Game.h"

class RuntimeHierarchyAndInspector : public Component {
public:
    void OnToggleButton() {
        auto& panels = world().part<DeveloperPanels>();
        panels.areShown = !panels.areShown;
    }
    DESCRIBED(RuntimeHierarchyAndInspector);
};

DESCRIBE(RuntimeHierarchyAndInspector, OPERATION(OnToggleButton))
