// Stores which pages of the news were read, so that unread ones can be marked.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/persistence/SaveFile.h"
#include "game/services/news/NewsAndPollFeed.h"

struct NewsUserSaveDataModel {
    List<Text> SeenNewsIds;
    DESCRIBED(NewsUserSaveDataModel);
};

class NewsUserSaveDataController : public VelmoSingleton<NewsUserSaveDataController> {
public:
    static constexpr auto SAVE_DATA_PATH = "UserSaveData/VelmoNewsUserSaveData.xml";
    static constexpr float SAVE_DELAY_SECONDS = 60;            // time from the first unsaved change until it is saved

    bool IsNewContent(const std::string& id) const;
    void MarkContentNotNew(const std::string& id);
    bool IsAllNewDebugCheatActive = false;     // for developers, in the inspector: marks all pages as unread

private:
    void Created() override;
    void Step(float seconds) override;
    void Destroyed() override;

    NewsUserSaveDataModel mSaveData;
    SaveFile<NewsUserSaveDataModel> mFile{mSaveData, SAVE_DATA_PATH, "NewsUserSaveDataController"};
    bool mIsDirty = false;
    float mSinceFirstChange = 0;
    DESCRIBED(NewsUserSaveDataController);
};

bool HaveNewNewsItems(const Tarnwick::NewsAndPollSystem::VelmoNewsBlockLayoutBase&);
bool HaveNewNewsItems(const Tarnwick::NewsAndPollSystem::NewsAndPollFeed&);
