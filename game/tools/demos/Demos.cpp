#include "game/tools/demos/Demos.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Dropdown.h"
#include "engine/screen/Input.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/nas/EventData.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include <cmath>
#include <numbers>

DESCRIBE(ParabolicCurve, REQUIRED(Target_), REQUIRED(Start_), OPERATION(Throw))
DESCRIBE(Test_QuenorHeroLoadingScreens)
DESCRIBE(EventsPlaygroundManagerStarter, REQUIRED(Loading_), REQUIRED(EventsListDropdown_), OPERATION(PlayEvent))

// ---- something is thrown

constexpr float gravity = 9.81f;

Vector3 ParabolicCurve::calcBallisticVelocityVector(Vector3 source, Vector3 target, float angle) {
    Vector3 way = target - source;
    float height = way.y, a = angle * std::numbers::pi_v<float> / 180;
    way.y = 0;
    float across = way.length();
    way.y = across * std::tan(a);
    float speed = std::sqrt((across + height / std::tan(a)) * gravity / std::sin(2 * a));
    return way * (speed / way.length());
}

void ParabolicCurve::Throw() {
    transform().setWorldPosition(Start_->transform.worldPosition());
    mVelocity = calcBallisticVelocityVector(Start_->transform.worldPosition(), Target_->transform.worldPosition(), 30);
    mIsFlying = true;
}

void ParabolicCurve::Step(float seconds) {
    constexpr float pause = 1;
    if (input().keyWentDown("A")) return Throw();
    auto target = Target_->transform.worldPosition(), at = transform().worldPosition();
    if (!mIsFlying) {
        mRests += seconds;
        if (mRests > pause) Throw();
        return;
    }
    mRests = 0;
    transform().setWorldPosition(at + mVelocity * seconds - Vector3(0, gravity * seconds * seconds / 2, 0));
    mVelocity.y -= gravity * seconds;
    mIsFlying = (target - transform().worldPosition()).length() >= 0.5f && transform().worldPosition().y > target.y - 1;
    if (!mIsFlying) transform().setWorldPosition(target);
}

// ---- loading pages

Routine Test_QuenorHeroLoadingScreens::IEnuTestHeroLoadingScreens() {
    for (auto hero : valuesOf<QuenorHeroID>()) {
        LoadingScreen::Get()->ShowHeroSpecificScreen(nameOf(hero));
        co_await seconds(2);
        LoadingScreen::Get()->Hide();
    }
}

// ---- events

void EventsPlaygroundManagerStarter::Started() {
    Loading_->setActive(false);
    for (auto& event : Tarnwick::NAS::NASObjectDataHandler::LoadEvents())
        if (event->EventVariation == EventVariation::NAS) EventsListDropdown_->addOption(event->ID.str());
}

// The game comes up beside this page, straight in the event's room.
void EventsPlaygroundManagerStarter::PlayEvent() {
    if (!EventsListDropdown_->chosen() || VelmoSceneManager::Get()) return;
    start(EnterRoom());
}

Routine EventsPlaygroundManagerStarter::EnterRoom() {
    Loading_->setActive(true);
    auto& shortcut = world().part<Shortcut>();
    shortcut.mode = GameContextId::NASVersion01;
    shortcut.choice = {EventsListDropdown_->chosen()->text, "tools"};
    co_await scenes().load(VelmoSceneManager::Main);
    auto isThere = [] {
        auto modes = GameContextManager::Get();
        return modes && !modes->IsMiddleOfContextChange() && modes->CurrentContextId() == GameContextId::NASVersion01;
    };
    co_await until(isThere);
    object().setActive(false);
}
