#include "game/ui/GoBackOnClick.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "game/ui/UIViewBase.h"

DESCRIBE(GoBackOnClick)

void GoBackOnClick::Created() { object().get<Button>()->OnClick.add(this, &GoBackOnClick::GoBack); }
void GoBackOnClick::GoBack() { if (auto view = object().findAbove<UIViewBase>()) view->Back(); }
