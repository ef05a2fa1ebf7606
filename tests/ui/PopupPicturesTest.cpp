// The shared popups and widgets as players meet them, in a view of the game. Their pictures are in build/pictures/.
#include "engine/resources/Resources.h"
#include "engine/screen/Input.h"
#include "engine/sound/Sound.h"
#include "game/ui/BtnBackWidgets.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace {

struct Asker : Component {
    std::string answer;
    void Stay() { answer = "stay"; }
    void Leave() { answer = "leave"; }
};

struct PopupPictures : ::testing::Test {
    TestScreen world;
    void SetUp() override {
        useResources(world);
        world.scenes.load("03_Audio");
        world.scenes.load("12_UI");
        world.step(0);
        VelmoUIManager::Get()->OpenUIView(ViewID::InitialLanding);
    }
    UIPopupCollection& popups() { return VelmoUIManager::Get()->ActiveOverlayView()->PopupLibrary(); }
    void tap(Ref<Object> target) {
        auto place = *screen().toScreen(*target, target->transform.toWorld(target->transform.rectangle().centre()));
        for (auto kind : {InputEvent::Press, InputEvent::Release}) input().take({.kind = kind, .position = place});
        world.frames(2);
    }
};

TEST_F(PopupPictures, AQuestionIsAnsweredByATap) {
    auto asker = world.add("<object/>")->add<Asker>();
    auto popup = popups().GetPopUp<GenericTwoButtonConfirmationPopup>(GlobalPopUps::GenericTwoButtonConfirmationPopup);
    popup->SetText("Are you sure you want to return to the main menu? The heroes will wait for you.", "Yes", "Stay here", "Leave the story?");
    popup->SetActions(Action(asker.get(), &Asker::Leave), Action(asker.get(), &Asker::Stay));
    popup->Show();
    EXPECT_TRUE(world.scenes.find("UIPopup")->get<Sound>()->isPlaying());
    world.frames(30);
    world.picture("popup-two-buttons");
    tap(world.scenes.find("Option02"));                    // the first of that name is this popup's
    EXPECT_EQ(asker->answer, "stay");
    EXPECT_FALSE(popup->IsVisible());
    EXPECT_THAT(world.errors(), testing::IsEmpty());
}

TEST_F(PopupPictures, ANoticeHasOneButtonAndTheBackButtonWearsTheHerosColours) {
    auto popup = popups().GetPopUp<GenericOneButtonConfirmationPopup>(GlobalPopUps::GenericOneButtonConfirmationPopup);
    popup->SetText("Well done!", "You found every word of this street.", "Go on");
    popup->Show();
    auto corner = world.add(R"(<object at="fill"><Canvas order="5"/><object at="fill"><Image colour="sky"/></object>
      <template from="Prefabs/UI/Widgets/BtnBackWidgets" at="top-left" position="60 -40"/></object>)");
    auto back = corner->findBelow<BtnBackWidgets>();
    back->SetCustomColor({0.94f, 0.38f, 0.35f}, {1, 0.82f, 0.29f}, {1, 1, 1});
    Counter pressed(back->OnClickEvent);
    world.frames(30);
    world.picture("popup-one-button");
    tap(&back->object());
    EXPECT_EQ(pressed, 0);                                 // the popup keeps touches away
    tap(world.scenes.find("Option01"));
    EXPECT_FALSE(popup->IsVisible());
    tap(&back->object());
    EXPECT_EQ(pressed, 1);
    EXPECT_THAT(world.errors(), testing::IsEmpty());
}

}
