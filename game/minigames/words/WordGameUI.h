// The word game's screen: which of its two panels is seen, and what comes over them.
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
    static inline Event<> UnsubFromWordUnlockOnboardingListener;               // the player has left
    void OnClickBack();                        // whatever is open closes; otherwise, and wherever the tutorial is, back to the city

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
    static inline Event<> OnOnboardingInitialised;             // who never won a word is here, with a coin for one
    DESCRIBED(DictionaryScreen);
};
