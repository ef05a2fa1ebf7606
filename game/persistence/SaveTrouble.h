// Problems with saving the player's progress. The code that saves reports them here, and SaveNotice shows them to the player. Each kind of
// problem is shown only once until the game is started again.
#pragma once
#include <optional>

enum class SaveTrouble { NotSaved, SavedElsewhere, OldFileIsBack };

void ReportSaveTrouble(SaveTrouble);
std::optional<SaveTrouble> NextSaveTrouble();              // returns the next problem to show; empty if there is no problem to show
