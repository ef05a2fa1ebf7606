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
#include <algorithm>
#include <cstdio>
#include <map>
#include <set>

using Store = Tarnwick::NAS::NASObjectDataHandler;

DESCRIBE(WordGameCategoryButton, OPERATION(OnClick))
DESCRIBE(WordGameMainUI, REQUIRED(CategoryParent_), REQUIRED(CategoryButton_), REQUIRED(DragToView_), REQUIRED(UnlockedAll_),
    REQUIRED(Waiting_), REQUIRED(Back_), REQUIRED(MyPowerWordsButton_), REQUIRED(Workshop_), REQUIRED(Words_), REQUIRED(DragLocations_),
    REQUIRED(TokenText_), REQUIRED(Hero_))

// ---- kinds of words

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

// ---- the panel

void WordGameMainUI::Created() {
    Words_->OnClickWord.add(this, &WordGameMainUI::OnClickWord);
    Words_->OnLeaveWord.add(this, [this] {
        DragToView_->setActive(false);
        ShowHero(*Hero_);
        HideHints();
    });
}

void WordGameMainUI::Show() {
    object().setActive(true);
    DragToView_->setActive(false);
    ShowHero(*Hero_);
    Words_->ResetWords();
    HoldBack();
}

void WordGameMainUI::Hide() {
    HideHints();
    object().setActive(false);
}

void WordGameMainUI::UpdateTokens(int tokenCount) {
    mSpent += std::max(mCoins - tokenCount, 0);
    mCoins = tokenCount;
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
    if (mOpenShelf != category) {
        mIsChosen = !std::exchange(mOpenShelf, category).empty();
        mWordsAtFirst = words.size();
    }
    mHasGivenOne = words.size() < mWordsAtFirst;
    for (auto& button : mCategoryButtons) button->ShowPressed(button->CategoryID() == category);
    Words_->SpawnWords(words);
    UnlockedAll_->setActive(words.empty());
    Waiting_->setActive(!words.empty());
    DragToView_->setActive(false);
    ShowHero(*Hero_);
    HoldBack();
}

// ---- the first word of all: a shelf, a word, and where it is kept

static constexpr auto FirstWord = "Seize";
static constexpr float Patience = 40;         // seconds
using enum Onboarding::OnboardingWordUnlockState;

Ref<WordGameCategoryButton> WordGameMainUI::FirstShelf() const {
    auto learning = Tarnwick::NAS::LearningManager::Get();
    auto lies = [&](auto& shelf) {
        auto there = learning ? learning->GetLockedSynonymsInCategories({shelf->CategoryID()}) : std::vector<std::string>();
        return std::ranges::find(there, FirstWord) != there.end();
    };
    auto found = std::find_if(mCategoryButtons.rbegin(), mCategoryButtons.rend(), lies);
    return found == mCategoryButtons.rend() ? mCategoryButtons.back() : *found;
}

void WordGameMainUI::HoldBack() {
    mLesson = FirstWordLesson();
    bool isFree = mLesson == Done;
    mFirstShelf = mLesson == AbilitySelect && !mCategoryButtons.empty() ? FirstShelf() : nullptr;
    for (auto& each : mCategoryButtons) each->Tint(!isFree && each != mFirstShelf);
    if (!isFree && mLesson != WordSelect) Words_->Lock();
    auto tutorial = Onboarding::OnboardingManager::Get();      // in the first steps it is this one
    Words_->Favour(mLesson == WordSelect && tutorial->IsOnboardingActive() ? FirstWord : "");
    MyPowerWordsButton_->setActive(mLesson == PowerWordCollection || isFree);
    Back_->setActive(mLesson >= BackToExit || mHeld > Patience);
    Workshop_->setActive(isFree);
    ShowTapHint();
}

// Who doesn't get on may leave.
void WordGameMainUI::Step(float seconds) {
    bool isNew = FirstWordLesson() != mLesson;
    mHeld = isNew ? 0 : mHeld + seconds;
    if (isNew) HoldBack();
    else if (mHeld > Patience) Back_->setActive(true);
}

// A word whose meaning is new, from the shelf that has given the fewest. Without a token the way leads to the city, where they lie; so it
// does for who has all words, and after a handful of words, so that they are said.
void WordGameMainUI::ShowTapHint() {
    constexpr int handful = 5;
    HideHints();
    if (mLesson == PowerWordCollection) return HintTap(MyPowerWordsButton_);
    if (mLesson == BackToExit || mSpent >= handful || !WordGameManager::CanBuy()) return HintTap(Back_);
    if (mFirstShelf) return HintTap(&mFirstShelf->object());
    auto learning = Tarnwick::NAS::LearningManager::Get();
    if (!learning) return;
    auto& won = learning->UnlockedWordsAtCurrentLevel();
    std::set<std::string> meanings;
    std::map<std::string, int> given;          // by shelf
    for (auto& each : won) {
        if (auto core = GetCoreWord(each)) meanings.insert(core->ID);
        ++given[Store::GetCategoryOfCoreSynonym(each.str())];
    }
    auto word = Words_->First([&](auto& each) { return !meanings.contains(GetCoreWord(each).value_or(CoreWord()).ID); });
    if (word && mIsChosen && !mHasGivenOne) return HintTap(&word->object());
    auto shelves = mCategoryButtons;           // from the open one on, or the next
    auto isOpen = [this](auto& shelf) { return shelf->CategoryID() == mOpenShelf; };
    if (auto open = std::ranges::find_if(shelves, isOpen); open != shelves.end()) std::ranges::rotate(shelves, open + mHasGivenOne);
    std::erase_if(shelves, [&](auto& shelf) { return learning->GetLockedSynonymsInCategories({shelf->CategoryID()}).empty(); });
    auto next = std::ranges::min_element(shelves, {}, [&](auto& shelf) { return given[shelf->CategoryID()]; });
    if (next == shelves.end()) return HintTap(Back_);
    HintTap(word && isOpen(*next) ? Ref<Object>(&word->object()) : Ref<Object>(&(*next)->object()));
}

void WordGameMainUI::OnClickWord(Ref<WordButtonDrag> word) {
    if (!WordGameManager::Get() || (mPicked == word && DragToView_->isSwitchedOn())) return;
    if (mPicked) {
        mPicked->OnRight.removeAll(this);
        mPicked->OnLift.removeAll(this);
    }
    mPicked = word;
    word->OnRight.add(this, [] { WordGameManager::Get()->OnDragCorrect(); });
    word->OnLift.add(this, [] { OnDragWord(); });
    WordGameManager::Get()->OnClickWord(word->Word());
    PowerWordDragOnboardingListener();
}

// The right word stands at the first or second place, where eyes begin.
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
    mPicked->SetPlaces(DragLocations_[right]->Slot(), others);
    if (WordGameManager::CanBuy()) HintDrag(&mPicked->object(), &DragLocations_[right]->object());
}

void WordGameMainUI::DeactivateAllWordButtons() {
    HideHints();
    Words_->Lock();
}
