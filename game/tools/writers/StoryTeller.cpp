// Watches the story that is being played, and shows what happens in a StoryDebuggerUI. If no game is running, starts the first story.
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/tools/writers/StoryDebuggerUI.h"
#include <algorithm>
#include <utility>

using Tarnwick::MissionSystem::MissionController;

namespace {

std::string NameOf(const Text& id) {
    auto actor = QuenorWritersToolActorLibrary::GetActor(id);
    return actor ? actor->Name.str() : id.str();
}

std::vector<std::string> NamesOf(const List<Text>& ids) {
    std::vector<std::string> names;
    for (auto& id : ids) if (!id.empty()) names.push_back(NameOf(id));
    return names;
}

}

class StoryTeller : public Component {
    void Started() override {
        Panel_->OnClickButton.add(this, &StoryTeller::PlayEvent);
        if (!MissionController::Get() && !VelmoSceneManager::Get()) start(BeginStory());
    }

    void Step(float) override {
        auto missions = MissionController::Get();
        if (!missions || !missions->HasStory()) return;
        if (mAct != missions->ActiveIssue()) ReportStory(*missions);
        ReportEvents(*missions);
    }

    Routine BeginStory() {
        world().part<Shortcut>().mode = GameContextId::FrontEnd;
        co_await scenes().load(VelmoSceneManager::Main);
        auto isThere = [] {
            return GameContextManager::IsIn(GameContextId::FrontEnd) && !GameContextManager::Get()->IsMiddleOfContextChange();
        };
        co_await until(isThere);
        auto& [id, series] = *SeriesCollection::Library()->Series.begin();
        auto hero = series->Hero.str();
        StartStoryWithoutIntro(id, 0, hero);
    }

    void ReportStory(MissionController& missions) {
        bool isNext = std::exchange(mAct, missions.ActiveIssue()) != nullptr;
        mEventsOnMap.clear();
        mPlayedEvent.clear();
        auto& series = *missions.ActiveSeries();
        auto hero = missions.ActiveHeroId(), act = std::to_string(missions.ActiveIssueNumber() + 1);
        auto* heroCast = series.Actors.find(hero);
        auto mastermind = NameOf(heroCast ? heroCast->mastermind : series.SelectedMastermind);
        auto place = LocationHandler::Get()->GetCurrentLocation();
        Panel_->SetHero(NameOf(hero));
        Panel_->SetStory(series.Title);
        Panel_->SetMastermind(mastermind);
        Panel_->SetVillains(NamesOf(heroCast ? List<Text>{heroCast->villain} : series.SelectedVillains));
        Panel_->SetHenchmen(NamesOf(heroCast ? List<Text>{heroCast->henchmen} : series.SelectedHenchmenList));
        Panel_->SetLocation(place ? place->LocationName.str() : "");
        if (isNext) Panel_->UpdateAct(act); else Panel_->SetAct(act);
        Panel_->UpdateToStoryLog("<b>" + series.Title.str() + "</b>, act " + act + ", with " + NameOf(hero) + " against " + mastermind);
    }

    // Reports what has changed since the last call: the events on the map, the event that is played, the story points and so on.
    void ReportEvents(MissionController& missions) {
        auto& events = missions.EventController();
        std::vector<std::string> onMap, names;
        mChoices.clear();
        for (auto& event : events.EventsOnMap()) {
            auto id = event->ID.str(), name = event->Name.empty() ? id : event->Name.str();
            onMap.push_back(id);
            if (!std::ranges::count(mEventsOnMap, id)) Panel_->UpdateToStoryLog("On the map: " + name + " (" + id + ")");
            if (event->IsNewEvent) continue;   // a street event has no button, because the hero has to walk there
            mChoices.push_back(id);
            names.push_back(name);
        }
        if (onMap != mEventsOnMap) Panel_->UpdateButtonChoices(names);
        mEventsOnMap = onMap;

        auto event = missions.IsPlayingEvent() ? missions.ActiveEvent() : nullptr;
        auto played = event ? event->ID.str() : std::string();
        auto& act = missions.MissionTracker().Act();
        if (played != mPlayedEvent) {
            if (event) Panel_->UpdateToStoryLog("Plays <b>" + event->Name.str() + "</b> (" + played + ")");
            else if (act.IsActCompleted) ++mStoryBeats;
            mPlayedEvent = played;
        }
        if (act.StoryPoint != mPoints)
            Panel_->UpdateToStoryLog("Story points: " + std::to_string(mPoints) + " -> " + std::to_string(act.StoryPoint));
        mPoints = act.StoryPoint;
        if (events.EventsPlayed > mEvents)
            Panel_->UpdateToStoryLog("Finished events on this walk: " + std::to_string(events.EventsPlayed));
        mEvents = events.EventsPlayed;
        Panel_->UpdateCompletedEvents(mEvents);
        Panel_->UpdateCompletedStoryBeats(mStoryBeats);
        Panel_->UpdateStoryPoints(mPoints);
        Panel_->UpdateCurrentTask(event ? event->Name.str() : act.IsActCompleted ? "The end"
            : act.StoryBeatSpawned ? "The story's last event"
            : act.AlterEgoEventSpawned && !act.AlterEgoEvenCompleted ? "The alter ego's event" : "Help people in the city");
    }

    void PlayEvent(int choice) {
        auto missions = MissionController::Get();
        auto instance = missions->EventController().InstanceOf(mChoices.at(std::size_t(choice)));
        missions->SetActiveEvent(instance);
        missions->StartActiveEvent();
    }

    Ref<StoryDebuggerUI> Panel_;

    // ---- what StoryDebuggerUI shows now; a difference from the story is a change to be shown
    std::shared_ptr<const SeriesIssue> mAct;
    std::vector<std::string> mEventsOnMap;     // ids of the events that are on the map
    std::vector<std::string> mChoices;         // ids of the events that can be started with a button
    std::string mPlayedEvent;
    int mPoints = 0, mEvents = 0, mStoryBeats = 0;
    DESCRIBED(StoryTeller);
};

DESCRIBE(StoryTeller, REQUIRED(Panel_))
