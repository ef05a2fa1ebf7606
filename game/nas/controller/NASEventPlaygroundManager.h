// Plays one sentence event without a story around it: ./play development NASVersion01 Chimney [tools]
#pragma once
#include "game/MissionsEngine/MissionEvents.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/EventData.h"

namespace Tarnwick::NAS {

class NASEventPlaygroundManager : public VelmoSingleton<NASEventPlaygroundManager> {
public:
    // An event by its id, or the first that plays in the room of this name. Throws, and names some, when there is none.
    void SetTestEvent(std::string_view eventOrRoom);
    const std::shared_ptr<const EventData>& GetTestEventData() const { return mTestEventData; }
    bool ShowsTools = false;                                   // that skip, and count turns
    void CompleteTestEvent(EventExitResult);                   // back to the front end

private:
    std::shared_ptr<const EventData> mTestEventData;
    DESCRIBED(NASEventPlaygroundManager);
};

}
