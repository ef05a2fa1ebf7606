// The engine's rules that the game's code relies on.
#include "engine/core/Describe.h"
#include "engine/core/Routines.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

// Adds a line to `callLog` when the engine calls Created, Started and so on; only counts the calls of Step. A test can set functions
// that run in these calls, such as `onCreated`.
struct Teller : Component {
    std::string id;
    std::function<void()> onCreated, onStarted, onDestroyed;
    int steps = 0;
    Ref<Object> friend_;
    void say(const char* what) { callLog.push_back(id + " " + what); }
private:
    void Created() override { say("created"); if (onCreated) onCreated(); }
    void Enabled() override { say("enabled"); }
    void Started() override { say("started"); if (onStarted) onStarted(); }
    void Step(float) override { ++steps; }
    void Disabled() override { say("disabled"); }
    void Destroyed() override { say("destroyed"); if (onDestroyed) onDestroyed(); }
    DESCRIBED(Teller);
};
DESCRIBE(Teller, MEMBER(id), MEMBER(friend_))

struct Idle : Component { DESCRIBED(Idle); };
DESCRIBE(Idle)

const char* family = R"(<scene>
  <object name="A"><Teller id="a"/><Teller id="a2"/>
    <object name="B"><Teller id="b"/></object>
    <object name="Off" active="false"><Teller id="off"/></object>
    <object name="C"><Teller id="c"/></object>
  </object>
</scene>)";

struct Laws : ::testing::Test {
    TestWorld world;
    void SetUp() override { callLog.clear(); }
};

TEST_F(Laws, ComponentsAreCreatedInHierarchyOrderAndStartedAfterwards) {
    world.load("Family", family);
    EXPECT_THAT(takeCallLog(),
        ElementsAre("a created", "a enabled", "a2 created", "a2 enabled", "b created", "b enabled", "c created", "c enabled", "a started",
            "a2 started", "b started", "c started"));
    world.scenes.find("Off")->setActive(true);
    EXPECT_THAT(takeCallLog(), ElementsAre("off created", "off enabled"));
    world.scenes.unload("Family");
    EXPECT_THAT(takeCallLog(), IsEmpty());
    world.step(0);
    EXPECT_THAT(takeCallLog(), ElementsAre("a disabled", "a2 disabled", "b disabled", "off disabled", "c disabled",
        "a destroyed", "a2 destroyed", "b destroyed", "off destroyed", "c destroyed"));
}

TEST_F(Laws, InstantiateCreatesTheCopyAtOnceAndItsRefsPointIntoTheCopy) {
    world.templates["Pair"] = R"(<object name="Pair"><Teller id="t" friend="Friend"/><object name="Friend"/></object>)";
    auto copy = instantiate(loadTemplate("Pair"));
    EXPECT_THAT(takeCallLog(), ElementsAre("t created", "t enabled"));
    EXPECT_EQ(copy->get<Teller>()->friend_, copy->find("Friend"));
    auto second = instantiate(copy);
    EXPECT_EQ(second->get<Teller>()->friend_, second->find("Friend"));
    EXPECT_NE(second->find("Friend"), copy->find("Friend"));
    takeCallLog();
    world.step(0.1f);
    EXPECT_THAT(takeCallLog(), ElementsAre("t started", "t started"));
    EXPECT_EQ(copy->get<Teller>()->steps, 1);
    EXPECT_THROW(instantiate(loadTemplate("Missing")), GoneError);
}

TEST_F(Laws, ComponentsOfAnObjectDeactivatedInCreatedAreNotStarted) {
    auto object = world.add("<object name='X' active='false'><Teller id='x'/></object>");
    auto x = object->get<Teller>();
    x->onCreated = [object] { object->setActive(false); };
    object->setActive(true);
    world.step(0);
    EXPECT_THAT(takeCallLog(), ElementsAre("x created"));
}

TEST_F(Laws, DestroyingWaitsForTheEndOfTheFrame) {
    auto parent = world.add("<object name='P'><object name='X'><Teller id='x'/></object></object>");
    auto x = parent->find("X");
    auto teller = x->get<Teller>();
    takeCallLog();
    x->destroy();
    EXPECT_TRUE(x->isDoomed());
    EXPECT_EQ(parent->childCount(), 1u);
    world.step(0);
    EXPECT_EQ(parent->childCount(), 0u);
    EXPECT_FALSE(x);
    EXPECT_FALSE(teller);
    EXPECT_THROW((void)x->name, GoneError);
    EXPECT_THAT(takeCallLog(), ElementsAre("x started", "x disabled", "x destroyed"));
}

TEST_F(Laws, DestroyNowWorksAtOnceEvenWhenAComponentDestroysItsOwnObject) {
    auto x = world.add("<object name='X'><Teller id='x'/></object>");
    auto teller = x->get<Teller>();
    teller->onStarted = [x, teller] {
        Teller& self = *teller;
        x->destroyNow();
        EXPECT_FALSE(teller);
        self.steps = 5;                     // a destroyed component's memory stays valid until the end of the frame
    };
    world.step(0);
    EXPECT_THAT(takeCallLog(), ElementsAre("x created", "x enabled", "x started", "x disabled", "x destroyed"));
}

TEST_F(Laws, DestroyedIsAlsoCalledForObjectsThatWereNeverActive) {
    auto x = world.add("<object name='X' active='false'><Teller id='x'/></object>");
    x->get<Teller>()->say("set up");
    x->destroy();
    world.step(0);
    EXPECT_THAT(takeCallLog(), ElementsAre("x set up", "x destroyed"));
}

TEST_F(Laws, GameTimeAndRealTimeAdvanceSeparately) {
    world.step(0.1f, 5);
    EXPECT_NEAR(world.host.clock.now(), 0.1, 1e-6);
    EXPECT_NEAR(world.host.clock.realNow(), 5, 1e-6);
}

TEST_F(Laws, ObjectsCantLeaveOrEnterAParentThatIsBeingDestroyed) {
    auto parent = world.add("<object name='P'><Teller id='p'/><object name='X'><Teller id='x'/></object></object>");
    auto x = parent->find("X"), other = world.add("<object name='Other'><Teller id='other'/></object>");
    parent->get<Teller>()->onDestroyed = [x, parent, other] {
        x->setParent(nullptr);
        other->setParent(parent);
    };
    parent->destroyNow();
    world.step(0);
    EXPECT_FALSE(x);
    EXPECT_EQ(world.scenes.active().roots(), std::vector{other}) << "only the destroyed objects must be gone";
}

TEST_F(Laws, ObjectsCanStayWhereTheyAreWhenTheyGetAnotherParent) {
    auto far = world.add("<object name='P' position='10 -4 5' rotation='0 90 0' scale='2 2 2'/>");
    auto x = world.add("<object name='X' position='1 2 3' rotation='0 30 0' scale='3 3 3'/>");
    auto corner = x->transform.toWorld(Vector3(1, 1, 1));
    for (auto parent : {far, Ref<Object>()}) {
        x->setParent(parent, Object::Keep::World);
        EXPECT_LT((x->transform.toWorld(Vector3(1, 1, 1)) - corner).length(), 1e-4f);
    }
}

TEST_F(Laws, IfDestroyIsCalledTwiceTheShorterDelayCounts) {
    auto x = world.add("<object name='X'/>");
    x->destroy(3);
    x->destroy(1);
    world.step(0.5f);
    EXPECT_TRUE(x);
    world.step(0.6f);
    EXPECT_FALSE(x);
}

TEST_F(Laws, AnExceptionInACallbackIsLoggedAndOtherCallbacksStillRun) {
    auto x = world.add("<object name='X' active='false'><Teller id='x'/><Teller id='y'/></object>");
    x->get<Teller>()->onCreated = [] { throw std::runtime_error("a bad day"); };
    x->setActive(true);
    EXPECT_THAT(takeCallLog(), ElementsAre("x created", "x enabled", "y created", "y enabled"));
    ASSERT_EQ(world.errors().size(), 1u);
    EXPECT_THAT(world.errors()[0], HasSubstr("Teller of : X, Created: a bad day"));
}

TEST_F(Laws, ComponentsWithoutAStepDontStopTheStepsOfOthers) {
    auto x = world.add("<object name='X'><Idle/><Teller id='x'/></object>");
    world.frames(3);
    EXPECT_EQ(x->get<Teller>()->steps, 3);
}

// ---- routines

struct Walker : Component {
    std::vector<std::string> did;
    void say(std::string what) { did.push_back(std::move(what)); }

    Routine Walk() {
        say("start");
        co_await nextFrame();
        say("next");
        co_await endOfFrame();
        say("end");
        co_await seconds(1);
        say("second");
    }
    Routine Wait(float s) { co_await seconds(s); say("waited"); }
    Routine Fail() {
        co_await nextFrame();
        throw std::runtime_error("fell");
    }
    Routine Try() {
        try {
            co_await Fail();
        } catch (std::exception& e) {
            say(e.what());
        }
    }
    Routine WaitFor(Ref<Walker> other) {
        co_await other->Wait(100);
        say("went on");
    }
    Routine EndMyself() {
        Ref<Object> me = &object();
        me->destroyNow();
        say("still here");
        co_await nextFrame();
        say("never");
    }
    Routine LoadScene(std::string name) {
        bool isLoaded = co_await scenes().load(name);
        say(isLoaded ? "loaded" : "failed");
    }
    Routine LoadAfter(Ref<Walker> other, std::string name) {
        co_await other->LoadScene("First");
        co_await scenes().load(name);
        say(scenes().isLoaded(name) ? "is there" : "woke too early");
    }
    Routine Until(bool* isReady) {
        auto ready = [isReady] { return *isReady; };
        co_await until(ready);
        say("ready");
    }
    DESCRIBED(Walker);
};
DESCRIBE(Walker)

struct RoutineLaws : Laws {
    Ref<Walker> walker() { return world.add("<object name='W'><Walker/></object>")->get<Walker>(); }
};

TEST_F(RoutineLaws, ARoutineRunsAtOnceUntilItsFirstWait) {
    auto w = walker();
    w->start(w->Walk());
    EXPECT_THAT(w->did, ElementsAre("start"));
    world.step(0.1f);
    EXPECT_THAT(w->did, ElementsAre("start", "next", "end"));
    world.step(0.95f);
    EXPECT_EQ(w->did.size(), 3u);
    world.step(0.1f);
    EXPECT_EQ(w->did.back(), "second");
}

TEST_F(RoutineLaws, DeactivatingTheObjectStopsItsRoutinesForGood) {
    auto w = walker();
    w->start(w->Wait(1));
    w->object().setActive(false);
    w->object().setActive(true);
    world.frames(3, 1);
    EXPECT_THAT(w->did, IsEmpty());
}

TEST_F(RoutineLaws, TheRefThatStartReturnsIsNullAfterTheRoutineHasEnded) {
    auto w = walker();
    auto finished = w->start(w->Wait(1)), cutOff = w->start(w->Wait(9));
    EXPECT_TRUE(finished && cutOff);
    world.frames(3, 1);
    EXPECT_FALSE(finished);
    EXPECT_TRUE(cutOff);
    w->object().setActive(false);
    EXPECT_FALSE(cutOff);
}

TEST_F(RoutineLaws, OnAnInactiveObjectARoutineOnlyRunsUntilItsFirstWait) {
    auto w = walker();
    w->object().setActive(false);
    EXPECT_FALSE(w->start(w->Walk()));
    world.frames(3, 1);
    EXPECT_THAT(w->did, ElementsAre("start"));
}

TEST_F(RoutineLaws, ExceptionsReachTheAwaitingRoutineOrElseTheLog) {
    auto w = walker();
    w->start(w->Try());
    w->start(w->Fail());
    world.step(0);
    EXPECT_THAT(w->did, ElementsAre("fell"));
    EXPECT_THAT(world.errors(), ElementsAre("routine of Walker: fell"));
}

TEST_F(RoutineLaws, ARoutineEndsWithItsComponentAndTheAwaitingRoutineResumes) {
    auto w = walker(), other = walker();
    w->start(w->WaitFor(other));
    world.step(0);
    other->object().destroy();
    world.step(0);
    EXPECT_THAT(w->did, ElementsAre("went on"));
}

TEST_F(RoutineLaws, ARoutineThatDestroysItsObjectStopsAtItsNextWait) {
    auto w = walker();
    auto& did = w->did;                                // a destroyed component's memory stays valid until the end of the frame
    w->start(w->EndMyself());
    EXPECT_THAT(did, ElementsAre("still here"));
    world.frames(2);
}

TEST_F(RoutineLaws, ARoutineThatWaitsForAConditionChecksItInEachFrame) {
    auto w = walker();
    bool isReady = false;
    w->start(w->Until(&isReady));
    world.frames(2);
    EXPECT_THAT(w->did, IsEmpty());
    isReady = true;
    world.step(0);
    EXPECT_THAT(w->did, ElementsAre("ready"));
}

// ---- scenes

TEST_F(RoutineLaws, ARoutineThatLoadsASceneResumesBeforeItsObjectsAreStarted) {
    auto w = walker();
    world.sceneTexts["Late"] = "<scene><object name='L'><Teller id='l'/></object></scene>";
    w->start(w->LoadScene("Late"));
    EXPECT_FALSE(world.scenes.isLoaded("Late"));       // a scene is never loaded during the call of LoadScene itself
    std::vector<std::string> order;
    world.at(Phase::Starts, [&](float) { order = callLog; EXPECT_THAT(w->did, ElementsAre("loaded")); });
    world.step(0);
    EXPECT_THAT(order, ElementsAre("l created", "l enabled"));
}

TEST_F(RoutineLaws, WaitingForASceneStillWorksAfterWaitingForARoutineThatWasStopped) {
    auto w = walker(), other = walker();
    world.sceneTexts["First"] = world.sceneTexts["Second"] = "<scene/>";
    w->start(w->LoadAfter(other, "Second"));
    other->object().destroyNow();
    world.step(0);
    EXPECT_THAT(w->did, ElementsAre("is there"));
}

TEST_F(RoutineLaws, LoadingAnUnknownOrDamagedSceneFailsWithAnError) {
    auto w = walker();
    world.sceneTexts["Damaged"] = "<scene>\n<object></scene>";
    w->start(w->LoadScene("Unknown"));
    w->start(w->LoadScene("Damaged"));
    world.step(0);
    EXPECT_THAT(w->did, ElementsAre("failed", "failed"));
    EXPECT_THAT(world.errors(), ElementsAre("there is no scene Unknown", HasSubstr("Damaged.xml:2: ")));
}

TEST_F(Laws, LoadsAndUnloadsOfTheSameSceneRunInOrder) {
    world.sceneTexts["S"] = "<scene><object name='O'><Teller id='s'/></object></scene>";
    world.scenes.load("S");
    world.scenes.unload("S");
    world.scenes.load("S");
    world.step(0);
    EXPECT_THAT(takeCallLog(), ElementsAre("s created", "s enabled", "s disabled", "s destroyed", "s created", "s enabled", "s started"));
}

TEST_F(Laws, ObjectsWithoutAParentBelongToTheActiveScene) {
    world.load("First", "<scene><object name='F'/></scene>");
    world.load("Second", "<scene/>");
    EXPECT_TRUE(world.scenes.setActive("Second"));
    world.load("Third", "<scene/>");
    world.scenes.unload("Third");
    world.step(0);
    EXPECT_EQ(world.scenes.active().name, "Second") << "another scene's end must not change the active one";
    auto loose = instantiate(world.scenes.find("F"));
    world.scenes.unload("Second");
    world.step(0);
    EXPECT_FALSE(loose);
    EXPECT_EQ(world.scenes.active().name, "First");
}

// ---- events

struct Hearer : Component {
    int calls = 0;
    Event<int>* source = nullptr;
    void Hear(int) { ++calls; }
    void HearOnce(int) { ++calls; source->remove(this, &Hearer::HearOnce); }
    void Plain() { ++calls; }
    void Set(int value) { calls = value; }
    DESCRIBED(Hearer);
};
DESCRIBE(Hearer, MEMBER(calls), OPERATION(Plain), OPERATION_WITH(Set, int))

struct Bell : Component { Event<int> OnRing; Event<> OnRest; DESCRIBED(Bell); };
DESCRIBE(Bell, MEMBER(OnRing), MEMBER(OnRest))

TEST_F(Laws, EventHandlersCanRemoveThemselvesAndAreRemovedWithTheirOwner) {
    auto h = world.add("<object name='H'><Hearer/></object>")->get<Hearer>();
    Event<int> ring;
    h->source = &ring;
    ring.add(h.get(), &Hearer::Hear);
    ring.add(h.get(), &Hearer::Hear);
    ring.remove(h.get(), &Hearer::Hear);
    ring.add(h.get(), &Hearer::HearOnce);
    ring.add(h.get(), &Hearer::Hear);
    ring(1);
    EXPECT_EQ(h->calls, 3);
    ring(1);
    EXPECT_EQ(h->calls, 5);
    Action later(h.get(), &Hearer::Plain);
    later();
    EXPECT_EQ(h->calls, 6);
    h->object().destroyNow();
    ring(1);
    later();
    EXPECT_FALSE(ring.hasListeners());
    EXPECT_FALSE(later);
}

TEST_F(Laws, EventsReleaseTheHandlersOfDestroyedComponents) {
    auto isHeld = std::make_shared<int>();
    Event<> called, uncalled;
    for (auto* event : {&called, &uncalled}) {
        for (int i = 0; i < 100; ++i) {
            auto h = world.add("<object name='H'><Hearer/></object>");
            event->add(h->get<Hearer>().get(), [isHeld] {});
            h->destroyNow();
        }
    }
    called();
    EXPECT_LT(isHeld.use_count(), 10);
}

TEST_F(Laws, EventListenersInTemplatesAreFoundByNameAndCopiedWithTheObject) {
    world.templates["Tower"] = R"(<object name="Tower">
      <Bell OnRing="Hearer.Set" OnRest="Ear.Set(7); Hearer.Plain"/>
      <object name="Ear"><Hearer/></object>
    </object>)";
    auto tower = instantiate(loadTemplate("Tower"));
    auto copy = instantiate(tower);
    auto ear = copy->find("Ear")->get<Hearer>();
    copy->get<Bell>()->OnRing(3);
    EXPECT_EQ(ear->calls, 3);
    copy->get<Bell>()->OnRest();
    EXPECT_EQ(ear->calls, 8);
    EXPECT_EQ(tower->find("Ear")->get<Hearer>()->calls, 0);
}

TEST_F(Laws, OverridingAnEventOfATemplateReplacesOnlyThatEventsHandlers) {
    world.templates["Tower"] = R"x(<object name="Tower"><Bell OnRing="Hearer.Set" OnRest="Hearer.Set(7)"/><Hearer/></object>)x";
    auto mine = world.add(R"(<template from="Tower"><Bell OnRest="Hearer.Plain"/></template>)");
    mine->get<Bell>()->OnRest();
    EXPECT_EQ(mine->get<Hearer>()->calls, 1);
    mine->get<Bell>()->OnRing(3);
    EXPECT_EQ(mine->get<Hearer>()->calls, 3) << "the other event must keep its handler";
}

// ---- files

TEST_F(Laws, ATemplateElementOverridesTheTemplatesOwnComponents) {
    world.templates["Button"] = R"(<object name="Button" size="200 80"><Teller id="plain"/><object name="Caption"><Teller id="caption"/></object></object>)";
    auto menu = world.add(R"(<object name="Menu"><template from="Button" name="Play" at="bottom" position="0 10">
      <Teller id="play"/><object name="Caption"><Teller id="Play!"/></object><object name="Extra"/></template></object>)");
    auto play = menu->find("Play");
    EXPECT_EQ(play->components().size(), 1u);
    EXPECT_EQ(play->get<Teller>()->id, "play");
    EXPECT_EQ(play->childCount(), 2u);
    EXPECT_EQ(play->find("Caption")->get<Teller>()->id, "Play!");
    EXPECT_EQ(play->transform.size(), (Vector2{200, 80}));
}

TEST_F(Laws, AMissingOptionalTemplateIsLeftOut) {
    world.templates["Tool"] = "<object name='Tool'/>";
    world.load("Page", R"(<scene><template from="None" optional="true"/><template from="Tool" optional="true"/>
      <object name="Panel"><template from="None" optional="true"/><template from="Tool" optional="true"/></object></scene>)");
    EXPECT_EQ(world.scenes.loaded().back()->roots().size(), 2u);
    EXPECT_EQ(world.scenes.find("Panel")->childCount(), 1u);
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Laws, AMistakeIsReportedWithFileAndLine) {
    struct { const char* text; const char* error; } cases[] = {
        {"<object>\n<Teller nonsense='1'/></object>", "t.xml:2: Teller has no setting 'nonsense'"},
        {"<object>\n\n<Teller friend='Nobody'/></object>", "t.xml:3: Teller.friend: there is no object Nobody"},
        {"<object at='nowhere'/>", "t.xml:1: 'nowhere' is no place such as top-left"},
        {"<object>\n<Hearer calls='many'/></object>", "t.xml:2: Hearer.calls: 'many' is no int"},
        {"<object>\n<template from='None'/></object>", "t.xml:2: there is no template None"},
        {"<object>\n<Bell OnRest='Nobody.Sings'/></object>", "t.xml:2: Bell.OnRest: there is no operation Nobody.Sings"},
        {"<object>\n<object name='Lamp'>\n<object/>\n</object>\n", "t.xml:1: <object> has no end tag"},
        {"<object>\n<template from='Lamp'>\n<object/>\n</object>\n", "t.xml:2: <template> has no end tag before </object>"},
        {"", "t.xml:1: "},
    };
    for (auto& c : cases) {
        world.log.clear();
        guarded("file", [&] { readTemplate(c.text, "t.xml"); });
        EXPECT_THAT(world.errors(), ElementsAre(HasSubstr(c.error))) << c.text;
    }
    world.log.clear();
    world.templates["Loop"] = "<object><template from='Loop'/></object>";
    EXPECT_TRUE(loadTemplate("Loop"));
    EXPECT_THAT(world.errors(), ElementsAre(HasSubstr("the template Loop contains itself")));
}

// A template element adds objects that the template doesn't have. So a mistyped name would add an object instead of changing the right one.
TEST_F(Laws, AWarningNamesTheObjectThatAMistypedNameCouldMean) {
    world.templates["Button"] = "<object><object name='Caption'/><object name='Icon'><object name='Star1'/></object></object>";
    auto warningsFor = [&](const std::string& text) {
        world.log.clear();
        readTemplate("<template from='Button'>\n" + text + "</template>", "t.xml");
        return world.log;
    };
    EXPECT_THAT(warningsFor("<object name='Captoin'><Teller/></object>"),
        ElementsAre(HasSubstr("t.xml:2: the template has no object 'Captoin'. Is it Caption?")));
    EXPECT_THAT(warningsFor("<object name='Icon'><object name='Star'/></object>"), ElementsAre(HasSubstr("Is it Star1?")));
    EXPECT_THAT(warningsFor("<object name='Caption'/><object name='Caption2' position='0 9'/><object name='Shine'/>"), ElementsAre());
    EXPECT_EQ(warningsFor("<object name='Captoin' position='0 9'/>").size(), 1u);
}

TEST_F(Laws, AMistakeInAFileOnlySkipsTheFaultyPart) {
    auto menu = world.add(
        R"(<object name="Menu" colour="red" size="200 80"><Nonsense/><template from="None" name="Own"><Teller id="own"/></template>
      <Bell OnRing="Hearer.Sing" OnRest="Hearer.Sing; Hearer.Plain"/><Hearer calls="many"/><object name="Last"><Teller nonsense="1" id="last"/></object></object>)");
    EXPECT_EQ(world.errors().size(), 7u);
    EXPECT_EQ(menu->transform.size(), (Vector2{200, 80}));
    menu->get<Bell>()->OnRest();
    EXPECT_EQ(menu->get<Hearer>()->calls, 1);
    EXPECT_EQ(menu->find("Last")->get<Teller>()->id, "last");
    EXPECT_EQ(menu->find("Own")->get<Teller>()->id, "own") << "components from the file must exist even if the template is missing";

    world.load("Street", "<scene><Teller/><template name='Lamp'/><object name='House'/></scene>");
    EXPECT_EQ(world.scenes.loaded().back()->roots().size(), 1u) << "a mistake at the top of a scene must not affect its other objects";
}

// ---- placement

TEST(Transform, AnchorsOffsetsAndPivotDetermineTheRectangle) {
    Object parent("P");
    parent.transform.setSize({1000, 600});
    auto child = std::make_unique<Object>("C");
    auto& t = child->transform;
    parent.attach(std::move(child));
    t.setSize({100, 50});
    t.setPosition(Vector2{10, 20});
    t.setAnchorMin({0, 0});                          // keeps the values of position and size, which are now relative to the anchors
    EXPECT_EQ(t.size(), (Vector2{100, 50}));
    EXPECT_EQ(t.rectangle().size, (Vector2{600, 350}));
    t.setAnchorMax({1, 1});
    t.setOffsetMin({0, 0});
    t.setOffsetMax({0, 0});
    EXPECT_EQ(t.rectangle(), (Rectangle{{-500, -300}, {1000, 600}}));
    EXPECT_EQ(t.worldPosition(), Vector3());
    t.setPivot({0, 0});
    EXPECT_EQ(t.worldPosition(), Vector3(-500, -300));
}

TEST(Transform, EulerAnglesAreTheSameAfterConversionToAQuaternion) {
    for (Vector3 angles : {Vector3{0, 0, 0}, Vector3{30, 0, 0}, Vector3{0, 350, 0}, Vector3{0, 0, 270}, Vector3{20, 200, 40}}) {
        auto back = Quaternion::euler(angles).eulerAngles();
        EXPECT_NEAR((back - angles).length(), 0, 0.01) << angles.x << " " << angles.y << " " << angles.z;
    }
    auto forward = Quaternion::look({1, 0, 0}) * Vector3{0, 0, 1};
    EXPECT_NEAR(forward.x, 1, 1e-5);
}

}
}
