// A form for the acts of a planned comic: title, weather, time of day and so on.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/tables/MissionTables.h"
#include <functional>

class ActView : public Component {
public:
    using Acts = List<Tarnwick::MissionSystem::IssueAct>;
    void Show(const Acts&);
    // Raised when the user changes something in this form. The argument is a function that makes the change in the acts.
    Event<std::function<void(Acts&)>> OnChange;

    static void StartNewAct(Acts&);            // appends a new act

private:
    void Started() override;
    Ref<Object> Rows_, Row_, Add_;
    int mCount = -1;
    DESCRIBED(ActView);
};
