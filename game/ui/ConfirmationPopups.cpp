#include "game/ui/ConfirmationPopups.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/kernel/HiddenCopy.h"
#include "game/ui/Fidget.h"
#include "game/ui/UIPopupCollection.h"

DESCRIBE(GenericOneButtonConfirmationPopup, BASE(UIPopupBase),
    REQUIRED(Title_), REQUIRED(Description_), REQUIRED(Option01Text_), REQUIRED(Picture01_), OPERATION(OnClickOption01))
DESCRIBE(GenericTwoButtonConfirmationPopup, BASE(UIPopupBase), REQUIRED(Text_), REQUIRED(Option01Text_), REQUIRED(Option02Text_),
    REQUIRED(TitleText_), REQUIRED(Picture01_), REQUIRED(Picture02_), OPERATION(OnClickOption01), OPERATION(OnClickOption02))

// A question mark on a button means that the question has no pictures yet.
static const std::string missingPicture = "UI/Icons/Question";

static void ShowPicture(Ref<Image> image, const std::string& path) {
    for (auto& old : image->object().children()) old->destroy();
    bool isTemplate = hasResource(path, ".xml");
    image->setEnabled(!isTemplate);
    if (isTemplate) copyHidden(engine::loadTemplate(path), &image->object())->setActive(true);
    else image->drawing = engine::Drawing::load(path);
}

void GenericOneButtonConfirmationPopup::SetText(const std::string& title, const std::string& description, const std::string& option01text) {
    Title_->text = title;
    Description_->text = description;
    Option01Text_->text = option01text;
    SetPicture(missingPicture);
}

void GenericOneButtonConfirmationPopup::SetPicture(const std::string& picture) { ShowPicture(Picture01_, picture); }

void GenericTwoButtonConfirmationPopup::SetText(const std::string& text, const std::string& option01text, const std::string& option02text,
                                                const std::string& title) {
    Text_->text = text;
    Option01Text_->text = option01text;
    Option02Text_->text = option02text;
    TitleText_->text = title;
    SetPictures({missingPicture, missingPicture});
}

void GenericTwoButtonConfirmationPopup::SetPictures(const AnswerPictures& pictures) {
    ShowPicture(Picture01_, pictures.first);
    ShowPicture(Picture02_, pictures.second);
    auto colour = [](Ref<Image> picture, bool isGolden) {
        auto button = picture->object().parent();
        if (auto image = button->get<Image>()) image->colour = engine::Colour::of(isGolden ? "sun" : "paper");
        if (auto fidget = button->get<Fidget>()) fidget->setEnabled(isGolden);
    };
    colour(Picture01_, pictures.isFirstGolden);
    colour(Picture02_, !pictures.isFirstGolden);
}

void GenericTwoButtonConfirmationPopup::ResetSubscriptions() {
    IPopupWithTwoOptions::ResetSubscriptions();
    SetActions(nullptr, nullptr);
}

void AskFirst(const std::string& title, const std::string& question, const AnswerPictures& pictures, Action ifYes) {
    auto popup = FindPopup<GenericTwoButtonConfirmationPopup>(GlobalPopUps::GenericTwoButtonConfirmationPopup);
    if (!popup) return logError("The question \"" + question + "\" can't be shown: add the template Prefabs/UI/Popups/Shared to the view.");
    popup->SetText(question, "Yes", "No", title);
    popup->SetPictures(pictures);
    popup->SetActions(ifYes, nullptr);
    popup->Show();
}
