// A hand that shows those who wait what can be done next and, after some thought, where a word belongs. Who never won
// a word needn't wait.
#pragma once
#include "game/Game.h"

void HintTap(Ref<Object> target);
void HintDrag(Ref<Object> target, Ref<Object> to);
void HideHints();
