// The page for editing the tables in resources/MissionsEngine: characters, places, events and planned comics. It has a button for each
// table, the rows of the chosen table, and the form of the chosen row.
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
    void ShowPanel(EditorPanel, const std::string& itemId = {}); // shows the table with this id; an empty itemId: its first row
    void ToggleLook();                         // shows or hides the CastLook, which takes the place of the list
    void Undo() { GoBack(&MissionEngineDataManager::Undo); }
    void Redo() { GoBack(&MissionEngineDataManager::Redo); }

private:
    void Started() override;
    void Refresh();
    void Add(const std::string& name);
    void GoBack(void (MissionEngineDataManager::*how)());

    Ref<Object> Tables_, Table_;               // the buttons for the tables, and their template
    Ref<MissionEngineDataEditorView> View_;
    Ref<MissionEngineDataEditorAddOrModify> Form_;
    Ref<CastLook> Look_;
    Ref<Button> Undo_, Redo_;
    Ref<Label> Saved_;
    EditorPanel mPanel = EditorPanel::VillainAddOrModifyData;
    std::string mItem;
    DESCRIBED(MissionEngineDataEditorPanelRight);
};
