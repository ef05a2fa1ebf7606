// The player's vocabulary: which words for a verb or an adverb are theirs, which they haven't used yet, what the word shop has, and
// how far heroes have come towards an action of their own. All of it lies in the player's profile.
//
//   for (auto& word : LearningManager::Get()->GetUnlockedSynonymsForWord("Throw", SynonymType::Verb)) ...
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/MissionsEngine/PlayerProfile.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/Words.h"

namespace Tarnwick::NAS {

// The colours in which verbs, things and adverbs are told apart, by how the player sees colours.
class LearningColourBlindHandler : public Component {
public:
    List<std::shared_ptr<const NASSentenceColourGroup>> NASSentenceGroup;

    const NASSentenceColourGroup& GetNASSentenceColourGroup() const { return GetColourBlindGroup(NASSentenceGroup); }
    // The first that is made for the player's eyes, or else for everybody's.
    const NASSentenceColourGroup& GetColourBlindGroup(const List<std::shared_ptr<const NASSentenceColourGroup>>& options) const;
    // A setting of the device, which grown-ups make.
    static void SetColourblindType(ColourBlindType type);
    static ColourBlindType GetColourBlindType();
    DESCRIBED(LearningColourBlindHandler);
};

// Data for the sentences that players make.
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
    Ref<NAS::LearningDataSettings> LearningDataSettings() const { return LearningDataSettings_; }          // or none

    void UnlockSynonym(const std::string& synonymId, const std::string& coreWord);          // once, and saved at once
    void SaveData();
    bool IsSynonymNew(const std::string& id) const;
    void ChooseSynonym(const std::string& id);                 // the player has used it: no longer new
    const List<Text>& UnlockedWordsAtCurrentLevel() const;
    List<Text>& NewlyUnlockedWords() const;

    // What a sentence may offer for a core word. A word is offered once until ResetActiveSynonyms, though two core words list it.
    // Of a verb, those that suit the `thing` it is done to, by its name; it is "people" for all people.
    Words GetUnlockedSynonymsForWord(std::string_view coreWord, SynonymType, std::string_view thing = {});
    void ResetActiveSynonyms() { mActiveSynonyms.clear(); }
    // What the word shop has: words that can be learnt, are not the player's yet, and stand for a core word in use.
    Words GetLockedSynonymsInCategories(const Words& categories) const;

    static Words GetAllSynonyms();                             // that may be offered at all
    Words GetAllUnlockedSynonyms() const;                      // with those that everybody has, by the alphabet, each once
    static Words GetAllSynonymsOfCoreWord(std::string_view coreWord, SynonymType);
    static List<TrackedSynonym> GetTrackedSynonyms(SynonymType, std::string_view coreWord);
    static bool CheckIsCoreWord(std::string_view word, SynonymType);

    // How well a word is known: right at once, or right four times after a mistake.
    static void LearningWordCorrect(const std::string& word);
    static void LearningWordIncorrect(const std::string& word);

    // An action of a hero's own is there from the start, or once they have made enough progress.
    bool HasUnlockedHeroAction(std::string_view heroId, std::string_view action) const;
    void UpdateHeroActionProgress(std::string_view heroId, int progress);
    int GetHeroActionUnlockProgress(std::string_view heroId) const;
    int GetHeroActionUnlockThreshold(std::string_view heroId) const;
    std::string GetHeroActionToUnlock(std::string_view heroId) const;          // what the hero calls it; empty without one
    bool CheckHeroActionUnlock(std::string_view heroId);       // true once, when there is one to be told about

private:
    void Created() override;
    HeroActionProgressTracker* tracker(std::string_view heroId, std::string_view action) const;

    Words mActiveSynonyms;
    DESCRIBED(LearningManager);
};

}
