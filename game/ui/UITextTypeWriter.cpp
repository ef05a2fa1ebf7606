#include "game/ui/UITextTypeWriter.h"
#include "engine/core/Beat.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/World.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "game/audio/QuenorSpecificAudio.h"

DESCRIBE(UITextTypeWriter, MEMBER(UseTrailingChar_), MEMBER(TrailingChar_))

namespace {

constexpr double SecondsPerCharacter = 0.05, SecondsAfterSkip = 0.1;

void StopPen() {
    if (auto sounds = GameAudio()) sounds->StopFX(GameSFX::SFX::NAS150_SFX_Scribble);
}

// Returns how many bytes of the text are shown. If the visible part would end within a tag, such as <b>, it ends before the tag, so that
// players never see tags. The characters of a tag take as much typing time as visible ones.
std::size_t WithoutHalfTag(const std::string& text, std::size_t bytes) {
    auto tagStart = text.rfind('<', bytes - 1);
    if (tagStart == text.npos) return bytes;
    auto tagEnd = text.find('>', tagStart);
    bool endsWithinTag = tagEnd != text.npos && tagEnd >= bytes;
    return endsWithinTag ? tagStart : bytes;
}

}

void UITextTypeWriter::Created() {
    if (!mTextField) mTextField = object().get<Label>();
}

void UITextTypeWriter::AnimateForward(Ref<Label> label) {
    if (label != mTextField) BreakOff();
    mTextField = label;
    AnimateForward(std::string(label->text));
}

void UITextTypeWriter::AnimateForward(const std::string& text) {
    // If this object is inactive, the routine ends at its first wait. Then the label shows the whole text immediately.
    if (!start(Type(text))) BreakOff();
}

// Ends the typing, and shows the whole text. Otherwise, the label would continue to hide a part of its text, even when it gets a new one.
void UITextTypeWriter::BreakOff() {
    if (!mIsTextAnimating) return;
    mIsTextAnimating = false;
    ++mTexts;
    StopPen();
    ShowAll(mText);
}

void UITextTypeWriter::ResetTween() {
    if (mTextField) mTextField->text.clear();
}

void UITextTypeWriter::Step(float) {
    bool isNew = world().frame() == mFrame;    // true if the text started in this frame: the tap that started it must not skip it
    if (!mIsTextAnimating || isNew || !input().anythingWentDown()) return;
    mDisplayAllText = true;
    StopPen();
}

// Types the text. If another text is started before the end, this routine returns.
Routine UITextTypeWriter::Type(std::string text) {
    int number = ++mTexts;
    mText = text;
    PlayFX(GameSFX::SFX::NAS150_SFX_Scribble);
    mIsTextAnimating = true;
    mDisplayAllText = false;
    mFrame = world().frame();
    Beat beat;
    std::size_t end = 0;
    while (end < text.size() && !mDisplayAllText) {
        end = nextCharacter(text, end);
        ShowUpTo(text, end);
        co_await beat.next(SecondsPerCharacter);
        if (number != mTexts) co_return;
    }
    ShowAll(text);
    mIsTextAnimating = false;
    bool wasSkipped = end < text.size();
    if (wasSkipped) {
        co_await seconds(SecondsAfterSkip);
        if (number != mTexts) co_return;
    }
    StopPen();
    OnCompleteEvent();
}

// Shows the text up to this byte. The label always contains the whole text, and hides the rest. Otherwise, a word that is being typed could
// jump to the next line.
void UITextTypeWriter::ShowUpTo(const std::string& text, std::size_t bytes) {
    if (!mTextField) return;
    auto end = WithoutHalfTag(text, bytes);
    auto& label = *mTextField;
    label.text = text.substr(0, end) + (UseTrailingChar_ ? TrailingChar_ : "");
    label.shownCharacters = label.characterCount();
    label.text += text.substr(end);
}

void UITextTypeWriter::ShowAll(const std::string& text) {
    if (!mTextField) return;
    mTextField->text = text;
    mTextField->shownCharacters = -1;
}
