// What the small scenes of the demo menu show.
#pragma once
#include "game/Game.h"
#include <array>

namespace engine { class Animator; class Dropdown; }
namespace ConversationDialogsHandler { class ConversationDialogsHandler; }

// Flies from one place to another in an arc, again and again; A throws it at once.
class ParabolicCurve : public Component {
public:
    // With which speed something must start at so many degrees, to come down at the target.
    static Vector3 calcBallisticVelocityVector(Vector3 source, Vector3 target, float angle);
    void Throw();

private:
    void Started() override { Throw(); }
    void Step(float seconds) override;

    Ref<Object> Target_, Start_;
    Vector3 mVelocity;
    float mRests = 0;                          // seconds
    bool mIsFlying = false;
    DESCRIBED(ParabolicCurve);
};

namespace Velmo::Testing {

// Looks down from above while roofs hide the player. Five rays fall in front of them, where a camera in the street would be; one may be a
// chimney, two are a house.
class ObscuredCamera : public Component {
public:
    struct Ray { Vector3 end; bool isAboveBuilding; };
    const std::vector<Ray>& Rays() const { return mRays; }     // that have just met something
    bool IsObscured() const;

private:
    void Step(float) override;
    Ref<Animator> CameraAnimator_;             // "IsObscured"
    Ref<Object> PlayerTransform_;
    float CameraSideCheckPosition_ = 3, mRaycastHeight = 100;
    std::array<bool, 5> mIsAboveBuilding{};    // from left to right; where a ray meets nothing, as before
    std::vector<Ray> mRays;
    DESCRIBED(ObscuredCamera);
};

}

// Every hero's own loading page, one after the other.
class Test_QuenorHeroLoadingScreens : public Component {
public:
    void Test_QuenorLoading();                 // from the first one on

private:
    void Started() override { Test_QuenorLoading(); }
    static Routine IEnuTestHeroLoadingScreens();
    Ref<engine::Run> mTour;
    DESCRIBED(Test_QuenorHeroLoadingScreens);
};

// Beside the log's categories: a touch shows whether its line is kept.
class TennDemoButtonClick : public Component {
public:
    void ABC();
    DESCRIBED(TennDemoButtonClick);
};

// The comic theater with nothing but its own demo.
class TheaterDemo : public Component {
public:
    void StartDemo();

private:
    void Started() override { StartDemo(); }
    void OnFinish() { Page->setActive(true); }

    Ref<Object> Page;                          // makes way for it
    DESCRIBED(TheaterDemo);
};

// A list of all events, to play any of them in its room. It begins with the one that was played last.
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

// Plays any conversation of the street, as whoever is chosen hears it.
class ConversationTester : public Component {
public:
    void StartNewConversation();

private:
    void Started() override;
    Ref<Dropdown> Conversations_, Who_;
    Ref<ConversationDialogsHandler::ConversationDialogsHandler> Dialog_;
    DESCRIBED(ConversationTester);
};
