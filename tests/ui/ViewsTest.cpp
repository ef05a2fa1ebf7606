// Tests views with their screens, widgets and popups, which are built from small templates.
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "game/ui/BtnBackWidgets.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIScreenCollection.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

ENUM(Pages, Map, Heroes, Comics)
ENUM(GardenViews, Garden)
ENUM(ItsPopups, NarrativePopUp, Farewell)

struct Page : UIOverlayScreenBase {
    Pages id{};
    EnumName GetScreenId() const override { return id; }
    void Construct(Ref<UIViewBase> view) override { UIOverlayScreenBase::Construct(view); say("constructed"); }
    void Show() override {
        UIOverlayScreenBase::Show();
        say("shown");
        if (auto next = std::exchange(leadsTo, {})) view().as<UIOverlayViewBase>()->ShowScreen(next);
    }
    void Hide() override { UIOverlayScreenBase::Hide(); say("hidden"); }
    EnumName leadsTo;                          // if set, the next call of Show() switches to this screen, and clears the member
    void Back() override { say("asked to go back"); }
    void say(const char* what) { callLog.push_back(object().name + " " + what); }
    Ref<UIViewBase> view() const { return mViewBaseContainer; }
    DESCRIBED(Page);
};
DESCRIBE(Page, BASE(UIOverlayScreenBase), MEMBER(id))

struct HubView : UIOverlayViewBase {
    void OpenUiView() override { UIOverlayViewBase::OpenUiView(); callLog.push_back("overlay opened"); }
    void HideUiView() override { UIOverlayViewBase::HideUiView(); callLog.push_back("overlay hidden"); }
    void OnFinishLoadAllSecondaryViews() override { callLog.push_back("all parts there"); }
    DESCRIBED(HubView);
};
DESCRIBE(HubView, BASE(UIOverlayViewBase))

struct HubPart : UISecondaryViewBase {
    void OpenUiView() override { UISecondaryViewBase::OpenUiView(); callLog.push_back(object().name + " opened"); }
    void HideUiView() override { UISecondaryViewBase::HideUiView(); callLog.push_back(object().name + " hidden"); }
    DESCRIBED(HubPart);
};
DESCRIBE(HubPart, BASE(UISecondaryViewBase))

struct Banner : UIWidgetBase {
    EnumName GetUIWidgetId() const override { return Widgets::FrontEndEventBannerWidget; }
    Ref<UIViewBase> view() const { return mViewContainer; }
    DESCRIBED(Banner);
};
DESCRIBE(Banner, BASE(UIWidgetBase))

struct Note : UIPopupBase {
    ItsPopups id{};
    int constructed = 0;
    EnumName GetPopupId() const override { return id; }
    void Construct() override { ++constructed; }
    DESCRIBED(Note);
};
DESCRIBE(Note, BASE(UIPopupBase), MEMBER(id))

struct Views : ::testing::Test {
    TestWorld world;
    Ref<VelmoUIManager> ui;

    void SetUp() override {
        callLog.clear();
        world.templates["Prefabs/UI/Widgets/FrontEndEventBannerWidget"] =
            "<object name='Banner' size='300 80'><Banner RootObject='Root'/><object name='Root'/></object>";
        world.templates["Heroes"] = "<object name='heroes'><Page id='Heroes' ExtendedToScreenSpaceUI='true'/></object>";
        world.templates["Note"] = "<object name='Note'><Note Root='Root'/><object name='Root'/></object>";
        world.templates["Prefabs/UI/FrontEndViewUI"] = R"(<object name="Hub">
          <HubView RootOfUi="Root" DefaultScreen="Map" HaveUIExtendedToScreenSpace="true" HaveUIExtendedTo3DUISpace="true"/>
          <object name="Root">
            <object name="map"><Page id="Map"/></object>
            <object name="Heroes slot"><UIScreenSlot ScreenPrefab="@Heroes" HideScreenOnAwake="true"/></object>
            <object name="Banner slot" size="400 100"><WidgetSlot WidgetId="FrontEndEventBannerWidget"
              OffsetMin="10 5" OffsetMax="110 25" AnchoredPos="3 4 5" AnchorMax="1 0"/></object>
            <object name="Note slot"><UIPopupSlot PopUpPrefab="@Note"/></object>
          </object>
        </object>)";
        world.templates["Prefabs/UI/FrontEndViewUI-ScreenSpace"] = R"(<object name="screen part"><HubPart RootOfUi="Root"/>
          <object name="Root"><object name="heroes behind"><Page id="Heroes"/></object></object></object>)";
        world.templates["Prefabs/UI/FrontEndViewUI-WorldSpace"] = R"(<object name="world part"><HubPart RootOfUi="Root"/>
          <object name="Root"><object name="map behind"><Page id="Map"/></object></object></object>)";
        world.templates["Prefabs/UI/ComicViewerViewUI"] = "<object name='Comics'><HubView RootOfUi='Root'/><object name='Root'/></object>";
        world.load("12_UI", R"(<scene><object name="UI"><VelmoUIManager UIRoot="Overlay" UIRootScreenSpace="Screen" UIRootWordSpace="World"/>
          <object name="Overlay"/><object name="Screen"/><object name="World"/></object></scene>)");
        ui = VelmoUIManager::Get();
    }
    UIOverlayViewBase& open() {
        ui->OpenUIView(ViewID::FrontEndView);
        return *ui->ActiveOverlayView();
    }
};

TEST_F(Views, OpensAllPartsOfAViewInOrderAndClosesThem) {
    open();
    auto lines = takeCallLog();
    EXPECT_THAT(std::vector(lines.end() - 6, lines.end()),
        ElementsAre("map shown", "overlay opened", "screen part opened", "map behind shown", "world part opened", "all parts there"));
    EXPECT_EQ(ui->LoadedUIViews().size() + ui->LoadedScreenSpaceUIViews().size() + ui->LoadedWorldSpaceUIViews().size(), 3u);
    ui->CloseUiView(ViewID::FrontEndView);
    EXPECT_THAT(takeCallLog(), ElementsAre("overlay hidden", "world part hidden", "screen part hidden"));
    EXPECT_FALSE(ui->ActiveOverlayView());
    EXPECT_TRUE(ui->LoadedUIViews().empty());
    world.step(0);
    EXPECT_EQ(world.scenes.find("Overlay")->childCount(), 0u);
}

TEST_F(Views, ViewDestroyedWithoutBeingClosedCanBeOpenedAgain) {
    open().object().destroyNow();
    ui->CloseUiView(ViewID::FrontEndView);
    open().object().destroyNow();
    EXPECT_TRUE(open().isActive());
    EXPECT_EQ(ui->ActiveOverlayView(), ui->LoadedUIViews().begin()->second);
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Views, ScreensWithTheSameIdInOtherPartsAreShownAndHiddenTogether) {
    auto& view = open();
    takeCallLog();
    view.ShowScreen(Pages::Heroes);
    EXPECT_THAT(takeCallLog(), ElementsAre("map hidden", "heroes shown", "heroes behind shown"));
    view.ShowScreen(Pages::Comics);
    EXPECT_THAT(takeCallLog(), IsEmpty());
    view.ShowScreen(Pages::Map);
    EXPECT_THAT(takeCallLog(), ElementsAre("heroes hidden", "heroes behind hidden", "map shown"));
    auto& history = view.ScreenCollection().ActiveScreenHistory();
    EXPECT_TRUE(history.IsTop(Pages::Map));
    EXPECT_EQ(history.GetElementAt(1), Pages::Heroes);
    EXPECT_EQ(view.GetActiveScreen().as<Page>()->view(), &view);
}

TEST_F(Views, ScreenCanSwitchToAnotherOneWhileItIsBeingShown) {
    auto& view = open();
    takeCallLog();
    view.GetScreen(Pages::Heroes).as<Page>()->leadsTo = Pages::Map;
    view.ShowScreen(Pages::Heroes);
    EXPECT_THAT(takeCallLog(), ElementsAre("map hidden", "heroes shown", "heroes hidden", "heroes behind hidden", "map shown"));
    EXPECT_EQ(view.GetActiveScreen(), view.GetScreen(Pages::Map));
}

TEST_F(Views, DuplicateScreenIdsAreReportedAndNoScreenIsAvailable) {
    world.templates["Prefabs/UI/ComicViewerViewUI"] = R"(<object name="Comics"><HubView RootOfUi="Root"/>
      <object name="Root"><Page id="Map"/><Page id="Map"/><Page id="Heroes"/></object></object>)";
    ui->OpenUIView(ViewID::ComicViewerView);
    EXPECT_FALSE(ui->ActiveOverlayView()->GetScreen(Pages::Heroes));
    EXPECT_THAT(world.errors(), ElementsAre(HasSubstr("two screens Map")));
}

TEST_F(Views, WidgetSlotSetsThePositionAndTheViewOfItsWidget) {
    auto& view = open();
    auto banner = view.WidgetsCollection().GetWidget<Banner>(Widgets::FrontEndEventBannerWidget);
    EXPECT_EQ(banner->view(), &view);
    auto& bannerTransform = banner->transform();
    EXPECT_EQ(bannerTransform.size(), (Vector2{100, 20}));
    EXPECT_EQ(bannerTransform.position(), Vector3(3, 4, 5));
    EXPECT_EQ(bannerTransform.rectangle().size, (Vector2{500, 20}));  // the slot's width of 400, plus the banner's own width of 100
    banner->Hide();
    EXPECT_TRUE(banner->object().isActive());
    EXPECT_FALSE(banner->object().find("Root")->isActive());
    EXPECT_FALSE(view.WidgetsCollection().GetWidget(Widgets::DialogWidget));
}

TEST_F(Views, MissingViewTemplateKeepsTheActiveView) {
    auto& view = open();
    ui->OpenUIView(ViewID::VelmoNewsView);
    EXPECT_THAT(world.errors().back(), HasSubstr("UI Path: [Prefabs/UI/VelmoNewsViewUI] does not exist!"));
    ui->CloseUiView(ViewID::ComicViewerView);              // has no effect, because this view isn't open
    EXPECT_EQ(ui->ActiveOverlayView(), &view);
}

TEST_F(Views, BackButtonAsksOnlyTheVisibleScreenToGoBack) {
    world.templates["Prefabs/UI/Widgets/BtnBackWidgets"] = "<object name='Back'><BtnBackWidgets RootObject='.'/></object>";
    world.templates["Prefabs/UI/GardenUI"] = R"(<object name="Garden"><UIOverlayViewBase RootOfUi="Root" DefaultScreen="Map"/>
      <object name="Root"><object name="map"><Page id="Map"/></object> <object name="heroes"><Page id="Heroes"/></object>
      <WidgetSlot WidgetId="BtnBackWidgets"/></object></object>)";
    ui->OpenUIView(GardenViews::Garden);
    auto view = ui->ActiveOverlayView();
    auto button = view->WidgetsCollection().GetWidget<BtnBackWidgets>(Widgets::BtnBackWidgets);
    view->ShowScreen(Pages::Heroes);
    takeCallLog();
    button->OnClickButton();
    EXPECT_THAT(takeCallLog(), ElementsAre("heroes asked to go back"));
}

TEST_F(Views, ScreensAndPopupsCanBeDefinedWithoutAClass) {
    world.templates["Prefabs/UI/GardenUI"] = R"(<object name="Garden"><UIOverlayViewBase RootOfUi="Root" DefaultScreen="Beds"/>
      <object name="Root"><object name="Beds"><UIOverlayScreenBase/></object><object name="Shed"><UIOverlayScreenBase/></object>
      <object name="Gnome"><UIPopupBase Root="Face"/><object name="Face"/></object></object></object>)";
    ui->OpenUIView(GardenViews::Garden);
    auto view = ui->ActiveOverlayView();
    EXPECT_TRUE(view->PopupLibrary().ContainPopup(EnumName("Gnome")));
    view->ShowScreen(EnumName("Shed"));
    view->Back();
    EXPECT_EQ(view->GetActiveScreen()->object().name, "Beds");
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Views, ErrorsNameTheObjectAndTheMistake) {
    world.templates["Prefabs/UI/GardenUI"] = R"(<object name="Garden"><HubView RootOfUi="Root" DefaultScreen="Maps"/>
      <object name="Root"><object name="map"><Page id="Map"/></object><object name="Corner"><WidgetSlot WidgetId="Gnome"/></object>
      <object name="Tip"><UIPopupSlot/></object><object name="Note"><Note/></object>
      <object name="Beds"><VerticalLayout/><GridLayout/></object></object></object>)";
    ui->OpenUIView(GardenViews::Garden);
    ui->ActiveOverlayView()->ShowScreen(Pages::Comics);
    EXPECT_THAT(world.errors(),
        testing::IsSupersetOf({HasSubstr("Corner stays empty: there is no template Prefabs/UI/Widgets/Gnome"), HasSubstr("Tip stays empty"),
            HasSubstr("Note: Note needs Root"), HasSubstr("Beds has two layouts, VerticalLayout and GridLayout"),
            HasSubstr("Garden has no screen Maps; it has Map"), HasSubstr("Garden has no screen Comics; it has Map")}));
}

TEST_F(Views, ButtonsCanShowScreensAndPopupsWithoutCode) {
    world.templates["Prefabs/UI/GardenUI"] = R"(<object name="Garden"><HubView RootOfUi="Root" DefaultScreen="Map"/>
      <object name="Root"><object name="map"><Page id="Map"/></object><object name="heroes"><Page id="Heroes"/></object>
      <template from="Note"/>
      <Button OnClick="UIOverlayViewBase.ShowScreen(Heroes); Note.Show"/></object></object>)";
    ui->OpenUIView(GardenViews::Garden);
    auto view = ui->ActiveOverlayView();
    view->object().findBelow<Button>()->OnClick();
    EXPECT_TRUE(view->GetScreen(Pages::Heroes)->isActive());
    EXPECT_TRUE(view->PopupLibrary().GetPopUp(ItsPopups::NarrativePopUp)->IsVisible());
    EXPECT_THAT(world.errors(), IsEmpty());
}

// ---- popups in a view

struct Music : Component {
    int lowered = 0, restored = 0;
    void Lower() { ++lowered; }
    void Restore() { ++restored; }
};

TEST_F(Views, PopupsLowerTheMusicUntilTheLastOneIsGone) {
    auto music = world.add("<object/>")->add<Music>();
    auto& popups = open().PopupLibrary();
    auto note = popups.GetPopUp<Note>(GlobalPopUps::NarrativePopUp);
    EXPECT_EQ(note->constructed, 1);
    EXPECT_FALSE(note->IsVisible());
    EXPECT_TRUE(note->object().isActive());
    EXPECT_FALSE(popups.ContainPopup(ItsPopups::Farewell));

    UIPopupBase::OnShowLowerVolumn.add(music.get(), &Music::Lower);
    UIPopupBase::OnHideLouderVolumn.add(music.get(), &Music::Restore);
    note->Show();
    note->Show();
    EXPECT_EQ(music->lowered, 2);
    note->Hide();
    EXPECT_EQ(music->restored, 0);
    note->Hide();
    EXPECT_EQ(music->restored, 1);

    note->Show();
    ui->CloseUiView(ViewID::FrontEndView);                 // closes the view without calling the popup's Hide()
    world.step(0);
    EXPECT_EQ(music->restored, 2);
    EXPECT_THAT(UIPopupBase::ActivePopups(), IsEmpty());

    auto hidden = world.add("<object active='false'><template from='Note'/></object>");        // the popup was never active
    hidden->findAllBelow<Note>(Find::All)[0]->Show();
    hidden->destroyNow();
    EXPECT_EQ(music->restored, 3);
}

TEST_F(Views, AccessToAViewThatWasNotOpenedThrows) {
    auto view = world.add("<object name='Half'><HubView/></object>")->get<HubView>();
    EXPECT_THROW(view->PopupLibrary(), std::logic_error);
    EXPECT_THROW(view->WidgetsCollection(), std::logic_error);
    EXPECT_THROW(view->GetActiveScreen(), std::logic_error);
}

}
