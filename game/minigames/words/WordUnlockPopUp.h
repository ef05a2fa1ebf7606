// The popup "Your new word!" shows the word, its core word and the player's own hero, who cheers. A touch anywhere closes the popup.
#pragma once
#include "engine/screen/Input.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; class Puppet; }

class WordUnlockPopUp : public UIPopupBase, public ClickHandler {
public:
    void SetUp(const std::string& coreWord, const std::string& unlockedWord, Action onComplete);
    void Hide() override;

private:
    void Clicked(const Pointer&) override { Hide(); }

    Ref<Label> CoreWord_, UnlockedWord_;
    Ref<Puppet> Hero_;
    Action OnComplete;
    DESCRIBED(WordUnlockPopUp);
};

// Opens the popup that shows a new word. If the current view has no such popup, onComplete is called immediately.
void ShowWonWord(const std::string& coreWord, const std::string& word, Action onComplete = {});
