#include "game/services/net/WebMethod.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "game/kernel/ApplicationSpecific.h"
#include <nlohmann/json.hpp>

EventArgsWebError::EventArgsWebError(int code, std::string message)
    : ErrorId(nameOf(WebError(code)).empty() ? WebError::Unknown : WebError(code)), ErrorMessage(std::move(message)) {}

std::string WebMethod::GetURL() {
    auto& service = ApplicationSpecific::Get();
    auto& gateway = host().isDevelopment() ? service.PARENT_EMAIL_SERVICE_URL_DEV : service.PARENT_EMAIL_SERVICE_URL_PROD;
    if (gateway.empty()) return {};
    return gateway + (host().isDevelopment() ? "/dev" : "/prod") + "/parent-email-service/" + ApplicationSpecific::NAME + "/";
}

void WebMethod::SendRequest(const std::string& json) {
    WebRequest request{.address = GetURL() + mMethodName, .method = "POST", .body = json, .bytesAtMost = 1 << 16};
    request.headers = {{"Content-Type", "application/json"}, {"x-api-key", ApplicationSpecific::Get().PARENT_EMAIL_SERVICE_APIKEY}};
    network().send(std::move(request), ActionOf<const Reply&>(this, &WebMethod::Response));
}

void WebMethod::Response(const Reply& reply) {
    if (!reply.isFine()) return Failed(EventArgsWebError(WebError::Http, reply.error));
    auto json = nlohmann::json::parse(reply.body, nullptr, false);
    WebResponse answer;
    try {
        answer = {json.value("errorId", 0), json.value("errorMessage", ""), json.value("message", "")};
    } catch (nlohmann::json::exception&) {
        return Failed(EventArgsWebError(WebError::Deserialisation, "Failed to deserialise response from " + mMethodName));
    }
    if (answer.ErrorId == 0) Succeeded(answer);
    else Failed(EventArgsWebError(answer.ErrorId, answer.ErrorMessage));
}
