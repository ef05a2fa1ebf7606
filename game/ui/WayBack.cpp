#include "game/ui/WayBack.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "game/ui/UIViewBase.h"

DESCRIBE(WayBack)

void WayBack::Created() { object().get<Button>()->OnClick.add(this, &WayBack::GoBack); }
void WayBack::GoBack() { if (auto view = object().findAbove<UIViewBase>()) view->Back(); }
