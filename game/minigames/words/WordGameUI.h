// The word game's screen: the panel where words are bought (WordGameMainUI), the panel with the player's own words (WordGameDictionaryUI),
// and the popups.
#pragma once
#include "game/minigames/words/WordGameManager.h"
#include "game/ui/UIScreenBase.h"

class WordGameConfirmPopUp;
class WordGameDictionaryUI;
class WordGameMainUI;

ENUM(WordGameUIViewPopups, WordUnlock, NoToken)
ENUM(WordGameViewPopups, GenericOneButtonConfirmationPopup, GenericTwoButtonConfirmationPopup, NarrativePopUp)
ENUM(DictionaryWordGameView, WordGame, Dictionary)

class WordGameUI : public Component {
public:
    void OnToggleDictionaryView();
    static inline Event<> UnsubFromWordUnlockOnboardingListener;               // called when the player leaves the word game
    void OnClickBack();                        // closes the popup; if none is open, goes back to the city

    // ---- called by WordGameManager
    void UpdateTokens(int tokenCount);
    void SpawnCategoryButtons(const std::vector<std::string>& categories);     // creates the buttons in the first call only
    void SpawnWordButtons(const std::string& category, const std::vector<std::string>& words);
    // Both functions show the places to which the player can drag the chosen word. For a word to buy, these are its meaning and
    // `falseWords`; for one of the player's own words, only its meaning.
    void SetUpDragLocations(const CoreWord& correctWord, const std::vector<std::string>& falseWords);
    void SetUpDictionaryDragLocation(const CoreWord&);
    // Both popups appear while a comic shows the word in use. OpenConfirmPopUp waits a moment, and then asks whether to buy the word.
    void OpenConfirmPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word);
    void OpenDictionaryPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word);
    void ClosePopUp();                         // closes the popup, and shows the panel again
    void ShowResult(bool isBought, const std::string& coreWord, const std::string& word);

private:
    void LateStep(float) override;
    Routine WaitToOpenView(std::string sentence, std::string coreWord, std::string word);
    void ShowPanel();

    Ref<WordGameDictionaryUI> DictionaryUI_;
    Ref<WordGameMainUI> MainUI_;
    Ref<WordGameConfirmPopUp> WordGameConfirm_;
    float TransitionPause_ = 1;
    DictionaryWordGameView mView{};
    DESCRIBED(WordGameUI);
};

class DictionaryScreen : public UIOverlayScreenBase {
public:
    void Show() override;
    void Back() override;
    static inline Event<> OnOnboardingInitialised;             // called for players who have never won a word, but have a token to buy one
    DESCRIBED(DictionaryScreen);
};
