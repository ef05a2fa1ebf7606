// The panel that lists the player's own words. The player scrolls through the alphabet, and the words that begin with the letter at the
// marker are listed beside the alphabet. If the player drags a word to its meaning, a comic shows the word in use.
//
// The second page of the panel lists all words of the game. On this page, the list scrolls to the first word that begins with the letter at
// the marker. Words that the player hasn't won yet are drawn as shadows, and the hero who acts out such a word is drawn as a shadow, too.
#pragma once
#include "game/minigames/CoreWords.h"
#include "game/onboarding/Guide/Pointing.h"

namespace engine { class Image; class Puppet; }
class MeaningPlace;
class ScrollToItem;
class WordButtonDrag;
class WordList;

class WordGameDictionaryUI : public Component {
public:
    void Show();
    void Hide();
    void ClickLetter(char letter);
    void SetUpDragLocation(const CoreWord&);
    void ChooseMeaning();                      // called for a tap on the meaning: moves the chosen word there
    void OnClickEnableDictionary() { ShowPage(true); }         // shows all words of the game
    void OnClickDisableDictionary() { ShowPage(false); }       // shows the player's own words
    static inline Event<> OnShow, OnHide;      // called when the panel opens and closes; the tutorial listens to them

private:
    struct Letter { Ref<Object> object; char letter; };

    void Created() override;
    void Step(float seconds) override;
    void ShowPage(bool showsAllWords);
    Routine ShowAllWords();
    void ShowWords(const std::vector<std::string>&);
    void SetUpAlphabet();
    std::vector<std::string> WordsByLetter(char letter) const;
    Routine GoToNewestWord();
    void HintWord(Ref<WordButtonDrag>);        // lets the pointing hand show this word, or the way to the shop if the player should leave
    void OnClickWord(Ref<WordButtonDrag>);

    Ref<WordList> Words_;
    Ref<MeaningPlace> DragLocation_;
    Ref<Object> AlphabetButton_, AlphabetParent_, LetterCheck_, ToShop_;
    Ref<Image> ButtonDictonary_, ButtonWordGame_; // ButtonDictonary_: tab for all words; ButtonWordGame_: tab for the player's own words
    Ref<ScrollToItem> Alphabet_;
    Ref<Puppet> Character_;
    std::vector<Letter> mAlphabetLetters;
    char mCurrentLetter = 0;
    float PaleLetter_ = 0.5f;                  // opacity of letters without words
    float ButtonScaler_ = 1.2f;                // scale of the open page's tab
    bool mShowsAllWords = false;
    bool mHasUsedWord = false;                 // the player has dragged a word to its meaning in this panel since opening the word game
    std::string mNewestWord;
    Ref<WordButtonDrag> mPickedWord;
    Hint mHint;
    DESCRIBED(WordGameDictionaryUI);
};
