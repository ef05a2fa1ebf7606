// The mode between two stories. It opens its view, whose pages lead to all other modes; and every other mode comes back here.
//
//   FrontEndContext::OpenFrontEnd(FrontEndUIViewScreens::FrontEndMyComicBrowser);
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/kernel/GameContext.h"
#include "game/world/view/IComicShelf.h"

class FrontEndContext : public Component, public IGameContext, public IComicShelf, public Tarnwick::NASPickACard::GamePlay::ITrickPages {
public:
    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::FrontEnd; }
    void ChooseForShortcut(std::vector<std::string>& words) override;          // a page, and the map behind it waits until it is seen

    void OverrideLandingScreen(EnumName newLandingScreen);     // for the next visit alone
    bool OverrideLandingContext = false;
    EnumName LandingScreen = FrontEndUIViewScreens::CharacterHistorySelectionScreen;

    static Ref<FrontEndContext> Find();                        // the game's, or none
    void GoToMyComics() override { OpenFrontEnd(FrontEndUIViewScreens::FrontEndMyComicBrowser); }
    static void OpenFrontEnd(EnumName screen);            // from another mode, to this page
    void ShowTricksNext() override { ShowsTricks = true; }
    bool ShowsTricks = false;                                  // after a run; the hero's deck opens on that page, once

    DESCRIBED(FrontEndContext);
};
