// The console's commands.
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/Play/EventSchedules.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/audio/AudioController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/DateTimeManager.h"
#include "game/kernel/StringExtensions.h"
#include "game/kernel/VelmoCommand.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/services/cloud/VelmoCloudStorageClient.h"
#include "game/services/news/ReadersNewsDataController.h"
#include "game/tools/debug/Cheats.h"
#include "game/tools/debug/CheatConsoleManager.h"
#include "game/tools/debug/DeveloperCommandsManager.h"
#include "game/tools/debug/FpsDisplay.h"
#include <algorithm>
#include <cstdio>

namespace {

using Words = std::vector<std::string>;

class HelpCommand : public Component, public ICheatCommand {
public:
    std::string GetCommandText() const override { return "help"; }
    std::string Execute(const Words& args) override { return args.size() > 1 ? HelpFor(args[1]) : AllWords(); }
    std::string ExecuteHelp() const override { return "help: help [pattern ...]\n    Display helpful information about builtin commands."; }

protected:
    static std::string HelpFor(const std::string& word) {
        auto command = DeveloperCommandsManager::Get()->GetCommand(word);
        return command ? command->ExecuteHelp()
                       : std::string(DeveloperCommandsManager::CheatSystemName) + " : no help topics match '" + word + "'";
    }

private:
    static std::string AllWords() {
        std::string all;
        int count = 0;
        for (auto& word : DeveloperCommandsManager::Get()->CommandList()) all += word + (++count % 4 ? "\t " : "\n\t");
        return all;
    }
    DESCRIBED(HelpCommand);
};
DESCRIBE(HelpCommand)

class ExitCommand : public HelpCommand {
public:
    std::string GetCommandText() const override { return "exit"; }
    std::string Execute(const Words& args) override {
        if (args.size() > 1) return HelpFor(args[1]);
        start(Leave());
        return "Exit command received !";
    }

private:
    static Routine Leave() {
        co_await seconds(1);
        CheatConsoleManager::Get()->Hide();
    }
    DESCRIBED(ExitCommand);
};
DESCRIBE(ExitCommand)

class ClearCommand : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "clr"; }
    std::string Execute(const Words&) override {
        CheatConsoleManager::Get()->ClearConsole();
        return "";
    }
    std::string ExecuteHelp() const override { return "clr : clr\n\tClear the terminal"; }
    DESCRIBED(ClearCommand);
};
DESCRIBE(ClearCommand)

class VersionCommand : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "ver"; }
    std::string Execute(const Words&) override { return GameVersion(); }
    std::string ExecuteHelp() const override { return "ver: ver[pattern ...]\n    Display version information about Build"; }
    DESCRIBED(VersionCommand);
};
DESCRIBE(VersionCommand)

class FPSToggleCommand : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "fps"; }
    std::string Execute(const Words& args) override {
        std::string argument = args.size() > 1 ? args[1] : "";
        if (argument != "on" && argument != "off") return "[" + argument + "] is not a command. Please type [on] or [off].";
        if (argument == "on") FPSDisplay_->Enable(); else FPSDisplay_->Disable();
        return "Toggled " + argument;
    }
    std::string ExecuteHelp() const override { return "fps: fps on, off\n   Toggle FPS display"; }
    Ref<FpsDisplay> FPSDisplay_;
    DESCRIBED(FPSToggleCommand);
};
DESCRIBE(FPSToggleCommand, REQUIRED(FPSDisplay_))

class ImDevToggleCommand : public Component, public ICheatCommand {
    static constexpr auto cFlagCommand = "imdev";
    std::string GetCommandText() const override { return cFlagCommand; }
    std::string Execute(const Words&) override {
        mToggle = !mToggle;
        DeveloperCommandsManager::Get()->SetFlag(cFlagCommand, mToggle);
        return mToggle ? "Congrats you a are dev" : "Boo you are not a dev";
    }
    std::string ExecuteHelp() const override { return "imdev: imdev on, off\n   Toggle Dev mode"; }
    bool mToggle = false;
    DESCRIBED(ImDevToggleCommand);
};
DESCRIBE(ImDevToggleCommand)

// Adds an event to the story that is being played. Ids of events have capital letters, which have to be restored, because the console turns
// its input into lower case.
class SpawnEventCommand : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "spn"; }
    std::string Execute(const Words& args) override {
        auto missions = Tarnwick::MissionSystem::MissionController::Get();
        if (args.size() < 2) return ExecuteHelp();
        if (!missions || !missions->HasStory()) return "Start a story first. The event is added to its map.";
        auto id = StringExtensions::ToUpper(args[1]);
        bool isThere = missions->EventController().SpawnEventByID(id, true);
        return "Attempting to spawn event [" + id + "]." + (isThere ? "" : " There is no such event, or the map has no free place for it.");
    }
    std::string ExecuteHelp() const override { return "spn: e.g.spn G_001_A"; }
    DESCRIBED(SpawnEventCommand);
};
DESCRIBE(SpawnEventCommand)

// Moves a season to other days, for example to test winter in July. The new days are saved, and replace the designed ones until the command
// is called without days.
class ScheduleCommand : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "schedule"; }
    std::string Execute(const Words& args) override {
        auto saves = EventScheduleSaveData::Get();
        auto& all = Tarnwick::NAS::NASObjectDataHandler::LoadScheduleData();
        auto found = std::ranges::find_if(all,
            [&](auto& each) { return args.size() > 1 && StringExtensions::ToUpper(each->ID.str()) == StringExtensions::ToUpper(args[1]); });
        if (!saves || found == all.end()) return ExecuteHelp();
        auto schedule = **found;
        bool isOwn = args.size() > 3;
        if (isOwn && !(ReadDay(args[2], schedule.StartDay, schedule.StartMonth) && ReadDay(args[3], schedule.EndDay, schedule.EndMonth)))
            return ExecuteHelp();
        auto saved = saves->SavedScheduleData;
        std::erase_if(saved.data, [&](auto& each) { return each.ID == schedule.ID; });
        if (isOwn) saved.data.push_back(schedule);
        saves->SaveScheduleData(saved);
        return schedule.ID + ": " + schedule.GetTimeRemainingLabel()
            + (schedule.GetScheduleStatus() == ScheduleStatus::Live ? ". The next walk shows it." : "");
    }
    static bool ReadDay(const std::string& text, int& day, int& month) {       // reads "24.12": 24 December
        return std::sscanf(text.c_str(), "%d.%d", &day, &month) == 2 && day >= 1 && day <= 31 && month >= 1 && month <= 12;
    }
    std::string ExecuteHelp() const override {
        return "schedule: e.g.schedule winter 24.12 27.12\n   Moves a season: it begins on the first day, and ends before the last one\n"
               "   Without days, moves it back to the designed days\n"
               "   Seasons change at midnight, in " + DateTimeManager::TimeUntilMidnight();
    }
    DESCRIBED(ScheduleCommand);
};
DESCRIBE(ScheduleCommand)

class SoundCommand : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "sound"; }
    std::string Execute(const Words& args) override {
        std::string names;
        for (auto& sound : AudioDataHandler::Get().GetObjectList<AudioSFXData>(AudioType::SFX)) {
            names += " " + sound->Id_;
            if (args.size() < 2 || StringExtensions::ToUpper(sound->Id_) != StringExtensions::ToUpper(args[1])) continue;
            if (auto audio = GameAudio()) audio->PlayAudioData(sound);
            return "Playing " + sound->Id_ + ".";
        }
        return "Sounds:" + names;
    }
    std::string ExecuteHelp() const override {
        return "sound: e.g.sound punch\n   Plays a sound record of resources/Data. Without a name, lists all of them";
    }
    DESCRIBED(SoundCommand);
};
DESCRIBE(SoundCommand)

// Tests VelmoCommand (game/kernel/VelmoCommand.h): one of two receivers, chosen at random, answers with its phrase.
struct VelmoCommandReceiver01 { static constexpr auto phrase = "Good words, everybody!"; };
struct VelmoCommandReceiver02 { static constexpr auto phrase = "Has anybody seen my other shoe?"; };

class VelmoCommandTestClass : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "command"; }
    std::string Execute(const Words&) override { return TestMe(); }
    static std::string TestMe() {
        std::string heard;
        auto say = [&heard](auto& receiver) { logInfo(heard = receiver.phrase); };
        VelmoCommand<VelmoCommandReceiver01> first({}, say);
        VelmoCommand<VelmoCommandReceiver02> second({}, say);
        IVelmoCommand* commands[] = {&first, &second};
        commands[host().chance.between(0, 2)]->Execute();
        return heard;
    }
    std::string ExecuteHelp() const override { return "command: command\n   Tests VelmoCommand: one of two receivers answers"; }
    DESCRIBED(VelmoCommandTestClass);
};
DESCRIBE(VelmoCommandTestClass)

// Downloads the news immediately. Without this command, the game downloads them only from time to time. In development builds, the news can
// also come from a folder in the resources.
class CloudStorageTester : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "news"; }
    std::string Execute(const Words&) override {
        if (VelmoCloudStorageClient::GetStorageBucket().empty()) return "STORAGE_BUCKET is missing in Deployment.xml.";
        if (!ReadersNewsDataController::Get()) return "The news can't be downloaded before the game has started.";
        if (!VelmoCloudStorageClient::CanBeReached()) return "There is no internet connection.";
        start(Fetch());
        return "Asking for " + VelmoCloudStorageClient::GetObjectUrl(ReadersNewsDataController::GetNewsConfigKey());
    }
    static Routine Fetch() {
        auto news = ReadersNewsDataController::Get();
        news->RefreshNewsConfigDataAsync();
        auto isThere = [news] { return !news->IsRequesting() && !news->Pictures()->IsDownloading(); };
        co_await until(isThere);
        CheatConsoleManager::Get()->AddText(news->Problem().empty() ? Report(*news->ActiveNewsFeed) : news->Problem());
    }
    static std::string Report(const Tarnwick::NewsAndPollSystem::NewsAndPollFeed& feed) {
        auto hasPictures = [](auto& block) { return ReadersNewsDataController::HaveGotAllImagesInImageCache(*block); };
        return "Edition " + std::to_string(feed.Version) + " has " + std::to_string(feed.LayoutBlocks.size()) + " pieces, "
            + std::to_string(std::ranges::count_if(feed.LayoutBlocks, hasPictures)) + " with all their pictures.";
    }
    std::string ExecuteHelp() const override {
        return "news: news\n   Downloads the news now, and shows the edition and how many of its pictures are there";
    }
    DESCRIBED(CloudStorageTester);
};
DESCRIBE(CloudStorageTester)

class MusicCommand : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "music"; }
    std::string Execute(const Words&) override {
        auto audio = AudioController::Get();
        if (!audio || !audio->CurrentMusic()) return "There is no music.";
        audio->ToggleMusic();
        return audio->CurrentMusic()->object().name;
    }
    std::string ExecuteHelp() const override { return "music: music\n   Fades the music out. The next call starts it again"; }
    DESCRIBED(MusicCommand);
};
DESCRIBE(MusicCommand)

// Raises the level of a card. In the game, levels rise only when a run of the card game is won.
class LevelCommand : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "lvl"; }
    std::string Execute(const Words& args) override {
        using Quenor_2_0::PlayerData::Model::PlayerHeroDeck;
        if (args.size() < 2) return ExecuteHelp();
        auto saves = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
        struct Kind { Map<std::string, int> PlayerHeroDeck::*levels; void (PlayerHeroDeck::*rise)(const std::string&); };
        constexpr Kind kinds[] = {{&PlayerHeroDeck::ActionLevels, &PlayerHeroDeck::IncrementActionCardLevel},
            {&PlayerHeroDeck::AdverbLevels, &PlayerHeroDeck::IncrementAdverbCardLevel},
            {&PlayerHeroDeck::HeroFinisherCardsLevels, &PlayerHeroDeck::IncrementHeroFinisherLevel}};
        for (auto& [id, deck] : saves->ActiveData.PlayerHeroDecks) for (auto& kind : kinds) for (auto& [card, level] : deck.*kind.levels) {
            if (deck.HeroId != saves->CurrentHero() || StringExtensions::ToUpper(card) != StringExtensions::ToUpper(args[1])) continue;
            (deck.*kind.rise)(card);
            saves->Save();
            return card + " has level " + std::to_string(level) + " now. The lowest level is 0.";
        }
        return "The current hero has no card [" + args[1] + "].";
    }
    std::string ExecuteHelp() const override { return "lvl: e.g.lvl adverb_kindly\n   Raises the level of a card of the current hero"; }
    DESCRIBED(LevelCommand);
};
DESCRIBE(LevelCommand)

}
