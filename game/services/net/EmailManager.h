// Letters from the makers to parents who ask for them. The address goes to the service when a parent sends it, and at no other time.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/services/net/WebMethod.h"

class VelmoClient : public VelmoSingleton<VelmoClient> {       // the makers' service
public:
    static bool IsThere() { return !WebMethod::GetURL().empty(); }
    WebMethod RegisterEmailMethod{"subscribe"}, SendEmailMethod{"send"};
    void RegisterEmail(const std::string& address, const std::string& templateName);
    void SendEmail(const std::string& address, const std::string& templateName);
    DESCRIBED(VelmoClient);
};

class EmailManager : public VelmoSingleton<EmailManager> {
public:
    static constexpr auto EMAIL_REGISTRATION_TEMPLATE_NAME = "WelcomeEmail.html", EMAIL_STORY_COMPLETE_TEMPLATE_NAME = "StoryEmail.html";

    static bool IsValidEmail(std::string_view address);
    // To the address that is stored. False: nothing is sent, for want of it or of the internet.
    bool RegisterEmail();
    bool SendStoryCompleteEmail();             // about the end of a story
    DESCRIBED(EmailManager);
};
