// Gives hints to a player who stands still in the city for a while. Belongs on the screen of city walks.
//
// A hand points at the nearest event, or at the button that starts it. If the event is far away, or hidden behind a button, arrows on the
// pavement lead towards the event. If the player has enough coins for a visit to the word shop, the hand points at the shop's button.
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/space/Cutout.h"
#include "engine/space/NavigationMesh.h"
#include "game/kernel/GameContextManager.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/RoomThing.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "game/world/view/Arrow.h"
#include "game/world/view/StartEventWidget.h"
#include "game/world/view/VelmoTraversalScreen.h"

class WayToEvent : public Component {
public:
    float Patience = 9;                        // seconds until the first hint
    float NextAfter = 2;                       // seconds until the next hint, if the player has followed the last one

private:
    // Gives a hint when the hero has stood still for a while. Small steps back and forth count as standing still, too.
    void Step(float seconds) override {
        constexpr float standingRadius = 2.5f; // a hero who stays within so many metres stands still
        auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
        if (!hero) return;
        bool isHere = (hero->GetPosition() - mPlace).length() < standingRadius;
        if (!isHere) mPlace = hero->GetPosition();
        mIdleSeconds = isHere ? mIdleSeconds + seconds : 0;
        if (input().wentDown()) mWasHintFollowed = bool(mHintTarget);
        auto next = mIdleSeconds > HintDelay() ? FindHintTarget() : nullptr;
        if (next != mHintTarget) RemoveHint();
        if (!next) return;
        mHintTarget = next;
        bool isNear = CanBeTouched(*next);
        if (isNear != bool(mHint)) mHint = isNear ? PointAt({.tap = next}) : nullptr;
        auto event = mArrow ? nullptr : next->findAbove<HeroGoal>();           // new arrows appear only when the old ones have disappeared
        if (event) ShowArrows(hero->GetPosition(), event->transform().worldPosition(), isNear);
    }
    void Disabled() override { RemoveHint(); }
    void Enabled() override { mHasWordsToBuy.reset(); }
    // Returns the object at which the hand should point; null while the player is busy.
    Ref<Object> FindHintTarget() {
        auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
        if (!hero || !hero->IsControlsEnabled() || !UIPopupBase::ActivePopups().empty()) return nullptr;
        auto event = HeroGoal::NearestEvent(hero->GetPosition());
        constexpr float eventRadius = 4;
        bool isElsewhere = event && event->ComesFirst && (event->transform().worldPosition() - hero->GetPosition()).length() > eventRadius;
        if (!isElsewhere)
            for (auto& start : world().findAll<StartEventWidget>()) return &start->object();
        if (auto shop = FindShopButton()) return shop;
        if (!event) return nullptr;
        // The hand points at the thing's picture. The position of the thing itself is on the ground, and a touch there would count as
        // a touch on the ground.
        if (auto thing = event->object().get<RoomThing>()) return thing->Picture();
        auto sign = event->object().findBelow<Cutout>();       // the picture above the event
        return sign ? &sign->object() : &event->object();
    }

    // Returns the button of the word shop if the player has enough coins for a visit. Without this, players who only follow the pointing
    // hand would buy one word in the tutorial, and never spend a coin again.
    Ref<Object> FindShopButton() {
        if (GameContextManager::Get()->ComesFrom(GameContextId::WordGame)) return nullptr;     // first, the player should use the new words
        constexpr int coinsForAVisit = 5;      // the hand in the shop leads back to the city after as many words
        auto button = object().get<VelmoTraversalScreen>()->DictionaryButton_;
        if (!button || !button->isActive() || TokenManager::Get()->GetTokenCount() < coinsForAVisit) return nullptr;
        using namespace Tarnwick::NAS;
        if (!mHasWordsToBuy)
            mHasWordsToBuy = !LearningManager::Get()->GetLockedSynonymsInCategories(NASObjectDataHandler::GetAdverbCatagoryIDs()).empty();
        return *mHasWordsToBuy ? button : nullptr;
    }
    float HintDelay() const { return mWasHintFollowed ? NextAfter : Patience; }
    void RemoveHint() {
        mHint = nullptr;
        mHintTarget = nullptr;
        if (mArrow) mArrow->destroy();
        mArrow = nullptr;
    }

    // True if a touch on the target reaches it: it is on the screen, no button or other touchable object covers it, and it hasn't faded in
    // front of the camera.
    bool CanBeTouched(const Object& target) const {
        if (auto sign = target.get<Cutout>(); sign && sign->opacity < 0.5f) return false;
        auto middle = screen().toScreen(target, target.transform.toWorld(Vector3(target.transform.rectangle().centre())));
        if (!middle || !Rectangle{{0, 0}, screen().size()}.contains(*middle)) return false;
        if (auto goal = target.findAbove<HeroGoal>()) return HeroGoal::FindUnder(*middle) == goal;
        auto graphics = screen().at(*middle);
        if (graphics.empty()) return true;
        for (auto above = Ref<Object>(&graphics.front()->object()); above; above = above->parent()) if (above == &target) return true;
        return false;
    }

    // True if a touch on this point of the ground wouldn't send the hero anywhere, because it reaches a button or the joystick.
    bool IsCovered(Vector3 place) const {
        auto screenPoint = screen().toScreen(*mArrow, place);
        return screenPoint && !screen().at(*screenPoint).empty() && !HeroGoal::FindUnder(*screenPoint);
    }

    // Shows arrows to the next corner of the path.
    void ShowArrows(Vector3 from, Vector3 to, bool isNear) {
        constexpr float minDistance = 6, startOffset = 0.9f;
        if (isNear && (to - from).length() < minDistance) return;
        auto ground = NavigationMesh::current();
        if (ground) for (auto& corner : ground->findPath(from, to, 7)) if ((corner - from).length() > 0.7f) { to = corner; break; }
        Vector3 ahead = Vector3(to.x - from.x, 0, to.z - from.z).normalized();
        mArrow = instantiate(loadTemplate("Prefabs/Street/Arrow"));
        mArrow->transform.setWorldPosition(from + ahead * startOffset);
        mArrow->transform.setWorldRotation(Quaternion::look(ahead));
        // Players follow the arrows with a finger. If the arrows ended below a button, the finger would press this button again and again.
        // Below the joystick, it would hold the knob.
        constexpr float shortest = 1.2f, step = 0.4f;
        auto arrow = mArrow->get<Arrow>();
        while (arrow->Length > shortest && IsCovered(mArrow->transform.toWorld({0, 0, arrow->Length}))) arrow->Length -= step;
    }

    Vector3 mPlace;                            // the hero has been near this point for mIdleSeconds
    float mIdleSeconds = 0;
    bool mWasHintFollowed = false;
    // Whether the word shop has words that the player can buy. Unknown until it is needed, because looking takes too long for every frame.
    std::optional<bool> mHasWordsToBuy;
    Ref<Object> mHintTarget, mArrow;
    Hint mHint;
    DESCRIBED(WayToEvent);
};

DESCRIBE(WayToEvent, MEMBER(Patience), MEMBER(NextAfter))
