// The page of the makers' tables: which table, its rows, and the form of the chosen one.
//
//   manager<MissionEngineDataEditorPanelRight>()->ShowPanel(EditorPanel::VillainAddOrModifyData, "Gloop");
#pragma once
#include "game/tools/mission_editor/EditorTables.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class Button; class Label; }
class CastLook;
class MissionEngineDataEditorView;
class MissionEngineDataEditorAddOrModify;

class MissionEngineDataEditorPanelRight : public UIOverlayScreenBase {
public:
    void Show() override;
    void ShowPanel(EditorPanel, const std::string& itemId = {});               // a table's list or form; none: its first row
    void ToggleLook();                         // shows in place of the list what somebody could look like
    void Undo() { GoBack(&MissionEngineDataManager::Undo); }
    void Redo() { GoBack(&MissionEngineDataManager::Redo); }

private:
    void Started() override;
    void Refresh();
    void Add(const std::string& name);
    void GoBack(void (MissionEngineDataManager::*how)());

    Ref<Object> Tables_, Table_;               // the buttons that lead to each, and the template of one
    Ref<MissionEngineDataEditorView> View_;
    Ref<MissionEngineDataEditorAddOrModify> Form_;
    Ref<CastLook> Look_;
    Ref<Button> Undo_, Redo_;
    Ref<Label> Saved_;
    EditorPanel mPanel = EditorPanel::VillainAddOrModifyData;
    std::string mItem;
    DESCRIBED(MissionEngineDataEditorPanelRight);
};
