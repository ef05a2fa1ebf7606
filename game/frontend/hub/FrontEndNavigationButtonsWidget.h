// The row of buttons below the story pages: news, achievements, heroes, my comics, the first steps, and the grown-ups' corner, always in
// this order.
// It also stands in the news, from where its pages lead back here.
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/UIWidgetBase.h"

class UITween2DGroupComplex;
class UITween2DPositionFromTo;

class FrontEndNavigationButtonsWidget : public UIWidgetBase {
public:
    enum ButtonIndex { News, Achievements, Heroes, MyComics, GrownUps };

    EnumName GetUIWidgetId() const override { return Widgets::FrontEndNavigationButtonsWidget; }
    void Show() override;
    void ShowWithCharacterSelectText();                        // no buttons yet: a hero has to be chosen first
    void HideCharacterSelectText();
    void TweenUIButton(int index);                             // this one is where the player is
    void Highlight(const EnumName& screen);                    // the button that leads there, or none

    void OnClickNews();
    void OnClickAchievements() { OnClickScreen(FrontEndUIViewScreens::AchievementScreen); }
    void OnClickHeros() { OnClickScreen(FrontEndUIViewScreens::CharacterHistorySelectionScreen); }
    void OnClickMyComics() { OnClickScreen(FrontEndUIViewScreens::FrontEndMyComicBrowser); }
    void OnClickScreen(FrontEndUIViewScreens desticationScreen);
    void OnClickGrownUpCorner();
    void OnClickTutorial();

private:
    void HighlightPage();                      // the one that is open
    Ref<UITween2DGroupComplex> OnEnterTweenHandler;
    Array<Ref<Object>> Buttons;
    Ref<Object> Tutorial;                      // the way to the first steps, which begin in the front end
    Ref<UITween2DPositionFromTo> CharacterSelectTextTween;
    float buttonScaleUp = 0.9f, buttonScaleDown = 0.8f;
    DESCRIBED(FrontEndNavigationButtonsWidget);
};
