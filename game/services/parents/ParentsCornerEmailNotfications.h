// In the parents' corner: letters from the makers, for those who want them. It says what really happened to the address, and isn't
// there where no service is set up.
#pragma once
#include "game/services/net/WebMethod.h"
#include "game/services/parents/ParentCornerLanding.h"

namespace engine { class Label; class TextField; }

class ParentsCornerEmailNotfications : public ParentsCornerSectionBase {
public:
    void OnActive() override;
    void OnEmailAddressInputChanged();
    void OnEmailAddressSubmit();               // an emptied line: the address is forgotten

private:
    void Created() override;
    void OnRegistered(WebResponse);
    void OnNotRegistered(EventArgsWebError error);
    void Say(const std::string& words);

    Ref<TextField> EmailAddressInput_;
    Ref<Label> Message_;
    bool mIsSending = false;
    std::string mAbout;                        // what the card says while there is nothing else to say
    DESCRIBED(ParentsCornerEmailNotfications);
};
