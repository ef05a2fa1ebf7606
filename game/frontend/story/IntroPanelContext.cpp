#include "game/frontend/story/IntroPanelContext.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include <algorithm>

DESCRIBE(IntroPanelContext, BASE(ViewContext))
DESCRIBE(SkipSequenceScreen, BASE(UIOverlayScreenBase), REQUIRED(SkipButton_), OPERATION(OnClickSkip))

static std::shared_ptr<const Series> SeriesInPlay() {
    auto saves = UserSaveDataManager::Get();
    auto played = saves ? saves->ActiveUserSeriesData() : nullptr;
    auto id = played ? Guid::of(played->SeriesID) : std::nullopt;
    auto* series = id ? SeriesCollection::Library()->Series.find(*id) : nullptr;
    return series ? *series : nullptr;
}

// ---- the mode

Routine IntroPanelContext::OnEnterContextIEnu() {
    mHasEntered = mIsOver = isExiting = false;
    auto heroes = HeroSettingsManager::Get();
    if (auto cover = LoadingScreen::Get(); cover && heroes) cover->ShowHeroSpecificScreen(heroes->GetActiveHeroID());
    co_await ViewContext::OnEnterContextIEnu();
    guarded("The comic of a story's beginning", [this] { mIsOver = true; PlayIntro(); });
    auto look = heroes ? heroes->GetActiveHeroSettings() : nullptr;
    if (auto sounds = GameAudio()) sounds->PlayIntroPanelMusic(look ? look->OverrideIntroMusic.str() : "");
    if (auto cover = LoadingScreen::Get()) cover->Hide();
    co_await nextFrame();
    mHasEntered = true;
}

void IntroPanelContext::PlayIntro() {
    auto series = SeriesInPlay();
    if (!series) return;
    auto& played = *UserSaveDataManager::Get()->ActiveUserSeriesData();
    auto strip = std::make_shared<SequenceCreator::ComicPanelSequence>(SequenceCreator::GetIntro(*series, played.ActiveAct, played.HeroID.str()));
    if (strip->ComicPanels.empty()) return logWarning(series->Title.str() + " has no comic for the beginning of act " + std::to_string(played.ActiveAct));
    auto theater = TheaterManager::Get();
    theater->LoadTheater(strip, false);
    theater->OnFinishEvents.add(this, &IntroPanelContext::OnExitTheatre);
    mIsOver = false;
}

// Modes can't change while one is being entered, so a quick tap waits here.
void IntroPanelContext::OnUpdateContext() {
    if (!mIsOver || !mHasEntered || isExiting) return;
    isExiting = true;
    GameContextManager::Get()->ChangeContext(GameContextId::Explore);
}

Routine IntroPanelContext::OnExitContextIEnu(EnumName nextContext) {
    auto saves = UserSaveDataManager::Get();
    if (auto act = saves ? saves->ActiveUserActData() : nullptr) {
        Text marker(nameOf(WritersToolSceneType::Issue1Intro));
        if (!std::ranges::count(act->UnlockedTheatre, marker)) act->UnlockedTheatre.push_back(marker);
        saves->Save();
    }
    co_await ViewContext::OnExitContextIEnu(nextContext);
}

// ---- its screen

void SkipSequenceScreen::Construct(Ref<UIViewBase> view) {
    UIOverlayScreenBase::Construct(view);
    auto series = SeriesInPlay();
    SkipButton_->setActive(series && series->IsFreeRoam);
}

void SkipSequenceScreen::OnClickSkip() {
    Hide();
    if (auto mode = GameContextManager::Get()->GetGameContext(GameContextId::IntroPanels).as<IntroPanelContext>()) mode->Skip();
}
