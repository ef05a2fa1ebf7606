// The mode in which the hero walks through the city between the events of a story. It loads the place that LocationHandler has selected.
#pragma once
#include "game/kernel/GameContext.h"
#include "game/ui/ViewID.h"
#include "game/world/pedestrians/PedestrianManager.h"

// Interface through which ExploreContext uses the current story; MissionController implements it.
struct IExploredStory {
    virtual ~IExploredStory() = default;
    virtual void ShowProgressPopUp() = 0;      // called after an event in a room or in the street; may show the story's progress
    virtual void UpdateStoryPointProgress() = 0;               // shows the story's current progress on the city's screen
    virtual void CompleteIssue() = 0; // called when the street is ready: ends the story's current comic book if its last event has been won
    virtual void ClearEventMarkers() = 0;
    virtual Map<Mood, int> PedestrianMoodData() const = 0;
    virtual Map<std::string, bool> ObjectVisibility() const { return {}; } // street objects that the story shows (true) or hides (false)
    virtual std::vector<std::string> StreetCharacters() const { return {}; }   // figures from the story who are pedestrians in this street
    virtual void TryEvent(const std::string& /*eventId*/) {}   // for testers: puts only this event into the street; its result isn't saved
};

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
