// Downloads a file again and again, as soon as the device has been online once. Keeps the last good reply until it was read.
#pragma once
#include "engine/core/RecordXml.h"
#include "engine/system/Network.h"
#include "game/Game.h"
#include "game/services/net/DownloadFrequency.h"
#include <optional>

class Downloader : public Component, public iDownloaderInterface {
public:
    // Seconds between requests: until the first download has worked, and after that.
    float InitialRequestInterval = 60, SubsequentRequestInterval = 3600;
    bool InternetIsUp = false;                 // true once the device was online; always true for files in the resources
    Text DownloadedByteArray;                  // the last good reply; empty once it was read
    bool IsReady = false;                      // true once a reply was read
    Event<> DataRequested, DataDownloaded, DataRequestFailed;

    void AttemptDownload() override;
    static std::string ParseByteArrayToXML(std::string_view bytes);            // removes a byte-order mark

    // Returns each downloaded document once. If a document can't be read as a T, it isn't tried again, and is kept until the next download.
    template<class T> std::optional<T> ParseDownloadIfAvailable() {
        T document;
        if (!Parse(type_of<T>(), &document)) return {};
        return document;
    }

protected:
    std::string mURL;                          // must be set before the first frame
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
