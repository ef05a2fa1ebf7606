#include "game/tools/writers/ExitIssuePopUp.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "game/ui/VelmoUIManager.h"

DESCRIBE(ExitIssuePopUp, BASE(UIPopupBase), REQUIRED(Problem_), OPERATION(OnClickSaveAndQuit), OPERATION(OnClickQuitWithoutSaving))

static void leave() { VelmoUIManager::ActiveOverlayView()->ShowScreen(EnumName("Stories")); }

void ExitIssuePopUp::Show() {
    Problem_->text = QuenorWritersToolDataHandler::Get()->Problem();
    UIPopupBase::Show();
}

void ExitIssuePopUp::OnClickSaveAndQuit() {
    Hide();
    if (QuenorWritersToolDataHandler::Get()->Leave()) leave();
}

void ExitIssuePopUp::OnClickQuitWithoutSaving() {
    Hide();
    QuenorWritersToolDataHandler::Get()->ForgetChanges();
    leave();
}
