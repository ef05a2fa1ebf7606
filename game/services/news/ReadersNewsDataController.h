// Fetches the news when the game starts, and looks for newer ones while it is played. They are kept on the device with their pictures: so
// there are some where the internet is slow.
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

class ReadersNewsImageController : public Component {          // the pictures
public:
    using NewsAndPollFeed = Tarnwick::NewsAndPollSystem::NewsAndPollFeed;

    static bool HasImage(const std::string& id);
    void ShowImage(const std::string& id, Ref<Image> where);   // at once when it was loaded, else as soon as it is read
    // Those on the board, one a frame; kept until they are forgotten
    Routine IEnuLoadImages(std::shared_ptr<const NewsAndPollFeed> feed);
    void ForgetImages() { mImages.clear(); }

    void DowloadRawImages(const NewsAndPollFeed& feed);        // those that are missing; what the feed names no more is deleted
    bool IsDownloading() const { return !DownloadingImageIds.empty(); }
    float CurrentProgress01 = 1;
    bool WasCutOff() const { return mWasCutOff; }              // nobody answered for some of them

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

    Feed ActiveNewsFeed;                       // or none
    Event<Feed> OnNewDataRecevedEvent;         // it is there with its pictures, or with more of them than before

    float InitialRequestInterval = 60, SubsequentRequestInterval = 3600;       // seconds: until there was an answer, and afterwards

    static std::string GetNewsConfigKey();
    void RefreshNewsConfigDataAsync() { Ask(false); }          // nothing while the internet is down
    void AttemptDownload() override;           // the same; then only a newer edition counts
    bool IsFreshNews(const Tarnwick::NewsAndPollSystem::NewsAndPollFeed& feed) const {
        return !ActiveNewsFeed || ActiveNewsFeed->Version < feed.Version;
    }
    Routine IEnuRefreshDataSynchronous();      // the same, until all of it is there, or takes too long
    bool IsAsking() const { return mIsAsking; }
    const std::string& Problem() const { return mProblem; }    // with the last answer; empty: it was fine
    Ref<ReadersNewsImageController> Pictures() const { return mNewsImagesHandler; }
    static bool HaveGotAllImagesInImageCache(const Tarnwick::NewsAndPollSystem::VelmoNewsBlockLayoutBase&);

private:
    void Created() override;
    void Started() override;
    void Step(float seconds) override;
    void OnReceveResponse(const Reply& reply);
    void Ask(bool onlyNewer);
    void FetchPictures();

    Ref<ReadersNewsImageController> mNewsImagesHandler;
    std::optional<DownloadFrequency> mDownloadFrequency;
    bool mIsAsking = false, mHasAnswer = false, mOnlyNewer = false, mIsFetchingPictures = false;
    std::string mProblem;
    DESCRIBED(ReadersNewsDataController);
};
