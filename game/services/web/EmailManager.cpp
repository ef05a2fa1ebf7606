#include "game/services/web/EmailManager.h"
#include "engine/core/Describe.h"
#include "game/services/InternetMonitor.h"
#include "game/services/parents/ParentsCornerSettings.h"
#include <algorithm>
#include <cstring>
#include <nlohmann/json.hpp>

DESCRIBE(VelmoClient)
DESCRIBE(EmailManager)

void VelmoClient::RegisterEmail(const std::string& address, const std::string& templateName) {
    RegisterEmailMethod.Send(nlohmann::ordered_json{{"email", address}, {"template", templateName}}.dump());
}

// Parts between dots, each of them fine, and at least so many.
template<class F> static bool HasParts(std::string_view text, int least, F isFine) {
    int parts = 0;
    for (std::size_t from = 0; from <= text.size(); ++parts) {
        auto to = std::min(text.find('.', from), text.size());
        if (!isFine(text.substr(from, to - from))) return false;
        from = to + 1;
    }
    return parts >= least;
}

bool EmailManager::IsValidEmail(std::string_view address) {
    auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); };
    auto isWord = [&](std::string_view s) { return !s.empty() && std::ranges::all_of(s, [&](char c) { return isLetter(c) || (c && std::strchr("!#$%&'*+/=?^_{|}~-`", c)); }); };
    auto isLabel = [&](std::string_view s) {
        return !s.empty() && isLetter(s.front()) && isLetter(s.back()) && std::ranges::all_of(s, [&](char c) { return isLetter(c) || c == '-'; });
    };
    auto at = address.find('@');
    return at != address.npos && HasParts(address.substr(0, at), 1, isWord) && HasParts(address.substr(at + 1), 2, isLabel);
}

bool EmailManager::RegisterEmail() {
    auto internet = InternetMonitor::Get();
    if (!internet || internet->InternetStatus != eInternetStatus::INTERNET_UP) return false;
    auto corner = ParentsCornerSaveDataManager::Get();
    if (!corner || corner->Settings.EmailAddress.empty()) {
        logWarning(" Email Address is Null or empty please set email address in Parents Corner ");
        return false;
    }
    VelmoClient::Get()->RegisterEmail(corner->Settings.EmailAddress, EMAIL_REGISTRATION_TEMPLATE_NAME);
    return true;
}
