// Opens makers' pages and test scenes from one menu, and takes them away again: ./play development DemoMenu
//
// A new page costs a button there: `<Button OnClick="BrellDemoUIHandler.Open(MyPage)"/>`. Several scenes are written with blanks.
#pragma once
#include "game/Game.h"
#include <vector>

class BrellDemoUIHandler : public Component {
public:
    void OnClickSplashScreenButton();
    void Open(const std::string& scenes);
    // From a page to the menu, with all that the page has loaded; from there to the first screen. Within a tool, a page back
    void OnClickBackButton();

private:
    void Created() override { BackButton->setActive(false); }
    Routine IENULoadAddictive(std::string scenes);

    Ref<Object> BackButton, RootOfSplashScreen, RootOfDemoScene;
    std::vector<std::string> mOlderScenes;     // that were there before the page
    Ref<engine::Run> mPage;                    // that comes, or goes
    DESCRIBED(BrellDemoUIHandler);
};
