// The acts of a planned comic, each with its title, weather and time of day.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/tables/MissionTables.h"
#include <functional>

class ActView : public Component {
public:
    using Acts = List<Tarnwick::MissionSystem::IssueAct>;
    void Show(const Acts&);
    Event<std::function<void(Acts&)>> OnChange;                // what is to be done with them

    static void StartNewAct(Acts&);            // one more

private:
    void Started() override;
    Ref<Object> Rows_, Row_, Add_;
    int mCount = -1;
    DESCRIBED(ActView);
};
