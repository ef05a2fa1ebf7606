// Shows options as tiles in a grid: people with their faces, everything else as text. If Show() gets the same options again, the tiles
// aren't replaced: a press on a tile would be lost if the tile disappeared at that moment.
#pragma once
#include "game/Game.h"
#include "game/tools/mission_editor/EditorTables.h"

class PanelPhotographer;

class EditorTiles : public Component {
public:
    void Show(const std::vector<EditorOption>& options, const std::function<bool(const std::string& id)>& isChosen);
    Event<std::string> OnPress;                // raised with the option's id

private:
    Ref<Object> Person_, Words_;               // templates: Person_ is a tile with a face, Words_ a tile with text only
    Ref<PanelPhotographer> Photographer_;
    std::vector<EditorOption> mOptions;
    DESCRIBED(EditorTiles);
};
