#include "engine/screen/Animator.h"
#include "engine/core/Describe.h"
#include "engine/core/Lookup.h"
#include "engine/core/Settings.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

DESCRIBE(AnimationTrack, MEMBER(of), MEMBER(setting), MEMBER(keys), MEMBER(ease))
DESCRIBE(AnimationCall, MEMBER(at), MEMBER(call))
DESCRIBE(AnimatorState, MEMBER(name), MEMBER(length), MEMBER(loops), MEMBER(tracks), MEMBER(calls))
DESCRIBE(AnimatorTransition, MEMBER(from), MEMBER(to), MEMBER(on), MEMBER(when), MEMBER(atEnd))
DESCRIBE(AnimatorController, MEMBER(start), MEMBER(states), MEMBER(transitions), MEMBER(rests))
SHARED_RECORD(AnimatorController)
DESCRIBE(Animator, MEMBER(controller), MEMBER(speed), MEMBER(OnStateEntered), MEMBER(OnStateEnded), OPERATION_WITH(setTrigger, std::string),
    OPERATION_WITH(play, std::string))

const Type& describe(Tag<AnimationKey>) {
    static const Type type = record<AnimationKey>("AnimationKey", {}, [](void* to, std::string_view text) {
        auto& key = *static_cast<AnimationKey*>(to);
        auto* end = text.data() + text.size();
        auto read = std::from_chars(text.data(), end, key.at);
        if (read.ec != std::errc{} || read.ptr == end || *read.ptr != ':') return false;
        for (auto* from = read.ptr + 1; key.count < 4; ++key.count) {
            while (from < end && *from == ' ') ++from;
            if (from == end) return key.count > 0;
            auto number = std::from_chars(from, end, key.value[key.count]);
            if (number.ec != std::errc{}) return false;
            from = number.ptr;
        }
        return true;
    });
    return type;
}

const AnimatorState* AnimatorController::find(std::string_view name) const {
    return firstIn(states, [&](auto& state) { return state.name == name; });
}

// ---- animated settings

namespace {

using Setter = std::function<void(Object&, const float*, int count)>;

Vector3 vector(const float* v, int count, float rest) { return {v[0], count > 1 ? v[1] : v[0], count > 2 ? v[2] : rest}; }

const std::map<std::string_view, Setter> placement{
    {"position",
        [](Object& o, const float* v, int n) {
            o.transform.setPosition(n > 2 ? Vector3{v[0], v[1], v[2]} : Vector3{v[0], v[1], o.transform.position().z});
        }},
    {"scale", [](Object& o, const float* v, int n) { o.transform.setScale(vector(v, n, 1)); }},
    {"size", [](Object& o, const float* v, int n) { o.transform.setSize(vector(v, n, 0).xy()); }},
    {"rotation",
        [](Object& o, const float* v, int n) {
            o.transform.setRotation(Quaternion::euler(n > 1 ? vector(v, n, 0) : Vector3{0, 0, v[0]}));
        }},
    {"active", [](Object& o, const float* v, int) { o.setActive(v[0] >= 0.5f); }},
    {"alpha",
        [](Object& o, const float* v, int) {
            if (auto group = o.get<CanvasGroup>()) group->alpha = v[0];
            else if (auto graphic = o.get<Graphic>()) graphic->colour.a = v[0];
        }},
};

// Returns a function that sets a described member of a component, such as "Image.fill" or "Label.colour". Empty if there is no such member,
// or if its type can't be animated.
Setter componentSetter(Object& object, const std::string& setting) {
    auto dot = setting.find('.');
    for (auto& c : object.components()) {
        auto* type = findType(typeid(*c));
        if (!type || type->name != setting.substr(0, dot)) continue;
        void* owner = dynamic_cast<void*>(c.get());
        auto* row = findMember(*type, owner, std::string_view(setting).substr(std::min(dot + 1, setting.size())));
        if (!row) continue;
        bool isNumber = row->type().kind == Type::Float, isWhole = row->type().kind == Type::Int, isSwitch = row->type().kind == Type::Bool;
        bool isVector = row->type().kind == Type::Record && row->type().size <= 4 * sizeof(float);
        if (!isNumber && !isWhole && !isSwitch && !isVector) break;
        void* at = static_cast<char*>(owner) + row->offset;
        Ref<Component> component = c.get();
        return [=](Object&, const float* v, int count) {
            if (!component) return;
            if (isWhole) *static_cast<int*>(at) = int(std::lround(v[0]));
            else if (isSwitch) *static_cast<bool*>(at) = v[0] >= 0.5f;
            else
                std::copy_n(
                    v, isNumber ? 1 : std::min<std::size_t>(std::size_t(count), row->type().size / sizeof(float)), static_cast<float*>(at));
        };
    }
    return {};
}

struct Channel {
    const AnimationTrack* track;
    Ref<Object> object;
    Setter set;

    void apply(float seconds) const {
        auto& keys = track->keys;
        if (keys.empty() || !object) return;
        auto next = std::find_if(keys.begin(), keys.end(), [&](auto& k) { return k.at > seconds; });
        auto& b = next == keys.end() ? keys.back() : *next;
        auto& a = next == keys.begin() ? b : *(next - 1);
        float part = b.at > a.at ? eased(track->ease, std::clamp((seconds - a.at) / (b.at - a.at), 0.f, 1.f)) : 1;
        float value[4];
        for (int i = 0; i < 4; ++i) value[i] = a.value[i] + (b.value[i] - a.value[i]) * part;
        set(*object, value, b.count);
    }
};

struct Call { float at; std::shared_ptr<Event<>> event; };

class Animators {
public:
    explicit Animators(World& world) {
        world.at(Phase::Animators, [this](float seconds) {
            std::erase_if(mAll, [](auto& a) { return !a || !a->isActive(); });
            for (auto& a : std::vector(mAll)) if (a && a->isActive()) a->update(seconds);
        });
    }
    void add(Ref<Animator> animator) { if (std::find(mAll.begin(), mAll.end(), animator) == mAll.end()) mAll.push_back(animator); }
private:
    std::vector<Ref<Animator>> mAll;
};

}

struct Animator::Playing {
    const AnimatorState* state;
    float time = 0;
    bool hasEnded = false;
    std::vector<Channel> channels;
    std::vector<Call> calls;
};

// ---- playing states

void Animator::Enabled() {
    world().part<Animators>().add(this);
    if (!mPlaying) update(0);
}

std::string Animator::state() const { return mPlaying ? mPlaying->state->name : std::string(); }
float Animator::progress() const {
    return mPlaying && mPlaying->state->length > 0 ? mPlaying->time / mPlaying->state->length : mPlaying ? 1 : 0;
}

int Animator::value(const std::string& name) const { return valueOr(mValues, name); }

void Animator::enter(const AnimatorState& state) {
    auto playing = std::make_shared<Playing>();
    playing->state = &state;
    for (auto& track : state.tracks) {
        auto target = track.of.empty() ? Ref<Object>(&object()) : object().find(track.of);
        Setter set = valueOr(placement, track.setting);
        if (!set && target) set = componentSetter(*target, track.setting);
        if (target && set) playing->channels.push_back({&track, target, set});
        else
            logError(object().path() + ", state " + state.name
                + (target ? ": " + track.setting + " can't be animated" : ": there is no object " + track.of));
    }
    for (auto& c : state.calls) {
        auto event = std::make_shared<Event<>>();
        guarded(object().path() + ", state " + state.name, [&] { SettingsReader{&object()}.listeners(*event, c.call); });
        playing->calls.push_back({c.at, event});
    }
    mPlaying = playing;
    for (auto& channel : playing->channels) channel.apply(0);
    OnStateEntered(state.name, state.length);
}

void Animator::play(std::string_view name, float progress) {
    auto played = controller ? controller : mPlayed;
    auto* state = played ? played->find(name) : nullptr;
    if (!state) return;                        // keeps the old controller in mPlayed, because its state goes on playing
    mPlayed = played;
    enter(*state);
    mPlaying->time = progress * state->length;
    for (auto& channel : mPlaying->channels) channel.apply(mPlaying->time);
}

// Returns true if all conditions in a text are met, such as "Open !Busy Mood=3".
bool Animator::areMet(std::string_view conditions) const {
    while (!conditions.empty()) {
        auto end = std::min(conditions.find(' '), conditions.size());
        auto condition = conditions.substr(0, end);
        conditions.remove_prefix(std::min(end + 1, conditions.size()));
        if (condition.empty()) continue;
        bool isNot = condition.starts_with('!');
        if (isNot) condition.remove_prefix(1);
        auto equals = condition.find('=');
        int wanted = 0;
        if (equals != condition.npos) std::from_chars(condition.data() + equals + 1, condition.data() + condition.size(), wanted);
        int actual = value(std::string(condition.substr(0, equals)));
        if ((equals == condition.npos ? actual != 0 : actual == wanted) == isNot) return false;
    }
    return true;
}

bool Animator::takeTransition() {
    auto* now = mPlaying->state;
    for (auto& t : mPlayed->transitions) {
        bool leavesCurrent = t.from.empty() ? t.to != now->name : t.from == now->name;
        bool hasTrigger = t.on.empty() || mTriggers.contains(t.on);
        if (!leavesCurrent || !hasTrigger || (t.atEnd && progress() < 1) || !areMet(t.when)) continue;
        auto* target = mPlayed->find(t.to);
        if (!target) continue;
        mTriggers.erase(t.on);
        enter(*target);
        return true;
    }
    return false;
}

void Animator::call(float from, float to) {
    auto playing = mPlaying;
    for (auto& c : playing->calls) if (c.at >= from && c.at < to && playing == mPlaying) (*c.event)();
}

void Animator::update(float seconds) {
    if (controller != mPlayed || (!mPlaying && controller)) {
        mPlayed = controller;
        mPlaying = nullptr;
        if (!mPlayed || mPlayed->states.empty()) return;
        auto* first = mPlayed->find(mPlayed->start);
        enter(first ? *first : mPlayed->states.front());
    }
    if (!mPlaying || (mPlayed->rests && isPlayerAway())) return;
    for (int i = 0; i < 8 && takeTransition(); ++i) {}         // takes at most 8 transitions, because they can form an endless loop

    auto playing = mPlaying;                   // a copy, because a function that is called below may start another state
    auto& state = *playing->state;
    float before = playing->time;
    playing->time += seconds * speed;
    if (state.loops && state.length > 0) {
        float from = std::fmod(before, state.length), to = from + seconds * speed;
        call(from, to);
        if (to > state.length && playing == mPlaying) call(0, to - state.length);
    } else if (!playing->hasEnded) {
        bool isAtEnd = playing->time >= state.length;
        if (isAtEnd) playing->time = state.length;
        call(before, isAtEnd ? state.length + 0.001f : playing->time);
    } else {
        playing->time = before;
    }
    if (playing != mPlaying) return;
    float shown = state.loops && state.length > 0 ? std::fmod(playing->time, state.length) : playing->time;
    for (auto& channel : playing->channels) channel.apply(shown);
    if (state.loops || playing->hasEnded || playing->time < state.length) return;
    playing->hasEnded = true;
    OnStateEnded(state.name);
}

}
