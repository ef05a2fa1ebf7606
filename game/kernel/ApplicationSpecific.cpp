#include "game/kernel/ApplicationSpecific.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/RecordXml.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"

DESCRIBE(ApplicationSpecific, MEMBER(STORE_FRONT_URL), MEMBER(STORE_FRONT_URL_DEV), MEMBER(STORE_HOSTS),
    MEMBER(LOCALIZATION_WEB_SERVICE_URL), MEMBER(LOCALIZATION_SPREAD_SHEET_ID), MEMBER(PARENT_EMAIL_SERVICE_URL_DEV),
    MEMBER(PARENT_EMAIL_SERVICE_URL_PROD), MEMBER(PARENT_EMAIL_SERVICE_APIKEY), MEMBER(TWITTER_URL), MEMBER(FACEBOOK_URL),
    MEMBER(INSTAGRAM_URL), MEMBER(YOUTUBE_URL), MEMBER(STORE_PAGE_URL), MEMBER(SUPPORT_EMAIL), MEMBER(PING_ADDRESS), MEMBER(STORAGE_BUCKET),
    MEMBER(STORAGE_BUCKET_PROD), MEMBER(IDENTITY_POOL), MEMBER(IDENTITY_POOL_PROD), MEMBER(STORAGE_DATE_HEADER),
    MEMBER(STORAGE_TOKEN_HEADER), MEMBER(STORAGE_SIGNATURE_NAME), MEMBER(TIME_SERVER), MEMBER(ENCRYPTION_SALT_FOR_XML))

DESCRIBE(BuildVersion, MEMBER(BuildNumber))

std::string ReadBuildVersion() {
    BuildVersion build;
    std::string text;
    if (readResource("XML/BuildNumber", ".xml", text)) guarded("BuildNumber.xml", [&] { fromXml(type_of<BuildVersion>(), &build, text); });
    return build.BuildNumber.str();
}

// Returns the host and the port of an address. For "https://news.example/tarnwick", this is "news.example:443".
static std::string ServerOf(const std::string& address) {
    auto start = address.find("://");
    if (!address.starts_with("http") || start == address.npos) return {};
    auto server = address.substr(start + 3, address.find('/', start + 3) - start - 3);
    return server.find(':') == server.npos ? server + (address.starts_with("https") ? ":443" : ":80") : server;
}

// Clears the address of a service if it begins with http instead of https: without encryption, others in the same network could read or
// change the data. Addresses with 127.0.0.1 are allowed, because their data doesn't leave the device.
static void RefuseUnsafe(std::string& service) {
    if (!service.starts_with("http://") || service.starts_with("http://127.0.0.1:")) return;
    logError("Deployment.xml: the address " + service + " isn't used, because it must begin with https");
    service.clear();
}

ApplicationSpecific::ApplicationSpecific(World& world) {
    std::string text;
    if (readResource("Deployment", ".xml", text)) guarded("Deployment.xml", [&] { fromXml(type_of<ApplicationSpecific>(), this, text); });
    for (auto* service : {&STORAGE_BUCKET_PROD, &IDENTITY_POOL_PROD, &PARENT_EMAIL_SERVICE_URL_PROD, &STORE_FRONT_URL})
        RefuseUnsafe(*service);
    // Only development builds can contact the services that are meant for developers.
    if (!world.host.isDevelopment())
        for (auto* service : {&STORAGE_BUCKET, &IDENTITY_POOL, &PARENT_EMAIL_SERVICE_URL_DEV, &STORE_FRONT_URL_DEV}) service->clear();
    for (auto& service : {STORAGE_BUCKET_PROD, STORAGE_BUCKET, PARENT_EMAIL_SERVICE_URL_PROD, PARENT_EMAIL_SERVICE_URL_DEV, STORE_FRONT_URL,
             STORE_FRONT_URL_DEV})
        if (PING_ADDRESS.empty()) PING_ADDRESS = ServerOf(service);
}

const ApplicationSpecific& ApplicationSpecific::Get() { return World::current().part<ApplicationSpecific>(); }
