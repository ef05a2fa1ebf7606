#include "game/minigames/skill/Emoji.h"
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"

DESCRIBE(Emoji, REQUIRED(Poses_), REQUIRED(Faces_), REQUIRED(Figure_), REQUIRED(Weather_))

void Emoji::ChangeState(EmojiState state) {
    auto index = std::size_t(state);
    Figure_->setPose(Poses_.at(index));
    Figure_->setFace(Faces_.at(index));
    for (std::size_t i = 0; i < Weather_->childCount(); ++i) Weather_->child(i).setActive(i == index);
}

void Emoji::Pulse() {
    Ref<Object> self = &object();
    tween(self, 1.12f, 1.f, {.seconds = 0.5f, .ease = Ease::OutBounce}, [self](float size) {
        self->transform.setScale({size, size, 1});
    });
}
