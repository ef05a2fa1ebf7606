// The mode of a story in the city: the hero walks about between its events. It shows the place that LocationHandler names.
#pragma once
#include "game/kernel/GameContext.h"
#include "game/ui/ViewID.h"
#include "game/world/pedestrians/PedestrianManager.h"

// What it asks of the story that is being played.
struct IExploredStory {
    virtual ~IExploredStory() = default;
    virtual void ShowProgressPopUp() = 0;                      // after an event; it decides itself
    virtual void UpdateStoryPointProgress() = 0;
    virtual void CompleteIssue() = 0;                          // what waits for the city to be there, when the last event is over
    virtual void ClearEventMarkers() = 0;
    virtual Map<Mood, int> PedestrianMoodData() const = 0;
    virtual Map<std::string, bool> ThingsOfPlace() const { return {}; }        // those that the story has taken away (false), or brought
    virtual std::vector<std::string> PeopleAbout() const { return {}; }        // figures of those whom the story sends for a walk here
    virtual void TryEvent(const std::string& /*eventId*/) {}   // alone in the current place; nothing of it is saved
};

class ExploreContext : public Component, public IGameContext {
public:
    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::Explore; }
    void ChooseForShortcut(std::vector<std::string>& words) override;
    static void PlayMusic();                   // of the walk, again
    static Routine LeaveStreet();              // for good, with all that stood there for the story

protected:
    virtual EnumName View() const { return ViewID::TraversalView; }

private:
    Routine LoadPlace();
    void StartWorld();
    Routine UnloadPlace(EnumName nextContext);
    DESCRIBED(ExploreContext);
};
