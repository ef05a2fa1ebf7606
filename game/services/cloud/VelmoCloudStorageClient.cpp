#include "game/services/cloud/VelmoCloudStorageClient.h"
#include "engine/core/Host.h"
#include "engine/resources/Resources.h"
#include "engine/system/Background.h"
#include "engine/system/Files.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/services/InternetMonitor.h"

static bool IsOnTheWeb(const std::string& bucket) { return bucket.starts_with("http"); }

const std::string& VelmoCloudStorageClient::GetStorageBucket() {
    auto& services = ApplicationSpecific::Get();
    return host().isDevelopment() ? services.STORAGE_BUCKET : services.STORAGE_BUCKET_PROD;
}

bool VelmoCloudStorageClient::CanBeReached() {
    auto& bucket = GetStorageBucket();
    if (bucket.empty() || !IsOnTheWeb(bucket)) return !bucket.empty();
    auto internet = InternetMonitor::Get();
    return internet && internet->InternetStatus == eInternetStatus::INTERNET_UP;
}

void VelmoCloudStorageClient::GetObject(const std::string& key, ActionOf<const Reply&> whenDone) {
    auto address = GetStorageBucket() + "/" + key;
    if (IsOnTheWeb(address)) {
        network().send({.address = address, .secondsAtMost = 10, .bytesAtMost = 4 << 20}, whenDone);
        return;
    }
    auto dot = address.rfind('.');
    auto file = findResource(address.substr(0, dot), dot == address.npos ? "" : address.substr(dot));
    inBackground([file] {
        Reply reply;
        if (file.empty()) reply.error = "there is no such file";
        else reply.body = readFile(file);
        return reply;
    }, whenDone);
}
