#include "game/NAS_PickACard/View/Cards/CardSlot.h"
#include "engine/core/Describe.h"
#include <cmath>

DESCRIBE(CardSlot, MEMBER(isFolded), MEMBER(Folded_), MEMBER(Open_), MEMBER(Shade_))

void CardSlot::Enabled() { mWidth = isFolded ? Folded_ : Open_; }

void CardSlot::LateStep(float seconds) {
    auto row = object().parent();
    bool isLast = row && &row->child(row->childCount() - 1) == &object();      // nothing to fold under
    float wanted = isFolded && !isLast ? Folded_ : Open_;
    mWidth += (wanted - mWidth) * (1 - std::exp(-14 * seconds));
    transform().setSize({mWidth, transform().size().y});
    Shade_->setActive(isFolded);
}
