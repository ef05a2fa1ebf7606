// The mode with the parents' corner.
#include "engine/core/Describe.h"
#include "game/kernel/LoadingScreen.h"
#include "game/ui/ViewContext.h"

class ParentsCornerAndSettingsContext : public ViewContext {
public:
    // Hides the loading page, which is shown if the grown-up came from the news.
    Routine OnEnterContextIEnu() override {
        co_await ViewContext::OnEnterContextIEnu();
        if (LoadingScreen::IsCovering()) LoadingScreen::Get()->Hide();
    }
    DESCRIBED(ParentsCornerAndSettingsContext);
};

DESCRIBE(ParentsCornerAndSettingsContext, BASE(ViewContext))
