#include "game/tools/demo/Demos.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Dropdown.h"
#include "engine/screen/Input.h"
#include "engine/space/Space.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/Widgets/ConversationDialogs.h"
#include "game/audio/SimpleAudioController.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/nas/EventData.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include <algorithm>
#include <cmath>
#include <numbers>

DESCRIBE(ParabolicCurve, REQUIRED(Target_), REQUIRED(Start_), OPERATION(Throw))
DESCRIBE(Test_QuenorHeroLoadingScreens, OPERATION(Test_QuenorLoading))
DESCRIBE(TennDemoButtonClick, OPERATION(ABC))
DESCRIBE(TheaterDemo, REQUIRED(Page), OPERATION(StartDemo))
DESCRIBE(EventsPlaygroundManagerStarter, REQUIRED(Loading_), REQUIRED(EventsListDropdown_), OPERATION(PlayEvent))
DESCRIBE(ConversationTester, REQUIRED(Conversations_), REQUIRED(Hero_), REQUIRED(Dialog_), OPERATION(StartNewConversation))

namespace {

template<class Value> struct OptionOf : Dropdown::Option {
    OptionOf(std::string text, Value value) : Option(std::move(text)), value(std::move(value)) {}
    Value value;
};
template<class Value> void add(Dropdown& list, std::string text, Value value) {
    list.addOption(std::make_shared<OptionOf<Value>>(std::move(text), std::move(value)));
}
template<class Value> const Value& chosenIn(const Dropdown& list) { return static_cast<const OptionOf<Value>&>(*list.chosen()).value; }

}

void TennDemoButtonClick::ABC() { logInfo("Hit"); }

// ---- the demo of the comic theater

void TheaterDemo::StartDemo() {
    auto theater = TheaterManager::Get();
    if (!theater) return;
    Page->setActive(false);
    theater->OnFinishEvents.remove(this, &TheaterDemo::OnFinish);
    theater->OnFinishEvents.add(this, &TheaterDemo::OnFinish);
    theater->StartDemo();
}

// ---- throwing an object in an arc

constexpr float gravity = 9.81f;

Vector3 ParabolicCurve::calcBallisticVelocityVector(Vector3 source, Vector3 target, float angle) {
    Vector3 offset = target - source;
    float height = offset.y, a = angle * std::numbers::pi_v<float> / 180;
    offset.y = 0;
    float distance = offset.length();
    offset.y = distance * std::tan(a);
    float speed = std::sqrt((distance + height / std::tan(a)) * gravity / std::sin(2 * a));
    return offset * (speed / offset.length());
}

void ParabolicCurve::Throw() {
    transform().setWorldPosition(Start_->transform.worldPosition());
    mVelocity = calcBallisticVelocityVector(Start_->transform.worldPosition(), Target_->transform.worldPosition(), 30);
    mIsFlying = true;
}

void ParabolicCurve::Step(float seconds) {
    if (input().keyWentDown("A")) return Throw();
    if (!mIsFlying) return;
    auto target = Target_->transform.worldPosition(), at = transform().worldPosition();
    transform().setWorldPosition(at + mVelocity * seconds - Vector3(0, gravity * seconds * seconds / 2, 0));
    mVelocity.y -= gravity * seconds;
    mIsFlying = (target - transform().worldPosition()).length() >= 1 && transform().worldPosition().y > target.y - 1;
    if (!mIsFlying) transform().setWorldPosition(target);
}

// ---- the camera for a player behind buildings

namespace Velmo::Testing {

DESCRIBE(ObscuredCamera, REQUIRED(CameraAnimator_), REQUIRED(PlayerTransform_), MEMBER(CameraSideCheckPosition_), MEMBER(mRaycastHeight))

bool ObscuredCamera::IsObscured() const { return std::ranges::count(mIsAboveBuilding, true) > 1; }

void ObscuredCamera::Step(float) {
    constexpr float top = 80, nearSide = 2.5f;
    auto player = PlayerTransform_->transform.worldPosition();
    const std::pair<float, float> places[] = {
        {-CameraSideCheckPosition_, -8}, {-nearSide, -9}, {0, -8}, {nearSide, -9}, {CameraSideCheckPosition_, -8}};
    mRays.clear();
    for (std::size_t i = 0; i < mIsAboveBuilding.size(); ++i) {
        auto hit = space().hit({player.x + places[i].first, top, player.z + places[i].second}, {0, -1, 0}, mRaycastHeight);
        if (!hit) continue;
        mIsAboveBuilding[i] = hit->collider->object().tag == "Building";
        mRays.push_back({hit->point, mIsAboveBuilding[i]});
    }
    CameraAnimator_->setBool("IsObscured", IsObscured());
    auto ambience = SimpleAudioController::Get();
    if (ambience && IsObscured()) ambience->SetZoomedOut();
    else if (ambience) ambience->SetZoomedIn();
}

}

// ---- the loading pages of the heroes

void Test_QuenorHeroLoadingScreens::Test_QuenorLoading() {
    stop(mTour);
    mTour = start(IEnuTestHeroLoadingScreens());
}

// Sets the current hero, too, so that the page looks as it does for a player with that hero.
Routine Test_QuenorHeroLoadingScreens::IEnuTestHeroLoadingScreens() {
    auto player = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    for (auto hero : valuesOf<QuenorHeroID>()) {
        player->ActiveData.CurrentSelectHero = hero;
        LoadingScreen::Get()->ShowHeroSpecificScreen(nameOf(hero));
        co_await seconds(2);
        LoadingScreen::Get()->Hide();
    }
}

// ---- the list of events

static constexpr auto eventSelected = "eventselected";

void EventsPlaygroundManagerStarter::Started() {
    Loading_->setActive(false);
    for (auto& event : Tarnwick::NAS::NASObjectDataHandler::LoadEvents())
        if (event->EventVariation == EventVariation::NAS)
            add(*EventsListDropdown_, event->ID.str() + "  " + event->EventExpositionText.str(), event->ID.str());
    auto& events = EventsListDropdown_->options();
    auto last = std::ranges::find(events, preferences().text(eventSelected), [](auto& event) { return event->text; });
    if (last != events.end()) EventsListDropdown_->choose(int(last - events.begin()));
}

// Loads the game beside this page, and starts directly in the event's room.
void EventsPlaygroundManagerStarter::PlayEvent() {
    if (!EventsListDropdown_->chosen() || VelmoSceneManager::Get()) return;
    preferences().set(eventSelected, EventsListDropdown_->chosen()->text);
    start(EnterRoom());
}

Routine EventsPlaygroundManagerStarter::EnterRoom() {
    Loading_->setActive(true);
    auto& shortcut = world().part<Shortcut>();
    shortcut.mode = GameContextId::NASVersion01;
    shortcut.arguments = {chosenIn<std::string>(*EventsListDropdown_), "tools"};
    co_await scenes().load(VelmoSceneManager::Main);
    auto isThere = [] {
        return GameContextManager::IsIn(GameContextId::NASVersion01) && !GameContextManager::Get()->IsMiddleOfContextChange();
    };
    co_await until(isThere);
    object().setActive(false);
}

// ---- the list of conversations

using ConversationDialogsHandler::DialogueSequence;
using Conversation = std::shared_ptr<const DialogueSequence>;

void ConversationTester::Started() {
    // Leaves out dialogues with a single line, because these appear as speech bubbles.
    for (auto& talk : recordsIn<DialogueSequence>("GenericEventDialogue/"))
        if (talk->Dialogues.size() > 1) add(*Conversations_, talk->Dialogues[0].DialogText.str(), talk);
    for (auto& hero : QuenorWritersToolActorLibrary::GetHeroes()) add(*Hero_, hero->Name.str(), hero->UniqueID.str());
    Dialog_->SetViewContainer(nullptr);
}

void ConversationTester::StartNewConversation() {
    if (!Conversations_->chosen()) return;
    auto lines = chosenIn<Conversation>(*Conversations_)->Dialogues;
    auto& hero = chosenIn<std::string>(*Hero_);
    for (auto& line : lines) {
        line.DialogText = line.WordsFor(hero);
        if (line.ActorId == "HERO") line.ActorId = hero;
    }
    Dialog_->InitializeDialog(lines, {});
    Dialog_->ShowDialog();
}
