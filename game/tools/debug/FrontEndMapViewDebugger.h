// For developers: a panel on the map that can start any run or story, unlock heroes, and fill the collection of comics.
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
    // Changes the save files, as if the player had played for a long time. Journeys (automatic playthroughs) call this function, and then
    // restart the game.
    void SimulateProgress();

private:
    void Created() override;
    void SetCollectables(bool isFound);
    Ref<FrontEndMapScreen> Map() const;

    Ref<Object> DebugPanel_;
    Ref<Dropdown> RunsDropDownList_, HeroUnlockDropDownList_, StoryRunsDropDownList_;
    DESCRIBED(FrontEndMapViewDebugger);
};
