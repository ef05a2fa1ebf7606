// Plays the game's stories without graphics. The managers are those of the game. The modes have no content, so the test decides how each
// event ends. killAndContinue() simulates a crash: the game restarts with the files that were on the disk.
//
//   PlayedStory story;
//   story.begin(seriesId, 0, "lumira");
//   story.play(story.onMap().front(), EventExitResult::Success, 3);
//   story.killAndContinue();
#pragma once
#include "engine/system/Background.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/kernel/GameContextManager.h"
#include "tests/TestGame.h"
#include <algorithm>
#include <memory>

struct PlayedStory {
    std::unique_ptr<TestGame> game;
    std::map<std::string, std::string> resources;              // resource files that the test adds; keys: their paths

    explicit PlayedStory(std::map<std::string, std::string> ownResources = {}) : resources(std::move(ownResources)) { start(); }

    Ref<Tarnwick::MissionSystem::MissionController> missions() { return Tarnwick::MissionSystem::MissionController::Get(); }
    UserIssueProfile& act() { return missions()->MissionTracker().Act(); }

    void begin(const Guid& series, int issue, const std::string& hero) {
        auto saves = UserSaveDataManager::Get();
        saves->CreateNewActProfile(series, issue, hero);
        saves->LoadIssueData(series, issue, hero);
        HeroSettingsManager::Get()->SetHero(hero);
        ASSERT_TRUE(missions()->StartNewIssue(series, issue, hero, ""));
        enter(GameContextId::Explore);
    }
    void enter(EnumName mode) {
        auto modes = GameContextManager::Get();
        if (!isIn(mode)) modes->ChangeContext(mode);
        arrive();
    }
    bool isIn(EnumName mode) {
        auto modes = GameContextManager::Get();
        return modes->CurrentContext() && modes->CurrentContextId() == mode;
    }

    std::vector<std::string> onMap() {                         // returns the ids of the events on the map, sorted
        std::vector<std::string> ids;
        for (auto& event : missions()->EventController().EventsOnMap()) ids.push_back(event->ID.str());
        std::ranges::sort(ids);
        return ids;
    }
    void start(const std::string& eventId) {
        missions()->SetActiveEvent(missions()->EventController().InstanceOf(eventId));
        missions()->StartActiveEvent();
        arrive();
    }
    // Ends the event as its mode does in the game: reports the result, then leaves the event.
    void finish(EventExitResult result, int points) {
        missions()->CompleteActiveEvent(result, points);
        missions()->OnExitCurrentEvent();
        arrive();
    }
    void play(const std::string& eventId, EventExitResult result, int points) { start(eventId), finish(result, points); }

    void skipComic() {                         // skips the comic before the last event, if it is shown
        if (!isIn(GameContextId::StoryBeatIntro)) return;
        missions()->ExitStoryIntro();
        enter(GameContextId::Explore);
    }

    void killAndContinue() {
        TestFolder kept;
        background().finish();                 // otherwise, files may be renamed while they are copied here
        std::filesystem::copy(game->host.dataFolder, kept.folder, copyAll);
        game.reset();
        start(&kept.folder);
        UserSaveDataManager::Get()->ContinueGame();
        arrive();
        if (isIn(GameContextId::IntroPanels)) enter(GameContextId::Explore);
    }

private:
    static constexpr auto copyAll = std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing;
    void start(const std::filesystem::path* saves = nullptr) {
        game = std::make_unique<TestGame>();
        if (saves) std::filesystem::copy(*saves, game->host.dataFolder, copyAll);
        std::ifstream file(SOURCE_FOLDER "/resources/scenes/05_GlobalManagers.xml");
        std::string managers{std::istreambuf_iterator<char>(file), {}}, modes = "<object name='GameContexts'><GameContextManager/>";
        for (auto mode : {"FrontEnd", "IntroPanels", "Explore", "NASVersion01", "TheaterEvent", "StoryBeatIntro", "StoryBeatOutro"})
            modes += "<object name='" + std::string(mode) + "'><ViewContext ContextId='" + mode + "'/></object>";
        game->write("scenes/05_GlobalManagers.xml",
            managers.substr(0, managers.find("<object name=\"GameContexts\">")) + modes + "</object></scene>");
        for (auto& [path, text] : resources) game->write(path, text);
        game->load("05_GlobalManagers");
        enter(GameContextId::FrontEnd);
    }
    void arrive() {                            // waits until the change of the mode is complete
        for (int still = 0; still < 3; ++still) {
            game->frames(1, 0.05f);
            if (GameContextManager::Get()->IsMiddleOfContextChange()) still = 0;
        }
    }
};
