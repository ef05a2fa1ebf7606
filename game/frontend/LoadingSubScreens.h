// What the loading screen shows while it covers the game.
#pragma once
#include "game/Game.h"
#include "game/kernel/LoadingScreen.h"

namespace engine { class Image; class Label; }

class LoadingSubScreenGeneric : public Component, public ILoadingSubScreen {
public:
    void Show() override { object().setActive(true); }
    void Hide() override;
    DESCRIBED(LoadingSubScreenGeneric);
};

// Shows what is being loaded.
class LoadingSubScreenInitialLoading : public Component, public ILoadingSubScreen {
public:
    void Show() override;
    void Hide() override;
private:
    void OnUpdateText(std::string message);
    Ref<Label> TextField_;
    DESCRIBED(LoadingSubScreenInitialLoading);
};

// A bar that fills from 0 to 1. It follows the loading screen's progress when somebody tells it. Until then it fills over the time
// for which its page stays at least, all but the last bit.
class LoadingBar : public Component {
public:
    void UpdateLoadingBarProgress(float progress);
    void Reset() { UpdateLoadingBarProgress(0); }
private:
    void Enabled() override;
    void Step(float seconds) override;
    void Follow(float progress);
    bool mIsTold = false;
    Ref<Image> InnerLoadingImage_;
    DESCRIBED(LoadingBar);
};

// The hero of a page, who is seen often: each time they stand there in another way, their own or one of these, "Waving Happy".
class LoadingPageHero : public Component {
    void Enabled() override;
    Array<std::string> Others_;
    DESCRIBED(LoadingPageHero);
};

// Something to read meanwhile: half of the time about the chosen hero, half of the time about the game. Three are drawn, and the one that
// was read least is shown. Where nobody has written anything, the page's own text stays.
class LoadingTipsAndHintsHandler : public Component {
    void Enabled() override;
    Ref<Label> TipsHeader_, TipsBody_;
    DESCRIBED(LoadingTipsAndHintsHandler);
};
