#include "game/frontend/hub/TimesUpBlockerPopup.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/frontend/hub/OpenOtherModes.h"
#include "game/services/parents/ParentsCornerManager.h"
#include "game/ui/UIPopupCollection.h"

DESCRIBE(TimesUpBlockerPopup, BASE(UIPopupBase), OPERATION(OnClickUnlock), OPERATION(OnClickLeave))
DESCRIBE(PlayTimeWatch)

void TimesUpBlockerPopup::OnClickUnlock() { AskForGrownUp({this, &TimesUpBlockerPopup::ShowParentsCorner}); }
void TimesUpBlockerPopup::OnClickLeave() { world().quit(); }
void TimesUpBlockerPopup::ShowParentsCorner() { ::ShowParentsCorner(); }

void PlayTimeWatch::Step(float) {
    if (mHasShown || !ParentsCornerManager::Get()->IsGameTimeUp()) return;
    auto view = LoadedFrontEnd();
    auto popup = view ? view->PopupLibrary().GetPopUp(FrontEndUIViewPopups::TimesUpBlockerPopup) : nullptr;
    if (!popup) return;
    mHasShown = true;
    popup->Show();
}
