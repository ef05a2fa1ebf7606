#include "game/kernel/MaxStack.h"
#include "game/kernel/VelmoFiniteStateMatchine.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using ::testing::ElementsAre;

TEST(MaxStack, FullStackRemovesItsOldestItem) {
    MaxStack<char> stack(2);
    EXPECT_FALSE(stack.Contains('a'));
    EXPECT_FALSE(stack.IsTop('a'));
    for (char c : {'a', 'b', 'c'}) stack.Push(c);
    EXPECT_EQ(std::string(stack.begin(), stack.end()), "cb");
    EXPECT_EQ(stack.GetElementAt(1), 'b');
    EXPECT_THROW(stack.GetElementAt(2), std::logic_error);
    EXPECT_EQ(stack.Pop(), 'c');
    EXPECT_EQ(stack.Pop(), 'b');
    EXPECT_THROW(stack.Pop(), std::logic_error);
}

enum class Step { Draw, Play, End };

struct StepState : Target, IVelmoState<Step> {
    StepState(Step id, std::vector<std::string>& log) : id(id), log(log) {}
    void OnEnterState() override { say("enters"); if (onEnter) onEnter(); }
    void UpdateState() override { say("updates"); }
    void OnExitState() override { say("exits"); }
    Step GetStateId() const override { return id; }
    void say(const char* what) { log.push_back(std::to_string(int(id)) + " " + what); }
    Step id;
    std::vector<std::string>& log;
    std::function<void()> onEnter;
};

TEST(VelmoFiniteStateMatchine, StateCanChangeAgainWhileItIsBeingEntered) {
    std::vector<std::string> log;
    StepState draw(Step::Draw, log), play(Step::Play, log), end(Step::End, log);
    VelmoFiniteStateMatchine<Step> machine(Step::Draw, {&draw, &play, &end});
    machine.ChangeState(Step::Draw);                       // no effect, because this is the current state
    machine.Update();
    EXPECT_THAT(std::exchange(log, {}), ElementsAre("0 updates"));
    play.onEnter = [&] { machine.ChangeState(Step::End); };
    machine.ChangeState(Step::Play);
    EXPECT_THAT(log, ElementsAre("0 exits", "1 enters", "1 exits", "2 enters"));
    EXPECT_EQ(machine.PreviousStateId, Step::Play);
    EXPECT_EQ(machine.CurrentStateId, Step::End);
    EXPECT_THROW(VelmoFiniteStateMatchine<Step>(Step::Draw, {&draw, &draw}), std::invalid_argument);
}

}
