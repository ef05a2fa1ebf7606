// Appears when a writer leaves a story that can't be saved, for example because the disk is full. The writer can try to save it again,
// leave without the changes, or stay.
#pragma once
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; }

class ExitIssuePopUp : public UIPopupBase {
public:
    void Show() override;
    void OnClickSaveAndQuit();                 // leaves the story, unless its changes can't even be kept in the data folder
    void OnClickQuitWithoutSaving();

private:
    Ref<Label> Problem_;
    DESCRIBED(ExitIssuePopUp);
};
