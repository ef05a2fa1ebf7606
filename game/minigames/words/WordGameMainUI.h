// The panel on which words are won: first their kind, then a word, then what it means. The hero acts out the word that was picked, and
// so do the pictures of the core words: who can't read yet finds the pair by eye.
#pragma once
#include "game/minigames/CoreWords.h"

namespace Onboarding { enum class OnboardingWordUnlockState : int; }
namespace engine { class Drawing; class Label; class Puppet; }
class MeaningPlace;
class WordButtonDrag;
class WordList;

class WordGameCategoryButton : public Component {
public:
    void SetUp(const std::string& category);
    void ShowPressed(bool isPressed);
    void Tint(bool isTinted);                  // steps back, behind the one that is meant, and can't be pressed
    void OnClick();
    const std::string& CategoryID() const { return mCategory; }
    static inline Event<> OnTapAbilityButton;

private:
    std::string mCategory;
    std::shared_ptr<const Drawing> mUnpressedSprite, mPressedSprite;
    DESCRIBED(WordGameCategoryButton);
};

class WordGameMainUI : public Component {
public:
    void Show();
    void Hide();
    void UpdateTokens(int tokenCount);
    void SpawnCategoryButtons(const std::vector<std::string>& categories);     // once
    void SpawnWordButtons(const std::string& category, const std::vector<std::string>& words);
    void SetUpDragLocations(const CoreWord& correctWord, const std::vector<std::string>& falseWords);
    void DeactivateAllWordButtons();           // a word lies in its place: no other is picked until it is over
    static inline Event<> PowerWordDragOnboardingListener, OnDragWord;         // for the tutorial: a word was picked; and taken up

private:
    void Created() override;
    void OnClickWord(Ref<WordButtonDrag>);
    void Step(float seconds) override;
    void HoldBack();                           // all but what the first word's lesson is about
    Ref<WordGameCategoryButton> FirstShelf() const;            // where that word lies
    void ShowTapHint();

    Ref<Object> CategoryParent_, CategoryButton_, DragToView_, UnlockedAll_, Waiting_, Back_, MyPowerWordsButton_, Workshop_;
    Ref<WordList> Words_;
    List<Ref<MeaningPlace>> DragLocations_;    // three
    Ref<Label> TokenText_;
    Ref<Puppet> Hero_;
    std::vector<Ref<WordGameCategoryButton>> mCategoryButtons;
    Ref<WordButtonDrag> mPicked;
    Onboarding::OnboardingWordUnlockState mLesson{};
    float mHeld = 0;                           // seconds at this point of it
    int mCoins = -1, mSpent = 0;               // since the shop was entered
    std::string mOpenShelf;
    std::size_t mWordsAtFirst = 0;             // that it held when it was opened
    bool mHasGivenOne = false;                 // since then
    bool mIsChosen = false;                    // the child opened it: the first one lies open
    Ref<WordGameCategoryButton> mFirstShelf;   // while it is to be chosen
    DESCRIBED(WordGameMainUI);
};
