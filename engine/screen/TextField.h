// To type into: one line, or several.
//
// A click sets the caret, a drag, a double click and the shift key mark letters, and all that people know from elsewhere works: Ctrl and
// A, C, X, V, words at a time with Ctrl and an arrow, Tab to the next field. A finger that taps writes on at the end, and
// with another tap where it taps.
#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"

namespace engine {

class TextField : public Control, public ClickHandler, public DragHandler, public TypingHandler {
public:
    Ref<Label> label;                          // shows the text as it is written, without markup
    Ref<Object> hint;                          // is seen while there is no text
    int longest = 200;                         // characters
    bool isSecret = false;                     // shows dots
    bool isExample = false;                    // what stands there is marked with the first press, so that typing takes its place
    bool hasLines = false;                     // Return begins a new line; with Ctrl it submits

    const std::string& text() const { return mText; }
    void setText(const std::string&);          // notifies when it changes something; the caret goes to the end
    void setQuietly(const std::string&);       // notifies nobody: for who fills it in
    void select();                             // from now on the player types here
    void selectAll();                          // and what is typed takes the place of what is there
    bool isSelected() const;

    Event<std::string> OnChange, OnSubmit, OnEnd;              // submitted with Return; ended however it ended
    Event<> OnSelect;

    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override;
    void Clicked(const Pointer&) override;
    bool WantsDrag(const Pointer&) const override;
    void DragStarted(const Pointer&) override {}
    void Dragged(const Pointer&) override {}
    void DragEnded(const Pointer&) override {}
    void Typed(const std::string&) override;
    void KeyPressed(const std::string& key) override;
    void FocusLost() override;

protected:
    // Where a point of the screen is seen on the label, from the lower left corner of its rectangle.
    virtual Vector2 toLabel(Vector2 screenPoint) const;

private:
    void Enabled() override { show(); }
    void Disabled() override;
    void Step(float) override;
    void move(int to, bool isMarking);
    bool moveBy(const std::string& key, bool isMarking, bool isFar);
    bool useClipboard(const std::string& key);
    void paste(std::string);
    void write(const std::string& text);       // in place of what is marked
    void replaceAll(std::string text, int caret);
    void leaveTo(int next);                    // 1: the next field of the page, -1: the one before
    const TextLayout& letters() const;         // as the label shows them
    int characterAt(Vector2 screenPoint) const;
    int lineAbove(int lines) const;            // the character there
    int toStop(int character) const;
    bool isLeftward() const;                   // the line with the caret is written to the left
    int stop(int from, int step, bool isFar) const;
    void show();
    void showCaret();

    std::string mText;
    int mCaret = 0, mAnchor = 0;               // characters; what is between them is marked
    double mMovedAt = 0, mClickedAt = -1;
    int mClicks = 0;
    bool mIsMarking = false;                   // the mouse is held
    DESCRIBED(TextField);
};

}
