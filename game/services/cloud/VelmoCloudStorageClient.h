// Reads what the makers have published since the game was released. Their bucket is a public folder on the web; for development builds a
// folder among the resources will do (Deployment.xml). Nothing about the player is sent along. Requests to a bucket that isn't public are
// signed with the publisher's keys.
#pragma once
#include "engine/core/Host.h"
#include "engine/system/Network.h"
#include "game/Game.h"

struct VelmoCloudStorageClient {
    static const std::string& GetStorageBucket();              // empty: there is none
    static bool CanBeReached();
    static bool IsOnTheWeb(const std::string& address);        // otherwise it is a folder or a file among the resources
    static Network::Request Fetch(const WebRequest& request, ActionOf<const Reply&> whenDone);        // from wherever it is
    static void GetObject(const std::string& key, ActionOf<const Reply&> whenDone);        // "velmo_news/VelmoNews_5.xml"; always answers
    // None for a public bucket
    static std::map<std::string, std::string> GetSignedHeaders(const std::string& key, Clock::Date now);
};
