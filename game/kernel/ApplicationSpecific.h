// The program's name, and the settings that each publisher of the game makes: addresses of internet services, and keys. The settings are
// read from the resource Deployment.xml. A publisher can replace this file by another one, in the folder that the environment variable
// TARNWICK_RESOURCES names. If an address or a key is empty, the feature that needs it is switched off, unless a comment says otherwise.
#pragma once
#include "engine/core/Host.h"
#include "game/Game.h"

struct BuildVersion {                          // content of XML/BuildNumber.xml, which the build writes
    Text BuildNumber;
    DESCRIBED(BuildVersion);
};
std::string ReadBuildVersion();                // returns the build number, such as "431"; empty if the build has no number

struct ApplicationSpecific {
    static constexpr bool IS_PROD = true;
    static constexpr const char* NAME = "Tarnwick";        // the program's name; the address of the e-mail service contains it, too

    // False in development builds, where testers can also play stories that aren't for players yet.
    static bool IsProductionBuild() { return !host().isDevelopment(); }

    static const ApplicationSpecific& Get();               // returns the instance of the current world

    std::string STORE_FRONT_URL, STORE_FRONT_URL_DEV;      // folder with the list of the publisher's other games
    // Hosts of app stores, such as "apps.example". If the list of other games contains a link to another host, the game doesn't open it.
    List<Text> STORE_HOSTS;
    std::string LOCALIZATION_WEB_SERVICE_URL, LOCALIZATION_SPREAD_SHEET_ID;
    std::string PARENT_EMAIL_SERVICE_URL_DEV, PARENT_EMAIL_SERVICE_URL_PROD, PARENT_EMAIL_SERVICE_APIKEY;
    std::string TWITTER_URL, FACEBOOK_URL, INSTAGRAM_URL, YOUTUBE_URL;
    // STORE_PAGE_URL is the page where families can rate the game. SUPPORT_EMAIL is the address to which they can write.
    std::string STORE_PAGE_URL, SUPPORT_EMAIL;
    // To check the internet connection, the game contacts this "host:port". If it is empty, the game contacts the first of its services
    // that has an address.
    std::string PING_ADDRESS;
    // Folder with the news for players. STORAGE_BUCKET is only used in development builds, STORAGE_BUCKET_PROD in all other builds.
    std::string STORAGE_BUCKET, STORAGE_BUCKET_PROD;
    // These settings are only needed if the news are in a storage bucket that isn't public. IDENTITY_POOL is the address of a service from
    // which the game gets access keys. These keys soon expire, and the game signs its requests to the bucket with them. The
    // names of the headers and of the signature depend on the storage service.
    std::string IDENTITY_POOL, IDENTITY_POOL_PROD;
    std::string STORAGE_DATE_HEADER, STORAGE_TOKEN_HEADER, STORAGE_SIGNATURE_NAME;
    // Server that knows the time, which is a part of each signature. If this is empty, the game uses the device's clock.
    std::string TIME_SERVER;
    // Key with which save files are encrypted, always 8 bytes. If it is changed, the game can't read older save files.
    std::string ENCRYPTION_SALT_FOR_XML;

    explicit ApplicationSpecific(World&);
    DESCRIBED(ApplicationSpecific);
};
