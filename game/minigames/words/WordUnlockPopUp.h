// "Your new word!": the word, what it means, and the player's own hero, who is glad. A touch anywhere leads on.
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

// In the view that is open. One without such a popup goes on at once.
void ShowWonWord(const std::string& coreWord, const std::string& word, Action onComplete = {});
