// Shows words with the same meaning as one stack. A tap on its corner brings the next word to the front. When the player drags the stack
// into the sentence, the word in front is used.
#pragma once
#include "game/Game.h"

class SynonymStack : public Component {
public:
    List<std::string> Words;                   // the words in the stack, beginning with the easiest one
    Ref<Object> Text;                          // object with the Label that shows the front word
    Ref<Object> Second, Third;                 // tiles behind the front one; their edges show that there are more words
    Ref<Object> Dot;                           // template, copied for each word; the dots show which word is in front
    Ref<Object> NextButton;                    // covers the corner of the stack

    const std::string& Word() const { return Words.at(std::size_t(mShownIndex)); }
    int ShownIndex() const { return mShownIndex; }             // index of the front word in Words
    void Next();

private:
    void Started() override;
    void Show();
    Routine FlipThroughWords();                // shows all words quickly, so that players notice that there are several

    int mShownIndex = 0;
    Ref<Run> mFlipping;
    std::vector<Ref<Object>> mDots;
    DESCRIBED(SynonymStack);
};
