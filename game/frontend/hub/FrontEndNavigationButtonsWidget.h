// The row of buttons below the story pages: news, achievements, heroes, the player's comics, the tutorial and the grown-ups' corner. The
// page with the news is a separate mode, but has the same row. There, a button that leads to a page of the front end first switches back to
// the front end.
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/UIWidgetBase.h"

class UITween2DGroupComplex;
class UITween2DPositionFromTo;

class FrontEndNavigationButtonsWidget : public UIWidgetBase {
public:
    enum ButtonIndex { News, Achievements, Heroes, MyComics, GrownUps };       // indexes in Buttons

    EnumName GetUIWidgetId() const override { return Widgets::FrontEndNavigationButtonsWidget; }
    void Show() override;
    void ShowWithCharacterSelectText();                        // shows a prompt to choose a hero, instead of the buttons
    void HideCharacterSelectText();
    void TweenUIButton(int index);                             // enlarges only the button with this index; -1: enlarges no button
    void Highlight(const EnumName& screen);                    // enlarges the button that leads to this screen, if there is one

    void OnClickNews();
    void OnClickAchievements() { OnClickScreen(FrontEndUIViewScreens::AchievementScreen); }
    void OnClickHeros() { OnClickScreen(FrontEndUIViewScreens::CharacterHistorySelectionScreen); }
    void OnClickMyComics() { OnClickScreen(FrontEndUIViewScreens::FrontEndMyComicBrowser); }
    void OnClickScreen(FrontEndUIViewScreens desticationScreen);
    void OnClickGrownUpCorner();
    void OnClickTutorial();

private:
    void HighlightPage();                      // enlarges the button of the open page
    Ref<UITween2DGroupComplex> OnEnterTweenHandler;
    Array<Ref<Object>> Buttons;
    // The button that starts the tutorial. It is hidden on the page with the news, because the tutorial can only be started from the front
    // end.
    Ref<Object> Tutorial;
    Ref<UITween2DPositionFromTo> CharacterSelectTextTween;
    float buttonScaleUp = 0.9f, buttonScaleDown = 0.8f;
    DESCRIBED(FrontEndNavigationButtonsWidget);
};
