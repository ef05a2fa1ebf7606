#include "engine/resources/Resources.h"
#include "engine/screen/Label.h"
#include "game/frontend/hub/FrontEndPopups.h"
#include "game/ui/ConfirmationPopups.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>

namespace {

using ::testing::ElementsAre;

struct Asker : Component {
    std::vector<std::string> answers;
    Ref<GenericTwoButtonConfirmationPopup> popup;
    void Yes() { answers.push_back("yes"); }
    void No() { answers.push_back("no"); }
    void Heard(Ref<UIPopupBase> which) { answers.push_back(which == popup ? "heard" : "another"); }
    void AskAgain() { popup->SetActions(Action(this, &Asker::Yes), nullptr); popup->Show(); }
};

TEST(ConfirmationPopups, AnswerCallsItsActionOnceAndHidesThePopup) {
    TestWorld world;
    setPalette("sun #ffd24a paper #fffdf5");  // the colours of the answers
    auto popup = world.add(R"(<object name="Question">
      <GenericTwoButtonConfirmationPopup Root="Root" Text="Body" Option01Text="Yes" Option02Text="No" TitleText="Title" Picture01="First/Icon" Picture02="Second/Icon"/>
      <object name="Root"><object name="Title"><Label/></object><object name="Body"><Label/></object>
        <object name="Yes"><Label/></object><object name="No"><Label/></object>
        <object name="First"><Image/><object name="Icon"><Image/></object></object><object name="Second"><Image/><object name="Icon"><Image/></object></object></object>
    </object>)")->get<GenericTwoButtonConfirmationPopup>();
    auto asker = world.add("<object/>")->add<Asker>();
    asker->popup = popup;

    popup->SetText("Leave?", "Yes", "No", "A question");
    EXPECT_EQ(popup->object().find("Root/Title")->get<Label>()->text, "A question");
    EXPECT_EQ(popup->object().find("Root/Yes")->get<Label>()->text, "Yes");

    popup->OnPressOption02.add(asker.get(), &Asker::Heard);
    popup->SetActions(Action(asker.get(), &Asker::Yes), Action(asker.get(), &Asker::No));
    popup->Show();
    popup->OnClickOption02();
    popup->OnClickOption02();
    EXPECT_THAT(asker->answers, ElementsAre("heard", "no"));
    EXPECT_FALSE(popup->IsVisible());

    popup->SetActions(Action(asker.get(), &Asker::AskAgain), nullptr);
    popup->Show();
    popup->OnClickOption01();
    EXPECT_TRUE(popup->IsVisible()) << "the action of an answer can show the popup again";
    popup->OnClickOption01();
    EXPECT_THAT(asker->answers, ElementsAre("heard", "no", "yes"));
    EXPECT_FALSE(popup->IsVisible());
}

// One handler of the answer throws an exception, the other one shows the same popup again, with a new handler.
TEST(ConfirmationPopups, HandlerCanShowTheSamePopupAgainWithANewHandler) {
    TestWorld world;
    auto popup = world.add(R"(<object name="Tip"><FrontEndGenericTutorialPopup Root="Root"/><object name="Root"/></object>)")
        ->get<FrontEndGenericTutorialPopup>();
    std::vector<std::string> answers;
    auto onAnswer = [&](auto handler) { popup->OnPressOption01.add(popup.get(), [=](Ref<UIPopupBase>) { handler(); }); };
    onAnswer([] { throw std::runtime_error("fault in a handler"); });
    onAnswer([&] {
        answers.push_back("first");
        onAnswer([&] { answers.push_back("second"); });
        popup->Show();
    });
    popup->Show();
    popup->OnClickOption01();
    EXPECT_TRUE(popup->IsVisible());
    EXPECT_THAT(world.errors(), ElementsAre(::testing::HasSubstr("fault in a handler")));
    popup->OnClickOption01();
    popup->OnClickOption01();                  // a second touch on the hidden popup
    EXPECT_FALSE(popup->IsVisible());
    EXPECT_THAT(answers, ElementsAre("first", "second"));
}

}
