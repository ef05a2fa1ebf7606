#include "game/world/view/WayToEvent.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/screen/Button.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/space/Cutout.h"
#include "engine/space/NavigationMesh.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/kernel/Manager.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/RoomThing.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/events/EventMarkers.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "game/world/view/Arrow.h"
#include "game/world/view/StartEventWidget.h"
#include "game/world/view/VelmoTraversalScreen.h"

DESCRIBE(WayToEvent, MEMBER(Patience), MEMBER(NextAfter))

// Who comes back from the shop has a new screen.
void WayToEvent::Started() {
    using namespace Tarnwick::NAS;
    auto words = LearningManager::Get();
    mIsShopEmpty = words && words->GetLockedSynonymsInCategories(NASObjectDataHandler::GetAdverbCatagoryIDs()).empty();
}

Ref<Object> WayToEvent::Next() const {
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    if (!hero || !hero->IsControlsEnabled() || !UIPopupBase::ActivePopups().empty()) return nullptr;
    auto missions = manager<Tarnwick::MissionSystem::IActiveEvent>();
    auto event = HeroGoal::NearestEvent(hero->GetPosition());
    constexpr float here = 4;                  // metres: the hero stands in its circle
    bool isElsewhere = event && event->LeadsOn && (event->transform().worldPosition() - hero->GetPosition()).length() > here;
    if (!isElsewhere && (!missions || !missions->WasActiveEventPlayed()))
        for (auto& start : world().findAll<StartEventWidget>()) return &start->object();
    bool comesFirst = event && (event->LeadsOn || UserSaveDataManager::Get()->ActiveUserActData()->TotalEventsPlayed == 0);
    auto shop = comesFirst ? nullptr : Shop();
    if (shop || !event) return shop;
    if (auto thing = event->object().get<RoomThing>()) return thing->Picture();                // a finger on its feet means the ground
    auto sign = event->object().findBelow<Cutout>();           // over its place
    return sign ? &sign->object() : &event->object();
}

Ref<Object> WayToEvent::Shop() const {
    constexpr int full = 3;                    // coins: a few words
    constexpr float enough = 12;               // seconds of it
    auto coins = TokenManager::Get();
    auto screen = VelmoTraversalScreen::Current();
    if (!coins || !screen || mIsShopEmpty || isTutorial() || coins->GetTokenCount() < full || mRest > Waits() + enough) return nullptr;
    if (!UserSaveDataManager::Get()->ActiveProfile().FirstTokenCollected) return nullptr;      // somebody will tell what they are for
    auto button = screen->object().find("TokenButton");
    return coins->IsShopShown && mShown != button ? nullptr : button;
}

// Small steps to and fro lead nowhere: they count as standing.
void WayToEvent::Step(float seconds) {
    constexpr float about = 2.5f;              // metres
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    if (!hero) return;
    bool isHere = (hero->GetPosition() - mPlace).length() < about;
    if (!isHere) mPlace = hero->GetPosition();
    mRest = isHere ? mRest + seconds : 0;
    if (input().wentDown()) mIsFollowed = bool(mShown);
    auto next = mRest > Waits() ? Next() : nullptr;
    if (next != mShown) Forget();
    auto pointing = manager<Pointing>();
    bool isBusy = !pointing || (pointing->gesture != Gesture::Nothing && pointing->target != next);
    if (!next || isBusy) return;               // somebody else explains something
    mShown = next;
    if (next == Shop()) TokenManager::Get()->IsShopShown = true;
    bool isNear = CanBeTouched(*next);
    if (isNear != (pointing->target == next)) PointAt(next, isNear);
    auto event = mArrow ? nullptr : next->findAbove<HeroGoal>();               // arrows don't last, and the next ones follow them
    if (event) ShowWay(hero->GetPosition(), event->transform().worldPosition(), isNear);
}

// It is on the screen, no button lies over it, nor anything else that a touch there would mean, and it hasn't faded before the camera.
bool WayToEvent::CanBeTouched(const Object& target) const {
    if (auto sign = target.get<Cutout>(); sign && sign->shown < 0.5f) return false;
    auto middle = screen().toScreen(target, target.transform.toWorld(Vector3(target.transform.rectangle().centre())));
    if (!middle || !Rectangle{{0, 0}, screen().size()}.contains(*middle)) return false;
    auto met = screen().at(*middle);
    if (auto goal = target.findAbove<HeroGoal>())
        return HeroGoal::Touched(*middle) == goal && (met.empty() || met.front()->object().findAbove<HeroGoal>() == goal);
    if (met.empty()) return true;
    for (auto above = Ref<Object>(&met.front()->object()); above; above = above->parent()) if (above == &target) return true;
    return false;
}

bool WayToEvent::IsBelowButton(Vector3 place) const {
    auto seen = screen().toScreen(*mArrow, place);
    auto met = seen ? screen().at(*seen) : std::vector<Ref<Graphic>>();
    return !met.empty() && met.front()->object().findAbove<Button>();
}

// As far as one can walk straight on.
void WayToEvent::ShowWay(Vector3 from, Vector3 to, bool isNear) {
    constexpr float far = 6, beside = 0.9f;
    if (isNear && (to - from).length() < far) return;
    auto ground = NavigationMesh::current();
    if (ground) for (auto& corner : ground->way(from, to, 7)) if ((corner - from).length() > 0.7f) { to = corner; break; }
    Vector3 ahead = Vector3(to.x - from.x, 0, to.z - from.z).normalized();
    mArrow = instantiate(loadTemplate("Prefabs/Street/Arrow"));
    mArrow->transform.setWorldPosition(from + ahead * beside);
    mArrow->transform.setWorldRotation(Quaternion::look(ahead));
    // A finger follows it to its end: where a button lies over that, it would press the button, again and again
    constexpr float shortest = 1.2f, step = 0.4f;
    auto arrow = mArrow->get<Arrow>();
    while (arrow->Length > shortest && IsBelowButton(mArrow->transform.toWorld({0, 0, arrow->Length}))) arrow->Length -= step;
}

void WayToEvent::Forget() {
    PointAt(mShown, false);
    mShown = nullptr;
    if (mArrow) mArrow->destroy();
    mArrow = nullptr;
}
