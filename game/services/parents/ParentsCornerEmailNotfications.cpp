// In the parents' corner: parents can register for e-mails from the game's developers. The card tells whether the registration has worked.
// The card is hidden if there is no e-mail service.
#include "engine/core/Describe.h"
#include "engine/screen/TextField.h"
#include "game/services/net/EmailManager.h"
#include "game/services/parents/ParentCornerLanding.h"
#include "game/services/parents/ParentsCornerSettings.h"

class ParentsCornerEmailNotfications : public ParentsCornerSectionBase {
public:
    void OnActive() override {
        // Not stored in Created(), because the page calls OnActive() before Created().
        if (mUsualText.empty()) mUsualText = Message_->text;
        EmailAddressInput_->setQuietly(ParentsCornerSaveDataManager::Get()->Settings.EmailAddress);
        ShowMessage(mUsualText);
    }
    void OnEmailAddressInputChanged() { ShowMessage(mUsualText); }
    // If the text is empty, deletes the stored address.
    void OnEmailAddressSubmit() {
        if (mIsSending) return;                // a second request would fail, because the address is already registered
        auto corner = ParentsCornerSaveDataManager::Get();
        auto& address = EmailAddressInput_->text();
        bool isValid = EmailManager::IsValidEmail(address);
        if (isValid) corner->Settings.EmailAddress = address;
        if (address.empty()) corner->Settings.EmailAddress.reset();
        corner->Settings.AllowNotifications = isValid;
        corner->SaveSettings();
        if (address.empty()) corner->SaveSettings();           // saved twice, so that the address disappears from the backup file, too
        if (address.empty()) return ShowMessage("No address here any more. To stop our letters, use the link in them.");
        if (!isValid) return ShowMessage("Something is missing there. An address looks like sam@example.org.");
        bool isSending = EmailManager::Get()->RegisterEmail();
        ShowMessage(isSending ? "One moment ..." : "You are offline, so nothing was sent. Please press Send again later.");
        mIsSending = isSending;
    }

private:
    void Created() override {
        if (!VelmoClient::IsAvailable()) return object().setActive(false);
        auto client = VelmoClient::Get();
        client->RegisterEmailMethod.Succeeded.add(this, &ParentsCornerEmailNotfications::OnRegistered);
        client->RegisterEmailMethod.Failed.add(this, &ParentsCornerEmailNotfications::OnNotRegistered);
    }
    void OnRegistered(WebResponse) { ShowMessage("Done. Our first letter is on its way to you."); }
    void OnNotRegistered(EventArgsWebError error) {
        if (error.ErrorId == WebError::UserAlreadyExists) return ShowMessage("You are on our list already.");
        if (error.ErrorId == WebError::EmailAdressIsInvalid)
            return ShowMessage("Our post office doesn't know this address. Is it spelt right?");
        ShowMessage("Our post office doesn't answer, so nothing was sent. Please press Send again later.");
    }

    void ShowMessage(const std::string& words) {
        mIsSending = false;
        Message_->text = words;
    }

    Ref<TextField> EmailAddressInput_;
    Ref<Label> Message_;
    bool mIsSending = false;
    std::string mUsualText;
    DESCRIBED(ParentsCornerEmailNotfications);
};

DESCRIBE(ParentsCornerEmailNotfications, BASE(ParentsCornerSectionBase), REQUIRED(EmailAddressInput_), REQUIRED(Message_),
    OPERATION(OnEmailAddressInputChanged), OPERATION(OnEmailAddressSubmit))
