// The vertical list of words in a panel of the word game. Each word can be tapped and dragged. The list ends with a few empty places.
// Buttons are reused, because the list changes with each letter that the player scrolls past.
#pragma once
#include "game/minigames/DraggableWord.h"
#include "game/nas/Words.h"
#include <functional>

class WordButtonDrag : public DraggableWord {
public:
    void SetUpButton(const std::string& word, bool isNew, int number); // buttons pop up one after the other, in the order of `number`
    void SetUpGhostButton();
    void ShowShadow();                         // draws the word as a shadow, because the player hasn't won it yet
    void HideNewIcon() { NewIcon_->setActive(false); }
    void Tint(bool isTinted);                  // true: makes the word pale, so that the chosen word stands out
    void Grow(bool isPicked);

private:
    Ref<Object> NewIcon_;
    float OnClickSizeIncrease_ = 1.4f;         // scale of the chosen word
    DESCRIBED(WordButtonDrag);
};

class WordList : public Component {
public:
    void SpawnWords(const std::vector<std::string>& words);
    void ShowShadows(const std::function<bool(const std::string&)>& isWon);    // draws a word as a shadow if it isn't won yet
    void AllowOnly(const std::string& word);   // makes all words except this one pale, and locks them; if `word` is empty, all are allowed
    Ref<WordButtonDrag> SnapTo(const std::string& beginning); // scrolls to the first word that begins with this text; null if there is none
    void ResetWords();                         // moves all words back to their places; after this, no word is chosen
    void Lock();
    // Returns a word at which the hand can point. If AllowOnly allows only one word, returns that word. Otherwise, returns the first word
    // that is visible without scrolling and that `isWanted` accepts. If there is none, returns the first word of the list, or null if the
    // list is empty.
    Ref<WordButtonDrag> SuggestWord(const std::function<bool(const std::string&)>& isWanted = {}) const;

    Event<Ref<WordButtonDrag>> OnClickWord;
    Event<> OnLeaveWord;                       // called when the player scrolls the list; after this, no word is chosen

private:
    static constexpr std::size_t GHOST_BUTTON_AMOUNT = 8;
    void Created() override;
    void Pick(Ref<WordButtonDrag>);
    void ScrollRectMoving(Vector2);

    Ref<Object> WordButton_;                   // template of the button for a word
    std::vector<Ref<WordButtonDrag>> mButtons;
    std::size_t mCount = 0;                    // number of words, without the empty places
    Ref<WordButtonDrag> mPickedWord;
    std::string mAllowedWord;
    DESCRIBED(WordList);
};
