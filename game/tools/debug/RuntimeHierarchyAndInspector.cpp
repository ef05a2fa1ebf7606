#include "game/tools/debug/RuntimeHierarchyAndInspector.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/DeveloperView.h"

DESCRIBE(RuntimeHierarchyAndInspector, OPERATION(OnToggleButton))

void RuntimeHierarchyAndInspector::OnToggleButton() {
    auto& panels = world().part<DeveloperPanels>();
    panels.areShown = !panels.areShown;
}
