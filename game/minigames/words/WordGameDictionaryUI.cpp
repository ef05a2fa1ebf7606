#include "game/minigames/words/WordGameDictionaryUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/Approach.h"
#include "game/minigames/MeaningPicture.h"
#include "game/minigames/words/MeaningPlace.h"
#include "game/minigames/words/WordGameHints.h"
#include "game/minigames/words/WordGameManager.h"
#include "game/minigames/words/WordList.h"
#include "game/nas/data/LearningManager.h"
#include "game/ui/ScrollToItem.h"
#include <algorithm>

using Tarnwick::NAS::LearningManager;

DESCRIBE(WordGameDictionaryUI, REQUIRED(Words_), REQUIRED(DragLocation_), REQUIRED(AlphabetButton_), REQUIRED(AlphabetParent_),
    REQUIRED(LetterCheck_), REQUIRED(Alphabet_), REQUIRED(Character_), REQUIRED(ButtonDictonary_), REQUIRED(ButtonWordGame_),
    REQUIRED(ToShop_), MEMBER(PaleLetter_), MEMBER(ButtonScaler_), OPERATION(OnClickEnableDictionary), OPERATION(OnClickDisableDictionary),
    OPERATION(ChooseMeaning))

static bool isWon(const std::string& word) {
    auto own = LearningManager::Get()->GetAllUnlockedSynonyms();
    return std::ranges::find(own, word) != own.end();
}

// Returns the words that begin with `letter`, in upper or lower case. If `letter` is 0, returns all words. Skips words that belong to no
// core word, which old save files may contain.
std::vector<std::string> WordGameDictionaryUI::WordsByLetter(char letter) const {
    auto learning = LearningManager::Get();
    auto words = mShowsAllWords ? learning->GetAllSynonyms() : learning->GetAllUnlockedSynonyms();
    auto isAnother = [letter](auto& word) { return letter && lowerCase(word[0]) != lowerCase(letter); };
    std::erase_if(words, [&](auto& word) { return word.empty() || isAnother(word) || !GetCoreWord(word); });
    std::ranges::sort(words, {}, [](auto& word) { return lowerCase(word); });
    return words;
}

void WordGameDictionaryUI::Created() {
    Words_->OnClickWord.add(this, &WordGameDictionaryUI::OnClickWord);
    Words_->OnLeaveWord.add(this, [this] {
        DragLocation_->object().setActive(false);
        Character_->colour = {};
        ShowHero(*Character_);
        mHint = nullptr;
    });
}

void WordGameDictionaryUI::Show() {
    object().setActive(true);
    ShowPage(false);
    start(GoToNewestWord());
    OnShow();
}

void WordGameDictionaryUI::ShowPage(bool showsAllWords) {
    mShowsAllWords = showsAllWords;
    for (auto& tab : {ButtonDictonary_, ButtonWordGame_}) {
        bool isOpen = showsAllWords == (tab == ButtonDictonary_);
        float size = isOpen ? ButtonScaler_ : 1;
        tab->colour = Colour::of(isOpen ? "sun" : "cream");
        tab->transform().setScale({size, size, 1});
    }
    ShowHero(*Character_);
    SetUpAlphabet();
    if (showsAllWords) start(ShowAllWords());
    else if (mCurrentLetter) ClickLetter(mCurrentLetter);
}

Routine WordGameDictionaryUI::ShowAllWords() {
    ShowWords(WordsByLetter(0));
    co_await nextFrame();                      // wait until the words have been laid out
    Words_->SnapTo(std::string(1, mCurrentLetter));
}

Routine WordGameDictionaryUI::GoToNewestWord() {
    auto learning = LearningManager::Get();
    if (learning->NewlyUnlockedWords().empty()) co_return;
    auto newest = learning->NewlyUnlockedWords().back().str();
    if (std::exchange(mNewestWord, newest) == newest) co_return; // this word was shown before: doesn't scroll to its letter again
    char letter = lowerCase(newest[0]);
    co_await nextFrame();                      // wait until the letters have been laid out
    for (auto& each : mAlphabetLetters) if (lowerCase(each.letter) == letter) Alphabet_->CenterOnItem(each.object);
    auto isThere = [this, letter] { return lowerCase(mCurrentLetter) == letter; };
    co_await until(isThere);
    co_await nextFrame();                      // wait until the words have been laid out
    HintWord(Words_->SnapTo(newest));
}

void WordGameDictionaryUI::Hide() {
    mHint = nullptr;
    if (!object().isSwitchedOn()) return;
    object().setActive(false);
    OnHide();
}

void WordGameDictionaryUI::SetUpAlphabet() {
    for (char letter = 'A'; mAlphabetLetters.size() < 26; ++letter) {
        auto button = instantiate(AlphabetButton_, AlphabetParent_);
        button->name = std::string(1, letter);
        button->findBelow<Label>()->text = button->name;
        button->get<Button>()->OnClick.add(this, [this, button] { Alphabet_->CenterOnItem(button); });
        mAlphabetLetters.push_back({button, letter});
    }
    for (auto& each : mAlphabetLetters) each.object->findBelow<Label>()->colour.a = WordsByLetter(each.letter).empty() ? PaleLetter_ : 1;
}

void WordGameDictionaryUI::Step(float seconds) {
    constexpr float reach = 40, large = 1.4f;
    float marker = LetterCheck_->transform.worldPosition().y;
    for (auto& each : mAlphabetLetters) {
        bool isThere = std::abs(each.object->transform.worldPosition().y - marker) < reach;
        if (isThere && each.letter != mCurrentLetter) {
            PlayFX(GameSFX::SFX::SELECT_WORD_BUTTON);
            ClickLetter(each.letter);
        }
        float size = each.object->transform.scale().x, goal = each.letter == mCurrentLetter ? large : 1;
        if (size == goal) continue;
        approach(size, goal, 5 * seconds, 0.02f);
        each.object->transform.setScale({size, size, 1});
    }
}

void WordGameDictionaryUI::ClickLetter(char letter) {
    mCurrentLetter = letter;
    if (mShowsAllWords) Words_->SnapTo(std::string(1, letter));
    else ShowWords(WordsByLetter(letter));
}

void WordGameDictionaryUI::ShowWords(const std::vector<std::string>& words) {
    Words_->SpawnWords(words);
    Words_->ShowShadows(isWon);
    Character_->colour = {};
    DragLocation_->object().setActive(false);
    HintWord(Words_->SuggestWord());
}

void WordGameDictionaryUI::HintWord(Ref<WordButtonDrag> word) {
    // True: the tutorial says what to do next.
    bool isGuided = FirstWordTutorialStep() != Onboarding::OnboardingWordUnlockState::Done;
    if (mHasUsedWord || mShowsAllWords) mHint = HintTap(ToShop_); // otherwise the hand would point at one word after the other for ever
    else if (isGuided) return;
    else if (word) mHint = HintTap(&word->object());
    else mHint = nullptr;
}

void WordGameDictionaryUI::OnClickWord(Ref<WordButtonDrag> word) {
    if (!WordGameManager::Get() || (mPickedWord == word && DragLocation_->object().isSwitchedOn())) return;
    Alphabet_->Stop();                         // otherwise the next letter would scroll the words, and the chosen one would be left
    if (mPickedWord) mPickedWord->OnRight.removeAll(this);
    mPickedWord = word;
    Character_->colour = isWon(word->Word()) ? Colour{} : Colour::of("#3a3060");
    if (!isWon(word->Word())) {
        DragLocation_->object().setActive(false);
        mHint = HintTap(ToShop_);
        if (auto core = GetCoreWord(word->Word())) ActOut(*Character_, *core);
        return word->Lock();                   // a word that isn't won yet can be looked at, but not dragged
    }
    // A word is no longer new once the player has looked at it.
    if (auto learning = LearningManager::Get(); learning->IsSynonymNew(word->Word())) {
        learning->ChooseSynonym(word->Word());
        learning->SaveData();
        word->HideNewIcon();
    }
    word->OnRight.add(this, [this] {
        mHasUsedWord = true;
        WordGameManager::Get()->DraggedToDictionaryWord();
    });
    WordGameManager::Get()->OnClickWordDictionary(word->Word());
}

void WordGameDictionaryUI::ChooseMeaning() { if (mPickedWord) mPickedWord->MoveTo(DragLocation_->Slot()); }

void WordGameDictionaryUI::SetUpDragLocation(const CoreWord& word) {
    DragLocation_->object().setActive(true);
    DragLocation_->Show(word);
    ActOut(*Character_, word);
    mPickedWord->SetPlaces(DragLocation_->Slot(), {});
    mHint = HintDrag(&mPickedWord->object(), &DragLocation_->object());
}
