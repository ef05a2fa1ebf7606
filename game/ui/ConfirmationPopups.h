// Two popups that every overlay view has. Any code can use them to ask the player a question:
//
//   AskFirst("EXIT STORY?", "Do you want to go home?", {"UI/Icons/Home", heroInTheStreet}, {this, &Screen::Leave});
//
// AskFirst offers the answers "Yes" and "No", and only "Yes" has an action. Children who can't read yet choose by the pictures: each shows
// what happens after its answer. For other answers, or an action for each of them:
//
//   auto popup = FindPopup<GenericTwoButtonConfirmationPopup>(GlobalPopUps::GenericTwoButtonConfirmationPopup);
//   popup->SetText("Which way?", "Left", "Right", "A fork");
//   popup->SetPictures({"UI/Icons/Back", "UI/Icons/Next"});
//   popup->SetActions({this, &Screen::GoLeft}, {this, &Screen::GoRight});
//   popup->Show();
//
// Set the actions again each time you show the popup: when the player answers, they are removed.
#pragma once
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"
#include "game/ui/UIPopupCollection.h"

namespace engine { class Image; class Label; }

// The pictures of two answers: paths of drawings, or of templates such as heroInTheStreet.
struct AnswerPictures {
    std::string first, second;
    bool isFirstGolden = false;                // the golden answer is the one with which the player stays and goes on; usually the second
};
inline constexpr const char* heroInTheStreet = "Prefabs/UI/Popups/HeroInTheStreet";

class GenericOneButtonConfirmationPopup : public UIPopupBase, public IPopupWithSingleOption {
public:
    void SetText(const std::string& title, const std::string& description, const std::string& option01text);
    void SetPicture(const std::string& picture);           // the button's picture: the path of a drawing or a template
    void OnClickOption01() { Answer(OnPressOption01); }

private:
    Ref<Label> Title_, Description_, Option01Text_;
    Ref<Image> Picture01_;
    DESCRIBED(GenericOneButtonConfirmationPopup);
};

class GenericTwoButtonConfirmationPopup : public UIPopupBase, public IPopupWithTwoOptions {
public:
    void SetText(const std::string& text, const std::string& option01text, const std::string& option02text, const std::string& title);
    void SetPictures(const AnswerPictures&);               // call this after SetText, which removes the pictures of the last question
    // Sets what the two buttons do. Each action can be null. It is called after the handlers of OnPressOption01 or OnPressOption02.
    void SetActions(Action option1Action, Action option2Action) { mOption1Action = option1Action, mOption2Action = option2Action; }
    void ResetSubscriptions() override;
    void OnClickOption01() { Answer(OnPressOption01, mOption1Action); }
    void OnClickOption02() { Answer(OnPressOption02, mOption2Action); }

private:
    Ref<Label> Text_, Option01Text_, Option02Text_, TitleText_;
    Ref<Image> Picture01_, Picture02_;
    Action mOption1Action, mOption2Action;
    DESCRIBED(GenericTwoButtonConfirmationPopup);
};

// Asks the player a question, in a popup of the active view.
void AskFirst(const std::string& title, const std::string& question, const AnswerPictures&, Action ifYes);
