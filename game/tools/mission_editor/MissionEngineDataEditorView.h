// Shows the rows of a table, with faces if they are people. Doesn't change the table itself: it raises events, whose listeners do that.
#pragma once
#include "game/tools/mission_editor/EditorTiles.h"

namespace engine { class Button; class Label; class TextField; }

class MissionEngineDataEditorView : public Component {
public:
    void UpdateData(const EditorTable&, const std::string& chosen);            // `chosen` is the row to highlight
    // OnChoose: the id of a row. OnAdd: the name for a new row. OnTake: the id of a person from the cast, who gets a row in this table.
    Event<std::string> OnChoose, OnAdd, OnTake;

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
