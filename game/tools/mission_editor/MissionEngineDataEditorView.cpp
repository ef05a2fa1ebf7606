#include "game/tools/mission_editor/MissionEngineDataEditorView.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Button.h"
#include "engine/screen/TextField.h"

DESCRIBE(MissionEngineDataEditorView, REQUIRED(List_), REQUIRED(Others_), REQUIRED(OthersLabel_), REQUIRED(TextSearch_), REQUIRED(NewName_),
    REQUIRED(NewHint_), REQUIRED(Add_))

void MissionEngineDataEditorView::Started() {
    List_->OnPress.add(this, [this](const std::string& id) { OnChoose(id); });
    Others_->OnPress.add(this, [this](const std::string& id) { OnTake(id); });
    TextSearch_->OnChange.add(this, [this](const std::string&) { Fill(); });
    NewName_->OnSubmit.add(this, [this](const std::string&) { Add(); });
    Add_->OnClick.add(this, [this] { Add(); });
}

void MissionEngineDataEditorView::Add() {
    std::string name(trimmed(NewName_->text()));
    if (name.empty()) return NewName_->select();
    NewName_->setQuietly("");
    OnAdd(name);
}

void MissionEngineDataEditorView::UpdateData(const EditorTable& table, const std::string& chosen) {
    if (mTable != &table) {
        NewName_->setQuietly("");
        TextSearch_->setQuietly("");
    }
    mTable = &table;
    mChosen = chosen;
    NewHint_->text = std::string("New ") + table.newRowHint;
    Fill();
}

void MissionEngineDataEditorView::Fill() {
    if (!mTable) return;
    auto found = [this](std::vector<EditorOption> options) {
        std::erase_if(
            options, [&](auto& option) { return lowerCase(option.text).find(lowerCase(TextSearch_->text())) == std::string::npos; });
        return options;
    };
    std::vector<EditorOption> rows;
    for (auto& id : mTable->rows()->RowIds()) rows.push_back(mTable->OptionOf(id));
    List_->Show(found(rows), [this](const std::string& id) { return id == mChosen; });
    auto others = found(mTable->PeopleToAdd());
    Others_->Show(others, [](const std::string&) { return false; });
    OthersLabel_->setActive(!others.empty());
}
