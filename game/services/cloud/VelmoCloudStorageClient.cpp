#include "game/services/cloud/VelmoCloudStorageClient.h"
#include "engine/core/Host.h"
#include "engine/resources/Resources.h"
#include "engine/system/Background.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/services/net/InternetMonitor.h"
#include "game/services/net/VelmoNetworkTime.h"
#include <ctime>

bool VelmoCloudStorageClient::IsOnTheWeb(const std::string& address) { return address.starts_with("http"); }

const std::string& VelmoCloudStorageClient::GetStorageBucket() {
    auto& services = ApplicationSpecific::Get();
    return host().isDevelopment() ? services.STORAGE_BUCKET : services.STORAGE_BUCKET_PROD;
}

bool VelmoCloudStorageClient::CanBeReached() {
    auto& bucket = GetStorageBucket();
    if (bucket.empty() || !IsOnTheWeb(bucket)) return !bucket.empty();
    return InternetMonitor::Get()->InternetStatus == eInternetStatus::INTERNET_UP;
}

// Returns "/bucket/key". The name of the bucket is "bucket" in "https://bucket.store.example" as well as in "https://store.example/bucket".
static std::string ResourceOf(const std::string& bucket, const std::string& key) {
    auto server = bucket.find("://") + 3, folder = bucket.find('/', server);
    auto name = folder == bucket.npos ? bucket.substr(server, bucket.find('.', server) - server) : bucket.substr(folder + 1);
    return "/" + name + "/" + key;
}

std::map<std::string, std::string> VelmoCloudStorageClient::GetSignedHeaders(
    const std::string& key, const StorageKeys& keys, Clock::Date now) {
    auto& services = ApplicationSpecific::Get();
    std::time_t time = std::chrono::system_clock::to_time_t(now);
    std::tm utc{};
    gmtime_r(&time, &utc);
    char date[40];
    std::strftime(date, sizeof date, "%a, %d %b %Y %H:%M:%S GMT", &utc);
    auto text = "GET\n\n\n\n" + services.STORAGE_DATE_HEADER + ":" + date + "\n" + services.STORAGE_TOKEN_HEADER + ":" + keys.token + "\n"
        + ResourceOf(GetStorageBucket(), key);
    auto signature = base64(hmacSha1(keys.secretKey, text));
    return {{"Authorization", services.STORAGE_SIGNATURE_NAME + " " + keys.accessKey + ":" + signature},
        {services.STORAGE_DATE_HEADER, date}, {services.STORAGE_TOKEN_HEADER, keys.token}};
}

static WebRequest requestFor(const std::string& key) {
    return {.address = VelmoCloudStorageClient::GetObjectUrl(key), .secondsAtMost = 10, .bytesAtMost = 4 << 20};
}

void VelmoCloudStorageClient::GetObject(const std::string& key, ActionOf<const Reply&> whenDone) {
    if (!IsOnTheWeb(GetStorageBucket()) || VelmoIdentityPoolClient::GetIdentityPool().empty()) {
        Fetch(requestFor(key), whenDone);
        return;
    }
    auto sign = [key, whenDone](const StorageKeys& keys) {
        if (keys.accessKey.empty()) whenDone({.error = "there are no keys for the bucket"});
        else GetSigned(key, keys, whenDone);
    };
    VelmoIdentityPoolClient::Get().Credentials(ActionOf<const StorageKeys&>(whenDone.owner().get(), sign));
}

void VelmoCloudStorageClient::GetSigned(const std::string& key, const StorageKeys& keys, ActionOf<const Reply&> whenDone) {
    auto fetch = [key, keys, whenDone](const std::optional<Clock::Date>& now) {
        auto request = requestFor(key);
        request.headers = GetSignedHeaders(key, keys, now.value_or(host().clock.date()));
        Fetch(request, whenDone);
    };
    auto& server = ApplicationSpecific::Get().TIME_SERVER;
    if (server.empty()) return fetch({});
    inOwnThread([server] { return VelmoNetworkTime::GetTime(server); },
        ActionOf<const std::optional<Clock::Date>&>(whenDone.owner().get(), fetch));
}

Network::Request VelmoCloudStorageClient::Fetch(const WebRequest& request, ActionOf<const Reply&> whenDone) {
    if (IsOnTheWeb(request.address)) return network().send(request, whenDone);
    auto dot = request.address.rfind('.');
    auto file = findResource(request.address.substr(0, dot), dot == request.address.npos ? "" : request.address.substr(dot));
    inBackground([file] {
        Reply reply;
        if (file.empty()) reply.error = "there is no such file";
        else reply.body = readFile(file);
        return reply;
    }, whenDone);
    return {};
}
