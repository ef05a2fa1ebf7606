#include "game/minigames/words/WordGameMainUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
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
#include "game/onboarding/OnboardingManager.h"
#include <algorithm>
#include <cstdio>

DESCRIBE(WordGameCategoryButton, OPERATION(OnClick))
DESCRIBE(WordGameMainUI, REQUIRED(CategoryParent_), REQUIRED(CategoryButton_), REQUIRED(DragToView_), REQUIRED(UnlockedAll_),
    REQUIRED(Waiting_), REQUIRED(Back_), REQUIRED(Words_), REQUIRED(DragLocations_), REQUIRED(TokenText_), REQUIRED(Hero_))

// ---- kinds of words

void WordGameCategoryButton::SetUp(const std::string& category) {
    auto record = Tarnwick::NAS::NASObjectDataHandler::GetAdverbCategoryByID(category);
    auto icon = "UI/WordGame/" + (record ? record->CategoryIcon.str() : category);
    mCategory = object().name = category;
    mUnpressedSprite = Drawing::load(icon);
    mPressedSprite = Drawing::load(icon + "-PRESSED");
    ShowPressed(false);
}

void WordGameCategoryButton::ShowPressed(bool isPressed) { object().get<Image>()->drawing = isPressed ? mPressedSprite : mUnpressedSprite; }

void WordGameCategoryButton::Tint(bool isTinted) { object().get<Image>()->colour.a = isTinted ? 0.5f : 1; }

void WordGameCategoryButton::OnClick() {
    if (auto game = WordGameManager::Get()) game->OnClickCategoryButton(mCategory);
    OnTapAbilityButton();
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
    ShowTapHint();
}

void WordGameMainUI::Hide() {
    HideHints();
    object().setActive(false);
}

void WordGameMainUI::UpdateTokens(int tokenCount) {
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
    for (auto& button : mCategoryButtons) button->ShowPressed(button->CategoryID() == category);
    Words_->SpawnWords(words);
    ShowFirstWord(words);
    UnlockedAll_->setActive(words.empty());
    Waiting_->setActive(!words.empty());
    DragToView_->setActive(false);
    ShowHero(*Hero_);
    ShowTapHint();
}

// Who never won a word is led to one, and the shelf where it lies: all else steps back. Nothing is locked, and others can be won as well.
void WordGameMainUI::ShowFirstWord(const std::vector<std::string>& words) {
    constexpr auto first = "Seize";
    auto learning = Tarnwick::NAS::LearningManager::Get();
    auto tutorial = Onboarding::OnboardingManager::Get();
    bool isFirst = learning && learning->UnlockedWordsAtCurrentLevel().empty() && tutorial
        && tutorial->WordUnlockOnboardingState() != Onboarding::OnboardingWordUnlockState::Done;
    auto lies = [&](auto& shelf) {
        auto there = learning->GetLockedSynonymsInCategories({shelf->CategoryID()});
        return std::ranges::find(there, first) != there.end();
    };
    bool isThere = std::ranges::find(words, first) != words.end();
    mFirstShelf = nullptr;
    for (auto& shelf : mCategoryButtons) {
        bool isMeant = isFirst && lies(shelf);
        shelf->Tint(isFirst && !isMeant);
        if (isMeant && !isThere) mFirstShelf = &shelf->object();
    }
    Words_->Favour(isFirst && isThere ? first : "");
}

// A word, or where there are any left. Without a token the way leads to the city, where they lie.
void WordGameMainUI::ShowTapHint() {
    HideHints();
    if (!WordGameManager::CanBuy()) return HintTap(Back_);
    if (mFirstShelf) return HintTap(mFirstShelf);
    if (auto word = Words_->First()) return HintTap(&word->object());
    auto learning = Tarnwick::NAS::LearningManager::Get();
    auto hasWords = [&](auto& kind) { return learning && !learning->GetLockedSynonymsInCategories({kind->CategoryID()}).empty(); };
    auto other = std::ranges::find_if(mCategoryButtons, hasWords);
    if (other != mCategoryButtons.end()) HintTap(&(*other)->object());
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
