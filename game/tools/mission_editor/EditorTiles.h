// What can be chosen, side by side in its object's grid: people as faces, anything else as words. Tiles that are still right stay where
// they are, so that a press on one is never lost.
#pragma once
#include "game/Game.h"
#include "game/tools/mission_editor/EditorTables.h"

class PanelPhotographer;

class EditorTiles : public Component {
public:
    void Show(const std::vector<EditorOption>& options, const std::function<bool(const std::string& id)>& isChosen);
    Event<std::string> OnPress;                // the id

private:
    Ref<Object> Person_, Words_;               // a tile with a face, and one without
    Ref<PanelPhotographer> Photographer_;
    std::vector<EditorOption> mOptions;
    DESCRIBED(EditorTiles);
};
