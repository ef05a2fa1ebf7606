#include "tests/Deeds.h"
#include "game/Launch.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/nas/controller/NASController.h"
#include "game/nas_1_5/street/NASManager.h"

using Tarnwick::NASPickACard::GamePlay::VARORAEventManager, Tarnwick::NASPickACard::GamePlay::VARORAManagerStates;
using Tarnwick::NAS::NASController, Tarnwick::NAS::NASState;
using Tarnwick::NAS_1_5::NASManager, Tarnwick::NAS_1_5::NASStateController, Tarnwick::NAS_1_5::NASStates;

Deeds::Deeds(engine::World& world) {
    world.at(engine::Phase::EndOfFrame, [counts = mCounts](float seconds) { counts->update(seconds); });
}

void Deeds::Counts::update(float time) {
    seconds[currentMode()] += double(time);
    bool showsSentence = false, ends = false;
    if (auto cards = VARORAEventManager::Get()) {
        auto state = cards->CurrentState();
        showsSentence |= state == VARORAManagerStates::RenderingTheaterPanel;
        ends |= state == VARORAManagerStates::EventSuccess || state == VARORAManagerStates::EventFailed;
    }
    if (auto room = NASController::Get()) {
        showsSentence |= room->CurrentState() == NASState::Running && room->IsTheaterActive();
        ends |= room->CurrentState() == NASState::Complete;
    }
    if (auto street = NASManager::Get(); street && street->IsPlaying()) {
        auto state = NASStateController::Get()->GetActiveStateId();
        showsSentence |= state == NASStates::Behaviour;
        ends |= state == NASStates::EventComplete || state == NASStates::EventFailure;
    }
    sentences += showsSentence && !isShowingSentence;
    events += ends && !isOver;
    isShowingSentence = showsSentence;
    isOver = ends;
}

double Deeds::secondsIn(const std::string& mode) const {
    auto found = mCounts->seconds.find(mode);
    return found == mCounts->seconds.end() ? 0 : found->second;
}

std::ostream& operator<<(std::ostream& out, const Deeds& deeds) {
    out << deeds.sentences() << " sentences, " << deeds.events() << " events";
    for (auto& [mode, seconds] : deeds.mCounts->seconds) out << ", " << int(seconds) << " s in " << (mode.empty() ? "no mode" : mode);
    return out;
}
