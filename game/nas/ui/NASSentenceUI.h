// The sentence that the player builds: "I'll kindly give the bun to the letterbox". NASGrammarManager provides the words between the gaps.
#pragma once
#include "game/nas/controller/EventStage.h"

namespace engine { class DropSlot; class Image; class Label; }

namespace Tarnwick::NAS {

// A gap in the sentence. It shows a question until it has a word.
class SentenceWordBlock : public Component {
public:
    NASWordType WordType{};

    void SetWord(const std::string&);
    void Clear();
    void ShowUnderline(bool isAskedFor);
    const std::string& Word() const { return mWord; }          // empty: the gap has no word yet
    DropSlot& Target() const;

private:
    Ref<Label> Text_;
    Ref<Object> Underline_, TargetIcon_, SetWord_;
    std::string mWord, mQuestion;
    DESCRIBED(SentenceWordBlock);
};

// One layout of the sentence. Narrow and wide screens have different ones.
class NASSentencePanel : public Component {
public:
    float BubbleHeight = 206;                  // from the lower edge of the screen to the top of the speech bubble

    // Returns the gap for this kind of word; if there is none, logs an error and returns null.
    Ref<SentenceWordBlock> GetWordBlock(NASWordType) const;
    std::vector<Ref<SentenceWordBlock>> WordBlocks() const;
    void ShowTargetingBlock(bool show);
    void SetPrepositionBlock(const std::string&);
    void SetDeterminerBlock(const std::string&);
    void SetBeginning(const std::string& words) { SetSmallWord(Beginning_, words); }       // for example "I'll" or "Then I'll"
    std::string Sentence() const;

private:
    static void SetSmallWord(Ref<Label>, const std::string&);  // an empty text hides the label
    Ref<Label> Beginning_, PrepositionBlock_, Determiner_;
    List<Ref<Object>> TargetingBlocks_;        // visible only if the sentence needs a target
    DESCRIBED(NASSentencePanel);
};

// Shows the sentence in the layout for the screen's aspect ratio. Words can be dropped anywhere on the speech bubble.
class NASSentenceUI : public Component, public ISentenceLine {
public:
    void SetWord(const std::string& word, NASWordType) override;
    void StartNewSentence() override;          // empties all gaps except that of the object, and shows the clear button
    void ShowTargetingBlock(bool show) override { Panel().ShowTargetingBlock(show); }
    void SetCurrentFocus(NASWordType) override;
    void ResetSentences() override;
    std::string Word(NASWordType) const;       // the word in this gap, as the sentence shows it
    std::string Sentence() const;              // the whole sentence, once it is complete: "I'll kindly hug the kettle."
    Ref<DropSlot> GetTarget(NASWordType);      // returns the gap for this kind of word; null if the sentence has none

    void SetColours(const Colour& rim, const Colour& shadow);  // colours the speech bubble
    Ref<Object> ClearButton() const { return mNeverShowClearButton ? Ref<Object>() : ClearButton_; }
    void HideClearButton() { ClearButton_->setActive(false); }
    void NeverShowClearButton(bool neverShow);
    NASSentencePanel& Panel() const;

private:
    void ChoosePanel();

    Ref<NASSentencePanel> SentencePanelStandard_, SentencePaneliPad_;
    Ref<Object> Bubble_, ClearButton_;
    Ref<Image> Rim_, Shadow_;
    Ref<NASSentencePanel> mActiveSentencePanel;
    bool mNeverShowClearButton = false;
    DESCRIBED(NASSentenceUI);
};

}
