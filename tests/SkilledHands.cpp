#include "tests/SkilledHands.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/minigames/skill/Charisma.h"
#include "game/minigames/skill/CircleSpriteTap.h"
#include "game/minigames/skill/Dexterity.h"
#include "game/minigames/skill/Intellect.h"
#include "game/minigames/skill/LineToFollow.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/Skill.h"
#include "game/minigames/skill/TwoTapQuickTimeEvent.h"
#include "tests/Pace.h"
#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr float frame = usualFrame;

Vector2 middleOf(const Object& object) {
    return *screen().toScreen(object, object.transform.toWorld(Vector3(object.transform.rectangle().centre())));
}

// Converts a position on the board, which may be shaking, to screen coordinates.
Vector2 onScreen(const MinigamesBase& game, Vector2 place) {
    return *screen().toScreen(game.object(), game.object().transform.toWorld(Vector3(place * MinigamesManager::Unit)));
}
Vector2 onBoard(const Object& object) { return object.transform.position().xy() * (1 / MinigamesManager::Unit); }

}

void SkilledHands::run(float seconds) { passTime(mWorld, double(seconds)); }

// Runs one frame, which may be long. Returns its duration in seconds.
float SkilledHands::runFrame() {
    double before = mWorld.host.clock.now();
    while (mWorld.host.clock.now() == before) run(frame);
    return float(mWorld.host.clock.now() - before);
}

void SkilledHands::send(InputEvent::Kind kind, Vector2 at) { input().take({.kind = kind, .pointer = 1, .position = at}); }

void SkilledHands::touch(Vector2 at) {
    run(secondsBeforeTouch);
    send(InputEvent::Press, at);
    run(0.08f);
    send(InputEvent::Release, at);
    run(0.06f);
    runFrame();                                // the touch takes effect in this frame
}

bool SkilledHands::play() {
    auto games = MinigamesManager::Get();
    auto game = games ? games->GetMinigame() : nullptr;
    if (!game || !game->IsRunning()) {
        if (std::exchange(mIsHolding, false)) send(InputEvent::Release, input().position());
        return false;
    }
    if (auto* lines = dynamic_cast<Charisma*>(&*game)) return dragPresent(*lines), true;
    if (auto* egg = dynamic_cast<Dexterity*>(&*game)) return moveEgg(*egg), true;
    if (auto* ducks = dynamic_cast<Skill*>(&*game)) return throwPillow(*ducks), true;
    if (auto* lights = dynamic_cast<Intellect*>(&*game)) {
        if (auto next = lights->Next()) touch(middleOf(next->object()));
        else run(0.1f);
        return true;
    }
    if (auto* balloon = dynamic_cast<TwoTapQuickTimeEvent*>(&*game)) return touch(middleOf(*balloon->Next())), true;
    for (auto& circle : game->object().findAllBelow<CircleSpriteTap>())
        if (circle->IsInteractable()) return touch(middleOf(circle->object())), true;
    run(0.1f);
    return true;
}

// Drags a present along its line to the end.
void SkilledHands::dragPresent(Charisma& game) {
    auto present = game.object().findBelow<CircleSpriteFollowLine>();
    if (!present) return run(0.1f);
    auto points = present->Line()->Points();
    send(InputEvent::Press, onScreen(game, present->Position()));
    run(0.05f);
    for (std::size_t i = 0; i < points.size(); i += 2) {
        send(InputEvent::Move, onScreen(game, points[i]));
        run(frame);
    }
    send(InputEvent::Move, onScreen(game, points.back()));
    run(0.05f);
    send(InputEvent::Release, onScreen(game, points.back()));
    run(0.1f);
}

// Moves the egg a little, to where it will be farthest from the pigeons in the next half second.
void SkilledHands::moveEgg(Dexterity& game) {
    auto egg = game.object().findBelow<CircleSpriteDrag>();
    auto pigeons = game.object().findAllBelow<CircleSpriteEnemy>();
    std::vector<Vector2> before;
    for (auto& pigeon : pigeons) before.push_back(pigeon->Position());
    float passed = runFrame();
    if (!game.IsRunning()) return;
    auto distanceToPigeons = [&](Vector2 place, float ahead) {                 // `ahead`: seconds from now
        float nearest = 20;
        for (std::size_t i = 0; i < pigeons.size(); ++i) {
            auto then = pigeons[i]->Position() + (pigeons[i]->Position() - before[i]) * (ahead / passed);
            nearest = std::min(nearest, (then - place).length());
        }
        return nearest;
    };
    Vector2 here = egg->Position(), best = here;
    float most = -1;
    for (int i = 0; i <= 16; ++i) {
        float angle = float(i) * 0.3927f, far = i == 16 ? 0 : 0.9f;
        Vector2 there{std::clamp(here.x + far * std::cos(angle), -6.5f, 6.5f), std::clamp(here.y + far * std::sin(angle), -2.9f, 3.f)};
        float safe = std::min({distanceToPigeons(there, 0.05f), distanceToPigeons(there, 0.25f), distanceToPigeons(there, 0.5f)})
            - 0.05f * there.length();          // prefers the middle of the board
        if (safe > most) most = safe, best = there;
    }
    auto finger = onScreen(game, best - Vector2{0, 1});
    send(std::exchange(mIsHolding, true) ? InputEvent::Move : InputEvent::Press, finger);
    run(2 * frame + secondsBeforeTouch / 2);
}

// Throws the pillow when the arrow points to where the duck will be.
void SkilledHands::throwPillow(Skill& game) {
    auto duck = game.object().find("TargetThrow"), dial = game.object().find("Dial");
    if (!duck || !dial || !dial->isSwitchedOn()) return run(frame);
    auto before = onBoard(*duck);
    float passed = runFrame();
    if (!duck || !game.IsRunning()) return;
    constexpr float flight = 0.3f;            // seconds until the pillow reaches the duck, on average
    auto then = onBoard(*duck) + (onBoard(*duck) - before) * (flight / passed);
    auto way = then - onBoard(*dial);
    float wanted = std::atan2(-way.x, way.y) * 57.29578f, angle = dial->transform.rotation().eulerAngles().z;
    if (angle > 180) angle -= 360;
    // A slow player anticipates the right moment, and aims less precisely.
    if (std::abs(angle - wanted) > 4 + 20 * secondsBeforeTouch) return;
    float pause = std::exchange(secondsBeforeTouch, 0);
    touch(onScreen(game, {3, -1}));
    secondsBeforeTouch = pause;
}
