// Two popups that every overlay view has, for whoever needs a question answered:
//
//   AskFirst("EXIT STORY?", "Do you want to go home?", {this, &Screen::Leave});
//
// With other answers, or something to do for each:
//
//   auto popup = FindPopup<GenericTwoButtonConfirmationPopup>(GlobalPopUps::GenericTwoButtonConfirmationPopup);
//   popup->SetText("Which way?", "Left", "Right", "A fork");
//   popup->SetActions({this, &Screen::GoLeft}, {this, &Screen::GoRight});
//   popup->Show();
//
// A press answers, hides the popup and forgets everybody who asked, so each use sets its handlers anew.
#pragma once
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"
#include "game/ui/UIPopupCollection.h"

namespace engine { class Label; }

class GenericOneButtonConfirmationPopup : public UIPopupBase, public IPopupWithSingleOption {
public:
    EnumName GetPopupId() const override { return GlobalPopUps::GenericOneButtonConfirmationPopup; }
    void SetText(const std::string& title, const std::string& description, const std::string& option01text);
    void OnClickOption01();                                // the button's

private:
    Ref<Label> Title_, Description_, Option01Text_;
    DESCRIBED(GenericOneButtonConfirmationPopup);
};

class GenericTwoButtonConfirmationPopup : public UIPopupBase, public IPopupWithTwoOptions {
public:
    EnumName GetPopupId() const override { return GlobalPopUps::GenericTwoButtonConfirmationPopup; }
    void SetText(const std::string& text, const std::string& option01text, const std::string& option02text, const std::string& title);
    void SetActions(Action option1Action, Action option2Action);               // either may be none
    void ResetSubscriptions() override;
    void OnClickOption01() { Press(OnPressOption01, mOption1Action); }
    void OnClickOption02() { Press(OnPressOption02, mOption2Action); }

private:
    void Press(Event<Ref<UIPopupBase>>&, Event<>& action);

    Ref<Label> Text_, Option01Text_, Option02Text_, TitleText_;
    Event<> mOption1Action, mOption2Action;
    DESCRIBED(GenericTwoButtonConfirmationPopup);
};

void AskFirst(const std::string& title, const std::string& question, Action ifYes);        // in the view that the player sees
