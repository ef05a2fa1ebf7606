#include "game/tools/debug/NASPlaygroundCheats.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/nas/controller/NASController.h"

namespace Tarnwick::NAS {

DESCRIBE(NASPlaygroundCheats, REQUIRED(View_), OPERATION(ToggleCheats), OPERATION(SkipTheater), OPERATION(AddTurn), OPERATION(RemoveTurn))

void NASPlaygroundCheats::ToggleCheats() { View_->setActive(!View_->isSwitchedOn()); }
void NASPlaygroundCheats::SkipTheater() { if (auto theater = TheaterManager::Get()) theater->SkipTheater(); }
void NASPlaygroundCheats::AddTurn() { if (auto event = NASController::Get()) event->AddNASTurns(1); }
void NASPlaygroundCheats::RemoveTurn() { if (auto event = NASController::Get()) event->RemoveNASTurns(1); }

}
