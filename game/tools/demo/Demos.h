// Components for the small test scenes of the demo menu.
#pragma once
#include "game/Game.h"
#include <array>

namespace engine { class Animator; class Dropdown; }
namespace ConversationDialogsHandler { class ConversationDialogsHandler; }

// An object that flies in an arc from Start_ to Target_, again and again. The A key throws it immediately.
class ParabolicCurve : public Component {
public:
    // Returns the velocity that an object needs at the start to land at the target, if it is thrown at `angle` degrees above the ground.
    // The result is exact only if source and target are at the same height.
    static Vector3 calcBallisticVelocityVector(Vector3 source, Vector3 target, float angle);
    void Throw();

private:
    void Started() override { transform().setWorldPosition(Start_->transform.worldPosition()); }
    void Step(float seconds) override;

    Ref<Object> Target_, Start_;
    Vector3 mVelocity;
    bool mIsFlying = false;
    DESCRIBED(ParabolicCurve);
};

namespace Velmo::Testing {

// Switches to a camera above the roofs while buildings hide the player. Five vertical rays test the area in front of the player, where a
// camera in the street would be. If at least two rays hit buildings, the player counts as hidden; a single hit may be a chimney.
class ObscuredCamera : public Component {
public:
    struct Ray { Vector3 end; bool isAboveBuilding; };
    const std::vector<Ray>& Rays() const { return mRays; }     // only the rays that hit something in the last frame
    bool IsObscured() const;

private:
    void Step(float) override;
    Ref<Animator> CameraAnimator_;             // its bool "IsObscured" switches the camera
    Ref<Object> PlayerTransform_;
    float CameraSideCheckPosition_ = 3, mRaycastHeight = 100;
    std::array<bool, 5> mIsAboveBuilding{};    // one value for each ray, from left to right; if a ray hits nothing, its old value stays
    std::vector<Ray> mRays;
    DESCRIBED(ObscuredCamera);
};

}

// Shows the loading page of each hero, one after the other.
class Test_QuenorHeroLoadingScreens : public Component {
public:
    void Test_QuenorLoading();                 // shows the loading pages, beginning with the first hero

private:
    void Started() override { Test_QuenorLoading(); }
    static Routine IEnuTestHeroLoadingScreens();
    Ref<engine::Run> mTour;
    DESCRIBED(Test_QuenorHeroLoadingScreens);
};

// A test button on the page for the log's categories. It logs "Hit", so that developers can see whether DebugUtils keeps this message.
class TennDemoButtonClick : public Component {
public:
    void ABC();
    DESCRIBED(TennDemoButtonClick);
};

// Plays the comic theater's own demo, without the rest of the game.
class TheaterDemo : public Component {
public:
    void StartDemo();

private:
    void Started() override { StartDemo(); }
    void OnFinish() { Page->setActive(true); }

    Ref<Object> Page;                          // hidden while the demo plays
    DESCRIBED(TheaterDemo);
};

// Lists all events that take place in a room, and plays the chosen one there. At first, the event that was played last is chosen.
class EventsPlaygroundManagerStarter : public Component {
public:
    void PlayEvent();

private:
    void Started() override;
    Routine EnterRoom();
    Ref<Object> Loading_;
    Ref<Dropdown> EventsListDropdown_;
    DESCRIBED(EventsPlaygroundManagerStarter);
};

// Plays any conversation that characters can have in the street, with the lines for the chosen hero.
class ConversationTester : public Component {
public:
    void StartNewConversation();

private:
    void Started() override;
    Ref<Dropdown> Conversations_, Hero_;
    Ref<ConversationDialogsHandler::ConversationDialogsHandler> Dialog_;
    DESCRIBED(ConversationTester);
};
