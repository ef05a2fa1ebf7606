#include "game/ui/UIScreenBase.h"
#include "engine/core/Describe.h"
#include "game/kernel/GameContextManager.h"
#include "game/ui/UIViewBase.h"

DESCRIBE(UIScreenBase, OPERATION(Show), OPERATION(Hide), OPERATION(Back))
DESCRIBE(UIOverlayScreenBase, BASE(UIScreenBase), MEMBER(ExtendedToScreenSpaceUI), MEMBER(ExtendedTo3DSpaceUI))

EnumName UIScreenBase::GetScreenId() const { return EnumName(object().name); }
void UIScreenBase::Hide() { object().setActive(false); }
void UIScreenBase::Show() { object().setActive(true); }

void UIScreenBase::Back() {
    auto first = mViewBaseContainer->GetLandingScreenId();
    if (first != GetScreenId() && mViewBaseContainer->GetScreen(first)) return mViewBaseContainer->ShowScreen(first);
    auto modes = GameContextManager::Get();
    if (modes && modes->CurrentContext() && modes->CurrentContextId() != GameContextId::FrontEnd)
        modes->ChangeContext(GameContextId::FrontEnd);
}

Routine UIScreenBase::HideIEnu() {
    object().setActive(false);
    co_await nextFrame();
}

Routine UIScreenBase::ShowIEnu() {
    object().setActive(true);
    co_await nextFrame();
}
