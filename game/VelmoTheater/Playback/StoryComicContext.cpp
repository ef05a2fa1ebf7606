#include "game/VelmoTheater/Playback/StoryComicContext.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"

DESCRIBE(StoryComicContext, BASE(ViewContext))

static void ShowLoadingScreen() {
    if (auto cover = LoadingScreen::Get()) cover->ShowHeroSpecificScreen(HeroSettingsManager::Get()->GetActiveHeroID());
}

Routine StoryComicContext::OnEnterContextIEnu() {
    mHasEntered = mIsOver = mIsLeaving = false;
    ShowLoadingScreen();
    co_await ViewContext::OnEnterContextIEnu();
    guarded("A story's comic", [this] { mIsOver = true; Play(); });
    PlayMusic();
    if (auto cover = LoadingScreen::Get()) cover->Hide();
    co_await nextFrame();
    mHasEntered = true;
}

void StoryComicContext::Play() {
    auto strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>(Comic());
    if (strip->ComicPanels.empty()) return logWarning("There is no comic to show in " + GetContextId().str());
    auto theater = TheaterManager::Get();
    theater->LoadTheater(strip, false);
    theater->OnFinishEvents.add(this, &StoryComicContext::Skip);
    mIsOver = false;
    SequenceCreator::ForceAddSequenceToStory(strip);
}

// Ends the comic, and covers the screen immediately: otherwise the comic's empty page would be visible for a moment.
void StoryComicContext::Skip() {
    mIsOver = true;
    if (mHasEntered && !mIsLeaving) ShowLoadingScreen();
}

// Changes the mode here, not in Skip(), because it can't be changed while it is still being entered.
void StoryComicContext::OnUpdateContext() {
    if (!mIsOver || !mHasEntered || mIsLeaving) return;
    mIsLeaving = true;
    GameContextManager::Get()->ChangeContext(GameContextId::Explore);
    OnComicOver();
}
