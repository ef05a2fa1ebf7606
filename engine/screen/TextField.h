// An input field for text, with one line or several.
//
// A click sets the caret. A drag, a double click or the Shift key select text. The usual keys work: Ctrl with A, C, X and V, Ctrl with an
// arrow to move by words, and Tab for the next field. With a finger, the first tap sets the caret to the end of the text, and another tap
// to where it touches.
#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"

namespace engine {

class TextField : public Control, public ClickHandler, public DragHandler, public TypingHandler {
public:
    Ref<Label> label;                          // shows the text; markup isn't interpreted
    Ref<Object> hint;                          // visible while the field is empty and not selected
    int longest = 200;                         // maximum number of characters
    bool isSecret = false;                     // true: shows dots instead of the characters
    bool isExample = false;                    // a press that selects the field also selects the whole text, so that typing replaces it
    bool hasLines = false;                     // true: Return starts a new line, and Ctrl+Return submits the text
    bool isParagraph = false;                  // true: Return writes a space, because the text wraps and has no line breaks of its own

    const std::string& text() const { return mText; }
    void setText(const std::string&);          // if the text changes, sets the caret to the end and calls OnChange; ignores too long texts
    void setQuietly(const std::string&);       // sets the text without a call of OnChange
    void select();                             // gives the field the focus, so that the player types into it
    void selectAll();                          // like select(), but also selects the whole text, so that typing replaces it
    bool isSelected() const;

    Event<std::string> OnChange, OnSubmit, OnEnd;              // OnSubmit: the player presses Return; OnEnd: the field loses the focus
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
    // Converts a point on the screen to a position on the label, relative to the lower left corner of its rectangle.
    virtual Vector2 toLabel(Vector2 screenPoint) const;

private:
    void Enabled() override { show(); }
    void Disabled() override;
    void Step(float) override;
    void move(int to, bool isMarking);
    bool moveBy(const std::string& key, bool isMarking, bool byWord);
    bool useClipboard(const std::string& key);
    void paste(std::string);
    void write(const std::string& text);       // replaces the selected text, or inserts the text at the caret
    void replaceAll(std::string text, int caret);
    void selectOtherField(int step);           // selects another field of the page; 1: the next one, -1: the previous one
    const TextLayout& labelLayout() const;     // layout of the text in the label
    int characterAt(Vector2 screenPoint) const;
    int lineAbove(int lines) const;            // index of the character that is this number of lines above the caret; negative: below
    int caretStopAt(int character) const;
    bool isLeftward() const;                   // true if the caret's line is written from right to left
    int nextCaretStop(int from, int step, bool byWord) const;
    void show();
    void showCaret();

    std::string mText;
    int mCaret = 0, mAnchor = 0;               // indices of characters; the text between them is selected
    double mMovedAt = 0, mClickedAt = -1;
    int mClicks = 0;
    bool mIsMarking = false;                   // true while the player selects text with the mouse
    DESCRIBED(TextField);
};

}
