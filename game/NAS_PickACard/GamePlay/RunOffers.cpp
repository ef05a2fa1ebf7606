// Decides which runs the city map offers: at first the three intro runs, one at a time; later the mastermind run (as soon as the player has
// earned it), the current story run, an emergency run (for a limited time), and general runs in the remaining places.
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/ListExtensions.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

namespace Tarnwick::NASPickACard::GamePlay {

using Controller::PickACardDesignerDataManager;
using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

void VARORARunManager::ShuffleRunOptions() {
    using enum OnBoardingEventUniqueId;
    CurrentRunList.clear();
    auto data = PickACardDesignerDataManager::Get();
    auto save = PickACardPlayerSaveDataManager::Get();
    auto& runs = data->RunCollection;
    auto add = [&](const DesignedRun& run) { if (run) CurrentRunList.push_back(run); };

    if (!mCurrentStory || mCurrentStory->Mastermind != save->ActiveData.CurrentMasterMind) SetUpStories();
    if (!IsOnboardingDone(ThirdGeneralRun))
        return add(runs.GetRun(RunType::General,
            !IsOnboardingDone(FirstGeneralRun)        ? Intro_Run_1
                : !IsOnboardingDone(SecondGeneralRun) ? Intro_Run_2
                                                      : Intro_Run_3));

    auto freeSlots = [&] { return DesignerData_.MaxiumRunAtSameTime - int(CurrentRunList.size()); };
    add(TryGetMasterMindRunToSpawn(save->ActiveData.StoryProgressionStep));
    if (auto& id = save->ActiveStoryData.CurrentStoryRun; !id.empty()) add(mCurrentStoryRun = runs.GetRun(RunType::Story, id));
    if (freeSlots() > 0) add(TryGetEmergancyRunToSpawn());
    if (freeSlots() <= 0) return;
    auto general = runs.GetFreeUserGenericRuns();
    if (IsOnboardingDone(FrontendMap)) {
        add(mCurrentStoryGeneralRun = TryGetRandomRunByStory(RunType::General, mCurrentStory));
        std::erase(general, mCurrentStoryGeneralRun);          // the current story's general run was already added above
    }
    host().shuffles.shuffle(general);
    for (auto& run : general) if (freeSlots() > 0) add(run);
}

MastermindId VARORARunManager::NextMastermind() const {
    return mCurrentStory ? mCurrentStory->Mastermind : PickACardPlayerSaveDataManager::Get()->ActiveData.CurrentMasterMind;
}

// Chooses the current story and the next one. If a mastermind (the villain behind a story) has no stories, the story that was chosen before
// stays.
void VARORARunManager::SetUpStories() {
    auto save = PickACardPlayerSaveDataManager::Get();
    auto& stories = PickACardDesignerDataManager::Get()->StoryCollection;
    auto& player = save->ActiveData;
    auto mastermind = player.CurrentMasterMind;
    if (mastermind == MastermindId::Vantor && !save->ActiveStoryData.VantorStoryFinished) mastermind = MastermindId::Mordrake;
    auto ofMastermind = stories.GetStoriesByMasterMind(mastermind);
    auto tutorial = IsOnboardingDone(OnBoardingEventUniqueId::OnboardingMastermindRunComplete) ? nullptr : stories.GetOnBoardingStory();
    if (tutorial) mCurrentStory = tutorial;
    else if (!ofMastermind.empty()) mCurrentStory = ofMastermind[std::size_t(host().clock.local().tm_sec) % ofMastermind.size()];
    if (mCurrentStory) player.CurrentStory = mCurrentStory->StoryId;

    if (auto next = RandomItem(stories.GetStoriesByMasterMind(MastermindId((int(player.CurrentMasterMind) + 1) % 4)))) {
        mNextStory = next;
        player.NextStory = next->StoryId;
    }
}

// The same mastermind run stays on the map until the player wins it. After a restart of the game, another one may take its place.
DesignedRun VARORARunManager::TryGetMasterMindRunToSpawn(int progress) {
    if (progress != 3) return nullptr;
    if (!mCurrentMasterMindRun) {
        if (!IsOnboardingDone(OnBoardingEventUniqueId::OnboardingMastermindRunComplete))
            mCurrentMasterMindRun = PickACardDesignerDataManager::Get()->RunCollection.GetOnboardingMastermind();
        if (!mCurrentMasterMindRun) mCurrentMasterMindRun = TryGetRandomRunByStory(RunType::Mastermind, mCurrentStory);
        hasNewMastermindRun = mCurrentMasterMindRun != nullptr;
    }
    return mCurrentMasterMindRun;
}

DesignedRun VARORARunManager::TryGetEmergancyRunToSpawn() {
    if (mCurrentEmergencyRun) return mCurrentEmergencyRun;
    int chance = host().chance.between(1, 101), current = DesignerData_.EmergencyRunCurrentMastermindChance;
    mCurrentEmergencyRun = chance <= current ? TryGetRandomRunByStory(RunType::Emergency, mCurrentStory)
        : chance <= current + DesignerData_.EmergencyRunNextMastermindChance ? TryGetRandomRunByStory(RunType::Emergency, mNextStory)
        : PickACardDesignerDataManager::Get()->RunCollection.GetRandomNonUniqueRun(RunType::Emergency, nullptr);
    if (!mCurrentEmergencyRun) return nullptr;
    mEmergencyRunSpawned = hasNewEmergencyRun = true;
    EmergencyRunTimeCount = DesignerData_.EmergencyRunTimeLimit;
    return mCurrentEmergencyRun;
}

DesignedRun& VARORARunManager::OfferedRun(RunType type) {
    return type == RunType::Mastermind ? mCurrentMasterMindRun
        : type == RunType::Emergency   ? mCurrentEmergencyRun
                                       : mCurrentStoryGeneralRun;
}

// Returns one of the story's own runs, or if it has none, one of its mastermind's runs, or if there is none either, any run of this type.
DesignedRun VARORARunManager::TryGetRandomRunByStory(RunType type, const Designed<NASPickACardStory>& story) {
    auto data = PickACardDesignerDataManager::Get();
    std::string storyId = story ? story->StoryId.str() : "";
    if (auto run = data->RunCollection.GetRun(type, data->StoryCollection.GetRandomRunIdByRunType(type, storyId, OfferedRun(type))))
        return run;
    auto fallback = PickACardPlayerSaveDataManager::Get()->ActiveData.CurrentMasterMind;
    return data->RunCollection.GetRandomRun(type, data->StoryCollection.GetMasterMindByStory(storyId, fallback), OfferedRun(type));
}

// Counts down the time for which the emergency run stays on the map. This also continues while the player plays a run.
void VARORARunManager::UpdateEmergencyCountDown(float seconds) {
    if (!mEmergencyRunSpawned || (EmergencyRunTimeCount -= seconds) >= 0) return;
    mCurrentEmergencyRun = nullptr;
    mEmergencyRunSpawned = false;
    std::erase_if(CurrentRunList, [](auto& run) { return run->GetRunType() == RunType::Emergency; });
}

}
