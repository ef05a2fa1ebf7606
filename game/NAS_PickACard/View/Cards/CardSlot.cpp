#include "game/NAS_PickACard/View/Cards/CardSlot.h"
#include "engine/core/Describe.h"
#include <algorithm>
#include <cmath>

DESCRIBE(CardSlot, MEMBER(isFolded), MEMBER(Folded_), MEMBER(Open_), MEMBER(Shade_))

void CardSlot::Enabled() { mWidth = isFolded ? Folded_ : Open_; }

void CardSlot::LateStep(float seconds) {
    auto row = object().parent();
    bool isLast = row && &row->child(row->childCount() - 1) == &object();      // nothing to fold under
    float folded = Folded_;
    if (row && row->parent()) {                // all words are there to be read, as far as the screen is wide enough
        int open = 1, rest = 0;
        for (auto& slot : row->parent()->findAllBelow<CardSlot>()) ++(slot->isFolded ? rest : open);
        constexpr float smallest = 0.72f;      // so much the hand may shrink, before a card lies on another's word
        float room = row->parent()->transform.rectangle().size.x / smallest - 40;
        folded = std::clamp((room - Open_ * float(open)) / float(std::max(rest - 1, 1)), Folded_, Open_);
    }
    float wanted = isFolded && !isLast ? folded : Open_;
    mWidth += (wanted - mWidth) * (1 - std::exp(-14 * seconds));
    transform().setSize({mWidth, transform().size().y});
    Shade_->setActive(isFolded);
}
