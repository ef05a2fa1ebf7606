#include "game/services/parents/ParentsCornerEmailNotfications.h"
#include "engine/core/Describe.h"
#include "engine/screen/TextField.h"
#include "game/services/net/EmailManager.h"
#include "game/services/parents/ParentsCornerSettings.h"

DESCRIBE(ParentsCornerEmailNotfications, BASE(ParentsCornerSectionBase), REQUIRED(EmailAddressInput_), REQUIRED(Message_),
    OPERATION(OnEmailAddressInputChanged), OPERATION(OnEmailAddressSubmit))

void ParentsCornerEmailNotfications::Created() {
    auto client = VelmoClient::Get();
    if (!client || !VelmoClient::IsThere()) return object().setActive(false);
    client->RegisterEmailMethod.Succeeded.add(this, &ParentsCornerEmailNotfications::OnRegistered);
    client->RegisterEmailMethod.Failed.add(this, &ParentsCornerEmailNotfications::OnNotRegistered);
}

void ParentsCornerEmailNotfications::Say(const std::string& words) {
    mIsSending = false;
    Message_->text = words;
}

void ParentsCornerEmailNotfications::OnActive() {
    if (mAbout.empty()) mAbout = Message_->text;           // the page comes into sight before its cards are created
    if (auto corner = ParentsCornerSaveDataManager::Get()) EmailAddressInput_->setQuietly(corner->Settings.EmailAddress);
    Say(mAbout);
}

void ParentsCornerEmailNotfications::OnEmailAddressInputChanged() { Say(mAbout); }

void ParentsCornerEmailNotfications::OnEmailAddressSubmit() {
    if (mIsSending) return;                    // a second touch would be told that the address is known already
    auto corner = ParentsCornerSaveDataManager::Get();
    auto& address = EmailAddressInput_->text();
    bool isValid = EmailManager::IsValidEmail(address);
    if (isValid) corner->Settings.EmailAddress = address;
    if (address.empty()) corner->Settings.EmailAddress.reset();
    corner->Settings.AllowNotifications = isValid;
    corner->SaveSettings();
    if (address.empty()) corner->SaveSettings();               // again, so that the copy beside the file forgets it, too
    if (address.empty()) return Say("There is no address on this device any more.");
    if (!isValid) return Say("Something is missing there. An address looks like sam@example.org.");
    bool isSending = EmailManager::Get()->RegisterEmail();
    Say(isSending ? "One moment ..." : "You are offline, so nothing was sent. Please press Send again later.");
    mIsSending = isSending;
}

void ParentsCornerEmailNotfications::OnRegistered(WebResponse) { Say("Done. Our first letter is on its way to you."); }

void ParentsCornerEmailNotfications::OnNotRegistered(EventArgsWebError error) {
    if (error.ErrorId == WebError::UserAlreadyExists) return Say("You are on our list already.");
    if (error.ErrorId == WebError::EmailAdressIsInvalid) return Say("Our post office doesn't know this address. Is it spelt right?");
    Say("Our post office doesn't answer, so nothing was sent. Please press Send again later.");
}
