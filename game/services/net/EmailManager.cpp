#include "game/services/net/EmailManager.h"
#include "engine/core/Describe.h"
#include "game/services/net/InternetMonitor.h"
#include "game/services/parents/ParentsCornerSettings.h"
#include <algorithm>
#include <cstring>
#include <nlohmann/json.hpp>

DESCRIBE(VelmoClient)
DESCRIBE(EmailManager)

static std::string EmailPayload(const std::string& address, const std::string& templateName) {
    return nlohmann::ordered_json{{"email", address}, {"template", templateName}}.dump();
}
void VelmoClient::RegisterEmail(const std::string& address, const std::string& templateName) {
    RegisterEmailMethod.SendRequest(EmailPayload(address, templateName));
}
void VelmoClient::SendEmail(const std::string& address, const std::string& templateName) {
    SendEmailMethod.SendRequest(EmailPayload(address, templateName));
}

// True if the text has at least `minParts` parts between its dots, and isFine is true for all of them.
template<class F> static bool HasParts(std::string_view text, int minParts, F isFine) {
    int parts = 0;
    for (std::size_t from = 0; from <= text.size(); ++parts) {
        auto to = std::min(text.find('.', from), text.size());
        if (!isFine(text.substr(from, to - from))) return false;
        from = to + 1;
    }
    return parts >= minParts;
}

bool EmailManager::IsValidEmail(std::string_view address) {
    auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); };
    auto isWord = [&](std::string_view s) {
        return !s.empty() && std::ranges::all_of(s, [&](char c) { return isLetter(c) || (c && std::strchr("!#$%&'*+/=?^_{|}~-`", c)); });
    };
    auto isLabel = [&](std::string_view s) {
        return !s.empty() && isLetter(s.front()) && isLetter(s.back())
            && std::ranges::all_of(s, [&](char c) { return isLetter(c) || c == '-'; });
    };
    auto at = address.find('@');
    return at != address.npos && HasParts(address.substr(0, at), 1, isWord) && HasParts(address.substr(at + 1), 2, isLabel);
}

static bool IsOnline() { return InternetMonitor::Get()->InternetStatus == eInternetStatus::INTERNET_UP; }

static std::string StoredAddress() {
    auto& address = ParentsCornerSaveDataManager::Get()->Settings.EmailAddress;
    if (!address.empty()) return address;
    logWarning(" Email Address is Null or empty please set email address in Parents Corner ");
    return {};
}

bool EmailManager::RegisterEmail() {
    auto address = IsOnline() ? StoredAddress() : "";
    if (!address.empty()) VelmoClient::Get()->RegisterEmail(address, EMAIL_REGISTRATION_TEMPLATE_NAME);
    return !address.empty();
}

bool EmailManager::SendStoryCompleteEmail() {
    auto address = StoredAddress();
    if (address.empty() || !IsOnline()) return false;
    VelmoClient::Get()->SendEmail(address, EMAIL_STORY_COMPLETE_TEMPLATE_NAME);
    return true;
}
