#include "engine/screen/Tween.h"
#include "engine/core/World.h"

namespace engine {
namespace {

struct Running {
    Ref<Object> target;
    TweenTime time;
    std::function<void(float part)> update;
    TweenDone done;
    float elapsed = 0;
    bool isOver = false;
};

class Tweens {
public:
    explicit Tweens(World& world) { world.at(Phase::Tweens, [this](float seconds) { run(seconds); }); }

    void add(Running tween) { mAll.push_back(std::make_shared<Running>(std::move(tween))); }
    void stop(const Object* target) { for (auto& t : mAll) if (t->target.get() == target) t->isOver = true; }

private:
    void run(float seconds) {
        for (std::size_t i = 0, count = mAll.size(); i < count; ++i) {
            auto tween = mAll[i];                // a copy, because `update` and `done` can start other tweens
            if (!tween->target) tween->isOver = true;
            if (tween->isOver || !tween->target->isActive()) continue;
            if (!guarded("tween of " + tween->target->name, [&] { advance(*tween, seconds); })) tween->isOver = true;
        }
        std::erase_if(mAll, [](auto& t) { return t->isOver; });
    }

    static void advance(Running& tween, float seconds) {
        tween.elapsed += seconds;
        float since = tween.elapsed - tween.time.delay;
        if (since < 0) return;
        bool isAtEnd = since >= tween.time.seconds;
        tween.update(isAtEnd ? 1 : eased(tween.time.ease, since / tween.time.seconds));
        if (!isAtEnd || tween.isOver) return;
        tween.isOver = true;
        if (tween.done) tween.done();
    }

    std::vector<std::shared_ptr<Running>> mAll;
};

template<class T>
void begin(Ref<Object> target, const T& from, const T& to, const TweenTime& time, std::function<void(const T&)> update, TweenDone done) {
    if (!target) throw GoneError("a tween needs an object");
    World::current().part<Tweens>().add({target, time,
        [from, to, update = std::move(update)](float part) { update(part == 1 ? to : mix(from, to, part)); }, std::move(done)});
}
}

void tween(Ref<Object> target, float from, float to, const TweenTime& time, std::function<void(float)> update, TweenDone done) {
    begin<float>(target, from, to, time, std::move(update), std::move(done));
}
void tween(Ref<Object> target, const Vector3& from, const Vector3& to, const TweenTime& time, std::function<void(const Vector3&)> update,
    TweenDone done) {
    begin<Vector3>(target, from, to, time, std::move(update), std::move(done));
}
void tween(Ref<Object> target, const Colour& from, const Colour& to, const TweenTime& time, std::function<void(const Colour&)> update,
    TweenDone done) {
    begin<Colour>(target, from, to, time, std::move(update), std::move(done));
}

void stopTweens(Ref<Object> target) {
    if (target) World::current().part<Tweens>().stop(target.get());
}

}
