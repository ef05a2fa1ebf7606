// The word game: a token that was found in the city buys a new word. The child picks one, brings it to what it means, sees it in use,
// and keeps it for a token. A wrong meaning costs nothing: the word goes on to the right one.
//
// It stands in the scene "15_Dictionary"; what is seen of it is in resources/Prefabs/UI/WordGameViewUI.xml.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/minigames/CoreWords.h"

// What the rules show, and have no look into: the shop with what is for sale, the player's own words, and what comes over them.
class IWordGameUI {
public:
    virtual ~IWordGameUI() = default;
    virtual void UpdateTokens(int tokenCount) = 0;
    virtual void SpawnCategoryButtons(const std::vector<std::string>& categories) = 0;         // once
    virtual void SpawnWordButtons(const std::string& category, const std::vector<std::string>& words) = 0;
    // What the word means that was picked, among others; and one of the player's own.
    virtual void SetUpDragLocations(const CoreWord& correctWord, const std::vector<std::string>& falseWords) = 0;
    virtual void SetUpDictionaryDragLocation(const CoreWord&) = 0;
    // A comic shows the word; a moment later the question comes whether to keep it.
    virtual void OpenConfirmPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word) = 0;
    virtual void OpenDictionaryPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word) = 0;
    virtual void ClosePopUp() = 0;             // back to the panel
    virtual void ShowResult(bool isBought, const std::string& coreWord, const std::string& word) = 0;
};

class WordGameManager : public VelmoSingleton<WordGameManager> {
public:
    static constexpr int WORD_COST = 1;

    void Initialise(Ref<IWordGameUI>);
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

    Ref<IWordGameUI> mUI;
    std::string mSelectedWord, mCurrentCategory;
    CoreWord mSelectedCoreWord;
    std::string mShownWord;                    // from the drop until it is bought or not, whatever is touched meanwhile
    CoreWord mShownCoreWord;
    DESCRIBED(WordGameManager);
};
