#include "game/minigames/words/WordGameUI.h"
#include "engine/core/Describe.h"
#include "game/kernel/GameContextManager.h"
#include "game/minigames/words/WordGameConfirmPopUp.h"
#include "game/minigames/words/WordGameDictionaryUI.h"
#include "game/minigames/words/WordGameMainUI.h"
#include "game/minigames/words/WordUnlockPopUp.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/BackKey.h"
#include "game/ui/UIPopupCollection.h"

DESCRIBE(WordGameUI, REQUIRED(DictionaryUI_), REQUIRED(MainUI_), REQUIRED(WordGameConfirm_), MEMBER(TransitionPause_),
    OPERATION(OnToggleDictionaryView), OPERATION(OnClickBack))
DESCRIBE(DictionaryScreen, BASE(UIOverlayScreenBase))

using Onboarding::OnboardingManager;
using Onboarding::OnboardingWordUnlockState;

// ---- the screen of the word game

void DictionaryScreen::Show() {
    UIOverlayScreenBase::Show();
    if (auto game = WordGameManager::Get()) game->Initialise(object().get<WordGameUI>());
    bool isNew = OnboardingManager::Get()->WordUnlockOnboardingState() != OnboardingWordUnlockState::Done;
    if (isNew && WordGameManager::CanBuy()) OnOnboardingInitialised();
}

void DictionaryScreen::Back() { object().get<WordGameUI>()->OnClickBack(); }

// ---- panels and popups

void WordGameUI::ShowPanel() {
    bool isShop = mView == DictionaryWordGameView::WordGame;
    if (isShop) {
        DictionaryUI_->Hide();
        MainUI_->Show();
    } else {
        MainUI_->Hide();
        DictionaryUI_->Show();
    }
}

void WordGameUI::OnToggleDictionaryView() {
    if (auto game = WordGameManager::Get(); game && game->IsShowingWord()) return;         // otherwise the panel would cover the comic
    mView = mView == DictionaryWordGameView::WordGame ? DictionaryWordGameView::Dictionary : DictionaryWordGameView::WordGame;
    ShowPanel();
}

void WordGameUI::UpdateTokens(int tokenCount) { MainUI_->UpdateTokens(tokenCount); }
void WordGameUI::SpawnCategoryButtons(const std::vector<std::string>& categories) { MainUI_->SpawnCategoryButtons(categories); }
void WordGameUI::SpawnWordButtons(const std::string& category, const std::vector<std::string>& words) {
    MainUI_->SpawnWordButtons(category, words);
}
void WordGameUI::SetUpDragLocations(const CoreWord& correctWord, const std::vector<std::string>& falseWords) {
    MainUI_->SetUpDragLocations(correctWord, falseWords);
}
void WordGameUI::SetUpDictionaryDragLocation(const CoreWord& word) { DictionaryUI_->SetUpDragLocation(word); }

void WordGameUI::OpenConfirmPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word) {
    MainUI_->DeactivateAllWordButtons();
    start(WaitToOpenView(sentence, coreWord, word));
}

Routine WordGameUI::WaitToOpenView(std::string sentence, std::string coreWord, std::string word) {
    co_await seconds(0.5);
    MainUI_->Hide();
    co_await seconds(TransitionPause_);
    WordGameConfirm_->SetUp(coreWord, word, sentence);
    WordGameConfirm_->ShowPopUp(true);
}

void WordGameUI::OpenDictionaryPopUp(const std::string& sentence, const std::string& coreWord, const std::string& word) {
    DictionaryUI_->Hide();
    WordGameConfirm_->SetUp(coreWord, word, sentence);
    WordGameConfirm_->ShowPopUp(false);
}

void WordGameUI::ClosePopUp() {
    stopRoutines();
    WordGameConfirm_->HidePopUp();
    ShowPanel();
}

void WordGameUI::ShowResult(bool isBought, const std::string& coreWord, const std::string& word) {
    if (isBought) ShowWonWord(coreWord, word);
    else if (auto popup = FindPopup(WordGameUIViewPopups::NoToken)) popup->Show();
}

// ---- the Back button

// While the comic moves in, there is no button yet that the back key could press.
void WordGameUI::LateStep(float) {
    auto game = WordGameManager::Get();
    if (game && game->IsShowingWord() && BackKey::TakeUnhandled()) game->CancelWordPurchase();
}

void WordGameUI::OnClickBack() {
    auto game = WordGameManager::Get();
    if (game && game->IsShowingWord()) return game->CancelWordPurchase();
    GameContextManager::Get()->ChangeContext(isTutorial() ? GameContextId::OnboardingTraversal : GameContextId::Explore);
    UnsubFromWordUnlockOnboardingListener();
}
