// The word game, in which the child buys new words with tokens from the city. The child chooses a word and drags it to its
// meaning. Then a comic shows the word in use, and the child can pay a token to keep the word. A wrong meaning costs nothing: the word
// moves on to the right one.
//
// The manager is in the scene "15_Dictionary"; its panels and popups are in resources/Prefabs/UI/WordGameViewUI.xml.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/minigames/CoreWords.h"

class WordGameUI;

class WordGameManager : public VelmoSingleton<WordGameManager> {
public:
    static constexpr int WORD_COST = 1;

    void Initialise(Ref<WordGameUI>);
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

    Ref<WordGameUI> mUI;
    std::string mSelectedWord, mCurrentCategory;
    CoreWord mSelectedCoreWord;
    // The word that the comic shows. It stays the same if the player touches another word during the comic. Empty if no comic is shown.
    std::string mShownWord;
    CoreWord mShownCoreWord;
    DESCRIBED(WordGameManager);
};
