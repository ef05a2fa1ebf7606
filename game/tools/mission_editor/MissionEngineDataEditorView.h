// The rows of one table, with their faces where they have one. It shows and asks; who listens changes the table.
#pragma once
#include "game/tools/mission_editor/EditorTiles.h"

namespace engine { class Button; class Label; class TextField; }

class MissionEngineDataEditorView : public Component {
public:
    void UpdateData(const EditorTable&, const std::string& chosen);            // the row that is highlighted
    Event<std::string> OnChoose, OnAdd, OnTake;                // a row's id; the name of a new one; who is in the cast already

private:
    void Started() override;
    void Fill();
    void Add();
    Ref<EditorTiles> List_, Others_;
    Ref<Object> OthersLabel_;
    Ref<TextField> TextSearch_, NewName_;
    Ref<Label> NewHint_;
    Ref<Button> Add_;
    const EditorTable* mTable = nullptr;
    std::string mChosen;
    DESCRIBED(MissionEngineDataEditorView);
};
