// Shows a text letter by letter, with the sound of a pen. If the player touches the screen or presses a key, the rest of the text appears
// immediately.
#pragma once
#include "game/Game.h"
#include <string>

namespace engine { class Label; }

class UITextTypeWriter : public Component {
public:
    void AnimateForward(Ref<Label> label);                 // types the text of this label
    void AnimateForward(const std::string& text);          // types this text in the label that was used last, or else in its own Label
    void ResetTween();                                     // removes the text from the label

    // Called when the whole text is shown: typed to its end, or skipped by the player. Not called if the text was interrupted by another
    // one.
    Action OnCompleteEvent;

private:
    void Created() override;
    void Step(float seconds) override;
    void Disabled() override { BreakOff(); }
    void BreakOff();
    Routine Type(std::string text);
    void ShowUpTo(const std::string& text, std::size_t bytes);
    void ShowAll(const std::string& text);

    bool UseTrailingChar_ = false;                         // true: TrailingChar_ follows the last letter while the text is typed
    std::string TrailingChar_ = "_";
    Ref<Label> mTextField;
    std::string mText;
    bool mIsTextAnimating = false, mDisplayAllText = false;
    long mFrame = -1;                                      // frame in which the current text was started
    int mTexts = 0; // counts each start and each interruption of a text, so that an old routine notices that it has to end
    DESCRIBED(UITextTypeWriter);
};
