#include "game/services/news/ReadersNewsDataController.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/system/Background.h"
#include "engine/system/Files.h"
#include "game/kernel/LoadingScreen.h"
#include "game/persistence/FilePaths.h"
#include "game/persistence/Serialization.h"
#include "game/services/InternetMonitor.h"
#include "game/services/cloud/VelmoCloudStorageClient.h"
#include <algorithm>

using namespace Tarnwick::NewsAndPollSystem;

DESCRIBE(ReadersNewsImageController)
DESCRIBE(ReadersNewsDataController)

static std::string Kept(const std::string& name) { return std::string(FilePaths::VELMO_NEWS_IMAGE_SAVE_FOLDER) + "/" + name; }

// ---- pictures

// Ids come from outside: one that is no plain file name has no picture.
bool ReadersNewsImageController::HasImage(const std::string& id) { return isPlainFileName(id) && Serialization::FileExists(Kept(id + ".png")); }

void ReadersNewsImageController::ShowImage(const std::string& id, Ref<Image> where) {
    if (!HasImage(id)) return;
    auto show = [where](const Pixels& pixels) { if (pixels.width) where->drawing = Drawing::of(pixels); };
    inBackground([file = Serialization::AddFullPath(Kept(id + ".png"))] { return readPng(bytesOf(readFile(file))); }, ActionOf<const Pixels&>(where.get(), show));
}

void ReadersNewsImageController::DowloadRawImages(const NewsAndPollFeed& feed) {
    ImageList wanted;
    for (auto& block : feed.LayoutBlocks) AddRequiredImages(*block, wanted);
    Serialization::CreateDirectory(Kept(""));
    for (auto& file : Serialization::GetFilesInDirectory(Kept(""), ".png"))
        if (!wanted.contains(std::filesystem::path(file).stem().string())) Serialization::DeleteFile(file);
    DownloadingImageIds.clear();
    for (auto& [id, address] : wanted) if (isPlainFileName(id) && !address.empty() && !HasImage(id)) DownloadingImageIds.push_back(id);
    CurrentProgress01 = DownloadingImageIds.empty() ? 1 : 0;
    mPregressStep = 1 / float(std::max<std::size_t>(DownloadingImageIds.size(), 1));
    for (auto& id : std::vector(DownloadingImageIds)) {
        auto file = Serialization::AddFullPath(Kept(id + ".png"));
        auto tick = [this, id](const bool&) { TickDownloadProgress(id); };
        auto take = [this, id, file, tick](const Reply& reply) {
            if (!reply.isFine()) logError("The picture " + id + " can't be fetched: " + reply.error);
            auto keep = [bytes = reply.isFine() ? reply.body : std::string(), file] {
                if (bytes.empty()) return false;
                readPng(bytesOf(bytes));       // throws when it is none
                replaceFile(file, bytes);
                return true;
            };
            inBackground(keep, ActionOf<const bool&>(this, tick));
        };
        VelmoCloudStorageClient::GetObject(wanted[id], ActionOf<const Reply&>(this, take));
    }
}

void ReadersNewsImageController::TickDownloadProgress(const std::string& id) {
    std::erase(DownloadingImageIds, id);
    CurrentProgress01 = DownloadingImageIds.empty() ? 1 : CurrentProgress01 + mPregressStep;
    if (auto cover = LoadingScreen::Get()) cover->UpdateProgress(CurrentProgress01);
}

// ---- the document

std::string ReadersNewsDataController::GetNewsConfigKey() { return "velmo_news/VelmoNews_" + std::to_string(VelmoNewsBlockLayoutBase::CURRENT_BLOCK_LAYOUT_VERSION) + ".xml"; }

static ReadersNewsDataController::Feed Read(const std::string& text) {
    auto feed = Serialization::FromString<NewsAndPollFeed>(text);
    return feed ? std::make_shared<const NewsAndPollFeed>(std::move(*feed)) : nullptr;
}

void ReadersNewsDataController::Created() {
    VelmoSingleton::Created();
    mNewsImagesHandler = object().add<ReadersNewsImageController>();
    if (VelmoCloudStorageClient::GetStorageBucket().empty()) return;
    guarded("the news of last time", [this] { if (Serialization::FileExists(Kept("News.xml"))) ActiveNewsFeed = Read(Serialization::ReadAllBytes(Kept("News.xml"))); });
}

void ReadersNewsDataController::Started() {
    if (auto internet = InternetMonitor::Get()) internet->InternetIsUp.add(this, &ReadersNewsDataController::RefreshNewsConfigDataAsync);
    RefreshNewsConfigDataAsync();
}

void ReadersNewsDataController::RefreshNewsConfigDataAsync() {
    if (mIsAsking || !VelmoCloudStorageClient::CanBeReached()) return;
    mIsAsking = true;
    VelmoCloudStorageClient::GetObject(GetNewsConfigKey(), ActionOf<const Reply&>(this, &ReadersNewsDataController::OnReceveResponse));
}

// A document that can't be read leaves no news in this run. On the device the last good one stays.
void ReadersNewsDataController::OnReceveResponse(const Reply& reply) {
    mIsAsking = false;
    if (!reply.isFine() || reply.body.empty()) return logWarning("Network Error: no news, " + reply.error);
    mHasAnswer = true;
    ActiveNewsFeed = Read(reply.body);
    if (!ActiveNewsFeed) return logError("The news can't be read: " + GetNewsConfigKey() + " is damaged.");
    guarded("keeping the news", [&] {
        Serialization::WriteAllBytes(Kept("News.xml"), reply.body);
        mNewsImagesHandler->DowloadRawImages(*ActiveNewsFeed);
    });
    OnNewDataRecevedEvent(ActiveNewsFeed);
}

Routine ReadersNewsDataController::IEnuRefreshDataSynchronous() {
    RefreshNewsConfigDataAsync();
    while (mIsAsking || mNewsImagesHandler->IsDownloading()) co_await endOfFrame();
}

bool ReadersNewsDataController::HaveGotAllImagesInImageCache(const VelmoNewsBlockLayoutBase& block) {
    ImageList wanted;
    AddRequiredImages(block, wanted);
    for (auto& [id, address] : wanted) if (!ReadersNewsImageController::HasImage(id)) return false;
    return std::ranges::all_of(block.GetBlockContents(), [](auto* row) { return !row->ImageUniqueId.empty(); });
}
