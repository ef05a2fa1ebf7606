// The sentence that is being made: "I'll kindly give the bun to the letterbox". The words between the gaps come from NASGrammarManager.
#pragma once
#include "game/nas/controller/EventStage.h"

namespace engine { class DropSlot; class Image; class Label; }

namespace Tarnwick::NAS {

// A gap. It asks a question until it holds a word.
class SentenceWordBlock : public Component {
public:
    NASWordType WordType{};

    void SetWord(const std::string&);
    void Clear();
    void ShowUnderline(bool isAskedFor);
    const std::string& Word() const { return mWord; }          // empty: none yet
    DropSlot& Target() const;

private:
    Ref<Label> Text_;
    Ref<Object> Underline_, TargetIcon_, SetWord_;
    std::string mWord, mQuestion;
    DESCRIBED(SentenceWordBlock);
};

// A layout of the line.
class NASSentencePanel : public Component {
public:
    float BubbleHeight = 206;                  // of the hero's speech bubble around it, from the screen's edge

    Ref<SentenceWordBlock> GetWordBlock(NASWordType) const;    // a missing one is reported
    std::vector<Ref<SentenceWordBlock>> WordBlocks() const;
    void ShowTargetingBlock(bool show);
    void SetPrepositionBlock(const std::string&);
    void SetDeterminerBlock(const std::string&);
    void SetBeginning(const std::string& words) { SetSmallWord(Beginning_, words); }       // "I'll", "Then I'll"
    std::string Sentence() const;

private:
    static void SetSmallWord(Ref<Label>, const std::string&);  // an empty one takes no room
    Ref<Label> Beginning_, PrepositionBlock_, Determiner_;
    List<Ref<Object>> TargetingBlocks_;        // there only when a target is asked for
    DESCRIBED(NASSentencePanel);
};

// The line in the layout that suits the screen. Words can be dropped anywhere on its bubble.
class NASSentenceUI : public Component, public ISentenceLine {
public:
    void SetWord(const std::string& word, NASWordType) override;
    void StartNewSentence() override;          // from now on it can be cleared
    void ShowTargetingBlock(bool show) override { Panel().ShowTargetingBlock(show); }
    void SetCurrentFocus(NASWordType) override;
    void ResetSentences() override;
    std::string Word(NASWordType) const;       // as it is written in the line
    std::string Sentence() const;              // the whole line, once it is complete: "I'll kindly hug the kettle."
    Ref<DropSlot> GetTarget(NASWordType);      // none when the line has no such gap

    void SetColours(const Colour& rim, const Colour& shadow);  // of the bubble: the hero's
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
