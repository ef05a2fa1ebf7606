#include "game/nas/ui/SynonymStack.h"
#include "engine/core/Describe.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Tween.h"

DESCRIBE(SynonymStack, MEMBER(Text), MEMBER(Second), MEMBER(Third), MEMBER(Dot), MEMBER(NextButton), OPERATION(Next))

void SynonymStack::Started() {
    Second->setActive(Words.size() > 1);
    Third->setActive(Words.size() > 2);
    NextButton->setActive(Words.size() > 1);
    if (Words.size() > 1)
        for (std::size_t i = 0; i < Words.size(); ++i) {
            mDots.push_back(instantiate(Dot, Dot->parent()));
            mDots.back()->setActive(true);
        }
    Show();
    if (Words.size() < 2) return;
    mFlipping = start(FlipThroughWords());
    // The player means the word that is in front when the finger goes down.
    if (auto tile = object().get<Draggable>()) tile->OnPress.add(this, [this] { stop(mFlipping); });
}

void SynonymStack::Next() {
    mShownIndex = (mShownIndex + 1) % int(Words.size());
    Show();
    auto text = Text;
    tween(Text, 0.6f, 1.f, {.seconds = 0.25f, .ease = Ease::OutBack}, [text](float size) { text->transform.setScale({size, size, 1}); });
}

void SynonymStack::Show() {
    Text->get<Label>()->text = Word();
    for (std::size_t i = 0; i < mDots.size(); ++i) mDots[i]->get<Image>()->colour.a = int(i) == mShownIndex ? 1 : 0.3f;
}

Routine SynonymStack::FlipThroughWords() {
    co_await seconds(0.5);
    for (std::size_t i = 0; i < Words.size(); ++i) {
        Next();
        co_await seconds(0.16);
    }
}
