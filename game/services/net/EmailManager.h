// E-mails from the game's developers to parents who want them. The game sends the parent's address only when the parent submits
// it. SendStoryCompleteEmail() would send the address again, but so far, only tests call this function.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/services/net/WebMethod.h"

class VelmoClient : public VelmoSingleton<VelmoClient> {       // the developers' e-mail service
public:
    static bool IsAvailable() { return !WebMethod::GetURL().empty(); }
    WebMethod RegisterEmailMethod{"subscribe"}, SendEmailMethod{"send"};
    void RegisterEmail(const std::string& address, const std::string& templateName);
    void SendEmail(const std::string& address, const std::string& templateName);
    DESCRIBED(VelmoClient);
};

class EmailManager : public VelmoSingleton<EmailManager> {
public:
    static constexpr auto EMAIL_REGISTRATION_TEMPLATE_NAME = "WelcomeEmail.html", EMAIL_STORY_COMPLETE_TEMPLATE_NAME = "StoryEmail.html";

    static bool IsValidEmail(std::string_view address);
    // These functions ask the e-mail service to write to the stored address. They return false if there is no address or no internet
    // connection.
    bool RegisterEmail();
    bool SendStoryCompleteEmail();             // an e-mail that tells parents about the end of a story
    DESCRIBED(EmailManager);
};
