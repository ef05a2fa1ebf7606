// Lists the narrator's texts from the table NarrativeDialogCollection, so that developers can play each of them immediately.
// ./play development Narrator
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/View/Popups/NarrativePopUp.h"
#include "game/kernel/HiddenCopy.h"

class NarrativeWidgetViewTester : public Component {
public:
    // Shows three lines of placeholder text.
    void Test_Draw_Single_Dialog() {
        std::vector<std::string> lines{"Text 01 ABCDEFGHIJKLMNOP", "Text 02 ABCDEFGHIJKLMNOP", "Text 03 ABCDEFGHIJKLMNOP"};
        Narrator_->Show(NarrativePopUpViewLocation::Left_Middle, {"tovira", "Tovira", std::move(lines)}, true, {}, false, true);
    }

private:
    void Started() override {
        auto tables = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get();
        fill(Rows_, Row_, tables->NarrativeDialogCollection.DataCollection, [this](Object& row, auto& entry) {
            auto& [id, dialog] = entry;
            row.find("Id")->get<Label>()->text = id;
            row.find("Line")->get<Label>()->text = dialog->Sentences.empty() ? "" : dialog->Sentences[0].str();
            row.get<Button>()->OnClick.add(this, [this, name = std::string(id)] { Narrator_->EndAside(), Narrator_->Say(name); });
        });
    }
    Ref<Object> Rows_, Row_;
    Ref<NarrativePopUpView> Narrator_;
    DESCRIBED(NarrativeWidgetViewTester);
};

DESCRIBE(NarrativeWidgetViewTester, REQUIRED(Rows_), REQUIRED(Row_), REQUIRED(Narrator_), OPERATION(Test_Draw_Single_Dialog))
