// Places an event's room in the scene.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

class NASEventLoader : public Component {
public:
    void LoadNASEvent(const std::string& roomName);            // replaces the current room by the template "Events/<roomName>"

private:
    Ref<Object> EventRoot_, mEventObject;
    DESCRIBED(NASEventLoader);
};

}
