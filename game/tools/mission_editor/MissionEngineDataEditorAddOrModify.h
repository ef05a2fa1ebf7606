// The form of a row in any table: who it is, what the table says about it, and who would miss it. What is written or pressed is saved at
// once.
#pragma once
#include "game/tools/mission_editor/EditorTiles.h"

namespace engine { class FigureAtlas; class Label; class Puppet; class TextField; }

class MissionEngineDataEditorAddOrModify : public Component {
public:
    void UpdatePanelWithGivenId(const EditorTable&, const std::string& id);    // empty: nothing to show
    void OnClickDeleteItem();

private:
    void Started() override;
    void MakeFields();
    void ShowField(const EditorField&, Object& shown);
    void ShowWho();
    void ShowWhoWouldForget();
    void SetWords(const EditorField&, const std::string& words);
    void Press(const EditorField&, const std::string& option);
    void ChangeRow(const std::function<void(const engine::Type&, void*)>& how);
    void Tell(const char* setting, const std::string& value);                  // the cast

    Ref<Object> Content_, Who_, Words_, Lines_, Choices_, Acts_, End_;      // all but Content, Who and End are templates
    Ref<TextField> Name_, About_;
    Ref<Puppet> Figure_;
    Ref<Object> Look_;                         // the button that changes it
    std::shared_ptr<const FigureAtlas> mAtlas; // that it wears
    Ref<Label> Forget_;
    const EditorTable* mTable = nullptr;
    std::string mId;
    std::vector<Ref<Object>> mFields;          // of the table, in their order
    DESCRIBED(MissionEngineDataEditorAddOrModify);
};
