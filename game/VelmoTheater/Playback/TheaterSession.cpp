#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "game/VelmoTheater/Assembly/HeroQuipFormatter.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/pedestrians/PedestrianUI.h"
#include "game/world/player/VelmoPlayerController.h"

DESCRIBE(TheaterSession)

using Tarnwick::NASPickACard::GamePlay::EventRoundResultPanel;
using Tarnwick::PlayerController::VelmoPlayerController;

bool TheaterSession::PlayDesigned(const std::string& sequenceId, const std::string& heroDeckId, Action onFinish) {
    auto designed = ResourceContainer::LoadHeroOverride(sequenceId);
    if (!designed) return false;
    auto own = *designed;                      // the next hero says something else
    HeroQuipFormatter::FormatWithHeroQuips(own, heroDeckId);
    Play({.strip = SequenceCreator::GetSequence(own, false), .pausesHero = true}, onFinish);
    return true;
}

bool TheaterSession::PlayRound(const std::vector<EventRoundResultPanel>& panels, const std::string& heroDeckId, Action onFinish) {
    if (panels.empty()) return false;
    auto round = std::make_shared<Tarnwick::MissionSystem::PACPanelSequence>(SequenceCreator::GetPACSequence(panels));
    HeroQuipFormatter::FormatWithHeroQuips(*round, heroDeckId);
    Play({.round = round}, onFinish);
    return true;
}

void TheaterSession::Play(Comic comic, Action onFinish) {
    mWaiting.emplace_back(std::move(comic), onFinish);
    if (!std::exchange(mIsRunning, true)) start(PlayAll());
}

Routine TheaterSession::PlayAll() {
    while (!mWaiting.empty()) {
        mIsPlaying = true;
        auto [comic, onFinish] = std::move(mWaiting.front());
        mWaiting.pop_front();
        auto manager = VelmoUIManager::Get();
        auto view = manager ? manager->ActiveOverlayView() : nullptr;
        auto hero = comic.pausesHero ? VelmoPlayerController::Get() : nullptr;
        auto passersBy = PedestrianUI::Get();
        if (view) view->HideUiView();
        if (hero) hero->Pause();
        if (passersBy) passersBy->ShowUI(false);               // what they think would lie over the comic

        bool isGuest = bool(TheaterManager::Get());            // of a mode that has a theater of its own, and needs it
        if (!isGuest) co_await scenes().load(VelmoSceneManager::VelmoTheatre);
        bool isLoaded = isGuest || scenes().isLoaded(VelmoSceneManager::VelmoTheatre);
        mIsOver = !isLoaded;
        try {
            if (isLoaded) Show(comic);
        } catch (...) {
            logException("A comic can't be shown");
            mIsOver = true;
        }
        // Its scene may go in the middle, with whoever loaded it.
        auto isOver = [this] { return mIsOver || !TheaterManager::Get(); };
        co_await until(isOver);
        if (auto theater = TheaterManager::Get()) {
            theater->OnFinishEvents.removeAll(this);
            theater->CleanTheater();
        }
        if (!isGuest) co_await scenes().unload(VelmoSceneManager::VelmoTheatre);

        if (passersBy) passersBy->ShowUI(true);
        if (hero) hero->Resume();
        if (view) view->ShowUiView();
        mIsPlaying = !mWaiting.empty();
        guarded("what follows a comic", [&] { onFinish(); });                  // it may ask for the next one, which waits its turn
    }
    mIsPlaying = mIsRunning = false;
}

void TheaterSession::Show(const Comic& comic) {
    auto theater = TheaterManager::Get();
    if (!theater) throw std::runtime_error("the scene has no TheaterManager");
    theater->UnpauseTheater();
    theater->OnFinishEvents.add(this, &TheaterSession::OnFinish);
    if (comic.round) theater->LoadPACTheater(*comic.round);
    else theater->LoadTheater(comic.strip, comic.isSkippable);
}
