// The panel with all words that the player has. The alphabet is pulled past a marker, and the words with that letter lie beside it. A
// word that is brought to what it means is shown in use.
#pragma once
#include "game/minigames/CoreWords.h"

namespace engine { class Puppet; }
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

private:
    struct Letter { Ref<Object> object; char letter; };

    void Created() override;
    void Step(float seconds) override;
    void SetUpAlphabet();
    Routine GoToNewestWord();
    void OnClickWord(Ref<WordButtonDrag>);

    Ref<WordList> Words_;
    Ref<MeaningPlace> DragLocation_;
    Ref<Object> AlphabetButton_, AlphabetParent_, LetterCheck_;
    Ref<ScrollToItem> Alphabet_;
    Ref<Puppet> Character_;
    std::vector<Letter> mAlphabetLetters;
    char mCurrentLetter = 0;
    std::string mNewestWord;
    Ref<WordButtonDrag> mPicked;
    DESCRIBED(WordGameDictionaryUI);
};
