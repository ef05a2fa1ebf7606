// All dialogs of the narrator, to be heard without playing up to them: ./play development Narrator
#pragma once
#include "game/Game.h"

class NarrativePopUpView;

class NarrativeWidgetViewTester : public Component {
public:
    void Test_Draw_Single_Dialog();            // three lines that mean nothing

private:
    void Started() override;
    Ref<Object> Rows_, Row_;
    Ref<NarrativePopUpView> Narrator_;
    DESCRIBED(NarrativeWidgetViewTester);
};
