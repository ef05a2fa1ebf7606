// Fetches the news whenever the internet is there, with their pictures, and keeps both on the device: so they can also be read on a train.
//
//   auto news = ReadersNewsDataController::Get();
//   if (news && news->ActiveNewsFeed) for (auto& block : news->ActiveNewsFeed->LayoutBlocks) ...
#pragma once
#include "engine/system/Network.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/services/news/NewsAndPollFeed.h"
#include <memory>

namespace engine { class Image; }

class ReadersNewsImageController : public Component {          // the pictures
public:
    using NewsAndPollFeed = Tarnwick::NewsAndPollSystem::NewsAndPollFeed;

    static bool HasImage(const std::string& id);
    static void ShowImage(const std::string& id, Ref<Image> where);            // as soon as it is read

    void DowloadRawImages(const NewsAndPollFeed& feed);        // those that are missing; what the feed names no more is deleted
    bool IsDownloading() const { return !DownloadingImageIds.empty(); }
    float CurrentProgress01 = 1;

private:
    void TickDownloadProgress(const std::string& id);
    std::vector<std::string> DownloadingImageIds;
    float mPregressStep = 1;
    DESCRIBED(ReadersNewsImageController);
};

class ReadersNewsDataController : public VelmoSingleton<ReadersNewsDataController> {
public:
    using Feed = std::shared_ptr<const Tarnwick::NewsAndPollSystem::NewsAndPollFeed>;

    Feed ActiveNewsFeed;                       // or none
    Event<Feed> OnNewDataRecevedEvent;

    static std::string GetNewsConfigKey();
    void RefreshNewsConfigDataAsync();         // nothing while the internet is down
    Routine IEnuRefreshDataSynchronous();      // the same, until all of it is there, or can't be had
    bool IsUpToDate() const { return mHasAnswer; }             // was fetched in this run
    static bool HaveGotAllImagesInImageCache(const Tarnwick::NewsAndPollSystem::VelmoNewsBlockLayoutBase&);

private:
    void Created() override;
    void Started() override;
    void OnReceveResponse(const Reply& reply);

    Ref<ReadersNewsImageController> mNewsImagesHandler;
    bool mIsAsking = false, mHasAnswer = false;
    DESCRIBED(ReadersNewsDataController);
};
