// The panel on which players win words: they choose a category, then a word, and then its meaning. The hero acts out the chosen word, and
// pictures show the core words, so that children who can't read yet can find the matching picture.
#pragma once
#include "game/minigames/CoreWords.h"
#include "game/onboarding/Guide/Pointing.h"

namespace Onboarding { enum class OnboardingWordUnlockState : int; }
namespace engine { class Drawing; class Label; class Puppet; }
class DualStatesRectTransform;
class MeaningPlace;
class WordButtonDrag;
class WordList;

class WordGameCategoryButton : public Component {
public:
    void SetUp(const std::string& category);
    void ShowPressed(bool isPressed);
    void Tint(bool isTinted);                  // true: makes the button pale and disables it, so that another button stands out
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
    void SpawnCategoryButtons(const std::vector<std::string>& categories);     // creates the buttons in the first call only
    void SpawnWordButtons(const std::string& category, const std::vector<std::string>& words);
    void SetUpDragLocations(const CoreWord& correctWord, const std::vector<std::string>& falseWords);
    void ChooseMeaning(int index);             // called for a tap on a meaning: moves the chosen word there
    void DeactivateAllWordButtons();           // called when a word lies in its right place, so that no other word can be chosen
    // For the tutorial. PowerWordDragOnboardingListener: a word was chosen; OnDragWord: the player begins to drag a word.
    static inline Event<> PowerWordDragOnboardingListener, OnDragWord;

private:
    void Created() override;
    void OnClickWord(Ref<WordButtonDrag>);
    void Step(float seconds) override;
    void ApplyTutorialStep();                  // disables everything that the tutorial's current step doesn't need
    Ref<WordGameCategoryButton> FirstWordCategory() const;     // the category that contains the tutorial's first word
    Ref<Object> NextStep() const;

    Ref<Object> CategoryParent_, CategoryButton_, DragToView_, UnlockedAll_, Waiting_, Back_, MyPowerWordsButton_, Workshop_;
    Ref<WordList> Words_;
    List<Ref<MeaningPlace>> DragLocations_;    // three places, one of which has the right meaning
    Ref<Label> TokenText_;
    Ref<Puppet> Hero_;
    Ref<DualStatesRectTransform> HeroPosition_;
    std::vector<Ref<WordGameCategoryButton>> mCategoryButtons;
    Ref<WordButtonDrag> mPickedWord;
    Onboarding::OnboardingWordUnlockState mTutorialStep{};
    float mStepSeconds = 0;                    // seconds since the tutorial's current step began
    int mTokens = -1, mSpentTokens = 0; // mTokens: -1 until the number is known; mSpentTokens: tokens spent since this panel was created
    std::string mOpenCategory;
    std::size_t mInitialWordCount = 0;         // number of words for sale in the open category when it was opened
    bool mHasWonWord = false;                  // the player has won a word from the open category since this category was opened
    bool mIsCategoryChosen = false;            // true as soon as the player has switched to another category
    Ref<WordGameCategoryButton> mTutorialCategory;             // category that the tutorial wants the player to choose; null if none
    Hint mHint;
    DESCRIBED(WordGameMainUI);
};
