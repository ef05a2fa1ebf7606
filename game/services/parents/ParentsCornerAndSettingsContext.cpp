#include "game/services/parents/ParentsCornerAndSettingsContext.h"
#include "engine/core/Describe.h"
#include "game/kernel/LoadingScreen.h"

DESCRIBE(ParentsCornerAndSettingsContext, BASE(ViewContext))

// Hides the loading page, which is shown if the grown-up came from the news.
Routine ParentsCornerAndSettingsContext::OnEnterContextIEnu() {
    co_await ViewContext::OnEnterContextIEnu();
    if (LoadingScreen::IsCovering()) LoadingScreen::Get()->Hide();
}
