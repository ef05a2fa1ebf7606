// Words that mean the same lie in one stack. Its corner brings the next one to the front; whoever takes the stack takes that one.
#pragma once
#include "game/Game.h"

class WordStack : public Component {
public:
    List<std::string> Words;                   // the easy one first
    Ref<Object> Text, Second, Third, Dot;      // two edges that peek out; a dot for each word
    Ref<Object> More;                          // the corner

    const std::string& Word() const { return Words.at(std::size_t(mShown)); }
    int Shown() const { return mShown; }       // the word's place among Words
    void Next();

private:
    void Started() override;
    void Show();
    Routine Riffle();                          // through all of them, so that everybody sees that there are more

    int mShown = 0;
    std::vector<Ref<Object>> mDots;
    DESCRIBED(WordStack);
};
