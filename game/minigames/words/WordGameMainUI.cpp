#include "game/minigames/words/WordGameMainUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Button.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/minigames/MeaningPicture.h"
#include "game/minigames/words/MeaningPlace.h"
#include "game/minigames/words/WordGameHints.h"
#include "game/minigames/words/WordGameManager.h"
#include "game/minigames/words/WordList.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/ui/DualStatesRectTransform.h"
#include <algorithm>
#include <cstdio>
#include <map>
#include <set>

using Store = Tarnwick::NAS::NASObjectDataHandler;

DESCRIBE(WordGameCategoryButton, OPERATION(OnClick))
DESCRIBE(WordGameMainUI, REQUIRED(CategoryParent_), REQUIRED(CategoryButton_), REQUIRED(DragToView_), REQUIRED(UnlockedAll_),
    REQUIRED(Waiting_), REQUIRED(Back_), REQUIRED(MyPowerWordsButton_), REQUIRED(Workshop_), REQUIRED(Words_), REQUIRED(DragLocations_),
    REQUIRED(TokenText_), REQUIRED(Hero_), REQUIRED(HeroPosition_), OPERATION_WITH(ChooseMeaning, int))

// ---- category buttons

void WordGameCategoryButton::SetUp(const std::string& category) {
    auto record = Store::GetAdverbCategoryByID(category);
    auto icon = "UI/WordGame/" + (record ? record->CategoryIcon.str() : category);
    mCategory = object().name = category;
    mUnpressedSprite = Drawing::load(icon);
    mPressedSprite = Drawing::load(icon + "-PRESSED");
    ShowPressed(false);
}

void WordGameCategoryButton::ShowPressed(bool isPressed) { object().get<Image>()->drawing = isPressed ? mPressedSprite : mUnpressedSprite; }

void WordGameCategoryButton::Tint(bool isTinted) {
    object().get<Image>()->colour.a = isTinted ? 0.5f : 1;
    object().get<Button>()->isInteractable = !isTinted;
}

void WordGameCategoryButton::OnClick() {
    OnTapAbilityButton();
    if (auto game = WordGameManager::Get()) game->OnClickCategoryButton(mCategory);
}

// ---- the panel on which players win words

void WordGameMainUI::Created() {
    Words_->OnClickWord.add(this, &WordGameMainUI::OnClickWord);
    Words_->OnLeaveWord.add(this, [this] {
        DragToView_->setActive(false);
        ShowHero(*Hero_);
        mHint = nullptr;
    });
}

void WordGameMainUI::Show() {
    object().setActive(true);
    DragToView_->setActive(false);
    ShowHero(*Hero_);
    Words_->ResetWords();
    ApplyTutorialStep();
}

void WordGameMainUI::Hide() {
    mHint = nullptr;
    object().setActive(false);
}

void WordGameMainUI::UpdateTokens(int tokenCount) {
    mSpentTokens += std::max(mTokens - tokenCount, 0);
    mTokens = tokenCount;
    char text[16];
    std::snprintf(text, sizeof text, "%02d", tokenCount);
    TokenText_->text = text;
}

void WordGameMainUI::SpawnCategoryButtons(const std::vector<std::string>& categories) {
    if (!mCategoryButtons.empty()) return;
    for (auto& category : categories) {
        mCategoryButtons.push_back(instantiate(CategoryButton_, CategoryParent_)->get<WordGameCategoryButton>());
        mCategoryButtons.back()->SetUp(category);
    }
}

void WordGameMainUI::SpawnWordButtons(const std::string& category, const std::vector<std::string>& words) {
    if (mOpenCategory != category) {
        mIsCategoryChosen = !std::exchange(mOpenCategory, category).empty();
        mInitialWordCount = words.size();
    }
    mHasWonWord = words.size() < mInitialWordCount;
    for (auto& button : mCategoryButtons) button->ShowPressed(button->CategoryID() == category);
    Words_->SpawnWords(words);
    UnlockedAll_->setActive(words.empty());
    Waiting_->setActive(!words.empty());
    DragToView_->setActive(false);
    ShowHero(*Hero_);
    ApplyTutorialStep();
}

// ---- the tutorial for the first word, and hints

static constexpr auto FirstWord = "Seize";
static constexpr float MaxStepSeconds = 40;   // seconds in one step of the tutorial until the player can leave
using enum Onboarding::OnboardingWordUnlockState;

Ref<WordGameCategoryButton> WordGameMainUI::FirstWordCategory() const {
    auto hasFirstWord = [](auto& category) {
        auto words = Tarnwick::NAS::LearningManager::Get()->GetLockedSynonymsInCategories({category->CategoryID()});
        return std::ranges::find(words, FirstWord) != words.end();
    };
    auto found = std::find_if(mCategoryButtons.rbegin(), mCategoryButtons.rend(), hasFirstWord);
    return found == mCategoryButtons.rend() ? mCategoryButtons.back() : *found;
}

void WordGameMainUI::ApplyTutorialStep() {
    mTutorialStep = FirstWordTutorialStep();
    bool isFree = mTutorialStep == Done;
    mTutorialCategory = mTutorialStep == AbilitySelect && !mCategoryButtons.empty() ? FirstWordCategory() : nullptr;
    for (auto& each : mCategoryButtons) each->Tint(!isFree && each != mTutorialCategory);
    if (!isFree && mTutorialStep != WordSelect) Words_->Lock();
    // While the tutorial runs, only FirstWord can be chosen in the step WordSelect.
    auto tutorial = Onboarding::OnboardingManager::Get();
    Words_->AllowOnly(mTutorialStep == WordSelect && tutorial->IsOnboardingActive() ? FirstWord : "");
    bool hasOwnWord = mTutorialStep == PowerWordCollection || isFree;
    MyPowerWordsButton_->setActive(hasOwnWord);
    HeroPosition_->SetValue(hasOwnWord ? DualStatesRectTransform::State01 : DualStatesRectTransform::State02);
    // In this step, the narrator and MyPowerWordsButton leave no room for the hero.
    HeroPosition_->object().setActive(mTutorialStep != PowerWordCollection);
    Back_->setActive(mTutorialStep >= BackToExit || mStepSeconds > MaxStepSeconds);
    Workshop_->setActive(isFree);
    mHint = HintTap(NextStep());
}

// If the player is stuck in a step of the tutorial, the Back button appears.
void WordGameMainUI::Step(float seconds) {
    bool isNew = FirstWordTutorialStep() != mTutorialStep;
    mStepSeconds = isNew ? 0 : mStepSeconds + seconds;
    if (isNew) ApplyTutorialStep();
    else if (mStepSeconds > MaxStepSeconds) Back_->setActive(true);
}

// Returns what the hand points at: a word, preferably one that doesn't mean the same as a word that the player has won. If the player has
// chosen a category, the word is in this category. After a word was won there, or if no category was chosen, the hand leads to the category
// from which the fewest words were won. Returns the Back button if all words are won, if the player has no token (players get tokens in the
// city), or if the player has bought `wordsPerVisit` words and should go and use them.
Ref<Object> WordGameMainUI::NextStep() const {
    constexpr int wordsPerVisit = 5;
    if (mTutorialStep == PowerWordCollection) return MyPowerWordsButton_;
    if (mTutorialStep == BackToExit || mSpentTokens >= wordsPerVisit || !WordGameManager::CanBuy()) return Back_;
    if (mTutorialCategory) return &mTutorialCategory->object();
    auto learning = Tarnwick::NAS::LearningManager::Get();
    auto& won = learning->UnlockedWordsAtCurrentLevel();
    std::set<std::string> meanings;
    std::map<std::string, int> wonWords;       // number of won words by category
    for (auto& each : won) {
        if (auto core = GetCoreWord(each)) meanings.insert(core->ID);
        ++wonWords[Store::GetCategoryOfCoreSynonym(each.str())];
    }
    auto word = Words_->SuggestWord([&](auto& each) { return !meanings.contains(GetCoreWord(each).value_or(CoreWord()).ID); });
    if (word && mIsCategoryChosen && !mHasWonWord) return &word->object();
    // Several categories can share the lowest number of won words. Then the first of them in this order is chosen: the order begins with
    // the open category or, if a word was just won, with the next category.
    auto buttons = mCategoryButtons;
    auto isOpen = [this](auto& button) { return button->CategoryID() == mOpenCategory; };
    if (auto open = std::ranges::find_if(buttons, isOpen); open != buttons.end()) std::ranges::rotate(buttons, open + mHasWonWord);
    std::erase_if(buttons, [&](auto& button) { return learning->GetLockedSynonymsInCategories({button->CategoryID()}).empty(); });
    auto next = std::ranges::min_element(buttons, {}, [&](auto& button) { return wonWords[button->CategoryID()]; });
    if (next == buttons.end()) return Back_;
    return word && isOpen(*next) ? &word->object() : &(*next)->object();
}

void WordGameMainUI::OnClickWord(Ref<WordButtonDrag> word) {
    if (!WordGameManager::Get() || (mPickedWord == word && DragToView_->isSwitchedOn())) return;
    if (mPickedWord) {
        mPickedWord->OnRight.removeAll(this);
        mPickedWord->OnLift.removeAll(this);
    }
    mPickedWord = word;
    word->OnRight.add(this, [] { WordGameManager::Get()->OnDragCorrect(); });
    word->OnLift.add(this, [] { OnDragWord(); });
    WordGameManager::Get()->OnClickWord(word->Word());
    PowerWordDragOnboardingListener();
}

// The right meaning is at the first or second place, because children look there first.
void WordGameMainUI::SetUpDragLocations(const CoreWord& correctWord, const std::vector<std::string>& falseWords) {
    DragToView_->setActive(true);
    ActOut(*Hero_, correctWord);
    auto right = std::size_t(host().chance.between(0, 2));
    auto next = falseWords.begin();
    List<Ref<DropSlot>> others;
    for (std::size_t i = 0; i < DragLocations_.size(); ++i) {
        auto& place = DragLocations_[i];
        bool isShown = i == right || next != falseWords.end();
        place->object().setActive(isShown);
        if (i == right) place->Show(correctWord);
        else if (isShown) place->Show({*next++, correctWord.Type}), others.push_back(place->Slot());
    }
    mPickedWord->SetPlaces(DragLocations_[right]->Slot(), others);
    if (WordGameManager::CanBuy()) mHint = HintDrag(&mPickedWord->object(), &DragLocations_[right]->object());
}

void WordGameMainUI::ChooseMeaning(int index) { if (mPickedWord) mPickedWord->MoveTo(DragLocations_.at(std::size_t(index))->Slot()); }

void WordGameMainUI::DeactivateAllWordButtons() {
    mHint = nullptr;
    Words_->Lock();
}
