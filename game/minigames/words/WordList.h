// The words of one of the word game's panels, below each other, each to be touched and dragged. A few empty places follow, for those
// that are still to come. Buttons are used again, so a list may change as often as letters pass by.
#pragma once
#include "game/minigames/DraggableWord.h"
#include "game/nas/Words.h"
#include <functional>

class WordButtonDrag : public DraggableWord {
public:
    void SetUpButton(const std::string& word, bool isNew, int number);         // pops up; the ones with higher numbers later
    void SetUpGhostButton();
    void ShowShadow();                         // not won yet
    void HideNewIcon() { NewIcon_->setActive(false); }
    void Tint(bool isTinted);                  // steps back, behind the one that was picked
    void Grow(bool isPicked);

private:
    Ref<Object> NewIcon_;
    float OnClickSizeIncrease_ = 1.4f;         // of the one that is picked
    DESCRIBED(WordButtonDrag);
};

class WordList : public Component {
public:
    void SpawnWords(const std::vector<std::string>& words);
    void ShowShadows(const std::function<bool(const std::string&)>& isWon);    // of those that aren't
    void Favour(const std::string& word);      // all others step back, and can't be taken; empty: none does
    Ref<WordButtonDrag> SnapTo(const std::string& beginning);  // glides to the first word with it, if there is one
    void ResetWords();                         // all at home, none picked
    void Lock();
    // The favourite, or else the first of those that are seen at once and wanted, or the very first; or none
    Ref<WordButtonDrag> First(const std::function<bool(const std::string&)>& isWanted = {}) const;

    Event<Ref<WordButtonDrag>> OnClickWord;
    Event<> OnLeaveWord;                       // the list was pulled on: none is picked any more

private:
    static constexpr std::size_t GHOST_BUTTON_AMOUNT = 8;
    void Created() override;
    void Pick(Ref<WordButtonDrag>);
    void ScrollRectMoving(Vector2);

    Ref<Object> WordButton_;                   // the template
    std::vector<Ref<WordButtonDrag>> mButtons;
    std::size_t mCount = 0;                    // of words
    Ref<WordButtonDrag> mPicked;
    std::string mFavourite;
    DESCRIBED(WordList);
};
