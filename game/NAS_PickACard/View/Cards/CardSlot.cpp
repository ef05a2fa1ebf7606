#include "game/NAS_PickACard/View/Cards/CardSlot.h"
#include "engine/core/Describe.h"
#include <algorithm>
#include <cmath>

DESCRIBE(CardSlot, MEMBER(isFolded), MEMBER(Folded_), MEMBER(Open_), MEMBER(Shade_))

void CardSlot::Enabled() { mWidth = isFolded ? Folded_ : Open_; }

void CardSlot::LateStep(float seconds) {
    auto row = object().parent();
    bool isLast = row && &row->child(row->childCount() - 1) == &object();      // the last card has no neighbour that could cover it
    float folded = Folded_;
    // Folded slots are as wide as the screen allows, so that the words on their cards stay readable.
    if (row && row->parent()) {
        int openCount = 1, foldedCount = 0;    // the last slot always counts as open
        for (auto& slot : row->parent()->findAllBelow<CardSlot>()) ++(slot->isFolded ? foldedCount : openCount);
        constexpr float smallestScale = 0.72f; // slots get narrower only if the hand would otherwise have to shrink below this scale
        float availableWidth = row->parent()->transform.rectangle().size.x / smallestScale - 40;
        folded = std::clamp((availableWidth - Open_ * float(openCount)) / float(std::max(foldedCount - 1, 1)), Folded_, Open_);
    }
    float wanted = isFolded && !isLast ? folded : Open_;
    mWidth += (wanted - mWidth) * (1 - std::exp(-14 * seconds));
    transform().setSize({mWidth, transform().size().y});
    Shade_->setActive(isFolded);
}
