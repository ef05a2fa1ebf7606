// The word game: a token that was found in the city buys a new word. The child picks one, brings it to what it means, sees it in use,
// and keeps it for a token. A wrong meaning costs nothing: the word goes on to the right one.
//
// It stands in the scene "15_Dictionary"; what is seen of it is in resources/Prefabs/UI/WordGameViewUI.xml.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/minigames/CoreWords.h"

class WordGameUI;

class WordGameManager : public VelmoSingleton<WordGameManager> {
public:
    static constexpr int WORD_COST = 1;

    void Initialise(Ref<WordGameUI>);
    void Reset();                              // what is still to be won of this kind of words

    void OnClickCategoryButton(const std::string& categoryId);
    void OnClickWord(const std::string& word);                 // one that is for sale
    void OnClickWordDictionary(const std::string& word);       // one of the player's own
    void OnDragCorrect();                      // it lies where it belongs: here it is in use
    void DraggedToDictionaryWord();

    bool IsShowingWord() const { return !mShownWord.empty(); }
    static bool CanBuy();                      // there is a token for the next word
    bool ConfirmWordPurchase();                // of the word that is shown: false without a token
    void CancelWordPurchase();                 // back to the panel, also from a word of the player's own

    static inline Event<> OnInitialise, OnCorrectDrag;

private:
    void Started() override;
    std::string ShowTheaterPanel(bool isPaused);               // and says the sentence
    void CloseTheaterPanel();

    Ref<WordGameUI> mUI;
    std::string mSelectedWord, mCurrentCategory;
    CoreWord mSelectedCoreWord;
    std::string mShownWord;                    // from the drop until it is bought or not, whatever is touched meanwhile
    CoreWord mShownCoreWord;
    DESCRIBED(WordGameManager);
};
