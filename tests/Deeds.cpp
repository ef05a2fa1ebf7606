#include "tests/Deeds.h"
#include "game/Launch.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/nas/controller/NASController.h"
#include "game/nas_1_5/street/NASManager.h"

using Tarnwick::NASPickACard::GamePlay::VARORAEventManager, Tarnwick::NASPickACard::GamePlay::VARORAManagerStates;
using Tarnwick::NAS::NASController, Tarnwick::NAS::NASState;
using Tarnwick::NAS_1_5::NASManager, Tarnwick::NAS_1_5::NASStateController, Tarnwick::NAS_1_5::NASStates;

Deeds::Deeds(engine::World& world) {
    world.at(engine::Phase::EndOfFrame, [seen = mSeen](float seconds) { seen->look(seconds); });
}

void Deeds::Seen::look(float time) {
    seconds[currentMode()] += double(time);
    bool acts = false, ends = false;
    if (auto cards = VARORAEventManager::Get()) {
        auto state = cards->CurrentState();
        acts |= state == VARORAManagerStates::RenderingTheaterPanel;
        ends |= state == VARORAManagerStates::EventSuccess || state == VARORAManagerStates::EventFailed;
    }
    if (auto room = NASController::Get()) {
        acts |= room->CurrentState() == NASState::Running && room->IsTheaterActive();
        ends |= room->CurrentState() == NASState::Complete;
    }
    if (auto street = NASManager::Get(); street && street->IsPlaying()) {
        auto state = NASStateController::Get()->GetActiveStateId();
        acts |= state == NASStates::Behaviour;
        ends |= state == NASStates::EventComplete || state == NASStates::EventFailure;
    }
    sentences += acts && !isActing;
    events += ends && !isOver;
    isActing = acts;
    isOver = ends;
}

double Deeds::secondsIn(const std::string& mode) const {
    auto found = mSeen->seconds.find(mode);
    return found == mSeen->seconds.end() ? 0 : found->second;
}

std::ostream& operator<<(std::ostream& out, const Deeds& deeds) {
    out << deeds.sentences() << " sentences, " << deeds.events() << " events";
    for (auto& [mode, seconds] : deeds.mSeen->seconds) out << ", " << int(seconds) << " s in " << (mode.empty() ? "no mode" : mode);
    return out;
}
