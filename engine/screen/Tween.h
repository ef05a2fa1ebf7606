// Values that change over time.
//
//   tween(card, 0.f, 1.f, {.seconds = 0.3f, .ease = Ease::OutBack}, [card](float size) { card->transform.setScale({size, size, 1}); });
//
// They run in game time, once a frame. The last update delivers the end value; then `done` is called, once. They belong to an
// object: when it is switched off they stand still, when it goes they end. Two on the same object both run.
#pragma once
#include "engine/core/Object.h"
#include "engine/screen/Ease.h"
#include <functional>

namespace engine {

struct TweenTime {
    float seconds = 1;
    float delay = 0;
    Ease ease = Ease::Linear;
};

using TweenDone = std::function<void()>;
void tween(Ref<Object>, float from, float to, const TweenTime&, std::function<void(float)> update, TweenDone done = {});
void tween(
    Ref<Object>, const Vector3& from, const Vector3& to, const TweenTime&, std::function<void(const Vector3&)> update, TweenDone done = {});
void tween(
    Ref<Object>, const Colour& from, const Colour& to, const TweenTime&, std::function<void(const Colour&)> update, TweenDone done = {});

void stopTweens(Ref<Object>);          // all on this object; they call nothing any more

}
