// Below the comic that shows a word in use, which moves up to make room for it: the word, what it means, and the sentence. Where it is for
// sale, it asks whether to keep it; one answer counts, however often and however fast the buttons are pressed.
#pragma once
#include "game/Game.h"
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

    static inline Event<> OnShow, OnTapPurchaseWord;           // for the tutorial: a word is for sale; and it was bought

private:
    void LateStep(float seconds) override;

    Ref<Object> View_, Confirm_, Cancel_, Next_;            // a tap anywhere leads on, where nothing is asked
    Ref<Label> CoreWordText_, NewWordText_, Sentence_;
    bool mIsOpen = false;
    Rectangle mComic;                          // where on the screen
    DESCRIBED(WordGameConfirmPopUp);
};
