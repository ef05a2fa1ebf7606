// The heroes' changing room: a locker for each. A touched one opens, and tells about its hero.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/frontend/hub/HubScreen.h"

namespace engine { class Button; class Graphic; class Label; class LayoutElement; class Puppet; }
class FlashNewsUIHandler;
class FrontEndCharactorsHistoryScreen;

ENUM(AlterEgoShowingEnum, Civilian, Hero)

// A hero's locker. Its bio unfolds beside it, and turns round to tell of the hero's other self, when there is one.
class FrontEndPanel : public Component {
public:
    void Initialise(Ref<FrontEndCharactorsHistoryScreen> screen, std::shared_ptr<const Hero> hero);
    void ShowPanel(float width);
    void SetSpeed(float speed) { mSpeed = speed; }             // at which it opens and closes
    void HidePanel() { mTargetWidth = 0; }
    void OnClickPanel();
    void OnClickEgo();
    void OnClickStart();
    void OnClickStories();
    bool IsOpen() const { return mTargetWidth > 0; }

private:
    void Step(float seconds) override;
    void ShowActor();
    void ReportBio() const;
    void TriggerOnReadEvent() const;
    ActorRecord OtherSelf() const;

    Ref<LayoutElement> LayoutElement_;
    Ref<Label> HeroNameField_, TextPanel_, EgoButtonText_;
    Ref<Object> EgoButton_, StartButton_, StoriesButton_;
    Ref<Object> Sheet_;                        // turns round with the bio
    Ref<Puppet> HeroImage_;
    Ref<Graphic> Door_;
    Text AlterEgoText = "ALTER EGO", HeroText = "HERO";        // on the button that turns the bio round
    std::shared_ptr<const Hero> mHero;
    Ref<FrontEndCharactorsHistoryScreen> mScreen;
    float TurnSeconds = 1;                     // of the sheet
    float mTargetWidth = 0, mSpeed = 0;
    AlterEgoShowingEnum mAlterEgoShowing = AlterEgoShowingEnum::Hero;
    DESCRIBED(FrontEndPanel);
};

class FrontEndCharactorsHistoryScreen : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::CharacterHistorySelectionScreen; }
    void Show() override;
    void Back() override;                      // first closes an open locker
    void OnClickPanel(FrontEndPanel& panel);   // opens it, or closes all when it was open
    void OnUserSelectStart(const std::string& heroId);         // to the map, with this hero
    void ShowIssuesOf(const std::string& heroId);              // all that this hero can play

private:
    void Initialize();
    Ref<Object> ScrollItemTemplate, RootOfScrollViewContent;
    Ref<FlashNewsUIHandler> FlashNewsHanlder;
    float RevealSpeed = 2, RevealWidth16X9 = 500, RevealWidth4X3 = 500;        // how a locker opens, and how far
    std::vector<Ref<FrontEndPanel>> mCharactorPanels;          // made when it is first shown
    DESCRIBED(FrontEndCharactorsHistoryScreen);
};
