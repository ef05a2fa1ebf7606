// The pages of the loading screen, and components for these pages.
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

// A page with a text that says what is being loaded.
class LoadingSubScreenInitialLoading : public Component, public ILoadingSubScreen {
public:
    void Show() override;
    void Hide() override;
private:
    void OnUpdateText(std::string message);
    Ref<Label> TextField_;
    DESCRIBED(LoadingSubScreenInitialLoading);
};

// The progress bar on a page of the loading screen. At first, it fills by itself up to 95%, in about the shortest time for which the page
// is shown. As soon as the loading screen gets reports on the progress, the bar shows the reported values, but never moves back.
class LoadingBar : public Component {
public:
    void UpdateLoadingBarProgress(float progress);
    void Reset() { UpdateLoadingBarProgress(0); }
private:
    void Enabled() override;
    void Step(float seconds) override;
    void Follow(float progress);
    bool mHasReport = false;
    Ref<Image> InnerLoadingImage_;
    DESCRIBED(LoadingBar);
};

// The hero on a loading page. Players see the page often, so the hero doesn't always look the same: the pose and the face are those of the
// template, or one of the pairs in Others_, such as "Waving Happy".
class LoadingPageHero : public Component {
    void Enabled() override;
    Array<std::string> Others_;
    DESCRIBED(LoadingPageHero);
};

// Shows a random tip: half of the time about the current hero, and otherwise about the game. If there are no tips, the page keeps the text
// of its template.
class LoadingTipsAndHintsHandler : public Component {
    void Enabled() override;
    Ref<Label> TipsHeader_, TipsBody_;
    DESCRIBED(LoadingTipsAndHintsHandler);
};
