// Reads files that the developers have published since the game was released. The files are in a bucket: a folder on the web. Development
// builds can use a folder in the resources instead (Deployment.xml). Nothing about the player is sent. If the bucket isn't public, requests
// are signed with keys that soon expire (VelmoIdentityPoolClient.h).
#pragma once
#include "engine/core/Host.h"
#include "engine/system/Network.h"
#include "game/services/cloud/VelmoIdentityPoolClient.h"

struct VelmoCloudStorageClient {
    static const std::string& GetStorageBucket();              // the bucket's address, on the web or in the resources; empty: no bucket
    static std::string GetObjectUrl(const std::string& key) { return GetStorageBucket() + "/" + key; }
    static bool CanBeReached();
    static bool IsOnTheWeb(const std::string& address);        // false: it is a folder or a file in the resources
    // Reads a file from the web or, if the address isn't on the web, from the game's resources.
    static Network::Request Fetch(const WebRequest& request, ActionOf<const Reply&> whenDone);
    // Reads a file of the bucket, such as "velmo_news/VelmoNews_5.xml". Always calls back, also if this fails.
    static void GetObject(const std::string& key, ActionOf<const Reply&> whenDone);
    static std::map<std::string, std::string> GetSignedHeaders(const std::string& key, const StorageKeys& keys, Clock::Date now);

private:
    static void GetSigned(const std::string& key, const StorageKeys& keys, ActionOf<const Reply&> whenDone);
};
