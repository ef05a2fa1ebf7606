// Downloads the news when the game starts, and checks for newer ones later. The news and their pictures are kept on the device, so that
// they are available when the internet is slow.
//
//   auto news = ReadersNewsDataController::Get();
//   if (news && news->ActiveNewsFeed) for (auto& block : news->ActiveNewsFeed->LayoutBlocks) ...
#pragma once
#include "engine/system/Network.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/services/net/DownloadFrequency.h"
#include "game/services/news/NewsAndPollFeed.h"
#include <filesystem>
#include <map>
#include <memory>
#include <optional>

namespace engine { class Drawing; class Image; }

class ReadersNewsImageController : public Component {          // downloads and loads the pictures in the news
public:
    using NewsAndPollFeed = Tarnwick::NewsAndPollSystem::NewsAndPollFeed;

    static bool HasImage(const std::string& id);
    // Shows the picture immediately if it is in memory, otherwise after reading its file.
    void ShowImage(const std::string& id, Ref<Image> where);
    // Loads the pictures of the news page, one per frame. They stay in memory until ForgetImages() is called.
    Routine IEnuLoadImages(std::shared_ptr<const NewsAndPollFeed> feed);
    void ForgetImages() { mImages.clear(); }

    void DowloadRawImages(const NewsAndPollFeed& feed);        // downloads missing pictures; deletes those that the feed doesn't contain
    bool IsDownloading() const { return !DownloadingImageIds.empty(); }
    float CurrentProgress01 = 1;
    bool WasCutOff() const { return mWasCutOff; }              // true if some of the downloads got no reply

private:
    using ImageList = Tarnwick::NewsAndPollSystem::ImageList;
    static ImageList GetRequiredImagesInNewsFeed(const NewsAndPollFeed& feed);
    static std::vector<std::string> GetRequiredImagesToDownload(const ImageList& wanted);
    void ProcessAsyncDownlodResponse(const Reply& reply, const std::string& id, const std::filesystem::path& file);
    void TickDownloadProgress(const std::string& id);
    std::vector<std::string> DownloadingImageIds;
    std::map<std::string, std::shared_ptr<const Drawing>> mImages;
    float mPregressStep = 1;
    bool mWasCutOff = false;
    DESCRIBED(ReadersNewsImageController);
};

class ReadersNewsDataController : public VelmoSingleton<ReadersNewsDataController>, public iDownloaderInterface {
public:
    using Feed = std::shared_ptr<const Tarnwick::NewsAndPollSystem::NewsAndPollFeed>;

    Feed ActiveNewsFeed;                       // null if there are no news
    Event<Feed> OnNewDataRecevedEvent;         // raised after a download of news with their pictures, or of missing pictures

    // Seconds between requests: until the first good reply, and after that.
    float InitialRequestInterval = 60, SubsequentRequestInterval = 3600;

    static std::string GetNewsConfigKey();
    void RefreshNewsConfigDataAsync() { RequestNews(false); }  // does nothing while the storage bucket can't be reached
    void AttemptDownload() override;           // like RefreshNewsConfigDataAsync(), but after the first reply only accepts newer news
    bool IsFreshNews(const Tarnwick::NewsAndPollSystem::NewsAndPollFeed& feed) const {
        return !ActiveNewsFeed || ActiveNewsFeed->Version < feed.Version;
    }
    Routine IEnuRefreshDataSynchronous(); // like RefreshNewsConfigDataAsync(), but waits some seconds until news and pictures are there
    bool IsRequesting() const { return mIsRequesting; }
    const std::string& Problem() const { return mProblem; }    // error of the last reply; empty if it was fine
    Ref<ReadersNewsImageController> Pictures() const { return mNewsImagesHandler; }
    static bool HaveGotAllImagesInImageCache(const Tarnwick::NewsAndPollSystem::VelmoNewsBlockLayoutBase&);

private:
    void Created() override;
    void Started() override;
    void Step(float seconds) override;
    void OnReceveResponse(const Reply& reply);
    void RequestNews(bool onlyNewer);
    void FetchPictures();

    Ref<ReadersNewsImageController> mNewsImagesHandler;
    std::optional<DownloadFrequency> mDownloadFrequency;
    bool mIsRequesting = false, mHasAnswer = false, mOnlyNewer = false, mIsFetchingPictures = false;
    std::string mProblem;
    DESCRIBED(ReadersNewsDataController);
};
