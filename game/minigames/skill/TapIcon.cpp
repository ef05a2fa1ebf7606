#include "game/minigames/skill/TapIcon.h"
#include "engine/core/Describe.h"
#include "engine/screen/Tween.h"
#include <cmath>

DESCRIBE(TapIcon, REQUIRED(Left_), REQUIRED(Right_), REQUIRED(Cracks_))

void TapIcon::ChangeState(IconState state) {
    mState = state;
    for (std::size_t i = 0; i < Cracks_->childCount(); ++i) Cracks_->child(i).setActive(i < std::size_t(state));
    Turn(0.045f * float(state), 0.4f);
}

void TapIcon::Open() {
    Cracks_->setActive(false);
    Turn(0.86f, 0.6f);
}

void TapIcon::Turn(float open, float seconds) {
    stopTweens(&object());
    Ref<TapIcon> self = this;
    tween(&object(), mOpen, open, {.seconds = seconds, .ease = Ease::OutBounce}, [self](float part) {
        self->mOpen = part;
        for (auto& wing : {self->Left_, self->Right_}) wing->transform.setScale({std::copysign(1 - part, wing->transform.scale().x), 1, 1});
    });
}
