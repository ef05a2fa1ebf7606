// Appears when a writer leaves a story that can't be saved, for example because the disk is full. The writer can try to save it again,
// leave without the changes, or stay.
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "game/ui/UIPopupBase.h"
#include "game/ui/VelmoUIManager.h"

static void leave() { VelmoUIManager::ActiveOverlayView()->ShowScreen(EnumName("Stories")); }

class ExitIssuePopUp : public UIPopupBase {
public:
    void Show() override {
        Problem_->text = QuenorWritersToolDataHandler::Get()->Problem();
        UIPopupBase::Show();
    }
    // Leaves the story, unless its changes can't even be kept in the data folder.
    void OnClickSaveAndQuit() {
        Hide();
        if (QuenorWritersToolDataHandler::Get()->Leave()) leave();
    }
    void OnClickQuitWithoutSaving() {
        Hide();
        QuenorWritersToolDataHandler::Get()->ForgetChanges();
        leave();
    }

private:
    Ref<Label> Problem_;
    DESCRIBED(ExitIssuePopUp);
};

DESCRIBE(ExitIssuePopUp, BASE(UIPopupBase), REQUIRED(Problem_), OPERATION(OnClickSaveAndQuit), OPERATION(OnClickQuitWithoutSaving))
