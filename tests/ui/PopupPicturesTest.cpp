// Tests two shared popups and the back button in a view of the game, and saves their pictures in build/pictures/.
#include "engine/screen/Image.h"
#include "engine/sound/Sound.h"
#include "game/ui/BtnBackWidgets.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

struct LeaveOrStay : Component {
    std::string answer;
    void Stay() { answer = "stay"; }
    void Leave() { answer = "leave"; }
};

struct PopupPictures : ::testing::Test {
    TestGame game{"03_Audio", "12_UI"};
    void SetUp() override { VelmoUIManager::Get()->OpenUIView(ViewID::InitialLanding); }
    UIPopupCollection& popups() { return VelmoUIManager::Get()->ActiveOverlayView()->PopupLibrary(); }
};

TEST_F(PopupPictures, TappingAnAnswerCallsItsActionAndHidesThePopup) {
    auto asker = game.add("<object/>")->add<LeaveOrStay>();
    auto popup = popups().GetPopUp<GenericTwoButtonConfirmationPopup>(GlobalPopUps::GenericTwoButtonConfirmationPopup);
    popup->SetText(
        "Are you sure you want to return to the main menu? The heroes will wait for you.", "Yes", "Stay here", "Leave the story?");
    popup->SetActions(Action(asker.get(), &LeaveOrStay::Leave), Action(asker.get(), &LeaveOrStay::Stay));
    popup->Show();
    EXPECT_TRUE(game.scenes.find("UIPopup")->get<Sound>()->isPlaying());
    game.frames(30);
    game.picture("popup-two-buttons");
    game.tap("\"Stay here\"");
    EXPECT_EQ(asker->answer, "stay");
    EXPECT_FALSE(popup->IsVisible());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// Children who can't read yet choose by the pictures.
TEST_F(PopupPictures, EachAnswerShowsOnlyThePictureOfThisQuestion) {
    AskFirst("GO HOME?", "", {"UI/Icons/Home", heroInTheStreet}, {});
    game.frames();
    AskFirst("DELETE COMIC?", "", {"UI/Icons/ThrowAway", "UI/Icons/KeepComic"}, {});
    game.frames(2);
    for (auto& [answer, picture] : {std::pair("Option01", "UI/Icons/ThrowAway"), {"Option02", "UI/Icons/KeepComic"}}) {
        auto icon = game.Player::find(answer)->find("Icon");
        EXPECT_TRUE(icon->get<Image>()->isEnabled() && icon->get<Image>()->drawing == Drawing::load(picture)) << answer;
        EXPECT_EQ(icon->childCount(), 0u) << answer;
    }
}

TEST_F(PopupPictures, PopupCoversTheBackButtonUntilItIsClosed) {
    auto popup = popups().GetPopUp<GenericOneButtonConfirmationPopup>(GlobalPopUps::GenericOneButtonConfirmationPopup);
    popup->SetText("Well done!", "You found every word of this street.", "Go on");
    popup->Show();
    auto corner = game.add(R"(<object at="fill"><Canvas order="5"/><object at="fill"><Image colour="sky"/></object>
      <template from="Prefabs/UI/Widgets/BtnBackWidgets" at="top-left" position="60 -40"/></object>)");
    auto back = corner->findBelow<BtnBackWidgets>();
    back->SetCustomColor({0.94f, 0.38f, 0.35f}, {1, 0.82f, 0.29f}, {1, 1, 1});
    Counter pressed(back->OnClickEvent);
    game.frames(30);
    game.picture("popup-one-button");
    EXPECT_THROW(game.tap("BtnBackWidgets"), std::runtime_error);          // covered by the popup
    game.tap("Option01");
    EXPECT_FALSE(popup->IsVisible());
    game.tap("BtnBackWidgets");
    EXPECT_EQ(pressed, 1);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

}
