// Functions that lead from the front end's pages to other modes.
#pragma once
#include "game/kernel/GameContext.h"

bool CanRenderNewsUI();                        // true if the news can be downloaded, and at least one piece can be shown
void OpenNews();                               // opens the news; if that isn't possible, shows a popup that says so

// Shows a popup with a question that only grown-ups can answer, and calls `whenPassed` after the right answer. Does nothing if the active
// view doesn't have this popup.
void AskForGrownUp(Action whenPassed);
void ShowParentsCorner();

void StartTutorial();                          // the tutorial has its own save data, so that the player's own progress doesn't change
