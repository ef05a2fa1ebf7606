#include "tools/Storybook.h"
#include "tools/Backdrops.h"
#include "tools/ComicStrip.h"
#include "tools/Writing.h"
#include <iomanip>
#include <set>

using pugi::xml_node;

namespace {

// What all acts have in common: so many events wait at a time; these points open the hero's own day, and then the last event.
constexpr auto eventsAtATime = "3", pointsForAlterEgo = "4", pointsForStoryBeat = "6";

// ---- records as save files have them: each member is an element

void members(xml_node to, std::initializer_list<std::pair<const char*, std::string>> all) {
    for (auto& [name, value] : all) if (!value.empty()) to.append_child(name).text().set(value.c_str());
}
void list(xml_node to, const char* name, const std::vector<std::string>& all) {
    auto made = to.append_child(name);
    for (auto& one : all) made.append_child("string").text().set(one.c_str());
}
xml_node item(xml_node map, const char* keyKind, const std::string& key, const char* kind) {
    auto made = map.append_child("item");
    made.append_child("key").append_child(keyKind).text().set(key.c_str());
    return made.append_child("value").append_child(kind);
}

class Stories {
public:
    explicit Stories(const StoryFiles& files) : mFiles(files) {
        auto cast = read("WritersTool/ActorLibrary");
        for (auto& hero : cast.select_nodes("//Actor[@xsi:type='Hero']/UniqueID")) mHeroes.emplace_back(hero.node().text().get());
        for (auto& file : files.all("Maps")) {
            auto map = read(file);
            for (auto& place : map.select_nodes("//MapLocation")) mRegions[text(place.node(), "LocationID")] = text(map.child("MapData"), "RegionID");
        }
        for (auto& file : files.all("Rooms")) {
            auto rooms = read(file);
            for (auto& room : rooms.select_nodes("//room")) mEvents.insert(text(room.node(), "event"));
        }
        mRooms = mEvents;

        std::set<std::string> names;
        std::map<int, pugi::xml_document> stories;             // in the order in which they are told
        for (auto& file : files.all("Stories")) {
            auto document = read(file);
            int number = document.child("story").attribute("number").as_int();
            for (auto& room : document.select_nodes("//act/*[@name and @event]")) mRooms.insert(text(room.node(), "event"));
            if (!names.insert(fileName(document.child("story"))).second) throw std::runtime_error(file + ": another story has its title");
            if (!stories.emplace(number, std::move(document)).second) throw std::runtime_error(file + ": another story has its number");
        }
        auto series = mSeriesFile.append_child("SeriesCollection").append_child("Series"), issues = mIssueFile.append_child("IssueCollection").append_child("Issues");
        for (auto& [number, document] : stories) {
            auto story = document.child("story");
            try {
                mPlayers = story.attribute("heroes") ? split(text(story, "heroes"), ',') : mHeroes;
                addSeries(series, story, number);
                int act = 0;
                for (auto told : story.children("act")) addAct(issues, story, told, number, ++act);
                addCovers(story);
            } catch (std::exception& e) {
                throw std::runtime_error("Stories: " + text(story, "title") + ": " + e.what());
            }
        }
        write("WritersTool/SeriesData/SeriesLibrary", mSeriesFile);
        write("WritersTool/IssueData/IssueLibrary", mIssueFile);
    }

private:
    pugi::xml_document read(const std::string& path) const {
        pugi::xml_document document;
        auto text = mFiles.read(path);
        if (auto result = document.load_buffer(text.data(), text.size()); !result) throw std::runtime_error(path + ": " + result.description());
        return document;
    }
    void write(const std::string& path, const pugi::xml_document& what) const {
        std::ostringstream text;
        what.save(text, " ", pugi::format_indent | pugi::format_no_declaration);
        mFiles.write(path, text.str());
    }

    // "TheVeryBigLeftShoe": its files are named after it.
    static std::string fileName(xml_node story) {
        std::string name, word;
        for (std::istringstream in(text(story, "title")); in >> word; name += word) word[0] = char(std::toupper(word[0]));
        for (auto& letter : name) if (letter == '/' || letter == '\\') letter = '-';      // it leads nowhere else
        return name;
    }

    // The hero only walks about: events come and go, and there is no end to reach.
    static bool IsWalk(xml_node story) { return text(story, "isWalk") == "true"; }

    void addSeries(xml_node to, xml_node story, int number) const {
        std::string id = storyGuid(number, 0), lead = text(story, "lead"), mastermind = text(story, "mastermind"), helper = text(story, "helper");
        bool isDraft = text(story, "isDraft") == "true", isWalk = IsWalk(story);
        auto series = item(to, "guid", id, "Series");
        members(series, {{"UniqueID", id}, {"Title", text(story, "title")}, {"Synopsis", text(story, "about")}});
        std::vector<std::string> acts;
        for (auto act : story.children("act")) { (void)act; acts.push_back(storyGuid(number, int(acts.size()) + 1)); }
        list(series, "IssueID", acts);
        members(series, {{"Hero", lead}});
        list(series, "Heroes", mPlayers);
        members(series, {{"SelectedMastermind", mastermind}});
        list(series, "SelectedMasterminds", {mastermind});
        members(series, {{"SelectedHenchmen", helper}, {"SelectedAlly", lead}, {"MacGuffin", text(story, "object")}, {"Availability", isDraft ? "ComingSoonAndHaveData" : "Available"}, {"IsFreeRoam", isWalk ? "true" : ""}});
        auto actors = series.append_child("Actors");
        for (auto& hero : mPlayers)             // who plays the lead has Pim with them
            members(item(actors, "string", hero, "ActorsPerHero"), {{"heroID", hero}, {"henchmen", helper}, {"mastermind", mastermind}, {"ally", hero == lead ? "pim" : lead}});
        auto finales = series.append_child("HeroSequenceOverrides");
        for (auto& hero : mPlayers) {
            auto own = finales.append_child("HeroSequenceOverride");
            members(own, {{"HeroID", hero}});
            auto sequences = own.append_child("Sequences");
            int which = 0;
            for (auto act : story.children("act"))
                if (++which; act.child("finale")) item(sequences, "WritersToolSceneType", "Issue" + std::to_string(which) + "StoryEventIntro", "string").text().set((comicOf(story, which) + "_Finale").c_str());
        }
    }

    static std::string comicOf(xml_node story, int act) { return fileName(story) + "_" + std::to_string(act); }

    // Which events of an act come only after another one.
    static std::set<std::string> followers(xml_node act) {
        std::set<std::string> all;
        for (auto event : act.children()) for (auto* way : {"then", "otherwise"}) for (auto& id : split(text(event, way), ',')) all.insert(id);
        return all;
    }

    // What only this story has: events beside it, the one without the cape, and its end.
    void addOwnEvents(xml_node issue, xml_node story, xml_node act, int which) const {
        std::string alterEgo;
        std::vector<std::string> beats, themed;
        pugi::xml_node beside;                 // the others, each once
        auto later = followers(act);
        for (auto told : act.children()) {
            std::string kind = told.name(), event = text(told, "event");
            if ((kind != "room" && kind != "tale" && kind != "street") || later.contains(event)) continue;
            if (!mRooms.contains(event)) throw std::runtime_error("nobody tells the event " + event);
            if (kind == "street" || event.starts_with("N_") || event.starts_with("Q_")) {
                if (!beside) beside = issue.append_child("SubStoryEvents");
                members(beside.append_child("IssueSubStoryEvent"), {{"SubStoryEvent", event}, {"UnlockThreshold", text(told, "after", "0")}});
            }
            else if (event.starts_with("A_")) alterEgo = event;
            else if (event.starts_with("S_")) beats.push_back(event);
            else if (event.starts_with("T_")) themed.push_back(event);
            else throw std::runtime_error("the event " + event + " of a story should begin with A_, S_, T_, N_ or Q_");
        }
        members(issue, {{"NumGeneralEvents", eventsAtATime}});
        if (!themed.empty()) {
            auto all = issue.append_child("ThemedEvents");
            for (auto& event : themed) item(all, "string", event, "boolean").text().set("true");
            members(issue, {{"NumThemedEvents", "1"}});
        }
        if (IsWalk(story)) {
            members(issue, {{"IsFreeRoam", "true"}});
        } else {
            if (beats.empty()) throw std::runtime_error("act " + std::to_string(which) + " has no room for its end: an event S_...");
            members(issue, {{"StoryTriggerThreshhold", act.child("finale") ? "TriggerTheater" : "SpawnStoryEvent"}, {"StoryPoints", pointsForStoryBeat}});
            list(issue, "StoryEvents", beats);
        }
        if (!alterEgo.empty()) {
            auto events = issue.append_child("AlterEgoEvents");
            for (auto& hero : mPlayers) members(events.append_child("IssueAlterEgoEvent"), {{"HeroID", hero}, {"AlterEgoEvent", alterEgo}});
            members(issue, {{"AlterEgoEventStoryPoint", pointsForAlterEgo}});
        }
    }

    void addAct(xml_node to, xml_node story, xml_node act, int number, int which) const {
        std::string id = storyGuid(number, which), place = text(act, "place"), time = text(act, "time", "Day"), comic = comicOf(story, which);
        if (!mRegions.contains(place)) throw std::runtime_error("there is no place " + place);
        auto issue = item(to, "guid", id, "SeriesIssue");
        members(issue, {{"UniqueID", id}, {"SeriesTitle", text(story, "title")}, {"IssueSynopsis", text(act, "about")}, {"IssueNumber", std::to_string(which - 1)},
            {"Availability", "Available"}, {"IsInternal", text(story, "isDraft", "false")}, {"MapTime", time}, {"MapRegionID", mRegions.at(place)}, {"MapLocationID", place}});
        auto general = issue.append_child("GeneralEvents");
        for (auto& event : split(text(act, "events"), ',')) {
            if (!mEvents.contains(event)) throw std::runtime_error("there is no event " + event);
            item(general, "string", event, "boolean").text().set("true");
        }
        addOwnEvents(issue, story, act, which);
        auto comics = issue.append_child("CharacterStorys");
        for (auto& hero : mPlayers) members(comics.append_child("IssueCharacterStoryEvent"), {{"HeroID", hero}, {"IntroEvent", comic + "_Intro"}, {"OutroEvent", IsWalk(story) ? "" : comic + "_Outro"}});
        auto moods = issue.append_child("PedestrianMoodData");
        for (auto& mood : split(text(act, "moods"), ',')) item(moods, "Mood", mood, "int").text().set("1");
        list(issue, "IssueHeros", mPlayers);
        for (std::string part : {"Intro", "Finale", "Outro"}) {
            auto name = comic + "_" + part;
            auto told = act.child(part == "Intro" ? "intro" : part == "Outro" ? "outro" : "finale");
            if (part == "Intro" || (!IsWalk(story) && (part == "Outro" || told))) write("VelmoTheater/HeroOverrides/" + name, comicStrip(name, told, backdropFor(place, time), id + part));           // a title may change
        }
    }

    void addCovers(xml_node story) const {
        pugi::xml_document file;
        auto pictures = file.append_child("SeriesPictures");
        auto addCover = [](xml_node to, const char* kind, xml_node of) {
            auto cover = of.child("cover");
            auto thing = text(cover, "thing"), scene = text(cover, "scene");
            add(to, kind, {{"Title", text(of, "title")}, {"Scene", scene.empty() ? "" : "Cards/Meanings/" + scene}, {"Thing", thing.empty() ? "" : "Things/" + thing}, {"Pose", text(cover, "pose")}, {"Face", text(cover, "face")}});
        };
        addCover(pictures, "Series", story);
        auto acts = pictures.append_child("Issues");
        for (auto act : story.children("act")) addCover(acts, "Issue", act);
        write("Data/Stories/" + fileName(story), file);
    }

    const StoryFiles& mFiles;
    std::vector<std::string> mHeroes, mPlayers;                 // and those of this story
    std::map<std::string, std::string> mRegions;               // by place
    std::set<std::string> mEvents, mRooms;                     // of the city; and with those of all stories
    pugi::xml_document mSeriesFile, mIssueFile;
};

}

void tellStories(const StoryFiles& files) { Stories told(files); }

std::string storyGuid(int number, int act) {
    std::ostringstream made;
    made << "7a4e1d52-0f63-4c55-9d0f-0000000" << std::setfill('0') << std::setw(3) << number << std::setw(2) << act;
    return made.str();
}
