// For developers: a panel on the map that starts any run or story, unlocks heroes and fills the collection. Release builds hide it.
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"

namespace engine { class Dropdown; }
class FrontEndMapScreen;

class FrontEndMapViewDebugger : public Component {
public:
    void ToggleDebug();
    void LoadRun();
    void LoadStoryRun();
    void UnlockHero();
    void UnlockAllCollectables() { SetCollectables(true); }
    void LockAllCollectables() { SetCollectables(false); }
    void HavePlayed();                         // the saves of somebody who knows the game: for journeys, which restart after it

private:
    void Created() override;
    void SetCollectables(bool isFound);
    Ref<FrontEndMapScreen> Map() const;

    Ref<Object> DebugPanel_;
    Ref<Dropdown> RunsDropDownList_, HeroUnlockDropDownList_, StoryRunsDropDownList_;
    DESCRIBED(FrontEndMapViewDebugger);
};
