// The mode in which the player chooses what to play next. Its view has many pages, such as the map, the stories and the player's comics.
// Code in another mode can switch to the front end and choose the page that is shown first:
//
//   FrontEndContext::OpenFrontEnd(FrontEndUIViewScreens::FrontEndMyComicBrowser);
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/kernel/GameContext.h"
#include "game/world/view/IComicShelf.h"

class FrontEndContext : public Component, public IGameContext, public IComicShelf {
public:
    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::FrontEnd; }
    // For developers: the first of `words` is the id of the page to open
    void ChooseForShortcut(std::vector<std::string>& words) override;

    void OverrideLandingScreen(EnumName newLandingScreen); // changes the first page, but only for the next time that the front end opens
    bool OverrideLandingContext = false;
    EnumName LandingScreen = FrontEndUIViewScreens::CharacterHistorySelectionScreen;

    static Ref<FrontEndContext> Find();                        // null if the game doesn't have this mode
    void GoToMyComics() override { OpenFrontEnd(FrontEndUIViewScreens::FrontEndMyComicBrowser); }
    static void OpenFrontEnd(EnumName screen);            // switches to the front end, and shows this page first

    DESCRIBED(FrontEndContext);
};
