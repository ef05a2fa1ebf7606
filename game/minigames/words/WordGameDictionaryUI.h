// The panel with all words that the player has. The alphabet is pulled past a marker, and the words with that letter lie beside it. A
// word that is brought to what it means is shown in use.
//
// On its other page are all words that there are, one below the other; a letter leads to its first one. Those not won yet are shadows, and
// so is the hero who acts them out.
#pragma once
#include "game/minigames/CoreWords.h"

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
    void OnClickEnableDictionary() { ShowPage(true); }         // all words
    void OnClickDisableDictionary() { ShowPage(false); }       // the player's own
    static inline Event<> OnShow, OnHide;      // for the tutorial

private:
    struct Letter { Ref<Object> object; char letter; };

    void Created() override;
    void Step(float seconds) override;
    void ShowPage(bool hasAll);
    Routine ShowAll();
    void ShowWords(const std::vector<std::string>&);
    void SetUpAlphabet();
    std::vector<std::string> WordsWith(char letter) const;
    Routine GoToNewestWord();
    void HintWord(Ref<WordButtonDrag>);        // as the one to look at, unless there is something better to do
    void OnClickWord(Ref<WordButtonDrag>);

    Ref<WordList> Words_;
    Ref<MeaningPlace> DragLocation_;
    Ref<Object> AlphabetButton_, AlphabetParent_, LetterCheck_, Back_;
    Ref<Image> ButtonDictonary_, ButtonWordGame_;              // the pages' tabs: all, and the player's own
    Ref<ScrollToItem> Alphabet_;
    Ref<Puppet> Character_;
    std::vector<Letter> mAlphabetLetters;
    char mCurrentLetter = 0;
    float PaleLetter_ = 0.5f;                  // how well one is seen that has no word yet
    float ButtonScaler_ = 1.2f;                // how much larger the open page's tab is
    bool mHasAll = false;
    bool mWasSaid = false;                     // one of the words, since the player came here from the street
    std::string mNewestWord;
    Ref<WordButtonDrag> mPicked;
    DESCRIBED(WordGameDictionaryUI);
};
