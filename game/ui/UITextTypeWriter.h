// Writes a text letter by letter, with the sound of a pen. Any key or touch shows the rest at once.
#pragma once
#include "game/Game.h"
#include <string>

namespace engine { class Label; }

class UITextTypeWriter : public Component {
public:
    void AnimateForward(Ref<Label> label);                 // types what stands in it
    void AnimateForward(const std::string& text);          // into the label of its own object, or the one it had last
    void ResetTween();                                     // an empty label

    Action OnCompleteEvent;                                // called whenever a text is complete

private:
    void Created() override;
    void Step(float seconds) override;
    void Disabled() override { BreakOff(); }
    void BreakOff();
    Routine Type(std::string text);
    void ShowUpTo(const std::string& text, std::size_t bytes);
    void ShowAll(const std::string& text);

    bool UseTrailingChar_ = false;                         // something that follows the last letter while it types
    std::string TrailingChar_ = "_";
    float Breath_ = 0;                                     // seconds more after each , . ! and ? within the text
    Ref<Label> mTextField;
    std::string mText;
    bool mIsTextAnimating = false, mDisplayAllText = false;
    long mFrame = -1;                                      // in which the newest one came
    int mTexts = 0;                                        // so far
    DESCRIBED(UITextTypeWriter);
};
