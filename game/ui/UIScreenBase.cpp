#include "game/ui/UIScreenBase.h"
#include "engine/core/Describe.h"

DESCRIBE(UIScreenBase, OPERATION(Show), OPERATION(Hide), OPERATION(Back))
DESCRIBE(UIOverlayScreenBase, BASE(UIScreenBase), MEMBER(ExtendedToScreenSpaceUI), MEMBER(ExtendedTo3DSpaceUI))

void UIScreenBase::Hide() { object().setActive(false); }
void UIScreenBase::Show() { object().setActive(true); }

Routine UIScreenBase::HideIEnu() {
    object().setActive(false);
    co_await nextFrame();
}

Routine UIScreenBase::ShowIEnu() {
    object().setActive(true);
    co_await nextFrame();
}
