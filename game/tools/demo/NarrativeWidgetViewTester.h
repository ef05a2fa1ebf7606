// Lists the narrator's texts from the table NarrativeDialogCollection, so that developers can play each of them immediately.
// ./play development Narrator
#pragma once
#include "game/Game.h"

class NarrativePopUpView;

class NarrativeWidgetViewTester : public Component {
public:
    void Test_Draw_Single_Dialog();            // shows three lines of placeholder text

private:
    void Started() override;
    Ref<Object> Rows_, Row_;
    Ref<NarrativePopUpView> Narrator_;
    DESCRIBED(NarrativeWidgetViewTester);
};
