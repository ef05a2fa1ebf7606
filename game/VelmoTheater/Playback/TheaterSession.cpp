#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/VelmoTheater/Assembly/HeroQuipFormatter.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/pedestrians/PedestrianUI.h"
#include "game/world/player/VelmoPlayerController.h"
#include <optional>

DESCRIBE(TheaterSession)

using Tarnwick::NASPickACard::GamePlay::EventRoundResultPanel;
using Tarnwick::PlayerController::VelmoPlayerController;

bool TheaterSession::PlaySequence(const std::string& sequenceId, const std::string& heroDeckId, Action onFinish) {
    auto designed = ResourceContainer::LoadHeroOverride(sequenceId);
    if (!designed) return false;
    auto sequence = *designed;                 // a copy, in which the lines can be changed for this hero
    HeroQuipFormatter::FormatWithHeroQuips(sequence, heroDeckId);
    Play({.strip = SequenceCreator::GetSequence(sequence, false), .pausesHero = true}, onFinish);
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
    mQueue.emplace_back(std::move(comic), onFinish);
    mIsPlaying = true;
    if (!std::exchange(mIsRunning, true)) start(PlayAll());
}

Routine TheaterSession::PlayAll() {
    while (!mQueue.empty()) {
        mIsOver = false;
        auto [comic, onFinish] = std::move(mQueue.front());
        mQueue.pop_front();
        auto hero = comic.pausesHero ? VelmoPlayerController::Get() : nullptr;
        if (hero) hero->Pause();
        bool isAlreadyLoaded = bool(TheaterManager::Get());    // if true, the current mode needs the theater: don't unload it
        if (!isAlreadyLoaded) co_await scenes().load(VelmoSceneManager::VelmoTheatre);
        if (!isAlreadyLoaded && !scenes().isLoaded(VelmoSceneManager::VelmoTheatre)) mIsOver = true;

        // Hides the view only now, because the theater takes a while to load. Meanwhile, the player would see the bare street.
        auto view = VelmoUIManager::ActiveOverlayView();
        auto passersBy = PedestrianUI::Get();
        if (view) view->HideUiView();
        if (passersBy) passersBy->ShowUI(false);               // hides the thoughts of passers-by, which would cover the comic
        try {
            if (!mIsOver) Show(comic);         // Stop() may have been called meanwhile
        } catch (...) {
            logException("A comic can't be shown");
            mIsOver = true;
        }
        // The comic also ends if the mode that has loaded the theater unloads it in the middle of the comic.
        auto isOver = [this] { return mIsOver || !TheaterManager::Get(); };
        co_await nextFrame();                  // otherwise onFinish would be called inside Play() if the comic has failed immediately
        co_await until(isOver);
        if (auto theater = TheaterManager::Get()) {
            theater->OnFinishEvents.removeAll(this);
            theater->CleanTheater();
        }
        auto unloading = isAlreadyLoaded ? std::nullopt : std::optional(scenes().unload(VelmoSceneManager::VelmoTheatre));

        // Everything else continues in the same frame. Otherwise, the player would see the bare street again.
        if (passersBy) passersBy->ShowUI(true);
        if (hero) hero->Resume();
        if (view) view->ShowUiView();
        mIsPlaying = !mQueue.empty();
        guarded("what follows a comic", [&] { onFinish(); });          // onFinish may call Play() again: that comic then waits in the queue
        if (unloading) co_await *unloading;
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
