// The word game's screen: which of its two panels is seen, and what comes over them.
#pragma once
#include "game/ui/UIScreenBase.h"

class WordGameConfirmPopUp;
class WordGameDictionaryUI;
class WordGameMainUI;
class UIPopupBase;

ENUM(WordGamePopups, WordWon, NoToken)
ENUM(DictionaryWordGameView, WordGame, Dictionary)

// "Your new word!" None where the view has no such popup.
Ref<UIPopupBase> ShowWonWord(const std::string& coreWord, const std::string& word);

class WordGameUI : public Component {
public:
    Ref<WordGameDictionaryUI> DictionaryUI() const { return DictionaryUI_; }
    Ref<WordGameMainUI> MainUI() const { return MainUI_; }
    DictionaryWordGameView GameView() const { return mView; }

    void OnToggleDictionaryView();
    void OnClickBack();                        // whatever is open closes; otherwise, and wherever the tutorial is, back to the city

    // A comic shows the word; a moment later the question comes whether to keep it.
    void OpenConfirmPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word);
    void OpenDictionaryPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word);
    void ClosePopUp();                         // back to the panel
    void ShowResult(bool isBought, const std::string& coreWord, const std::string& word);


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
    static inline Event<> OnOnboardingInitialised;             // who never won a word is here
    DESCRIBED(DictionaryScreen);
};
