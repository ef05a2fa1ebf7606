#include "game/services/net/Downloader.h"
#include "engine/core/Describe.h"
#include "game/services/cloud/VelmoCloudStorageClient.h"
#include "game/services/net/InternetMonitor.h"

DESCRIBE(Downloader, MEMBER(InitialRequestInterval), MEMBER(SubsequentRequestInterval))

void Downloader::Started() {
    auto monitor = InternetMonitor::Get();
    if (mURL.empty()) return;
    mTimer.emplace(*this, InitialRequestInterval, SubsequentRequestInterval);
    monitor->InternetIsUp.add(this, &Downloader::OnInternetIsUp);
    if (monitor->InternetStatus == eInternetStatus::INTERNET_UP || !VelmoCloudStorageClient::IsOnTheWeb(mURL)) InternetIsUp = true;
}

void Downloader::Step(float) { if (InternetIsUp && mTimer) mTimer->Update(); }

void Downloader::AttemptDownload() {
    if (mRequest.isBusy()) return;
    try {
        mRequest = VelmoCloudStorageClient::Fetch(
            {.address = mURL, .bytesAtMost = 1 << 18}, ActionOf<const Reply&>(this, &Downloader::OnDownloadDataCompleted));
    } catch (std::exception& e) {
        logError("Downloader Exception: " + std::string(e.what()));
        return DataRequestFailed();
    }
    DataRequested();
}

void Downloader::OnDownloadDataCompleted(const Reply& reply) {
    if (!reply.isFine() || reply.body.empty()) return mTimer->OnDownloadFailure();
    DownloadedByteArray = reply.body;
    mHasFailedToParse = false;
    mTimer->OnDownloadSuccess();
    DataDownloaded();
}

std::string Downloader::ParseByteArrayToXML(std::string_view bytes) {
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    if (bytes.starts_with(mark)) bytes.remove_prefix(mark.size());
    return std::string(bytes);
}

bool Downloader::Parse(const Type& type, void* document) {
    if (DownloadedByteArray.isNone() || mHasFailedToParse) return false;
    auto text = ParseByteArrayToXML(DownloadedByteArray);
    mHasFailedToParse = text.empty() || !guarded("reply of " + mURL, [&] { fromXml(type, document, text); });
    if (mHasFailedToParse) return false;
    DownloadedByteArray.reset();
    return IsReady = true;
}
