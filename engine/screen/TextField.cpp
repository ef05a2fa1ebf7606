#include "engine/screen/TextField.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Letters.h"
#include "engine/core/Transform.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Screen.h"
#include "engine/screen/TextLayout.h"
#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE(TextField, BASE(Control), MEMBER(label), MEMBER(hint), MEMBER(longest), MEMBER(isSecret), MEMBER(hasLines), MEMBER(isParagraph),
    MEMBER_AS(mText, "text"), MEMBER(OnChange), MEMBER(OnSubmit), MEMBER(OnEnd), MEMBER(OnSelect), OPERATION(select))

namespace {

std::size_t byteOf(std::string_view text, int character) {
    std::size_t at = 0;
    for (; character > 0 && at < text.size(); --character) at = nextCharacter(text, at);
    return at;
}

bool isHeld(const std::string& key) { return input().isKeyDown("Left " + key) || input().isKeyDown("Right " + key); }

// Returns the offset by which a text is scrolled along one axis, so that the caret is visible. If the text is long enough, it fills the
// whole field.
float scrolledTo(float caretLow, float caretHigh, float low, float high, float room, float now) {
    if (high - low <= room) return 0;
    now = std::clamp(now, std::min(-caretLow, room - caretHigh), std::max(-caretLow, room - caretHigh));
    return std::clamp(now, room - high, -low);
}

}

// ---- focus

bool TextField::isSelected() const { return input().focused() == static_cast<const TypingHandler*>(this); }

void TextField::select() {
    if (isSelected()) return;
    mCaret = mAnchor = int(countCharacters(mText));
    mMovedAt = host().clock.realNow();
    input().focus(this);
    OnSelect();                                // must come before show(), because listeners may set the label
    show();
}

void TextField::selectAll() {
    select();
    mAnchor = 0;
    move(int(countCharacters(mText)), true);
}

void TextField::Clicked(const Pointer& pointer) {
    if (!isUsable()) return;
    if (isExample && !isSelected()) return selectAll();
    if (isSelected() && pointer.number != 0) move(characterAt(pointer.position), false);
    select();
}

void TextField::FocusLost() {
    mAnchor = mCaret;
    mIsMarking = false;
    show();
    OnEnd(mText);
}

void TextField::Disabled() {
    Control::Disabled();
    if (isSelected()) input().focus(nullptr);
}

void TextField::selectOtherField(int step) {
    auto* page = &object();
    while (page->parent() && !page->get<Canvas>()) page = page->parent().get();
    auto fields = page->findAllBelow<TextField>();
    std::erase_if(fields, [](auto& field) { return !field->isUsable(); });
    auto self = std::ranges::find(fields, Ref<TextField>(this));
    if (self == fields.end()) return;
    auto count = int(fields.size());
    fields[std::size_t((int(self - fields.begin()) + step + count) % count)]->selectAll();
}

// ---- changing the text

void TextField::setText(const std::string& text) { replaceAll(text, int(countCharacters(text))); }

void TextField::setQuietly(const std::string& text) {
    mText = text;
    mCaret = mAnchor = int(countCharacters(text));
    show();
}

void TextField::replaceAll(std::string text, int caret) {
    auto length = countCharacters(text);
    // A text can be longer than allowed if other code has set it. Then the player can still shorten it.
    if (text == mText || (length > std::size_t(longest) && length >= countCharacters(mText))) return;
    mText = std::move(text);
    mCaret = mAnchor = caret;
    mMovedAt = host().clock.realNow();
    show();
    OnChange(mText);
}

void TextField::write(const std::string& text) {
    auto [from, to] = std::minmax({mCaret, mAnchor});
    replaceAll(mText.substr(0, byteOf(mText, from)) + text + mText.substr(byteOf(mText, to)), from + int(countCharacters(text)));
}

void TextField::Typed(const std::string& text) { paste(text); }        // `text` can have several letters, from an input method

void TextField::KeyPressed(const std::string& key) {
    bool isShift = isHeld("Shift"), isCtrl = isHeld("Ctrl") || isHeld("GUI");
    if (moveBy(key, isShift, isCtrl) || (isCtrl && useClipboard(key))) return;
    if (key == "Backspace" || key == "Delete") {
        if (mCaret == mAnchor) mAnchor = nextCaretStop(mCaret, key == "Delete" ? 1 : -1, isCtrl);
        write("");
    } else if (key == "Escape") {
        input().focus(nullptr);
    } else if (key == "Tab") {
        selectOtherField(isShift ? -1 : 1);
    } else if (key == "Return" || key == "Keypad Enter") {
        if ((hasLines || isParagraph) && !isCtrl) return write(hasLines ? "\n" : " ");
        Ref<TextField> self = this;
        OnSubmit(mText);
        if (self && isSelected()) input().focus(nullptr);
    }
}

bool TextField::useClipboard(const std::string& key) {
    auto [from, to] = std::minmax({mCaret, mAnchor});
    if (key == "A") {
        mAnchor = 0;
        move(int(countCharacters(mText)), true);
    } else if (key == "C" || key == "X") {
        if (from == to || isSecret) return true;
        Window::setClipboard(mText.substr(byteOf(mText, from), byteOf(mText, to) - byteOf(mText, from)));
        if (key == "X") write("");
    } else if (key == "V") {
        paste(Window::clipboard());
    } else {
        return false;
    }
    return true;
}

// Inserts as much of the text as there is room for.
void TextField::paste(std::string text) {
    text = validText(text);
    std::erase(text, '\r');
    for (char& c : text) if (static_cast<unsigned char>(c) < ' ' && !(hasLines && c == '\n')) c = ' ';
    int room = longest - int(countCharacters(mText)) + std::abs(mCaret - mAnchor);
    if (int(countCharacters(text)) > room) {
        auto stops = caretStopsIn(text);
        while (room > 0 && !stops[std::size_t(room)].isAllowed) --room;
        text.resize(byteOf(text, room));
    }
    if (!text.empty()) write(text);
}

// ---- the caret

const TextLayout& TextField::labelLayout() const {
    if (!label->writing) label->writing = Label::Writing{};
    return label->writingLayout();
}

void TextField::move(int to, bool isMarking) {
    mCaret = to;
    if (!isMarking) mAnchor = to;
    mMovedAt = host().clock.realNow();
    showCaret();
}

int TextField::nextCaretStop(int from, int step, bool byWord) const {
    auto stops = caretStopsIn(mText);
    int last = int(stops.size()) - 1, to = from;
    do to += step;
    while (to > 0 && to < last
        && !(byWord ? (step > 0 ? stops[std::size_t(to)].endsWord : stops[std::size_t(to)].startsWord) : stops[std::size_t(to)].isAllowed));
    return std::clamp(to, 0, last);
}

int TextField::caretStopAt(int at) const {
    auto stops = caretStopsIn(mText);
    while (at > 0 && !stops[std::size_t(at)].isAllowed) --at;
    return at;
}

int TextField::lineAbove(int lines) const {
    auto& text = labelLayout();
    auto& caret = text.characterBoxes[std::size_t(mCaret)];
    return caretStopAt(text.characterAt({caret.start, (caret.top + caret.bottom) / 2 + (caret.top - caret.bottom) * float(lines)}));
}

// True if the caret's line starts with text that is written from right to left. Then the right arrow key moves the caret to the previous
// character. If the direction at the caret decided this, words with the opposite direction would send the caret back and forth.
bool TextField::isLeftward() const {
    auto before = std::string_view(mText).substr(0, byteOf(mText, mCaret));
    auto line = before.rfind('\n');
    auto first = line == before.npos ? 0 : countCharacters(before.substr(0, line + 1));
    return label && labelLayout().characterBoxes[first].isLeftward();
}

bool TextField::moveBy(const std::string& key, bool isMarking, bool byWord) {
    int end = int(countCharacters(mText));
    if (key == "Left" || key == "Right") {
        auto [from, to] = std::minmax({mCaret, mAnchor});
        int step = (key == "Right") != isLeftward() ? 1 : -1;
        move(from != to && !isMarking ? (step > 0 ? to : from) : nextCaretStop(mCaret, step, byWord), isMarking);
    } else if (key == "Home" || key == "End") {
        auto line = label && !byWord ? labelLayout().lineAt(mCaret) : std::pair(0, end);
        move(key == "End" ? line.second : line.first, isMarking);
    } else if (label && hasLines && (key == "Up" || key == "Down")) {
        move(lineAbove(key == "Up" ? 1 : -1), isMarking);
    } else {
        return false;
    }
    return true;
}

// ---- the mouse

void TextField::Pressed(const Pointer& pointer) {
    if (pointer.number != 0) return Control::Pressed(pointer);
    if (!isUsable()) return;
    constexpr double doubleClickSeconds = 0.4; // longest time in seconds between the clicks of a double click
    double now = host().clock.realNow();
    bool extendsSelection = isSelected() && isHeld("Shift");
    mClicks = isSelected() && now - mClickedAt < doubleClickSeconds ? mClicks + 1 : 1;
    mClickedAt = now;
    if (mClicks >= 3 || (isExample && !isSelected())) return selectAll();
    select();
    move(characterAt(pointer.position), extendsSelection);
    mIsMarking = mClicks == 1;
    if (mClicks < 2) return;
    auto stops = caretStopsIn(mText);
    mAnchor = stops[std::size_t(mCaret)].startsWord ? mCaret : nextCaretStop(mCaret, -1, true);
    move(nextCaretStop(mAnchor, 1, true), true);
}

void TextField::Released(const Pointer& pointer) {
    mIsMarking = false;
    Control::Released(pointer);
}

bool TextField::WantsDrag(const Pointer& pointer) const { return pointer.number == 0 && isSelected(); }

Vector2 TextField::toLabel(Vector2 point) const {
    auto worldPoint = screen().toWorld(label->object(), point);
    return worldPoint ? label->transform().toLocal(*worldPoint).xy() - label->transform().rectangle().min : Vector2{};
}

int TextField::characterAt(Vector2 point) const {
    if (!label) return int(countCharacters(mText));
    auto& text = labelLayout();
    return caretStopAt(text.characterAt(toLabel(point) - label->writing->scrollOffset));
}

// ---- showing the text and the caret

void TextField::Step(float) {
    if (!isSelected()) return;
    if (mIsMarking) move(characterAt(input().position()), true);
    showCaret();
}

void TextField::show() {
    if (hint) hint->setActive(mText.empty() && !isSelected());
    if (!label) return;
    label->hasMarkup = false;
    label->text = mText;
    if (isSecret) {
        label->text.clear();
        for (auto left = countCharacters(mText); left > 0; --left) label->text += "•";
    }
    showCaret();
}

void TextField::showCaret() {
    if (!label) return;
    if (!label->writing) label->writing = Label::Writing{};
    auto& writing = *label->writing;
    bool isLit = std::fmod(host().clock.realNow() - mMovedAt, 1.0) < 0.6;
    writing.caret = isSelected() && isLit ? mCaret : -1;
    writing.from = std::min(mCaret, mAnchor);
    writing.to = std::max(mCaret, mAnchor);
    if (!isSelected()) return void(writing.scrollOffset = {});
    auto& text = labelLayout();
    auto& caret = text.characterBoxes[std::size_t(mCaret)];
    auto room = label->transform().rectangle().size;
    auto all = text.bounds();
    bool isOneLine = all.size.y < (caret.top - caret.bottom) * 1.5f;
    writing.scrollOffset.x = scrolledTo(caret.start, caret.start, all.min.x, all.max().x, room.x, writing.scrollOffset.x);
    writing.scrollOffset.y = isOneLine ? 0 : scrolledTo(caret.bottom, caret.top, all.min.y, all.max().y, room.y, writing.scrollOffset.y);
}

}
