#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Slider.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/ui/BtnBackWidgets.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/TraversalUIView.h"
#include "game/world/view/StartEventWidget.h"
#include "game/world/view/VelmoTraversalScreen.h"
#include "tests/TestGame.h"

namespace {

struct Missions : Component, IMissions {
    int started = 0, cleared = 0;
    void StartActiveEvent() override { ++started; }
    void ClearMission() override { ++cleared; }
    bool IsSandboxModeOn() const override { return false; }
    DESCRIBED(Missions);
};
DESCRIBE(Missions)

struct CityScreen : testing::Test {
    TestGame game{"12_UI"};
    Ref<Missions> missions = game.add("<object><Missions/></object>")->get<Missions>();
    Ref<UIOverlayViewBase> view;
    Ref<VelmoTraversalScreen> screen;
    CityScreen() {
        game.add("<object><GameContextManager/><UserSaveDataManager/><HeroSettingsManager/></object>");
        VelmoUIManager::Get()->OpenUIView(ViewID::TraversalView);
        view = VelmoUIManager::Get()->ActiveOverlayView();
        screen = view->GetActiveScreen().as<VelmoTraversalScreen>();
        game.run(0.1);
    }
};

TEST_F(CityScreen, ShowsTheNumberOfCoinsAndTheProgress) {
    for (auto& [count, text] : {std::pair{0, "00"}, {7, "07"}, {120, "120"}}) {
        screen->UpdateTokenValue(count);
        EXPECT_EQ(screen->TokenText_->text, text);
    }
    auto progress = screen->GameProgressSlider();
    progress->AnimateSlider(3, 1, 10);
    EXPECT_EQ(progress->ProgressNumberText_->text, "3/10");
    EXPECT_NEAR(progress->Slider_->value(), 0.1, 0.01);
    game.run(5);
    EXPECT_FLOAT_EQ(progress->Slider_->value(), 0.3f);
    progress->AnimateSlider(3, 1, 0);          // the maximum is 0, so the bar must be empty
    game.run(1);
    EXPECT_EQ(progress->Slider_->value(), 0);
}

TEST_F(CityScreen, AlterEgoIconPulsesAfterTheProgressBarIsFull) {
    auto progress = screen->GameProgressSlider();
    progress->SetProgressionType(true);
    progress->AnimateSlider(4, 3, 4);
    progress->PulseAlterEgoQuest();
    float largest = 1;
    for (int i = 0; i < 300; ++i) {
        game.frames(1);
        float size = progress->AlterEgoImage_->transform().scale().x;
        EXPECT_FALSE(progress->IsAnimating() && size > 1.05f);
        largest = std::max(largest, size);
    }
    EXPECT_GT(largest, 1.2f);
}

TEST_F(CityScreen, StartButtonStartsOneEventEachTimeItIsShown) {
    auto button = view->WidgetsCollection().GetWidget<StartEventWidget>(Widgets::StartEventWidget);
    button->Show();
    button->OnClickLetsGoButton();
    button->OnClickLetsGoButton();
    EXPECT_EQ(missions->started, 1);
    // The event didn't begin, for example because the hero had just left it. When the button is shown again, it must work again.
    button->Show();
    button->OnClickLetsGoButton();
    EXPECT_EQ(missions->started, 2);
}

TEST_F(CityScreen, BackButtonAsksBeforeItEndsTheMission) {
    view->WidgetsCollection().GetWidget<BtnBackWidgets>(Widgets::BtnBackWidgets)->OnClickButton();
    auto question = view->PopupLibrary().GetPopUp<GenericTwoButtonConfirmationPopup>(GlobalPopUps::GenericTwoButtonConfirmationPopup);
    EXPECT_TRUE(question->IsVisible());
    EXPECT_EQ(missions->cleared, 0);
    question->OnClickOption02();
    EXPECT_FALSE(question->IsVisible());
    EXPECT_EQ(missions->cleared, 0);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(CityScreen, ChoosingToStayInTheCityAfterAnActShowsTheCityScreenAgain) {
    auto saves = UserSaveDataManager::Get();
    auto act = std::make_shared<UserIssueProfile>();
    act->WordsWon = {"Seize", "Thoughtfully", "Investigate", "Hurl"};
    auto series = std::make_shared<UserSeriesProfile>();
    series->Acts.push_back(act);
    saves->SetActiveUserSeriesData(series);
    view.as<TraversalUIView>()->OpenEndGameScreen();
    game.run(1);
    EXPECT_TRUE(game.sees("LEVEL 1 COMPLETED") && game.sees("seize"));
    game.picture("story-words");
    game.tap("LevelComplete/Root/Stage/Close");
    game.run(0.5);
    game.picture("story-end");
    EXPECT_TRUE(game.sees("Read my comic"));
    game.tap("\"Stay in the city\"");
    game.run(0.5);
    game.picture("story-free-roam");
    EXPECT_TRUE(game.sees("FREE ROAM?"));
    game.tap("\"Yes\"");
    game.run(0.5);
    EXPECT_FALSE(game.sees("Read my comic"));
    EXPECT_EQ(view->GetActiveScreen(), screen);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

}
