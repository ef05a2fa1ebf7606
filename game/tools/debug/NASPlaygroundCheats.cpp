// Buttons for developers who test an event: ./play development NASVersion01 Chimney tools
#include "engine/core/Describe.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/nas/controller/NASController.h"

namespace Tarnwick::NAS {

class NASPlaygroundCheats : public Component {
public:
    void ToggleCheats() { View_->setActive(!View_->isSwitchedOn()); }
    void SkipTheater() { if (auto theater = TheaterManager::Get()) theater->SkipTheater(); }   // skips the comic that is playing
    void AddTurn() { if (auto event = NASController::Get()) event->AddNASTurns(1); }
    void RemoveTurn() { if (auto event = NASController::Get()) event->RemoveNASTurns(1); }

private:
    void Started() override { ToggleCheats(); }
    Ref<Object> View_;
    DESCRIBED(NASPlaygroundCheats);
};

DESCRIBE(NASPlaygroundCheats, REQUIRED(View_), OPERATION(ToggleCheats), OPERATION(SkipTheater), OPERATION(AddTurn), OPERATION(RemoveTurn))

}
