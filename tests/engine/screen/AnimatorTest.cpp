#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "tests/TestGame.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

struct Called : Component {
    int calls = 0, last = 0;
    void Land(int value) { ++calls; last = value; }
    DESCRIBED(Called);
};
DESCRIBE(Called, OPERATION_WITH(Land, int))

struct Animations : ::testing::Test {
    TestGame game;
    Ref<Animator> animator(const std::string& controller, const std::string& settings = "") {
        game.write("Animations/Test.xml", "<AnimatorController" + settings + ">" + controller + "</AnimatorController>");
        return game.add("<object name='O'><Animator controller='Animations/Test'/><Called/><object name='Bar'><Image/></object></object>")
            ->get<Animator>();
    }
};

TEST_F(Animations, AnimationTracksChangeMembersAndMakeEachCallOnce) {
    auto a = animator("<states><state name='Jump' length='1'><tracks><track setting='position' keys='0: 0 0, 1: 0 100' ease='Linear'/>"
                      "<track of='Bar' setting='Image.fill' keys='0.5: 0, 1: 1' ease='Linear'/></tracks>"
                      "<calls><call at='0.5' call='Called.Land(7)'/><call at='1' call='Called.Land(9)'/></calls></state></states>");
    std::vector<std::string> ended;
    a->OnStateEnded.add(a.get(), [&](std::string name) { ended.push_back(name); });
    auto& o = a->object();
    game.step(0.75f);
    EXPECT_EQ(o.transform.position(), Vector3(0, 75));
    EXPECT_EQ(o.find("Bar")->get<Image>()->fill, 0.5f);
    EXPECT_EQ(o.get<Called>()->last, 7);
    game.frames(5, 0.5f);
    EXPECT_EQ(o.get<Called>()->calls, 2);
    EXPECT_EQ(a->progress(), 1);
    EXPECT_THAT(ended, ElementsAre("Jump"));
    o.find("Bar")->destroyNow();
    a->play("Jump");
    game.frames(2, 0.25f);
    EXPECT_EQ(o.transform.position(), Vector3(0, 50)) << "the other tracks must go on without the destroyed object";
}

TEST_F(Animations, TriggersWaitUntilATransitionUsesThem) {
    auto a = animator(
        "<states><state name='Closed'/><state name='Open'/><state name='Away' loops='true' length='0.5'/></states><transitions>"
        "<transition from='Closed' to='Open' on='Go' when='Ready !Busy Mood=2'/><transition from='Open' to='Closed' atEnd='true'/>"
        "<transition to='Away' on='Leave'/></transitions>");
    std::vector<std::string> entered;
    a->OnStateEntered.add(a.get(), [&](std::string name, float) { entered.push_back(name); });
    a->setTrigger("Go");
    a->setTrigger("Unknown");
    a->setBool("Ready", true);
    game.step(0.1f);
    EXPECT_EQ(a->state(), "Closed");
    a->setInt("Mood", 2);
    game.step(0.5f);
    EXPECT_EQ(a->state(), "Open");
    game.frames(2, 0.6f);
    EXPECT_EQ(a->state(), "Closed") << "a trigger must work only once";
    a->setTrigger("Leave");
    game.frames(3, 1);
    EXPECT_GT(a->progress(), 3);
    a->play("Open", 0.5f);
    EXPECT_EQ(a->progress(), 0.5f);
    a->play("Nowhere");
    EXPECT_THAT(entered, ElementsAre("Open", "Closed", "Away", "Open"));
}

TEST_F(Animations, DecorativeAnimationsPauseAfterAMinuteWithoutInput) {
    auto a = animator("<states><state name='Fall' loops='true'/></states>", " rests='true'");
    game.frames(60, 1);
    EXPECT_GT(a->progress(), 50);
    float rested = a->progress();
    game.frames(9, 1);
    EXPECT_EQ(a->progress(), rested);
    input().take({.kind = InputEvent::Move, .position = {5, 5}});
    game.frames(2, 1);
    EXPECT_GT(a->progress(), rested) << "input must continue the animation";
}

TEST_F(Animations, MistakeInAnAnimationFileIsReportedWithItsLineNumber) {
    auto a = animator("\n<states>\n<state name='X' length='long'/></states>");
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("Animations/Test.xml:3: ")));
    game.step(1);
    EXPECT_EQ(a->state(), "");
}

}
}
