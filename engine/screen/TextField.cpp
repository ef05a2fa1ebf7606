#include "engine/screen/TextField.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Letters.h"
#include <cmath>

namespace engine {

DESCRIBE(TextField, BASE(Control), MEMBER(label), MEMBER(hint), MEMBER(longest), MEMBER(isSecret), MEMBER_AS(mText, "text"),
    MEMBER(OnChange), MEMBER(OnSubmit), MEMBER(OnEnd), MEMBER(OnSelect), OPERATION(select))

bool TextField::isSelected() const { return input().focused() == static_cast<const TypingHandler*>(this); }

void TextField::select() {
    if (isSelected()) return;
    mCaret = mText.size();
    input().focus(this);
    OnSelect();
}

void TextField::FocusLost() {
    show();
    OnEnd(mText);
}

void TextField::Disabled() {
    Control::Disabled();
    if (isSelected()) input().focus(nullptr);
}

void TextField::setText(const std::string& text) {
    change(0, mText.size(), text);
}

void TextField::setQuietly(const std::string& text) {
    mText = text;
    mCaret = text.size();
    show();
}

void TextField::change(std::size_t from, std::size_t to, const std::string& by) {
    auto changed = mText.substr(0, from) + by + mText.substr(to);
    if (changed == mText || countCharacters(changed) > std::size_t(longest)) return;
    mText = std::move(changed);
    mCaret = from + by.size();
    show();
    OnChange(mText);
}

void TextField::Typed(const std::string& text) { change(mCaret, mCaret, text); }

void TextField::KeyPressed(const std::string& key) {
    if (key == "Backspace") change(previousCharacter(mText, mCaret), mCaret, {});
    else if (key == "Delete") change(mCaret, nextCharacter(mText, mCaret), {});
    else if (key == "Left") mCaret = previousCharacter(mText, mCaret);
    else if (key == "Right") mCaret = nextCharacter(mText, mCaret);
    else if (key == "Home") mCaret = 0;
    else if (key == "End") mCaret = mText.size();
    else if (key == "Escape") input().focus(nullptr);
    else if (key == "Return" || key == "Keypad Enter") {
        Ref<TextField> self = this;
        OnSubmit(mText);
        if (self && isSelected()) input().focus(nullptr);
    }
}

void TextField::Step(float) {
    bool isSeen = isSelected() && std::fmod(host().clock.realNow(), 1.0) < 0.6;
    if (isSelected() || isSeen != mIsCaretSeen) show();
}

void TextField::show() {
    if (hint) hint->setActive(mText.empty() && !isSelected());
    if (!label) return;
    mIsCaretSeen = isSelected() && std::fmod(host().clock.realNow(), 1.0) < 0.6;
    std::string shown = mText;
    auto caret = mCaret;
    if (isSecret) {
        constexpr std::string_view dot = "•";
        caret = countCharacters(std::string_view(mText).substr(0, mCaret)) * dot.size();
        shown.clear();
        for (auto left = countCharacters(mText); left > 0; --left) shown += dot;
    }
    const char* hidden = label->hasMarkup ? "<color=clear>|</color>" : "\u200a";           // with markup no letter moves when it blinks
    label->text = isSelected() ? shown.insert(caret, mIsCaretSeen ? "|" : hidden) : shown;
}

}
