// Asks who leaves a story that isn't saved, as on a full disk: to save it after all, to leave without the changes, or to stay.
#pragma once
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; }

class ExitIssuePopUp : public UIPopupBase {
public:
    void Show() override;
    void OnClickSaveAndQuit();                 // whoever can't is still there, and reads why
    void OnClickQuitWithoutSaving();

private:
    Ref<Label> Problem_;
    DESCRIBED(ExitIssuePopUp);
};
