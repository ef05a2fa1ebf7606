#include "tests/TrustingHand.h"
#include "engine/core/Host.h"
#include "engine/screen/Button.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/Launch.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/Fidget.h"
#include "game/world/view/Arrow.h"
#include "tests/WildHands.h"
#include <iostream>

static std::optional<Vector2> middleOf(const Object& o) {
    auto at = screen().toScreen(o, o.transform.toWorld(Vector3(o.transform.rectangle().centre())));
    return at && Rectangle{{0, 0}, screen().size()}.contains(*at) ? at : std::nullopt;
}

static bool isBelow(const Object* o, const Object* above) {
    for (; o; o = o->parent().get()) if (o == above) return true;
    return false;
}

void TrustingHand::report(const std::string& step) {
    if (step == mLastStep) return;
    mLastStep = step;
    int loud = settingOr("LOUD", 0);
    if (loud) std::cout << int(host().clock.now()) << " " << currentMode() << ": " << step << std::endl;
    if (loud > 1) mGame.picture("trust/" + std::to_string(10000 + mPictures++));
}

void TrustingHand::touch(Vector2 at, double seconds) {
    bool isTap = seconds < 0.5;
    for (int i = 0; i < mTouches; ++i) {
        if (isTap) mGame.tap(at);
        else {
            input().take({.kind = InputEvent::Press, .position = at});
            mGame.run(seconds);
            input().take({.kind = InputEvent::Release, .position = at});
        }
        mGame.run(0.25);
    }
}

bool TrustingHand::followHand() {
    for (auto& pointing : mGame.findAll<Pointing>()) {
        auto hand = pointing->object().find("Hand");
        auto shown = hand && hand->isActive() ? pointing->target : nullptr;
        auto at = shown ? middleOf(*shown) : std::nullopt;
        // If the target is outside the screen, touches the pointing hand itself, which is at the screen's edge in the target's direction.
        if (shown && !at && pointing->gesture == Gesture::Hold) at = middleOf(*hand);
        if (!at) continue;
        auto label = pointing->target->findBelow<Label>();
        report(std::string(nameOf(pointing->gesture)) + " " + pointing->target->name + (label ? " \"" + label->text + "\"" : ""));
        auto to = pointing->gesture == Gesture::Drag && pointing->to ? middleOf(*pointing->to) : std::nullopt;
        auto text = [](Vector2 v) { return std::to_string(v.x) + "," + std::to_string(v.y); };
        if (to) mGame.drag(text(*at), text(*to));
        else touch(*at, pointing->gesture == Gesture::Hold ? 2.5 : 0.1);
        return true;
    }
    return false;
}

bool TrustingHand::followArrow() {
    for (auto& arrow : mGame.findAll<Arrow>()) {
        auto at = screen().toScreen(arrow->object(), arrow->transform().toWorld({0, 0, arrow->Length}));
        if (!at) continue;
        report("runs along the arrow");
        touch(*at, 0.9);
        return true;
    }
    return false;
}

struct TrustingHand::Choice { std::string name; Vector2 at; const Object* row; bool isMoving; };

static bool isMoving(const Button& button) {
    auto all = button.object().findAllBelow<Fidget>();
    return std::ranges::any_of(all, [](auto& each) { return each->isEnabled(); });
}

std::vector<TrustingHand::Choice> TrustingHand::choices() const {
    std::vector<Choice> all;
    for (auto& button : mGame.findAll<Button>()) {
        auto at = button->isUsable() ? middleOf(button->object()) : std::nullopt;
        auto met = at ? screen().at(*at) : std::vector<Ref<Graphic>>();
        if (met.empty() || !isBelow(&met.front()->object(), &button->object())) continue;
        auto label = button->object().findBelow<Label>();
        auto name = button->object().name + (label ? " \"" + label->text + "\"" : "");
        all.push_back({name, *at, button->object().parent().get(), isMoving(*button)});
    }
    return all;
}

// Chooses what to touch when the pointing hand was missing for a long time.
void TrustingHand::touchWithoutHint() {
    auto all = choices();
    auto moving = all;
    std::erase_if(moving, [](auto& each) { return !each.isMoving; });
    if (moving.size() == 1) {
        report("the only moving button: " + moving.front().name);
        return touch(moving.front().at);
    }
    std::string names;
    for (auto& each : all) names += (names.empty() ? "" : ", ") + each.name + (each.isMoving ? "*" : "");
    bool isRow = std::ranges::all_of(all, [&](auto& each) { return each.row == all.front().row; });
    if (all.empty()) report("touches the middle of the screen");
    else if (isRow) report(all.size() == 1 ? "the only button: " + names : "any of " + names);
    else guesses.push_back(currentMode() + ": " + names), report("GUESSES among " + guesses.back());
    touch(all.empty() ? screen().size() * 0.5f : all[std::size_t(mTurn++) % all.size()].at);
}

void TrustingHand::act() {
    constexpr double hintDelay = 20;           // seconds; the game should have shown a hint by then
    mGame.run(mSecondsBeforeTouch);
    auto now = [] { return host().clock.now(); };
    auto touchMiddle = [&] { touch(screen().size() * 0.5f); };
    auto isBusy = [&] {
        if (LoadingScreen::Get() && LoadingScreen::Get()->IsLoading()) return true;
        if (mGame.Player::find("Blocker")) return report("listens"), touchMiddle(), true;
        if (TheaterSession::Get() && TheaterSession::Get()->IsPlaying()) return report("reads a comic"), touchMiddle(), true;
        return mSkill.play() || followHand() || followArrow();
    };
    if (isBusy()) mStuckSince = now();
    if (now() - mStuckSince < hintDelay) return;
    touchWithoutHint();
    mStuckSince = now();
}
