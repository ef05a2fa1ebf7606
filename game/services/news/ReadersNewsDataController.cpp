#include "game/services/news/ReadersNewsDataController.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Jpeg.h"
#include "engine/system/Background.h"
#include "engine/system/Files.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/persistence/FilePaths.h"
#include "game/persistence/Serialization.h"
#include "game/services/cloud/VelmoCloudStorageClient.h"
#include <algorithm>
#include <cstdio>

using namespace Tarnwick::NewsAndPollSystem;

DESCRIBE(ReadersNewsImageController)
DESCRIBE(ReadersNewsDataController, MEMBER(InitialRequestInterval), MEMBER(SubsequentRequestInterval))

static std::string CachePath(const std::string& name) { return std::string(FilePaths::VELMO_NEWS_IMAGE_SAVE_FOLDER) + "/" + name; }

// ---- the pictures in the news

// True if the picture's file is on the device. Ids come from the web, so only plain file names are accepted. If the folder can't be read,
// returns false.
bool ReadersNewsImageController::HasImage(const std::string& id) {
    std::error_code none;
    return isPlainFileName(id + ".png") && std::filesystem::is_regular_file(Serialization::AddFullPath(CachePath(id + ".png")), none);
}

// Throws if the picture is damaged or too large: many large pictures would need more memory than tablets have.
static Pixels ReadPicture(const std::string& bytes) {
    constexpr int maxSize = 1440;
    constexpr std::size_t maxBytes = 2 << 20;
    if (bytes.size() > maxBytes) throw std::runtime_error("is too large");
    auto file = bytesOf(bytes);
    return isJpeg(file) ? readJpeg(file, maxSize) : readPng(file, maxSize);
}

// The file is always called .png, but may contain a JPEG.
static Pixels LoadImageFromImageCache(const std::filesystem::path& file) { return ReadPicture(readFile(file)); }

void ReadersNewsImageController::ShowImage(const std::string& id, Ref<Image> where) {
    if (auto loaded = mImages.find(id); loaded != mImages.end()) {
        where->drawing = loaded->second;
        return;
    }
    if (id.empty()) return;
    if (!HasImage(id)) return logError("Could not found cached velmo news image with unique-id " + id);
    auto show = [where](const Pixels& pixels) { if (pixels.width) where->drawing = Drawing::of(pixels); };
    inBackground([file = Serialization::AddFullPath(CachePath(id + ".png"))] { return LoadImageFromImageCache(file); },
        ActionOf<const Pixels&>(where.get(), show));
}

Routine ReadersNewsImageController::IEnuLoadImages(std::shared_ptr<const NewsAndPollFeed> feed) {
    if (feed) for (auto& block : feed->LayoutBlocks) for (auto* row : block->GetBlockContents()) {
        auto* piece = dynamic_cast<const NewsTextAndImageRow*>(row);
        auto id = piece ? piece->ImageUniqueId.str() : "";
        if (!HasImage(id) || mImages.contains(id)) continue;
        auto load = [&] { mImages[id] = Drawing::of(LoadImageFromImageCache(Serialization::AddFullPath(CachePath(id + ".png")))); };
        // Deletes a damaged picture, so that it is downloaded again.
        if (!guarded("the picture " + id, load)) guarded("deleting it", [&] { Serialization::DeleteFile(CachePath(id + ".png")); });
        co_await nextFrame();
    }
}

// Blocks are only shown with all their pictures. So if the pictures of a block would exceed the limit, all of them are left out.
ImageList ReadersNewsImageController::GetRequiredImagesInNewsFeed(const NewsAndPollFeed& feed) {
    constexpr std::size_t maxPictures = 40;    // number of pictures that are kept on the device
    ImageList wanted;
    for (auto& block : feed.LayoutBlocks) {
        auto withThis = wanted;
        AddRequiredImages(*block, withThis);
        if (withThis.size() <= maxPictures) wanted = std::move(withThis);
    }
    return wanted;
}

std::vector<std::string> ReadersNewsImageController::GetRequiredImagesToDownload(const ImageList& wanted) {
    std::vector<std::string> missing;
    for (auto& [id, address] : wanted) if (isPlainFileName(id) && !address.empty() && !HasImage(id)) missing.push_back(id);
    return missing;
}

void ReadersNewsImageController::DowloadRawImages(const NewsAndPollFeed& feed) {
    auto wanted = GetRequiredImagesInNewsFeed(feed);
    Serialization::CreateDirectory(CachePath(""));
    for (auto& file : Serialization::GetFilesInDirectory(CachePath(""), ".png"))
        if (!wanted.contains(std::filesystem::path(file).stem().string())) Serialization::DeleteFile(file);
    mWasCutOff = false;
    DownloadingImageIds = GetRequiredImagesToDownload(wanted);
    CurrentProgress01 = DownloadingImageIds.empty() ? 1 : 0;
    mPregressStep = 1 / float(std::max<std::size_t>(DownloadingImageIds.size(), 1));
    for (auto& id : std::vector(DownloadingImageIds)) {
        auto file = Serialization::AddFullPath(CachePath(id + ".png"));
        auto onReply = [this, id, file](const Reply& reply) { ProcessAsyncDownlodResponse(reply, id, file); };
        VelmoCloudStorageClient::GetObject(wanted[id], ActionOf<const Reply&>(this, onReply));
    }
}

static bool SaveImage(const std::filesystem::path& file, const std::string& bytes) {
    if (bytes.empty()) return false;
    try {
        ReadPicture(bytes);
    } catch (std::exception& e) {
        throw std::runtime_error(file.string() + " isn't kept: it " + e.what());
    }
    replaceFile(file, bytes);
    return true;
}

void ReadersNewsImageController::ProcessAsyncDownlodResponse(
    const Reply& reply, const std::string& id, const std::filesystem::path& file) {
    if (!reply.isFine()) logError("The picture " + id + " can't be fetched: " + reply.error);
    mWasCutOff |= !reply.isFine() && !reply.status;
    auto tick = [this, id](const bool&) { TickDownloadProgress(id); };
    inBackground([file, bytes = reply.isFine() ? reply.body : std::string()] { return SaveImage(file, bytes); },
        ActionOf<const bool&>(this, tick));
}

void ReadersNewsImageController::TickDownloadProgress(const std::string& id) {
    std::erase(DownloadingImageIds, id);
    CurrentProgress01 = DownloadingImageIds.empty() ? 1 : CurrentProgress01 + mPregressStep;
}

// ---- the document that contains the news

std::string ReadersNewsDataController::GetNewsConfigKey() {
    return "velmo_news/VelmoNews_" + std::to_string(VelmoNewsBlockLayoutBase::CURRENT_BLOCK_LAYOUT_VERSION) + ".xml";
}

// Returns null if the document is too long or can't be read. The limit is far above the length of real news.
static ReadersNewsDataController::Feed Read(const std::string& text) {
    constexpr std::size_t maxBytes = 1 << 18;
    auto feed = text.size() <= maxBytes ? Serialization::FromString<NewsAndPollFeed>(text) : std::nullopt;
    if (!feed) return nullptr;
    std::erase_if(feed->LayoutBlocks, [](auto& block) { return !block; });
    return std::make_shared<const NewsAndPollFeed>(std::move(*feed));
}

void ReadersNewsDataController::Created() {
    VelmoSingleton::Created();
    mNewsImagesHandler = object().add<ReadersNewsImageController>();
    if (VelmoCloudStorageClient::GetStorageBucket().empty()) return;
    guarded("the news of last time", [this] {
        if (Serialization::FileExists(CachePath("News.xml"))) ActiveNewsFeed = Read(Serialization::ReadAllBytes(CachePath("News.xml")));
    });
}

void ReadersNewsDataController::Started() { mDownloadFrequency.emplace(*this, InitialRequestInterval, SubsequentRequestInterval); }
void ReadersNewsDataController::Step(float) {
    if (VelmoCloudStorageClient::CanBeReached()) mDownloadFrequency->Update();
    if (!mIsFetchingPictures || mNewsImagesHandler->IsDownloading()) return;
    mIsFetchingPictures = false;
    // If pictures got no reply, the news and their missing pictures are requested again soon.
    if (mNewsImagesHandler->WasCutOff()) mDownloadFrequency->SetState(eDownloadFrequencyState::InitialDownloadNotYetDue);
    if (ActiveNewsFeed) OnNewDataRecevedEvent(ActiveNewsFeed);
}

void ReadersNewsDataController::AttemptDownload() { RequestNews(mHasAnswer); }

void ReadersNewsDataController::RequestNews(bool onlyNewer) {
    if (!VelmoCloudStorageClient::CanBeReached()) return;
    mOnlyNewer = onlyNewer;
    if (std::exchange(mIsRequesting, true)) return;
    VelmoCloudStorageClient::GetObject(GetNewsConfigKey(), ActionOf<const Reply&>(this, &ReadersNewsDataController::OnReceveResponse));
}

// The first document after the start of the game always replaces the old news, and so does a document that the player waits for. If such a
// document can't be read, there are no news, and the document is requested again soon. Other documents must be newer than the old news. The
// last good document stays on the device.
void ReadersNewsDataController::OnReceveResponse(const Reply& reply) {
    mIsRequesting = false;
    if (!reply.isFine() || reply.body.empty()) {
        if (mDownloadFrequency) mDownloadFrequency->OnDownloadFailure();
        mProblem = "Network Error: no news, " + reply.error;
        return logWarning(mProblem);
    }
    mHasAnswer = true;
    auto feed = Read(reply.body);
    // A reply that can't be read counts as a failure, because it may be the login page of a public network. Until the first success, the
    // request is repeated soon.
    if (mDownloadFrequency && feed) mDownloadFrequency->OnDownloadSuccess();
    else if (mDownloadFrequency) mDownloadFrequency->OnDownloadFailure();
    mProblem = feed ? "" : "The news can't be read: " + GetNewsConfigKey() + " is damaged.";
    if (!feed) logError(mProblem);
    if (mOnlyNewer && (!feed || !IsFreshNews(*feed))) {
        if (ActiveNewsFeed && mNewsImagesHandler->WasCutOff()) FetchPictures();
        return;
    }
    ActiveNewsFeed = feed;
    if (!feed && mDownloadFrequency) mDownloadFrequency->SetState(eDownloadFrequencyState::InitialDownloadNotYetDue);
    if (!feed) return;
    guarded("keeping the news", [&] { Serialization::WriteAllBytes(CachePath("News.xml"), reply.body); });
    FetchPictures();
}

void ReadersNewsDataController::FetchPictures() {
    mIsFetchingPictures = true;
    guarded("the pictures of the news", [&] { mNewsImagesHandler->DowloadRawImages(*ActiveNewsFeed); });
}

// Shows on the loading screen how many pictures were downloaded. Only called while the player waits for the news, because at other times
// the loading screen has other messages.
static void ShowProgress(float progress) {
    auto loadingScreen = LoadingScreen::Get();
    if (!loadingScreen || progress == 0) return;
    char message[40];
    std::snprintf(message, sizeof message, "Downloading Images %.1f%%", double(progress * 100));
    loadingScreen->SetLoadingMessage(message);
    loadingScreen->UpdateProgress(progress);
}

Routine ReadersNewsDataController::IEnuRefreshDataSynchronous() {
    ReportEvent("FrontEnd_Download_LoadingScreen");
    if (auto loadingScreen = LoadingScreen::Get()) loadingScreen->SetLoadingMessage("Downloading Latest News");
    RefreshNewsConfigDataAsync();
    constexpr double timeout = 6;              // in seconds; the news page adds news and pictures that arrive later
    double start = clock().now();
    while ((mIsRequesting || mNewsImagesHandler->IsDownloading()) && clock().now() - start < timeout) {
        if (!mIsRequesting) ShowProgress(mNewsImagesHandler->CurrentProgress01);
        co_await endOfFrame();
    }
}

bool ReadersNewsDataController::HaveGotAllImagesInImageCache(const VelmoNewsBlockLayoutBase& block) {
    ImageList wanted;
    AddRequiredImages(block, wanted);
    for (auto& [id, address] : wanted) if (!ReadersNewsImageController::HasImage(id)) return false;
    return std::ranges::all_of(block.GetBlockContents(), [](auto* row) {
        auto* picture = dynamic_cast<const NewsTextAndImageRow*>(row);
        return !picture || !picture->ImageUniqueId.empty();
    });
}
