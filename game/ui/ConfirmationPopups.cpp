#include "game/ui/ConfirmationPopups.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Label.h"
#include "game/ui/UIPopupCollection.h"

DESCRIBE(GenericOneButtonConfirmationPopup, BASE(UIPopupBase),
    REQUIRED(Title_), REQUIRED(Description_), REQUIRED(Option01Text_), OPERATION(OnClickOption01))
DESCRIBE(GenericTwoButtonConfirmationPopup, BASE(UIPopupBase), REQUIRED(Text_), REQUIRED(Option01Text_), REQUIRED(Option02Text_),
    REQUIRED(TitleText_), OPERATION(OnClickOption01), OPERATION(OnClickOption02))

void GenericOneButtonConfirmationPopup::SetText(const std::string& title, const std::string& description, const std::string& option01text) {
    Title_->text = title;
    Description_->text = description;
    Option01Text_->text = option01text;
}

void GenericOneButtonConfirmationPopup::OnClickOption01() {
    Event<Ref<UIPopupBase>> onAnswer;
    onAnswer = std::move(OnPressOption01);
    Hide();
    ResetSubscriptions();
    onAnswer(this);
}

void GenericTwoButtonConfirmationPopup::SetText(const std::string& text, const std::string& option01text, const std::string& option02text,
                                                const std::string& title) {
    Text_->text = text;
    Option01Text_->text = option01text;
    Option02Text_->text = option02text;
    TitleText_->text = title;
}

void GenericTwoButtonConfirmationPopup::SetActions(Action option1Action, Action option2Action) {
    mOption1Action.clear();
    mOption2Action.clear();
    mOption1Action.add(option1Action);
    mOption2Action.add(option2Action);
}

void GenericTwoButtonConfirmationPopup::ResetSubscriptions() {
    IPopupWithTwoOptions::ResetSubscriptions();
    SetActions(nullptr, nullptr);
}

void GenericTwoButtonConfirmationPopup::Press(Event<Ref<UIPopupBase>>& event, Event<>& action) {
    Event<Ref<UIPopupBase>> onAnswer;
    Event<> onChosen;
    onAnswer = std::move(event), onChosen = std::move(action);
    Hide();
    ResetSubscriptions();
    // Call the handlers last, because they may show this popup again with another question.
    onAnswer(this);
    onChosen();
}

void AskFirst(const std::string& title, const std::string& question, Action ifYes) {
    auto popup = FindPopup<GenericTwoButtonConfirmationPopup>(GlobalPopUps::GenericTwoButtonConfirmationPopup);
    if (!popup) return logError("The question \"" + question + "\" can't be shown: add the template Prefabs/UI/Popups/Shared to the view.");
    popup->SetText(question, "Yes", "No", title);
    popup->SetActions(ifYes, nullptr);
    popup->Show();
}
