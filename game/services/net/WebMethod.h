// A function of the developers' web service. Requests and replies are JSON.
//
//   WebMethod mRegister{"subscribe"};
//   mRegister.Succeeded.add(this, &EmailForm::ShowSuccess);
//   mRegister.SendRequest(R"({"email": "..."})");
//
// Each request raises one event: Succeeded or Failed.
#pragma once
#include "engine/system/Network.h"
#include "game/Game.h"
#include <string>

ENUM(WebError, NotSet, Unknown, Http, Deserialisation, NoUserWithEmailPasswordPair = 10, UserAlreadyExists = 20, EmailAdressIsInvalid,
    UsernameIsNotAcceptable, PasswordNotMatch = 40, UsernameExists = 50, FriendIsBlocked = 92, IsAlreadyFriend, NoUserWithThisName = 120,
    NoUserWithThisEmail = 130)

struct WebResponse {
    int ErrorId = 0;                           // 0: there was no error
    std::string ErrorMessage;
    std::string message;
};

struct EventArgsWebError {
    WebError ErrorId = WebError::NotSet;
    std::string ErrorMessage;
    EventArgsWebError(WebError error, std::string message) : ErrorId(error), ErrorMessage(std::move(message)) {}
    EventArgsWebError(int code, std::string message);             // an unknown code becomes WebError::Unknown
};

class WebMethod : public Target {
public:
    explicit WebMethod(std::string name) : mMethodName(std::move(name)) {}
    static std::string GetURL();               // the service's address; empty if there is no such service
    void SendRequest(const std::string& json);

    Event<WebResponse> Succeeded;
    Event<EventArgsWebError> Failed;

private:
    void Response(const Reply& reply);
    std::string mMethodName;
};
