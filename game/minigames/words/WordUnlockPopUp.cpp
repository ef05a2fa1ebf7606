#include "game/minigames/words/WordUnlockPopUp.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/minigames/CoreWords.h"
#include "game/minigames/MeaningPicture.h"
#include "game/minigames/words/WordGameUI.h"
#include "game/ui/UIPopupCollection.h"

DESCRIBE(WordUnlockPopUp, BASE(UIPopupBase), REQUIRED(CoreWord_), REQUIRED(UnlockedWord_), REQUIRED(Hero_))

void WordUnlockPopUp::SetUp(const std::string& coreWord, const std::string& unlockedWord, Action onComplete) {
    CoreWord_->text = LowerFirstLetter(coreWord);
    UnlockedWord_->text = LowerFirstLetter(unlockedWord);
    ShowHero(*Hero_);
    Hero_->setPose("Cheering");
    Hero_->setFace("Joy");
    OnComplete = onComplete;
}

void WordUnlockPopUp::Hide() {
    UIPopupBase::Hide();
    std::exchange(OnComplete, {})();
}

void ShowWonWord(const std::string& coreWord, const std::string& word, Action onComplete) {
    auto popup = FindPopup<WordUnlockPopUp>(WordGameUIViewPopups::WordUnlock);
    if (!popup) return onComplete();
    popup->SetUp(coreWord, word, onComplete);
    popup->Show();
}
