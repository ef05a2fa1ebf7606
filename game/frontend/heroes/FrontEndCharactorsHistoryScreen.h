// The heroes' changing room: a locker for each. A touched one opens, and tells about its hero.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/frontend/hub/HubScreen.h"

namespace engine { class Button; class Graphic; class Label; class LayoutElement; class Puppet; }
class FlashNewsUIHandler;
class FrontEndCharactorsHistoryScreen;
class FrontEndUIController;

ENUM(AlterEgoShowingEnum, Civilian, Hero)

// A hero's locker. Its bio unfolds beside it, and turns round to tell of the hero's other self, when there is one.
class FrontEndPanel : public Component {
public:
    void Initialise(int id, Ref<FrontEndUIController> controller, std::shared_ptr<const Hero> hero);
    void ShowPanel();
    void HidePanel() { mTargetWidth = 0; }
    void OnClickPanel();
    void OnClickEgo();
    void OnClickPlay();                        // with cards
    void OnClickStart();                       // a story

private:
    void Step(float seconds) override;
    void ShowActor();
    void ReportBio() const;
    void TriggerOnReadEvent() const;
    ActorRecord OtherSelf() const;
    FrontEndCharactorsHistoryScreen& Screen() const;

    Ref<LayoutElement> LayoutElement_;
    Ref<Label> HeroNameField_, TextPanel_, EgoButtonText_;
    Ref<Object> EgoButton_, StartButton_, StoriesButton_;
    Ref<Object> Sheet_;                        // turns round with the bio
    Ref<Puppet> HeroImage_;
    Ref<Graphic> Door_;
    Text AlterEgoText = "ALTER EGO", HeroText = "HERO";        // on the button that turns the bio round
    std::shared_ptr<const Hero> mHero;
    Ref<FrontEndUIController> mController;
    int mID = 0;                               // its place in the row
    float TurnSeconds = 1;                     // of the sheet
    float mTargetWidth = 0;
    AlterEgoShowingEnum mAlterEgoShowing = AlterEgoShowingEnum::Hero;
    DESCRIBED(FrontEndPanel);
};

// The row of lockers, of which one is open at a time.
class FrontEndUIController : public Component {
public:
    float RevealSpeed = 2;                     // at which they open and close
    float RevealWidth() const;                 // how far

    void Initialize(Ref<Object> design, Ref<Object> row);      // one for each hero
    bool IsInitialized() const { return !mPanels.empty(); }
    void Show() { OnClickBack(); }             // all of them closed
    void OnClickPanel(int id);                 // opens it, or closes it again
    bool OnClickBack();                        // false: none was open
    bool IsPanelCurrentlySelected(int id) const { return id == mSelectedPanelID; }

private:
    static constexpr int None = -1;
    float RevealWidth16X9 = 500, RevealWidth4X3 = 500;
    std::vector<Ref<FrontEndPanel>> mPanels;   // by id
    int mSelectedPanelID = None;
    DESCRIBED(FrontEndUIController);
};

class FrontEndCharactorsHistoryScreen : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::CharacterHistorySelectionScreen; }
    void Show() override;
    void Back() override;                      // first closes an open locker
    void OnClickPanel(int id);                 // a locker was touched
    void ShowOnMap(const std::string& heroId);                 // who plays there from now on
    void OnUserSelectStart(const std::string& heroId);         // all stories that this hero can play
    void OpenIssueSelectScreen(const std::string& heroId);     // by story

private:
    Ref<Object> ScrollItemTemplate, RootOfScrollViewContent;
    Ref<FrontEndUIController> UIController;
    Ref<FlashNewsUIHandler> FlashNewsHanlder;
    DESCRIBED(FrontEndCharactorsHistoryScreen);
};
