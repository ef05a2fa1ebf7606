// In the parents' corner: parents can register for e-mails from the game's developers. The card tells whether the registration has worked.
// The card is hidden if there is no e-mail service.
#pragma once
#include "game/services/net/WebMethod.h"
#include "game/services/parents/ParentCornerLanding.h"

namespace engine { class Label; class TextField; }

class ParentsCornerEmailNotfications : public ParentsCornerSectionBase {
public:
    void OnActive() override;
    void OnEmailAddressInputChanged();
    void OnEmailAddressSubmit();               // if the text is empty, deletes the stored address

private:
    void Created() override;
    void OnRegistered(WebResponse);
    void OnNotRegistered(EventArgsWebError error);
    void ShowMessage(const std::string& words);

    Ref<TextField> EmailAddressInput_;
    Ref<Label> Message_;
    bool mIsSending = false;
    std::string mUsualText;
    DESCRIBED(ParentsCornerEmailNotfications);
};
