// Reads what the makers have published since the game was released. Their bucket is a public folder on the web; for development builds a
// folder among the resources will do (Deployment.xml). Nothing about the player is sent along. Requests to a bucket that isn't public are
// signed with keys that last an hour or so (VelmoIdentityPoolClient.h).
#pragma once
#include "engine/core/Host.h"
#include "engine/system/Network.h"
#include "game/services/cloud/VelmoIdentityPoolClient.h"

struct VelmoCloudStorageClient {
    static const std::string& GetStorageBucket();              // empty: there is none
    static std::string GetObjectUrl(const std::string& key) { return GetStorageBucket() + "/" + key; }
    static bool CanBeReached();
    static bool IsOnTheWeb(const std::string& address);        // otherwise it is a folder or a file among the resources
    static Network::Request Fetch(const WebRequest& request, ActionOf<const Reply&> whenDone);        // from wherever it is
    static void GetObject(const std::string& key, ActionOf<const Reply&> whenDone);        // "velmo_news/VelmoNews_5.xml"; always answers
    static std::map<std::string, std::string> GetSignedHeaders(const std::string& key, const StorageKeys& keys, Clock::Date now);

private:
    static void GetSigned(const std::string& key, const StorageKeys& keys, ActionOf<const Reply&> whenDone);
};
