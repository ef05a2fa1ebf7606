#include "game/minigames/words/WordGameConfirmPopUp.h"
#include "engine/core/Describe.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/CoreWords.h"
#include "game/minigames/words/WordGameHints.h"
#include "game/minigames/words/WordGameManager.h"
#include "game/nas/ui/WordKindColour.h"
#include <algorithm>
#include <cmath>

DESCRIBE(WordGameConfirmPopUp, REQUIRED(View_), REQUIRED(Confirm_), REQUIRED(Cancel_), REQUIRED(Next_), REQUIRED(CoreWordText_),
    REQUIRED(NewWordText_), REQUIRED(Sentence_), OPERATION(OnClickConfirmPurchase), OPERATION(OnClickCancelPurchase))

void WordGameConfirmPopUp::SetUp(const std::string& coreWord, const std::string& newWord, const std::string& sentence) {
    CoreWordText_->text = LowerFirstLetter(coreWord);
    auto core = GetCoreWord(newWord);
    if (core) NewWordText_->object().parent()->get<Tarnwick::NAS::WordKindColour>()->SetKindAndDrawing(core->Type);
    NewWordText_->text = LowerFirstLetter(newWord);
    Sentence_->text = sentence;
}

// Keeps the whole comic panel visible above the popup, including the hero's hands and feet: the panel shows children who can't read what
// the word means.
void WordGameConfirmPopUp::LateStep(float seconds) {
    auto theater = TheaterManager::Get();
    auto panel = theater ? theater->ActivePanel() : nullptr;
    if (!mIsOpen || !panel || !panel->MainCamera()) return;
    constexpr float popupHeight = 0.335f, margin = 0.01f, maxAspectRatio = 2.2f;
    float height = 1 - popupHeight - margin, width = std::min(1.f, height * maxAspectRatio * screen().size().y / screen().size().x);
    Rectangle room{{(1 - width) / 2, popupHeight}, {width, height}};
    float part = 1 - std::exp(-9 * seconds);
    mComic.min = mix(mComic.min, room.min, part);
    mComic.size = mix(mComic.size, room.size, part);
    panel->MainCamera()->viewport = mComic;
}

void WordGameConfirmPopUp::ShowPopUp(bool isForSale) {
    mIsOpen = true;
    mComic = {{0, 0}, {1, 1}};
    View_->setActive(true);
    Confirm_->setActive(isForSale);
    Cancel_->setActive(isForSale && FirstWordTutorialStep() == Onboarding::OnboardingWordUnlockState::Done);
    Next_->setActive(!isForSale);
    if (!isForSale) return;
    mHint = HintTap(WordGameManager::CanBuy() ? Confirm_ : Cancel_);
    OnShow();
}

void WordGameConfirmPopUp::HidePopUp() {
    mHint = nullptr;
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
