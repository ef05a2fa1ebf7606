// Changes values over time.
//
//   tween(card, 0.f, 1.f, {.seconds = 0.3f, .ease = Ease::OutBack}, [card](float size) { card->transform.setScale({size, size, 1}); });
//
// Tweens run in game time. After their delay, they call `update` once per frame. The last call gets exactly the end value; after it, `done`
// is called once. A tween belongs to an object: while the object is inactive, the tween pauses; when the object is destroyed, the tween
// ends. Several tweens can run on the same object.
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

void stopTweens(Ref<Object>);          // stops all tweens of this object; they don't call `update` or `done` any more

}
