#include "game/minigames/words/WordList.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Image.h"
#include "engine/screen/ScrollList.h"
#include "engine/screen/Tween.h"
#include "game/minigames/CoreWords.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/ui/WordKindColour.h"
#include "game/ui/ScrollToItem.h"
#include <algorithm>

using Tarnwick::NAS::LearningManager;
using Tarnwick::NAS::SynonymType;
using Tarnwick::NAS::WordKindColour;

DESCRIBE(WordButtonDrag, BASE(DraggableWord), REQUIRED(NewIcon_), MEMBER(OnClickSizeIncrease_))
DESCRIBE(WordList, REQUIRED(WordButton_))

// ---- one word

void WordButtonDrag::SetUpButton(const std::string& word, bool isNew, int number) {
    SetUp(word);
    auto core = GetCoreWord(word);
    Tile()->get<WordKindColour>()->SetKindAndDrawing(core ? core->Type : SynonymType::Verb);
    Tint(false);
    NewIcon_->setActive(isNew);
    Ref<Object> button = &object();
    button->name = word;
    auto grow = [button](float size) { button->transform.setScale({size, size, 1}); };
    stopTweens(button);
    tween(button, 0.f, 1.f, {.seconds = 0.25f, .delay = 0.03f * float(number), .ease = Ease::OutBack}, grow);
    grow(0);
}

void WordButtonDrag::SetUpGhostButton() {
    SetUp("");
    Lock();
    Tile()->get<WordKindColour>()->SetKindAndDrawing(SynonymType::Verb);
    NewIcon_->setActive(false);
    stopTweens(&object());
    transform().setScale({1, 1, 1});
    object().name = "Ghost";
    Tile()->get<CanvasGroup>()->alpha = 0.3f;
}

void WordButtonDrag::ShowShadow() { Tile()->get<Image>()->colour = Colour::of("#8f84b8"); }
void WordButtonDrag::Tint(bool isTinted) { Tile()->get<CanvasGroup>()->alpha = isTinted ? 0.6f : 1; }

void WordButtonDrag::Grow(bool isPicked) {
    Ref<Object> button = &object();
    float from = button->transform.scale().x, to = isPicked ? OnClickSizeIncrease_ : 1;
    if (from == to) return;
    stopTweens(button);
    tween(button, from, to, {.seconds = 0.15f}, [button](float size) { button->transform.setScale({size, size, 1}); });
}

// ---- the list of words

static constexpr std::size_t visibleWords = 6;

void WordList::Created() {
    if (auto window = object().findAbove<ScrollList>()) window->OnMove.add(this, &WordList::ScrollRectMoving);
}

void WordList::SpawnWords(const std::vector<std::string>& words) {
    mPickedWord = nullptr;
    mCount = words.size();
    while (mButtons.size() < mCount + GHOST_BUTTON_AMOUNT) {
        auto button = instantiate(WordButton_, Ref<Object>(&object()))->get<WordButtonDrag>();
        button->OnTouch.add(this, [this, button] { Pick(button); });
        mButtons.push_back(button);
    }
    auto learning = LearningManager::Get();
    for (std::size_t i = 0; i < mButtons.size(); ++i) {
        mButtons[i]->object().setActive(i < mCount + GHOST_BUTTON_AMOUNT);
        if (i < mCount) mButtons[i]->SetUpButton(words[i], learning->IsSynonymNew(words[i]), int(std::min(i, visibleWords)));
        else mButtons[i]->SetUpGhostButton();
    }
    if (auto window = object().findAbove<ScrollList>()) window->setPosition({0, 1});
}

void WordList::ShowShadows(const std::function<bool(const std::string&)>& isWon) {
    for (std::size_t i = 0; i < mCount; ++i) if (!isWon(mButtons[i]->Word())) mButtons[i]->ShowShadow();
}

void WordList::AllowOnly(const std::string& word) {
    mAllowedWord = word;
    for (std::size_t i = 0; i < mCount; ++i) {
        bool isDisabled = !word.empty() && mButtons[i]->Word() != word;
        mButtons[i]->Tint(isDisabled);
        if (isDisabled) mButtons[i]->Lock();
    }
}

Ref<WordButtonDrag> WordList::SnapTo(const std::string& beginning) {
    auto begins = [&](auto& button) { return lowerCase(std::string(button->Word())).starts_with(lowerCase(beginning)); };
    auto end = mButtons.begin() + long(mCount), first = std::find_if(mButtons.begin(), end, begins);
    if (first == end) return nullptr;
    Ref<Object> word = &(*first)->object();
    stopTweens(word);                          // the pop-up animation may still be running
    word->transform.setScale({1, 1, 1});
    object().findAbove<ScrollToItem>()->CenterOnItem(word);
    return *first;
}

void WordList::ResetWords() {
    mPickedWord = nullptr;
    for (std::size_t i = 0; i < mCount; ++i) {
        mButtons[i]->SetUp(std::string(mButtons[i]->Word()));
        mButtons[i]->Grow(false);
    }
    AllowOnly(std::string(mAllowedWord));
}

void WordList::Lock() {
    mPickedWord = nullptr;
    for (auto& button : mButtons) button->Lock();
}

Ref<WordButtonDrag> WordList::SuggestWord(const std::function<bool(const std::string&)>& isWanted) const {
    for (std::size_t i = 0; i < mCount; ++i) if (mButtons[i]->Word() == mAllowedWord) return mButtons[i];
    if (isWanted) for (std::size_t i = 0; i < std::min(mCount, visibleWords); ++i) if (isWanted(mButtons[i]->Word())) return mButtons[i];
    return mCount ? mButtons.front() : nullptr;
}

void WordList::ScrollRectMoving(Vector2) {
    if (!mPickedWord) return;
    ResetWords();
    OnLeaveWord();
}

void WordList::Pick(Ref<WordButtonDrag> picked) {
    // If the list moved on, the word would be left again, see ScrollRectMoving().
    if (auto window = object().findAbove<ScrollList>()) window->stop();
    if (auto letters = object().findAbove<ScrollToItem>()) letters->Stop();
    mPickedWord = picked;
    for (std::size_t i = 0; i < mCount; ++i) {
        bool isPicked = mButtons[i] == picked;
        // Moves the word back, because it may still lie on a meaning.
        if (!isPicked && mAllowedWord.empty()) mButtons[i]->SetUp(std::string(mButtons[i]->Word()));
        mButtons[i]->Tint(!isPicked);
        mButtons[i]->Grow(isPicked);
    }
    OnClickWord(picked);
}
