#include "game/frontend/story/IntroPanelContext.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GameContextManager.h"
#include <algorithm>

DESCRIBE(IntroPanelContext, BASE(StoryComicContext))
DESCRIBE(SkipSequenceScreen, BASE(UIOverlayScreenBase), REQUIRED(SkipButton_), OPERATION(OnClickSkip))

static std::shared_ptr<const Series> SeriesInPlay() {
    auto played = UserSaveDataManager::Get()->ActiveUserSeriesData();
    auto id = played ? Guid::of(played->SeriesID) : std::nullopt;
    auto* series = id ? SeriesCollection::Library()->Series.find(*id) : nullptr;
    return series ? *series : nullptr;
}

// ---- the mode that shows the intro comic

static Text IntroSceneName() { return nameOf(WritersToolSceneType::Issue1Intro); }

// Returns the act's intro comic. If the player has seen it before, returns an empty comic, and the story continues in the city.
Tarnwick::MissionSystem::ComicPanelSequence IntroPanelContext::Comic() {
    auto series = SeriesInPlay();
    if (!series || std::ranges::count(UserSaveDataManager::Get()->ActiveUserActData()->UnlockedTheatre, IntroSceneName())) return {};
    auto& played = *UserSaveDataManager::Get()->ActiveUserSeriesData();
    return SequenceCreator::GetIntro(*series, played.ActiveAct, played.HeroID.str());
}

// Takes three words, such as "7a4e1d52-... 2 quarrix": the id of the series, the number of the act, and the hero.
void IntroPanelContext::ChooseForShortcut(std::vector<std::string>& words) {
    constexpr std::size_t needed = 3;
    auto series = words.size() < needed ? std::nullopt : Guid::of(words[0]);
    if (!series) return;
    StartStoryAfresh(*series, std::atoi(words[1].c_str()) - 1, words[2]);
    words.erase(words.begin(), words.begin() + needed);
}

void IntroPanelContext::PlayMusic() {
    auto look = HeroSettingsManager::Get()->GetActiveHeroSettings();
    if (auto sounds = GameAudio()) sounds->PlayIntroPanelMusic(look ? look->OverrideIntroMusic.str() : "");
}

Routine IntroPanelContext::OnExitContextIEnu(EnumName nextContext) {
    auto saves = UserSaveDataManager::Get();
    if (auto act = saves->ActiveUserActData()) {
        if (!std::ranges::count(act->UnlockedTheatre, IntroSceneName())) act->UnlockedTheatre.push_back(IntroSceneName());
        saves->Save();
    }
    co_await ViewContext::OnExitContextIEnu(nextContext);
}

// ---- the screen with the skip button

void SkipSequenceScreen::Construct(Ref<UIViewBase> view) {
    UIOverlayScreenBase::Construct(view);
    auto series = SeriesInPlay();
    SkipButton_->setActive(series && series->IsFreeRoam);
}

void SkipSequenceScreen::OnClickSkip() {
    Hide();
    if (auto mode = GameContextManager::Get()->GetGameContext(GameContextId::IntroPanels).as<IntroPanelContext>()) mode->Skip();
}
