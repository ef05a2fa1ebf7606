#include "game/tools/tables/MissionEngineDataEditorView.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Button.h"
#include "engine/screen/TextField.h"

DESCRIBE(MissionEngineDataEditorView, REQUIRED(List_), REQUIRED(TextSearch_), REQUIRED(NewName_), REQUIRED(NewHint_), REQUIRED(Add_))

void MissionEngineDataEditorView::Started() {
    List_->OnPress.add(this, [this](const std::string& id) { OnChoose(id); });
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
    NewHint_->text = std::string("New ") + table.one;
    Fill();
}

void MissionEngineDataEditorView::Fill() {
    if (!mTable) return;
    std::vector<EditorOption> options;
    for (auto& id : mTable->rows()->RowIds())
        if (auto option = mTable->OptionOf(id); lowerCase(option.text).find(lowerCase(TextSearch_->text())) != std::string::npos) options.push_back(option);
    List_->Show(options, [this](const std::string& id) { return id == mChosen; });
}
