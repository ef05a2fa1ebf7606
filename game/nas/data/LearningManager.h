// The player's vocabulary: unlocked words, which of them are new, words that the player can still get, and each hero's progress towards
// their own action. The unlocked words and the progress are saved in the player's profile.
//
//   for (auto& word : LearningManager::Get()->GetUnlockedSynonymsForWord("Throw", SynonymType::Verb)) ...
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/MissionsEngine/PlayerProfile.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/Words.h"

namespace Tarnwick::NAS {

// The colours of verbs, things and adverbs, for each type of colour blindness.
class LearningColourBlindHandler : public Component {
public:
    List<std::shared_ptr<const NASSentenceColourGroup>> NASSentenceGroup;

    const NASSentenceColourGroup& GetNASSentenceColourGroup() const { return GetColourBlindGroup(NASSentenceGroup); }
    // Returns the first group of colours for the player's type of colour blindness, or else the first group for normal colour vision.
    const NASSentenceColourGroup& GetColourBlindGroup(const List<std::shared_ptr<const NASSentenceColourGroup>>& options) const;
    // The player's type of colour blindness is chosen by adults, and saved in the device's preferences.
    static void SetColourblindType(ColourBlindType type);
    static ColourBlindType GetColourBlindType();
    DESCRIBED(LearningColourBlindHandler);
};

// Settings for the sentences that players build.
class LearningDataSettings : public Component {
public:
    const NAS::GrammarLevelBar& GrammarLevelBar() const { return GrammarLevelBar_; }
    const NASSentenceData& SentenceData() const { return NASSentenceData_; }

private:
    NAS::GrammarLevelBar GrammarLevelBar_;
    NASSentenceData NASSentenceData_;
    DESCRIBED(LearningDataSettings);
};

class LearningManager : public VelmoSingleton<LearningManager> {
public:
    using Words = std::vector<std::string>;

    Ref<LearningColourBlindHandler> LearningColourBlindHandler_;
    Ref<NAS::LearningDataSettings> LearningDataSettings_;
    LearningColourBlindHandler& ColourBlindHandler() const { return *LearningColourBlindHandler_; }
    Ref<NAS::LearningDataSettings> LearningDataSettings() const { return LearningDataSettings_; } // null if the scene has no such settings

    // Saves immediately. Does nothing if the player has the word already.
    void UnlockSynonym(const std::string& synonymId, const std::string& coreWord);         // coreWord isn't used
    void SaveData();
    bool IsSynonymNew(const std::string& id) const;
    // Called when the player uses a word, or looks at it in the list of own words: from then on, the word isn't new.
    void ChooseSynonym(const std::string& id);
    // In spite of its name, returns all words that the player has bought or made. The latest is last.
    const List<Text>& UnlockedWordsAtCurrentLevel() const;
    List<Text>& NewlyUnlockedWords() const;                    // the unlocked words that are still marked as new

    // Returns the words that a sentence can offer for a core word. No word is returned twice until ResetActiveSynonyms is called, even if
    // two core words list it. For a verb, `thing` is the name of the object that the verb is used on, or "people" for characters. Words
    // that don't fit this object are left out.
    Words GetUnlockedSynonymsForWord(std::string_view coreWord, SynonymType, std::string_view thing = {});
    void ResetActiveSynonyms() { mActiveSynonyms.clear(); }
    // Returns the words that the player can still buy or make: active words of enabled core words that the player doesn't have yet.
    Words GetLockedSynonymsInCategories(const Words& categories) const;

    static Words GetAllSynonyms();                             // all words that have IsActive set
    Words GetAllUnlockedSynonyms() const;                      // including those that everybody has; sorted, without duplicates
    static Words GetAllSynonymsOfCoreWord(std::string_view coreWord, SynonymType);
    static List<TrackedSynonym> GetTrackedSynonyms(SynonymType, std::string_view coreWord);
    static bool CheckIsCoreWord(std::string_view word, SynonymType);

    // Call these after each answer in a word game. They report to the analytics when the player knows a word: after a correct first answer,
    // or after four correct answers if the first was wrong.
    static void LearningWordCorrect(const std::string& word);
    static void LearningWordIncorrect(const std::string& word);

    // True if the hero can use this action of their own. Some of these actions can be used from the start, others only after enough
    // progress.
    bool HasUnlockedHeroAction(std::string_view heroId, std::string_view action) const;
    void UpdateHeroActionProgress(std::string_view heroId, int progress);
    int GetHeroActionUnlockProgress(std::string_view heroId) const;
    int GetHeroActionUnlockThreshold(std::string_view heroId) const;
    // Returns the name that the hero gives to the action that can be unlocked, or an empty text if there is none.
    std::string GetHeroActionToUnlock(std::string_view heroId) const;
    bool CheckHeroActionUnlock(std::string_view heroId); // true only once after the action was unlocked, so that the player is told once

private:
    void Created() override;
    void Started() override;
    HeroActionProgressTracker* tracker(std::string_view heroId, std::string_view action) const;

    Words mActiveSynonyms;
    DESCRIBED(LearningManager);
};

}
