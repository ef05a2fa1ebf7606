// The word game's screen, with its two panels and the popups.
#pragma once
#include "game/minigames/words/WordGameManager.h"
#include "game/ui/UIScreenBase.h"

class WordGameConfirmPopUp;
class WordGameDictionaryUI;
class WordGameMainUI;

ENUM(WordGameUIViewPopups, WordUnlock, NoToken)
ENUM(WordGameViewPopups, GenericOneButtonConfirmationPopup, GenericTwoButtonConfirmationPopup, NarrativePopUp)
ENUM(DictionaryWordGameView, WordGame, Dictionary)

class WordGameUI : public Component, public IWordGameUI {
public:
    void OnToggleDictionaryView();
    static inline Event<> UnsubFromWordUnlockOnboardingListener;               // called when the player leaves the word game
    void OnClickBack();                        // closes the popup; if none is open, goes back to the city

    void UpdateTokens(int tokenCount) override;
    void SpawnCategoryButtons(const std::vector<std::string>& categories) override;
    void SpawnWordButtons(const std::string& category, const std::vector<std::string>& words) override;
    void SetUpDragLocations(const CoreWord& correctWord, const std::vector<std::string>& falseWords) override;
    void SetUpDictionaryDragLocation(const CoreWord&) override;
    void OpenConfirmPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word) override;
    void OpenDictionaryPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word) override;
    void ClosePopUp() override;
    void ShowResult(bool isBought, const std::string& coreWord, const std::string& word) override;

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
