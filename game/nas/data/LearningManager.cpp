#include "game/nas/data/LearningManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/Log.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/kernel/IAchievements.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(LearningColourBlindHandler, MEMBER(NASSentenceGroup))
DESCRIBE(LearningDataSettings, MEMBER(GrammarLevelBar_), MEMBER(NASSentenceData_))
DESCRIBE(LearningManager, MEMBER(LearningColourBlindHandler_), MEMBER(LearningDataSettings_))

namespace {

using Store = NASObjectDataHandler;

PlayerProfile& profile() { return UserSaveDataManager::Get()->ActiveProfile(); }

bool holds(const List<Text>& words, std::string_view word) { return std::ranges::any_of(words, [=](auto& each) { return each == word; }); }
void addOnce(List<Text>& words, const std::string& word) { if (!holds(words, word)) words.push_back(word); }

bool isFree(const Synonym& word) { return word.IsBaseSynonym || holds(profile().FreeSynonyms, word.SynonymID.str()); }

void reportWord(const char* event, const std::string& word) { ReportEvent(event, {{"word_param", word}}); }

// True if `a` comes before `b` in alphabetical order. Upper and lower case make no difference, as in a dictionary.
bool isBefore(const std::string& a, const std::string& b) {
    auto x = lowerCase(a), y = lowerCase(b);
    return x != y ? x < y : a > b;
}

std::vector<const HeroAction*> actionsToUnlock(std::string_view heroId) {
    std::vector<const HeroAction*> found;
    auto hero = std::dynamic_pointer_cast<const Hero>(QuenorWritersToolActorLibrary::GetActor(heroId));
    if (hero) for (auto& action : hero->HeroActions) if (action.UseUnlockThreshold) found.push_back(&action);
    return found;                          // the pointers stay valid, because the actor library keeps its records
}

}

void LearningColourBlindHandler::SetColourblindType(ColourBlindType type) { preferences().set(ColourBlindSetting, int(type)); }
ColourBlindType LearningColourBlindHandler::GetColourBlindType() { return ColourBlindType(preferences().number(ColourBlindSetting)); }

const NASSentenceColourGroup& LearningColourBlindHandler::GetColourBlindGroup(
    const List<std::shared_ptr<const NASSentenceColourGroup>>& options) const {
    for (auto type : {GetColourBlindType(), ColourBlindType::None})
        for (auto& group : options) if (group && group->ColourBlindType == type) return *group;
    static const NASSentenceColourGroup defaultColours;
    return defaultColours;
}

void LearningManager::Created() {
    VelmoSingleton::Created();
    Store::LoadActions();
    Store::LoadAdverbs();
    Store::LoadSynonyms();
    Store::LoadAdverbCategories();
}

// ---- the words that the player knows

// Remembers the words that are free now. If a later version sells one of them, the player keeps it.
void LearningManager::Started() {
    auto& kept = profile().FreeSynonyms;
    // The first version didn't save this list. These words were free there, and are sold now.
    bool isFromFirstVersion = kept.empty() && !profile().PlayedIssues.empty();
    if (isFromFirstVersion) kept = {"Accurately", "Coat", "Coax", "Cram", "Halt", "Lug", "Nab"};
    for (auto& word : Store::GetSynonyms()) if (word->IsBaseSynonym) addOnce(kept, word->SynonymID);
}

const List<Text>& LearningManager::UnlockedWordsAtCurrentLevel() const { return profile().UnlockedSynonyms; }
List<Text>& LearningManager::NewlyUnlockedWords() const { return profile().MarkedNewSynonyms; }

void LearningManager::UnlockSynonym(const std::string& synonymId, const std::string&) {
    if (holds(profile().UnlockedSynonyms, synonymId)) return;
    profile().UnlockedSynonyms.push_back(synonymId);
    addOnce(profile().MarkedNewSynonyms, synonymId);
    if (auto act = UserSaveDataManager::Get()->ActiveUserActData()) addOnce(act->WordsWon, synonymId);
    reportWord("Words_Unlocked", synonymId);
    if (auto category = Store::GetCategoryOfCoreSynonym(synonymId); !category.empty())
        ReportProgress("Challenge_UnlockedWords" + category + "_10");
    SaveData();
}

void LearningManager::SaveData() { UserSaveDataManager::Get()->Save(); }

bool LearningManager::IsSynonymNew(const std::string& id) const { return holds(NewlyUnlockedWords(), id); }
void LearningManager::ChooseSynonym(const std::string& id) { std::erase(NewlyUnlockedWords(), id); }

LearningManager::Words LearningManager::GetUnlockedSynonymsForWord(
    std::string_view coreWord, SynonymType type, std::string_view thing) {
    Words offered;
    for (auto& id : GetAllSynonymsOfCoreWord(coreWord, type)) {
        auto word = Store::GetSynonymByID(id);
        bool isUnlocked = word && (isFree(*word) || (word->IsActive && holds(UnlockedWordsAtCurrentLevel(), id)));
        if (!isUnlocked || std::ranges::find(mActiveSynonyms, id) != mActiveSynonyms.end()) continue;
        if (!thing.empty() && !word->Suits(thing)) continue;
        offered.push_back(id);
        mActiveSynonyms.push_back(id);
    }
    return offered;
}

LearningManager::Words LearningManager::GetLockedSynonymsInCategories(const Words& categories) const {
    auto isInUse = [](const auto& coreWords) { return std::ranges::any_of(coreWords, [](auto& word) { return !word->IsDisabled; }); };
    Words locked;
    for (auto& category : categories) {
        for (auto& id : Store::GetSynonymsInCategory(category)) {
            auto word = Store::GetSynonymByID(id);
            if (!word->IsActive || isFree(*word) || holds(UnlockedWordsAtCurrentLevel(), id)) continue;
            bool isOffered = word->Type == SynonymType::Verb ? isInUse(Store::GetCoreOfVerbsSynonym(*word, true))
                                                             : isInUse(Store::GetCoreOfAdverbsSynonym(*word, true));
            if (isOffered) locked.push_back(id);
        }
    }
    return locked;
}

LearningManager::Words LearningManager::GetAllSynonyms() {
    Words all;
    for (auto& word : Store::GetSynonyms()) if (word->IsActive) all.push_back(word->SynonymID);
    return all;
}

LearningManager::Words LearningManager::GetAllUnlockedSynonyms() const {
    Words all(UnlockedWordsAtCurrentLevel().begin(), UnlockedWordsAtCurrentLevel().end());
    for (auto& word : Store::GetSynonyms()) if (isFree(*word) && word->IsActive) all.push_back(word->SynonymID);
    std::ranges::sort(all, isBefore);
    all.erase(std::ranges::unique(all).begin(), all.end());
    return all;
}

List<TrackedSynonym> LearningManager::GetTrackedSynonyms(SynonymType type, std::string_view coreWord) {
    if (type == SynonymType::Verb) if (auto action = Store::GetActionByID(coreWord)) return action->Synonyms;
    if (type == SynonymType::Adverb) if (auto adverb = Store::GetAdverbByID(coreWord)) return adverb->Synonyms;
    return {};
}

LearningManager::Words LearningManager::GetAllSynonymsOfCoreWord(std::string_view coreWord, SynonymType type) {
    Words ids;
    for (auto& synonym : GetTrackedSynonyms(type, coreWord)) ids.push_back(synonym.SynonymID);
    return ids;
}

bool LearningManager::CheckIsCoreWord(std::string_view word, SynonymType type) {
    return type == SynonymType::Verb ? std::ranges::any_of(Store::GetActions(), [=](auto& action) { return action->ID == word; })
                                     : std::ranges::any_of(Store::GetAdverbs(), [=](auto& adverb) { return adverb->AdverbID == word; });
}

void LearningManager::LearningWordCorrect(const std::string& word) {
    if (!manager<IAnalytics>()) return;
    auto knownKey = word + "_Known", learnedKey = word + "_Learned";
    if (!preferences().number(knownKey)) {
        preferences().set(knownKey, 1);
        reportWord("Words_Known", word);
    }
    int rightAnswers = preferences().number(learnedKey);
    if (preferences().number(knownKey) != -1 || rightAnswers > 3) return;
    if (rightAnswers == 3) reportWord("Words_Learned", word);
    preferences().set(learnedKey, rightAnswers + 1);
}

void LearningManager::LearningWordIncorrect(const std::string& word) {
    if (manager<IAnalytics>() && !preferences().number(word + "_Known")) preferences().set(word + "_Known", -1);
}

// ---- heroes' own actions
// Usually, a hero has one action to unlock. If there are several, the first one is displayed, but the last one makes progress.

HeroActionProgressTracker* LearningManager::tracker(std::string_view heroId, std::string_view action) const {
    auto& all = profile().HeroActionProgress;
    auto found = std::ranges::find_if(all, [=](auto& each) { return each.HeroID == heroId && each.Action == action; });
    return found == all.end() ? nullptr : &*found;
}

bool LearningManager::HasUnlockedHeroAction(std::string_view heroId, std::string_view action) const {
    auto* progress = tracker(heroId, action);
    for (auto* each : actionsToUnlock(heroId))
        if (each->Action == action) return progress && progress->CurrentProgress >= each->UnlockThreshold;
    if (progress) return true;
    auto hero = std::dynamic_pointer_cast<const Hero>(QuenorWritersToolActorLibrary::GetActor(heroId));
    return hero && std::ranges::any_of(hero->HeroActions, [=](auto& each) { return each.Action == action; });
}

void LearningManager::UpdateHeroActionProgress(std::string_view heroId, int progress) {
    auto actions = actionsToUnlock(heroId);
    if (actions.empty() || HasUnlockedHeroAction(heroId, actions.back()->Action)) return;
    if (auto* known = tracker(heroId, actions.back()->Action)) known->CurrentProgress += progress;
    else profile().HeroActionProgress.push_back({std::string(heroId), actions.back()->Action, progress});
    UserSaveDataManager::Get()->Save();
}

int LearningManager::GetHeroActionUnlockProgress(std::string_view heroId) const {
    auto actions = actionsToUnlock(heroId);
    auto* known = actions.empty() ? nullptr : tracker(heroId, actions.front()->Action);
    return known ? known->CurrentProgress : 0;
}

int LearningManager::GetHeroActionUnlockThreshold(std::string_view heroId) const {
    auto actions = actionsToUnlock(heroId);
    if (!actions.empty()) return actions.front()->UnlockThreshold;
    logError("Hero [" + std::string(heroId) + "] does not have a hero action to unlock! :(");
    return 0;
}

std::string LearningManager::GetHeroActionToUnlock(std::string_view heroId) const {
    auto actions = actionsToUnlock(heroId);
    return actions.empty() ? "" : actions.front()->Name.str();
}

bool LearningManager::CheckHeroActionUnlock(std::string_view heroId) {
    auto actions = actionsToUnlock(heroId);
    if (actions.empty() || !HasUnlockedHeroAction(heroId, actions.back()->Action)) return false;
    auto* known = tracker(heroId, actions.back()->Action);
    if (!known || std::exchange(known->UnlockedPopUpShown, true)) return false;
    UserSaveDataManager::Get()->Save();
    return true;
}

}
