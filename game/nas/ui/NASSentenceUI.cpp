#include "game/nas/ui/NASSentenceUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Tween.h"
#include "game/nas/data/LearningManager.h"
#include "game/ui/ScreenAspectRatio.h"

namespace Tarnwick::NAS {

DESCRIBE(SentenceWordBlock, MEMBER(WordType), REQUIRED(Text_), REQUIRED(Underline_), REQUIRED(TargetIcon_), REQUIRED(SetWord_))
DESCRIBE(NASSentencePanel, MEMBER(BubbleHeight), REQUIRED(Beginning_), REQUIRED(PrepositionBlock_), REQUIRED(Determiner_),
    MEMBER(TargetingBlocks_))
DESCRIBE(NASSentenceUI, REQUIRED(SentencePanelStandard_), REQUIRED(SentencePaneliPad_), REQUIRED(Bubble_), REQUIRED(ClearButton_),
    REQUIRED(Rim_), REQUIRED(Shadow_))

// ---- a gap in the sentence

DropSlot& SentenceWordBlock::Target() const { return *object().get<DropSlot>(); }

void SentenceWordBlock::SetWord(const std::string& word) {
    if (mQuestion.empty()) mQuestion = Text_->text;
    mWord = word;
    Text_->text = word;
    TargetIcon_->setActive(false);
    SetWord_->setActive(true);
    auto tile = SetWord_;
    tween(tile, 1.15f, 1.f, {.seconds = 0.35f, .ease = Ease::OutBack}, [tile](float size) { tile->transform.setScale({size, size, 1}); });
}

void SentenceWordBlock::Clear() {
    if (!mQuestion.empty()) Text_->text = mQuestion;
    mWord.clear();
    ShowUnderline(false);
    TargetIcon_->setActive(true);
    SetWord_->setActive(false);
}

void SentenceWordBlock::ShowUnderline(bool isAskedFor) { Underline_->setActive(isAskedFor); }

// ---- a layout of the sentence

std::vector<Ref<SentenceWordBlock>> NASSentencePanel::WordBlocks() const { return object().findAllBelow<SentenceWordBlock>(Find::All); }

Ref<SentenceWordBlock> NASSentencePanel::GetWordBlock(NASWordType type) const {
    for (auto& block : WordBlocks()) if (block->WordType == type) return block;
    logError("You forgot to set up this word type block: " + std::string(nameOf(type)));
    return nullptr;
}

void NASSentencePanel::ShowTargetingBlock(bool show) { for (auto& block : TargetingBlocks_) block->setActive(show); }

void NASSentencePanel::SetSmallWord(Ref<Label> label, const std::string& word) {
    label->text = word;
    label->object().setActive(!word.empty());
}
void NASSentencePanel::SetPrepositionBlock(const std::string& words) { SetSmallWord(PrepositionBlock_, words); }
void NASSentencePanel::SetDeterminerBlock(const std::string& determiner) { SetSmallWord(Determiner_, determiner); }

// Returns all texts of the sentence, from left to right.
std::string NASSentencePanel::Sentence() const {
    std::string words;
    for (auto& label : object().findAllBelow<Label>()) words += (words.empty() ? "" : " ") + label->text;
    return words;
}

// ---- the sentence in its current layout

// Called for each new sentence, because the window's aspect ratio can change.
void NASSentenceUI::ChoosePanel() {
    bool isNarrow = ScreenAspectRatio::GetAspectRatio() == AspectRatio::R_4x3;
    mActiveSentencePanel = isNarrow ? SentencePaneliPad_ : SentencePanelStandard_;
    SentencePaneliPad_->object().setActive(isNarrow);
    SentencePanelStandard_->object().setActive(!isNarrow);
    transform().setOffsetMax({transform().offsetMax().x, mActiveSentencePanel->BubbleHeight});
}

NASSentencePanel& NASSentenceUI::Panel() const {
    if (!mActiveSentencePanel) const_cast<NASSentenceUI*>(this)->ChoosePanel();
    return *mActiveSentencePanel;
}

// Verbs and adverbs are written in lower case, names of objects as they are.
void NASSentenceUI::SetWord(const std::string& word, NASWordType type) {
    if (type == NASWordType::None) return Panel().SetBeginning(word);
    bool isThing = type == NASWordType::Noun_Object || type == NASWordType::Noun_Subject;
    if (auto block = Panel().GetWordBlock(type)) block->SetWord(isThing ? word : lowerCase(word));
}

std::string NASSentenceUI::Word(NASWordType type) const {
    auto block = Panel().GetWordBlock(type);
    return block ? block->Word() : "";
}

std::string NASSentenceUI::Sentence() const {
    for (auto& block : Panel().WordBlocks()) if (block->object().isSwitchedOn() && block->Word().empty()) return "";
    return Panel().Sentence() + ".";
}

Ref<DropSlot> NASSentenceUI::GetTarget(NASWordType type) {
    auto block = Panel().GetWordBlock(type);
    if (!block) return nullptr;
    block->Target().field = Bubble_;
    return &block->Target();
}

void NASSentenceUI::SetCurrentFocus(NASWordType type) {
    for (auto& block : Panel().WordBlocks()) block->ShowUnderline(type != NASWordType::None && block->WordType == type);
}

// Clears all gaps except that of the object, which the player has just chosen.
void NASSentenceUI::StartNewSentence() {
    for (auto& block : Panel().WordBlocks()) if (block->WordType != NASWordType::Noun_Object) block->Clear();
    ShowTargetingBlock(false);
    SetCurrentFocus(NASWordType::Verb);
    ClearButton_->setActive(!mNeverShowClearButton);
}

void NASSentenceUI::NeverShowClearButton(bool neverShow) {
    mNeverShowClearButton = neverShow;
    if (neverShow) HideClearButton();
}

void NASSentenceUI::SetColours(const Colour& rim, const Colour& shadow) {
    Rim_->colour = rim;
    Shadow_->colour = shadow;
}

static std::string startingPhrase() {
    auto settings = LearningManager::Get()->LearningDataSettings();
    return settings ? settings->SentenceData().StartingPhrase.str() : "I'll";
}

void NASSentenceUI::ResetSentences() {
    ChoosePanel();
    for (auto& block : Panel().WordBlocks()) block->Clear();
    ShowTargetingBlock(false);
    SetCurrentFocus(NASWordType::Noun_Object);
    Panel().SetDeterminerBlock("the");
    Panel().SetBeginning(startingPhrase());
    HideClearButton();
}

}
