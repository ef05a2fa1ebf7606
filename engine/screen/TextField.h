// A line to type into.
#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"

namespace engine {

class TextField : public Control, public ClickHandler, public TypingHandler {
public:
    Ref<Label> label;                          // shows the text, and the caret while it is typed into
    Ref<Object> hint;                          // is seen while there is no text
    int longest = 200;                         // characters
    bool isSecret = false;                     // shows dots

    const std::string& text() const { return mText; }
    void setText(const std::string&);          // notifies when it changes something; the caret goes to the end
    void setQuietly(const std::string&);       // notifies nobody: for who fills it in
    void select();                             // from now on the player types here
    bool isSelected() const;

    Event<std::string> OnChange, OnSubmit, OnEnd;              // submitted with Return; ended however it ended
    Event<> OnSelect;

    void Clicked(const Pointer&) override { if (isUsable()) select(); }
    void Typed(const std::string&) override;
    void KeyPressed(const std::string& key) override;
    void FocusLost() override;

private:
    void Enabled() override { show(); }
    void Disabled() override;
    void Step(float) override;
    void change(std::size_t from, std::size_t to, const std::string& by);      // bytes
    void show();
    std::string mText;
    std::size_t mCaret = 0;                    // in bytes, between characters
    bool mIsCaretSeen = false;
    DESCRIBED(TextField);
};

}
