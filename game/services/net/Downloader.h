// Fetches one address on a schedule while the device is online, and keeps the last good reply until its owner has read it.
#pragma once
#include "engine/core/RecordXml.h"
#include "engine/system/Network.h"
#include "game/Game.h"
#include "game/services/net/DownloadFrequency.h"
#include <optional>

class Downloader : public Component, public iDownloaderInterface {
public:
    float InitialRequestInterval = 60, SubsequentRequestInterval = 3600;       // seconds
    bool InternetIsUp = false;                 // the device was seen online
    Text DownloadedByteArray;                  // none once it was read
    bool IsReady = false;                      // something was read
    Event<> DataRequested, DataDownloaded, DataRequestFailed;

    void AttemptDownload() override;
    static std::string ParseByteArrayToXML(std::string_view bytes);            // without a byte-order mark

    // Each good document once. One that is none of T is tried no more, and stays until the next one comes.
    template<class T> std::optional<T> ParseDownloadIfAvailable() {
        T document;
        if (!Parse(type_of<T>(), &document)) return {};
        return document;
    }

protected:
    std::string mURL;                          // set before the first frame
    void Started() override;
    void Step(float) override;

private:
    void OnInternetIsUp() { InternetIsUp = true; }
    void OnDownloadDataCompleted(const Reply& reply);
    bool Parse(const Type&, void* document);

    std::optional<DownloadFrequency> mTimer;
    Network::Request mRequest;
    bool mHasFailedToParse = false;
    DESCRIBED(Downloader);
};
