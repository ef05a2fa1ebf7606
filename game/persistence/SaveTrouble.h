// What became of the player's progress when it couldn't simply be saved. SaveFile reports it, and SaveNotice tells the player, each once
// in a run of the game.
#pragma once
#include <optional>

enum class SaveTrouble { NotSaved, SavedBeside, OldOneIsBack };

void ReportSaveTrouble(SaveTrouble);
std::optional<SaveTrouble> NextSaveTrouble();              // that nobody was told yet
