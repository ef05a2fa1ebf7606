// The ways from the front end's pages to other modes, which several pages share.
#pragma once
#include "game/kernel/GameContext.h"

bool CanRenderNewsUI();                        // they can be reached, and each piece has all its pictures
void OpenNews();                               // or says that there are none

void AskForGrownUp(Action whenPassed);         // opens the adult gate of the view that is seen; nothing without one
void ShowParentsCorner();

void StartTutorial();                      // on a made-up profile: the player's own one is as before afterwards
