#include "game/minigames/skill/Emoji.h"
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"

DESCRIBE(Emoji, REQUIRED(Poses_), REQUIRED(Faces_), REQUIRED(Figure_), REQUIRED(Weather_))

void Emoji::ChangeState(EmojiState state) {
    auto now = std::size_t(state);
    Figure_->setPose(Poses_.at(now));
    Figure_->setFace(Faces_.at(now));
    for (std::size_t i = 0; i < Weather_->childCount(); ++i) Weather_->child(i).setActive(i == now);
}

void Emoji::Pulse() {
    Ref<Object> place = &object();
    tween(place, 1.12f, 1.f, {.seconds = 0.5f, .ease = Ease::OutBounce}, [place](float size) {
        place->transform.setScale({size, size, 1});
    });
}
