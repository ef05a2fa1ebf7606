#include "game/tools/mission_editor/MissionEngineDataEditorPanelRight.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/mission_editor/CastLook.h"
#include "game/tools/mission_editor/MissionEngineDataEditorAddOrModify.h"
#include "game/tools/mission_editor/MissionEngineDataEditorView.h"
#include "game/ui/UITweens.h"
#include <algorithm>

DESCRIBE(MissionEngineDataEditorPanelRight, BASE(UIOverlayScreenBase), REQUIRED(Tables_), REQUIRED(Table_), REQUIRED(View_),
    REQUIRED(Form_), REQUIRED(Look_), REQUIRED(Undo_), REQUIRED(Redo_), REQUIRED(Saved_), OPERATION(ToggleLook), OPERATION(Undo),
    OPERATION(Redo))

void MissionEngineDataEditorPanelRight::Started() {
    fill(Tables_, Table_, EditorTables(), [this](Object& button, auto& table) {
        button.name = nameOf(table.form);
        button.get<Button>()->OnClick.add(this, [this, form = table.form] { ShowPanel(form); });
    });
    View_->OnChoose.add(this, [this](const std::string& id) { ShowPanel(mPanel, id); });
    View_->OnAdd.add(this, [this](const std::string& name) { Add(name); });
    View_->OnTake.add(this, [this](const std::string& id) {
        MissionTables()->Change([&] { TableOf(mPanel).rows()->PutRow(id, nullptr); });
        ShowPanel(mPanel, id);
    });
    MissionTables()->OnChange.add(this, &MissionEngineDataEditorPanelRight::Refresh);
    Refresh();
}

void MissionEngineDataEditorPanelRight::Show() {
    UIOverlayScreenBase::Show();
    MissionTables()->ReadAgain();
    ShowPanel(mPanel, mItem);
}

void MissionEngineDataEditorPanelRight::ShowPanel(EditorPanel panel, const std::string& itemId) {
    mPanel = TableOf(panel).form;
    mItem = itemId;
    auto ids = TableOf(panel).rows()->RowIds();
    if (!std::ranges::count(ids, mItem)) mItem = ids.empty() ? "" : ids[0];
    Refresh();
    if (auto fade = Form_->object().get<UITween2DCanvasGroupAlphaFromTo>()) fade->AnimateForwardWithInspectorValues();
}

void MissionEngineDataEditorPanelRight::ToggleLook() {
    bool isOpen = !Look_->object().isSwitchedOn();
    Look_->object().setActive(isOpen);
    View_->object().setActive(!isOpen);
    if (isOpen) Look_->ShowLook(mItem);
}

void MissionEngineDataEditorPanelRight::Refresh() {
    auto& shownTable = TableOf(mPanel);
    // When a row was deleted, no other row is chosen. Otherwise, a second click on the delete button would delete that row, too.
    if (!shownTable.rows()->FindRow(mItem)) mItem.clear();
    auto shownItem = std::string(nameOf(mPanel)) + "/" + mItem;
    if (Look_->object().isSwitchedOn() && (shownItem != MissionTables()->ShownItem || Look_->CastId() != mItem)) ToggleLook();
    MissionTables()->ShownItem = shownItem;

    for (auto& table : EditorTables()) if (auto button = Tables_->find(nameOf(table.form))) {
        button->find("Caption")->get<Label>()->text = table.name;
        button->find("Count")->get<Label>()->text = std::to_string(table.rows()->RowIds().size());
        button->get<Image>()->colour = Colour::of(table.form == mPanel ? "sun" : "paper");
    }
    View_->UpdateData(shownTable, mItem);
    Form_->UpdatePanelWithGivenId(shownTable, mItem);
    Undo_->isInteractable = MissionTables()->CanUndo();
    Redo_->isInteractable = MissionTables()->CanRedo();
    std::string problem = MissionTables()->Problem().empty() ? "" : "Not saved: " + MissionTables()->Problem();
    for (auto& table : EditorTables()) if (problem.empty()) problem = table.rows()->Mistake();
    Saved_->text = problem.empty() ? "Saved" : problem;
    Saved_->colour = Colour::of(problem.empty() ? "#6a5c86" : "rust");
}

void MissionEngineDataEditorPanelRight::Add(const std::string& name) {
    std::string id;
    MissionTables()->Change([&] { id = TableOf(mPanel).Add(name); });
    if (MissionTables()->Problem().empty()) ShowPanel(mPanel, id);
}

// After undo and redo, shows the table and the row where the step was made.
void MissionEngineDataEditorPanelRight::GoBack(void (MissionEngineDataManager::*how)()) {
    ((*MissionTables()).*how)();
    auto item = MissionTables()->ShownItem;
    EditorPanel panel;
    if (valueOf(item.substr(0, item.find('/')), panel)) ShowPanel(panel, item.substr(item.find('/') + 1));
}
