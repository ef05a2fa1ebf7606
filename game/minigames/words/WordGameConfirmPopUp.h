// A popup below a comic that shows a word in use. The popup contains the word, its core word and a sentence, and the comic moves up to make
// room for the popup. If the word is for sale, the player is asked whether to buy the word; only the first press of a button counts.
#pragma once
#include "game/onboarding/Guide/Pointing.h"
#include <string>

namespace engine { class Label; }

class WordGameConfirmPopUp : public Component {
public:
    void SetUp(const std::string& coreWord, const std::string& newWord, const std::string& sentence);
    void ShowPopUp(bool isForSale);
    void HidePopUp();
    bool IsOpen() const { return mIsOpen; }

    void OnClickConfirmPurchase();
    void OnClickCancelPurchase();

    // For the tutorial. OnShow: a word is offered for sale; OnTapPurchaseWord: a word was bought.
    static inline Event<> OnShow, OnTapPurchaseWord;

private:
    void LateStep(float seconds) override;

    Ref<Object> View_, Confirm_, Cancel_, Next_;            // Next_: shown if there is nothing to buy; a tap anywhere then closes the popup
    Ref<Label> CoreWordText_, NewWordText_, Sentence_;
    bool mIsOpen = false;
    Rectangle mComic;                          // current viewport of the comic
    Hint mHint;
    DESCRIBED(WordGameConfirmPopUp);
};
