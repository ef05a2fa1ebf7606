// A stack of words that mean the same. A tap on its corner shows the next word. Dragging the stack takes the word in front.
#pragma once
#include "game/Game.h"

class WordStack : public Component {
public:
    List<std::string> Words;                   // the easiest one first
    Ref<Object> Text, Second, Third, Dot;      // Second, Third: edges of the words behind; Dot: template, copied for each word
    Ref<Object> More;                          // the corner to tap

    const std::string& Word() const { return Words.at(std::size_t(mShownIndex)); }
    int ShownIndex() const { return mShownIndex; }             // index in Words
    void Next();

private:
    void Started() override;
    void Show();
    Routine FlipThroughWords();                // shows all words quickly, so that players notice that there are several

    int mShownIndex = 0;
    std::vector<Ref<Object>> mDots;
    DESCRIBED(WordStack);
};
