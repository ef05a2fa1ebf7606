// What the program is called, and what belongs to whoever publishes it: service addresses and keys. Those stand in the resource
// Deployment.xml; a publisher's resource folder (TARNWICK_RESOURCES) brings its own. An empty address or key switches its
// feature off.
#pragma once
#include "engine/core/Host.h"
#include "game/Game.h"

struct BuildVersion {                          // written by the build
    Text BuildNumber;
    DESCRIBED(BuildVersion);
};
std::string ReadBuildVersion();                // its number: "431"; empty when it has none

struct ApplicationSpecific {
    static constexpr bool IS_PROD = true;
    static constexpr const char* NAME = "Tarnwick";        // as the e-mail service knows it

    static bool IsProductionBuild() { return !host().isDevelopment(); }        // what is internal is only there for its makers

    static const ApplicationSpecific& Get();               // the running game's

    std::string STORE_FRONT_URL, STORE_FRONT_URL_DEV;      // the folder with the list of our other games
    List<Text> STORE_HOSTS = EMPTY;                        // "apps.example": pages of other shops are never opened
    std::string LOCALIZATION_WEB_SERVICE_URL, LOCALIZATION_SPREAD_SHEET_ID;
    std::string PARENT_EMAIL_SERVICE_URL_DEV, PARENT_EMAIL_SERVICE_URL_PROD, PARENT_EMAIL_SERVICE_APIKEY;
    std::string TWITTER_URL, FACEBOOK_URL, INSTAGRAM_URL, YOUTUBE_URL;
    std::string STORE_PAGE_URL, SUPPORT_EMAIL;             // where families rate the game, and whom they write to
    // "host:port" that tells whether the internet is there; empty: the first service's
    std::string PING_ADDRESS;
    std::string STORAGE_BUCKET, STORAGE_BUCKET_PROD;       // where the news are: for development builds, and for players
    // For a bucket that isn't public: the address that hands out keys, for an hour or so. Requests are signed with them; headers and the
    // signature's name are the store's own.
    std::string IDENTITY_POOL, IDENTITY_POOL_PROD;
    std::string STORAGE_DATE_HEADER, STORAGE_TOKEN_HEADER, STORAGE_SIGNATURE_NAME;
    std::string TIME_SERVER;                               // signatures tell the time; empty: the device's clock does
    std::string ENCRYPTION_SALT_FOR_XML;                   // of save files: 8 bytes. Whoever changes it can't read older files

    explicit ApplicationSpecific(World&);
    DESCRIBED(ApplicationSpecific);
};
