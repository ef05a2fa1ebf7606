// One call to a web service of the makers: what is sent and what comes back is JSON.
//
//   WebMethod mRegister{"subscribe"};
//   mRegister.Succeeded.add(this, &EmailManager::SayDone);
//   mRegister.SendRequest(R"({"email": "..."})");
//
// Each call is answered once, by Succeeded or by Failed.
#pragma once
#include "engine/system/Network.h"
#include "game/Game.h"
#include <string>

ENUM(WebError, NotSet, Unknown, Http, Deserialisation, NoUserWithEmailPasswordPair = 10, UserAlreadyExists = 20, EmailAdressIsInvalid,
    UsernameIsNotAcceptable, PasswordNotMatch = 40, UsernameExists = 50, FriendIsBlocked = 92, IsAlreadyFriend, NoUserWithThisName = 120,
    NoUserWithThisEmail = 130)

struct WebResponse {
    int ErrorId = 0;                           // 0: it worked
    std::string ErrorMessage;
    std::string message;
};

struct EventArgsWebError {
    WebError ErrorId = WebError::NotSet;
    std::string ErrorMessage;
    EventArgsWebError(WebError error, std::string what) : ErrorId(error), ErrorMessage(std::move(what)) {}
    EventArgsWebError(int code, std::string what);             // Unknown when it stands for nothing
};

class WebMethod : public Target {
public:
    explicit WebMethod(std::string name) : mMethodName(std::move(name)) {}
    static std::string GetURL();               // of the service; empty where there is none
    void SendRequest(const std::string& json);

    Event<WebResponse> Succeeded;
    Event<EventArgsWebError> Failed;

private:
    void Response(const Reply& reply);
    std::string mMethodName;
};
