#include "game/VelmoTheater/Playback/TheaterEvent.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"

DESCRIBE(TheaterEventContext, BASE(ViewContext))
DESCRIBE(TheaterEventController)

Routine TheaterEventContext::OnEnterContextIEnu() {
    auto story = manager<IMissions>();
    auto cover = LoadingScreen::Get();
    if (cover && story) cover->ShowHeroSpecificScreen(story->ActiveHeroId());
    co_await ViewContext::OnEnterContextIEnu();
    if (cover) cover->Hide();
    co_await nextFrame();
}

DesignedSequence introFor(const Tarnwick::NAS::EventData& event, const std::string& heroId) {
    for (auto& own : event.HeroIntroPanelSequences) if (own.HeroID == heroId) return own.ComicPanelSequence;
    return event.IntroComicPanelSequence;
}

// If the event has no comic, or an empty one, the event is over immediately.
void TheaterEventController::Initialise() {
    auto story = manager<IMissions>();
    auto event = story ? story->ActiveEvent() : nullptr;
    auto theater = TheaterManager::Get();
    if (!event || !theater) return logError("A theater event needs a story with an active event, and the theater");
    if (event->IntroBridgingSequence) SequenceCreator::AddBridgingSequence(*event->IntroBridgingSequence);
    auto intro = introFor(*event, story->ActiveHeroId());
    auto strip = intro ? SequenceCreator::GetSequence(*intro, true) : std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>();
    theater->LoadTheater(strip, false);
    theater->OnFinishEvents.add(this, &TheaterEventController::OnExitTheatre);
    if (auto sounds = GameAudio()) sounds->StartLayeredMusic(event->EventType);
}

void TheaterEventController::OnExitTheatre() {
    TheaterManager::Get()->OnFinishEvents.remove(this, &TheaterEventController::OnExitTheatre);
    PlayFX(GameSFX::SFX::EVENT_COMPLETE);
    if (auto story = manager<IMissions>()) story->CompleteActiveEvent(EventExitResult::Success, 0);
}
