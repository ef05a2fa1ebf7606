// Plays a single event in a room, without a story: ./play development NASVersion01 Chimney [tools]
#pragma once
#include "game/MissionsEngine/MissionEvents.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/EventData.h"

namespace Tarnwick::NAS {

class NASEventPlaygroundManager : public VelmoSingleton<NASEventPlaygroundManager> {
public:
    // Chooses an event by its id, or the first event of the room with this name. If there is no such event or room, throws an error that
    // lists some ids.
    void SetTestEvent(std::string_view eventOrRoom);
    const std::shared_ptr<const EventData>& GetTestEventData() const { return mTestEventData; }
    bool ShowsTools = false; // true: the screen has buttons that skip comics and change the number of turns
    void CompleteTestEvent(EventExitResult);                   // returns to the front end

private:
    std::shared_ptr<const EventData> mTestEventData;
    DESCRIBED(NASEventPlaygroundManager);
};

}
