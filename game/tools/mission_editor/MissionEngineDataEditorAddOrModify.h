// The form for a row of any table: the person's name and look, the row's fields, and what refers to the row. Saves each change immediately.
#pragma once
#include "game/tools/mission_editor/EditorTiles.h"

namespace engine { class FigureAtlas; class Label; class Puppet; class TextField; }

class MissionEngineDataEditorAddOrModify : public Component {
public:
    void UpdatePanelWithGivenId(const EditorTable&, const std::string& id);    // hides the form if the id is empty
    void OnClickDeleteItem();

private:
    void Started() override;
    void MakeFields();
    void ShowField(const EditorField&, Object& shown);
    void ShowPerson();
    void ShowReferences();
    void SetWords(const EditorField&, const std::string& words);
    void Press(const EditorField&, const std::string& option);
    void ChangeRow(const std::function<void(const engine::Type&, void*)>& how);
    void ChangePerson(const char* setting, const std::string& value);          // changes the person in the cast and in the actor library

    Ref<Object> Content_, Header_, Footer_;    // the list of fields; its first part (name and look) and its last part (references)
    Ref<Object> Words_, Lines_, Choices_, Acts_;               // templates for the different kinds of fields
    Ref<TextField> Name_, About_;
    Ref<Puppet> Figure_;
    Ref<Object> Look_;                         // the button that opens the CastLook
    std::shared_ptr<const FigureAtlas> mAtlas; // the file of the figure that is shown, after loading
    Ref<Label> References_;                    // text about everything that refers to the row
    const EditorTable* mTable = nullptr;
    std::string mId;
    std::vector<Ref<Object>> mFields;          // one object for each field of the table, in the same order
    DESCRIBED(MissionEngineDataEditorAddOrModify);
};
