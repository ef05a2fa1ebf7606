#include "game/minigames/words/WordGameConfirmPopUp.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/CoreWords.h"
#include "game/minigames/words/WordGameHints.h"
#include "game/minigames/words/WordGameManager.h"

DESCRIBE(WordGameConfirmPopUp, REQUIRED(View_), REQUIRED(Confirm_), REQUIRED(Cancel_), REQUIRED(Next_), REQUIRED(CoreWordText_), REQUIRED(NewWordText_), REQUIRED(Sentence_),
    OPERATION(OnClickConfirmPurchase), OPERATION(OnClickCancelPurchase))

void WordGameConfirmPopUp::SetUp(const std::string& coreWord, const std::string& newWord, const std::string& sentence) {
    CoreWordText_->text = InSentence(coreWord);
    NewWordText_->text = InSentence(newWord);
    Sentence_->text = sentence;
}

void WordGameConfirmPopUp::ShowPopUp(bool isForSale) {
    mIsOpen = true;
    View_->setActive(true);
    Confirm_->setActive(isForSale);
    Cancel_->setActive(isForSale);
    Next_->setActive(!isForSale);
    if (isForSale) HintTap(Confirm_);
}

void WordGameConfirmPopUp::HidePopUp() {
    mIsOpen = false;
    View_->setActive(false);
}

void WordGameConfirmPopUp::OnClickConfirmPurchase() {
    if (!mIsOpen) return;
    bool isBought = WordGameManager::Get()->ConfirmWordPurchase();
    PlayFX(isBought ? GameSFX::SFX::TOKEN : GameSFX::SFX::TAP_MISTAKE);
    if (isBought) OnTapPurchaseWord();
}

void WordGameConfirmPopUp::OnClickCancelPurchase() {
    if (!mIsOpen) return;
    WordGameManager::Get()->CancelWordPurchase();
    PlayFX(GameSFX::SFX::TAP_MISTAKE);
}
