#include "game/minigames/words/WordGameManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/minigames/words/WordDemo.h"
#include "game/minigames/words/WordGameUI.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/world/tokens/TokenManager.h"

using Tarnwick::NAS::LearningManager;
using Store = Tarnwick::NAS::NASObjectDataHandler;

DESCRIBE(WordGameManager)

void WordGameManager::Started() {
    Store::LoadGenericObjects();
    Store::LoadUniqueObjects();
}

void WordGameManager::Initialise(Ref<WordGameUI> ui) {
    mUI = ui;
    auto categories = Store::GetAdverbCatagoryIDs();
    if (categories.empty()) return logError("The word game can't start: there are no categories of adverbs.");
    mUI->SpawnCategoryButtons(categories);
    // After a visit to the workshop, the category that was open before is shown again.
    if (mCurrentCategory.empty()) mCurrentCategory = categories.front();
    Reset();
    OnInitialise();
}

void WordGameManager::Reset() {
    CloseTheaterPanel();
    mShownWord.clear();
    mUI->UpdateTokens(TokenManager::Get()->GetTokenCount());
    OnClickCategoryButton(mCurrentCategory);
    mUI->ClosePopUp();
}

void WordGameManager::OnClickCategoryButton(const std::string& categoryId) {
    if (IsShowingWord()) return;
    mCurrentCategory = categoryId;
    mUI->SpawnWordButtons(categoryId, LearningManager::Get()->GetLockedSynonymsInCategories({categoryId}));
}

// ---- choosing a word

static CoreWord meaningOf(const std::string& word) {
    auto core = GetCoreWord(word);
    if (!core) logError("We couldn't find a core word for this synonym ID [" + word + "]");
    return core.value_or(CoreWord{"NONE", {}});
}

void WordGameManager::OnClickWord(const std::string& word) {
    mSelectedWord = word;
    mSelectedCoreWord = meaningOf(word);
    std::vector<std::string> ignored{mSelectedCoreWord.ID}, falseWords;
    for (int i = 0; i < 2; ++i) {
        auto other = GetRandomCoreWord(ignored, mSelectedCoreWord.Type);
        if (other.empty()) break;
        ignored.push_back(other);
        falseWords.push_back(other);
    }
    mUI->SetUpDragLocations(mSelectedCoreWord, falseWords);
}

void WordGameManager::OnClickWordDictionary(const std::string& word) {
    mSelectedWord = word;
    mSelectedCoreWord = meaningOf(word);
    mUI->SetUpDictionaryDragLocation(mSelectedCoreWord);
}

// ---- showing the word in use

void WordGameManager::OnDragCorrect() {
    if (IsShowingWord()) return;
    auto sentence = ShowTheaterPanel(true);
    mUI->OpenConfirmPopUp(sentence, mShownCoreWord.ID, mShownWord);
    OnCorrectDrag();
}

void WordGameManager::DraggedToDictionaryWord() {
    if (IsShowingWord()) return;
    auto sentence = ShowTheaterPanel(false);
    mUI->OpenDictionaryPopUp(sentence, mShownCoreWord.ID, mShownWord);
}

std::string WordGameManager::ShowTheaterPanel(bool isPaused) {
    mShownWord = mSelectedWord;
    mShownCoreWord = mSelectedCoreWord;
    auto demo = MakeWordDemo(mShownWord, mShownCoreWord);
    auto theater = TheaterManager::Get();
    if (!theater) return demo.Sentence;
    auto strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>();
    strip->ComicPanels.push_back(demo.Panel);
    theater->UnpauseTheater();
    theater->LoadTheater(strip, false);
    if (isPaused) theater->PauseTheater();
    else theater->OnFinishEvents.add(this, &WordGameManager::CancelWordPurchase);
    return demo.Sentence;
}

void WordGameManager::CloseTheaterPanel() {
    auto theater = TheaterManager::Get();
    if (!theater) return;
    theater->OnFinishEvents.removeAll(this);
    theater->CleanTheater();
}

// ---- the purchase

bool WordGameManager::CanBuy() { return TokenManager::Get()->GetTokenCount() >= WORD_COST; }

bool WordGameManager::ConfirmWordPurchase() {
    auto word = mShownWord;
    auto coreWord = mShownCoreWord.ID;
    if (word.empty()) return false;
    bool isBought = TokenManager::Get()->SpendToken(WORD_COST);
    if (isBought) LearningManager::Get()->UnlockSynonym(word, coreWord);       // also saves the number of tokens
    Reset();
    mUI->ShowResult(isBought, coreWord, word);
    return isBought;
}

void WordGameManager::CancelWordPurchase() {
    CloseTheaterPanel();
    mShownWord.clear();
    mUI->ClosePopUp();
    OnCancel();
}
