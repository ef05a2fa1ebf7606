#include "game/MissionsEngine/Play/StoryBeatContexts.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/IAnalytics.h"
#include "game/services/analytics/QuenorAnalytics.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/TraversalUIView.h"
#include "game/world/view/UIScreenTranversalEndGame.h"

using Tarnwick::MissionSystem::ComicPanelSequence;
using Tarnwick::MissionSystem::MissionController;

DESCRIBE(StoryBeatIntroContext, BASE(StoryComicContext))
DESCRIBE(StoryBeatOutroContext, BASE(StoryComicContext))

// ---- the comic before the last event

ComicPanelSequence StoryBeatIntroContext::Comic() {
    auto missions = MissionController::Get();
    return SequenceCreator::GetStoryEventIntro(*missions->ActiveSeries(), missions->ActiveIssueNumber(), missions->ActiveHeroId());
}

void StoryBeatIntroContext::PlayMusic() { if (auto audio = GameAudio()) audio->PlayIntroPanelMusic(""); }
void StoryBeatIntroContext::OnComicOver() { MissionController::Get()->ExitStoryIntro(); }

// ---- the comic at the end

ComicPanelSequence StoryBeatOutroContext::Comic() {
    auto missions = MissionController::Get();
    auto& series = *missions->ActiveSeries();
    auto comic = SequenceCreator::GetOutro(series, missions->ActiveIssueNumber(), missions->ActiveHeroId());
    if (!series.HasIssue(missions->ActiveIssueNumber() + 1))
        for (auto& panel : SequenceCreator::GetStoryOutro(series, missions->ActiveHeroId()).ComicPanels) comic.ComicPanels.push_back(panel);
    return comic;
}

void StoryBeatOutroContext::PlayMusic() { if (auto audio = GameAudio()) audio->PlayEmergencyMusic(); }
void StoryBeatOutroContext::OnComicOver() {
    MissionController::Get()->OnCompleteIssue.add(this, &StoryBeatOutroContext::CompleteCurrentIssue);
}

// Called when the city has been entered, so that the city's view can open the end screen.
void StoryBeatOutroContext::CompleteCurrentIssue() {
    auto missions = MissionController::Get();
    missions->OnCompleteIssue.removeAll(this);
    if (auto view = VelmoUIManager::ActiveOverlayView().as<TraversalUIView>()) view->OpenEndGameScreen();
    auto& act = missions->MissionTracker().Act();
    ReportEvent("Session_General_Events", {{"Events_General_PerSession", std::int64_t(act.GeneralEventsPlayed)}});
    ReportEvent("Session_Total_Events", {{"Events_Total_PerSession", std::int64_t(act.TotalEventsPlayed)}});
    ReportEvent("Session_Tokens_Collected", {{"Token_Collected_PerSession", std::int64_t(act.TokenCollected)}});
    if (auto comics = manager<IIssueComics>()) comics->KeepStory();            // saves the comic now, because the player may close the game
    ReportEvent("Issues_Total_Completed");
    ReportEvent(QuenorAnalytics::GetOutroCompletedEventID(missions->ActiveSeries()->UniqueID, missions->ActiveIssueNumber()));
}
