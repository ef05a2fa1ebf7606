// The word game, in which the child buys new words with tokens from the city. The child chooses a word and drags it to its
// meaning. Then a comic shows the word in use, and the child can pay a token to keep the word. A wrong meaning costs nothing: the word
// moves on to the right one.
//
// The manager is in the scene "15_Dictionary"; its panels and popups are in resources/Prefabs/UI/WordGameViewUI.xml.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/minigames/CoreWords.h"

// The interface through which WordGameManager controls its screen: the panel where words are bought (WordGameMainUI), the panel with the
// player's own words (WordGameDictionaryUI), and the popups.
class IWordGameUI {
public:
    virtual ~IWordGameUI() = default;
    virtual void UpdateTokens(int tokenCount) = 0;
    virtual void SpawnCategoryButtons(const std::vector<std::string>& categories) = 0;         // creates the buttons in the first call only
    virtual void SpawnWordButtons(const std::string& category, const std::vector<std::string>& words) = 0;
    // Both functions show the places to which the player can drag the chosen word. For a word to buy, these are its meaning and
    // `falseWords`; for one of the player's own words, only its meaning.
    virtual void SetUpDragLocations(const CoreWord& correctWord, const std::vector<std::string>& falseWords) = 0;
    virtual void SetUpDictionaryDragLocation(const CoreWord&) = 0;
    // Both popups appear while a comic shows the word in use. OpenConfirmPopUp waits a moment, and then asks whether to buy the word.
    virtual void OpenConfirmPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word) = 0;
    virtual void OpenDictionaryPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word) = 0;
    virtual void ClosePopUp() = 0;             // closes the popup, and shows the panel again
    virtual void ShowResult(bool isBought, const std::string& coreWord, const std::string& word) = 0;
};

class WordGameManager : public VelmoSingleton<WordGameManager> {
public:
    static constexpr int WORD_COST = 1;

    void Initialise(Ref<IWordGameUI>);
    void Reset();                              // closes the comic, and shows the current category with the words that can still be won

    void OnClickCategoryButton(const std::string& categoryId);
    void OnClickWord(const std::string& word);                 // called for a word that is for sale
    void OnClickWordDictionary(const std::string& word);       // called for one of the player's own words
    void OnDragCorrect();                      // called when the word lies on its meaning: shows the word in use
    void DraggedToDictionaryWord();

    bool IsShowingWord() const { return !mShownWord.empty(); }
    static bool CanBuy();                      // true if the player has enough tokens for a word
    bool ConfirmWordPurchase();                // buys the word that the comic shows; false if no comic is shown, or without a token
    void CancelWordPurchase();                 // closes the comic and the popup; used for the player's own words, too

    static inline Event<> OnInitialise, OnCorrectDrag, OnCancel;

private:
    void Started() override;
    std::string ShowTheaterPanel(bool isPaused);               // shows a comic with the chosen word, and returns its sentence
    void CloseTheaterPanel();

    Ref<IWordGameUI> mUI;
    std::string mSelectedWord, mCurrentCategory;
    CoreWord mSelectedCoreWord;
    // The word that the comic shows. It stays the same if the player touches another word during the comic. Empty if no comic is shown.
    std::string mShownWord;
    CoreWord mShownCoreWord;
    DESCRIBED(WordGameManager);
};
