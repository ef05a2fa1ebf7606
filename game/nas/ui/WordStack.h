// Words that mean the same lie in one stack. Whoever taps it brings the next one to the front; whoever drags it takes that one.
#pragma once
#include "game/Game.h"

class WordStack : public Component {
public:
    List<std::string> Words;                   // the easy one first
    Ref<Object> Text, Second, Third, Dot;      // two edges that peek out; a dot for each word

    const std::string& Word() const { return Words.at(std::size_t(mShown)); }
    void Next();

private:
    void Started() override;
    void Show();
    Routine Riffle();                          // through all of them, so that everybody sees that there are more

    int mShown = 0;
    std::vector<Ref<Object>> mDots;
    DESCRIBED(WordStack);
};
