#include "game/nas/controller/NASEventPlaygroundManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/kernel/GameContextManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include <stdexcept>

namespace Tarnwick::NAS {

DESCRIBE(NASEventPlaygroundManager)

void NASEventPlaygroundManager::SetTestEvent(std::string_view eventOrRoom) {
    mTestEventData = nullptr;
    std::string known;
    for (auto& event : NASObjectDataHandler::LoadEvents()) {
        if (event->ID == eventOrRoom) mTestEventData = event;
        else if (!mTestEventData && event->SceneName == eventOrRoom) mTestEventData = event;
        if (known.size() < 300) known += " " + event->ID.str();
    }
    if (!mTestEventData) throw std::invalid_argument("there is no event '" + std::string(eventOrRoom) + "'; there are" + known);
}

void NASEventPlaygroundManager::CompleteTestEvent(EventExitResult result) {
    logInfo("The event has ended: " + std::string(nameOf(result)));
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
}

}
