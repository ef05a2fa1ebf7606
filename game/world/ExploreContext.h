// The mode in which the hero walks through the city between the events of a story. It loads the place that LocationHandler has selected.
#pragma once
#include "game/kernel/GameContext.h"
#include "game/ui/ViewID.h"

class ExploreContext : public Component, public IGameContext {
public:
    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::Explore; }
    void ChooseForShortcut(std::vector<std::string>& words) override;
    static void PlayMusic();                   // starts the music of the current place, or continues it
    static Routine LeaveStreet();              // unloads the hero and the story's events, but not the scene of the place

protected:
    virtual EnumName View() const { return ViewID::TraversalView; }

private:
    Routine LoadPlace();
    void StartWorld();
    Routine UnloadPlace(EnumName nextContext);
    DESCRIBED(ExploreContext);
};
