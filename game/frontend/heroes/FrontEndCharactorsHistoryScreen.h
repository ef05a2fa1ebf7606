// The page with the heroes' changing room, where each hero has a locker. A touch on a locker opens it, and shows the hero's biography.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/frontend/hub/HubScreen.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Button; class Graphic; class Label; class LayoutElement; class Puppet; }
class FlashNewsUIHandler;
class FrontEndCharactorsHistoryScreen;
class FrontEndUIController;

// Shows all acts (parts of stories) that one hero can play. After a touch on an act, another popup asks whether to start the act or to
// continue it.
class FrontEndIssuesByHeroPopup : public UIPopupBase, public IPopupWithSingleAction {      // the action opens the page of the stories
public:
    void SetUp(const std::string& heroId);
    void OnClickAllStories() { Answer(OnPressOption01Action); }

private:
    Ref<Object> HeroRoot, Tile_;
    int MinumIssuesRequired = 4;               // if the hero has fewer acts, placeholders show that more will come
    DESCRIBED(FrontEndIssuesByHeroPopup);
};

ENUM(AlterEgoShowingEnum, Civilian, Hero)

// A hero's locker. When it opens, a sheet with the biography unfolds beside it. If the hero has an alter ego, the back of the sheet shows
// the biography of the alter ego.
class FrontEndPanel : public Component {
public:
    void Initialise(int id, Ref<FrontEndUIController> controller, std::shared_ptr<const Hero> hero);
    void ShowPanel();
    void HidePanel() { mTargetWidth = 0; }
    void OnClickPanel();
    void OnClickEgo();
    void OnClickPlay();                        // shows the map, where this hero then plays card runs
    void OnClickStart();                       // shows the stories that this hero can play

private:
    void Step(float seconds) override;
    void ShowActor();
    void ShowAlterEgos();
    void ReportBio() const;
    void TriggerOnReadEvent() const;
    ActorRecord AlterEgo() const;
    FrontEndCharactorsHistoryScreen& Screen() const;

    Ref<LayoutElement> LayoutElement_;
    Ref<Label> HeroNameField_, HeroEgo, TextPanel_, EgoButtonText_;           // HeroEgo: names of the hero's alter egos
    Ref<Object> EgoButton_, StartButton_, StoriesButton_;
    Ref<Object> Sheet_;                        // the sheet with the biography
    Ref<Puppet> HeroImage_;
    Ref<Puppet> EgoPicture_;                   // who appears when the sheet is turned
    Ref<Graphic> Door_;
    Text AlterEgoText = "ALTER EGO", HeroText = "HERO";        // captions of the button that turns the sheet
    std::shared_ptr<const Hero> mHero;
    Ref<FrontEndUIController> mController;
    int mID = 0;                               // index in the row of lockers
    float mTargetWidth = 0;
    AlterEgoShowingEnum mAlterEgoShowing = AlterEgoShowingEnum::Hero;
    DESCRIBED(FrontEndPanel);
};

// The row of lockers. At most one of them is open.
class FrontEndUIController : public Component {
public:
    float RevealSpeed = 2;                     // speed at which lockers open and close
    float RevealWidth() const;                 // width of an open locker's sheet

    void Initialize(Ref<Object> design, Ref<Object> row);      // creates a locker for each hero
    bool IsInitialized() const { return !mPanels.empty(); }
    void Show() { OnClickBack(); }             // closes all lockers, because the page always starts with closed ones
    void OnClickPanel(int id);                 // opens the locker with this id, or closes it if it is open
    void OnClickBack();                        // closes all lockers
    bool IsPanelCurrentlySelected(int id) const { return id == mSelectedPanelID; }

private:
    static constexpr int None = -1;
    float RevealWidth16X9 = 500, RevealWidth4X3 = 500;
    std::vector<Ref<FrontEndPanel>> mPanels;   // the index is the locker's id
    int mSelectedPanelID = None;
    DESCRIBED(FrontEndUIController);
};

class FrontEndCharactorsHistoryScreen : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::CharacterHistorySelectionScreen; }
    void Show() override;
    void OnClickPanel(int id);                 // called when a locker was touched
    void ShowOnMap(const std::string& heroId);                 // shows the map, and chooses this hero there
    void OnUserSelectStart(const std::string& heroId);         // shows all stories that this hero can play
    void OpenIssueSelectScreen(const std::string& heroId);     // opens the page of the stories with this hero chosen

private:
    Ref<Object> ScrollItemTemplate, RootOfScrollViewContent;
    Ref<FrontEndUIController> UIController;
    Ref<FlashNewsUIHandler> FlashNewsHanlder;
    DESCRIBED(FrontEndCharactorsHistoryScreen);
};
