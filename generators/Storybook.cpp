#include "generators/Storybook.h"
#include "game/MissionsEngine/MapData.h"
#include "game/MissionsEngine/SeriesIssue.h"
#include "game/VelmoTheater/Rig.h"
#include "generators/Backdrops.h"
#include "generators/ComicStrip.h"
#include "generators/Records.h"
#include <cstdlib>
#include <iomanip>
#include <ranges>
#include <set>

using pugi::xml_node;

namespace {

// Default settings of an act: how many of its `events` are on the map at a time, and how many of its own T_ events. Then, how many story
// points the player needs before the alter ego's event and the last event appear. In acts that begin with O_ events, the alter ego's event
// needs more points. Otherwise it could appear directly after them, and the player would miss the act's other events.
constexpr auto eventsAtATime = "3", ownEventsAtATime = "1", pointsForAlterEgo = "4", pointsAfterFirstRooms = "7", pointsForEnd = "6";

// Roles that stories can name in place of a character, and their names in the records
constexpr std::pair<const char*, const char*> roles[] = {
    {"Ally", "ally"}, {"Mastermind", "mastermind"}, {"Villains", "villain"}, {"Henchmen", "henchmen"}};
bool isRole(const std::string& who) { return std::ranges::any_of(roles, [&](auto& role) { return role.first == who; }); }

// For each comic of an act: its element, and its name in files and records. With <intro hero="kestro">, this hero sees that comic instead
// of the usual one.
constexpr std::pair<const char*, const char*> comicsOfAct[] = {{"intro", "Intro"}, {"finale", "Finale"}, {"outro", "Outro"}};
xml_node comicElement(xml_node act, const char* kind, const std::string& hero = "") {
    for (auto comic : act.children(kind)) if (text(comic, "hero") == hero) return comic;
    return {};
}

class Stories {
public:
    explicit Stories(const StoryFiles& files) : mFiles(files) {
        auto cast = read("WritersTool/ActorLibrary");
        for (auto& hero : cast.select_nodes("//Actor[@xsi:type='Hero']/UniqueID")) mHeroes.emplace_back(hero.node().text().get());
        for (auto& file : files.all("Data/Maps")) {
            auto map = read(file);
            for (auto& place : map.select_nodes("//MapLocation")) {
                auto& added = mPlaces[text(place.node(), "LocationID")];
                added.region = text(map.child("MapData"), "RegionID");
                added.spots = "Prefabs/EventGroup/" + text(place.node(), "MarkerGroup");
                std::string times = enumText(TimeOfDay());     // "TimeOfDay:Day, Night, ..."
                for (auto& time : split(times.substr(times.find(':') + 1), ','))
                    if (text(place.node(), ("Has" + time + "Map").c_str()) == "true") added.times.insert(time);
            }
        }
        std::vector<SourceFile> rooms, storyFiles;
        for (auto* folder : {"Rooms", "Stories"})
            for (auto& file : files.all(folder))
                mMistakes.gather([&] { (folder == std::string("Rooms") ? rooms : storyFiles).push_back(sourceFile(file)); });
        mMistakes.throwIfAny();
        for (auto& file : rooms)
            for (auto& room : file.document.select_nodes("//room")) {
                mEvents.insert(text(room.node(), "event"));
                mRooms[text(room.node(), "event")] = text(room.node(), "spawns");
            }

        std::set<std::string> names;
        std::map<int, SourceFile> stories;     // by the number of the story; stories appear in this order
        for (auto& story : storyFiles) {
            auto element = story.document.child("story");
            for (auto& room : story.document.select_nodes("//act/*[@name and @event]"))
                mRooms[text(room.node(), "event")] = text(room.node(), "spawns");
            gatherAt(story, element, [&] {
                if (!names.insert(fileName(element)).second) throw std::runtime_error("another story has its title");
                int number = std::atoi(digitsOf(element, "number", "").c_str());
                if (auto other = stories.find(number); other != stories.end())
                    throw std::runtime_error("its number is taken, by " + other->second.path + ".xml");
                stories.emplace(number, std::move(story));
            });
        }
        for (auto& file : rooms) checkPanels(file);
        for (auto& [number, file] : stories) checkPanels(file);
        auto series = mSeriesFile.append_child("SeriesCollection").append_child("Series"),
             issues = mIssueFile.append_child("IssueCollection").append_child("Issues");
        for (auto& [number, file] : stories) {
            auto story = file.document.child("story");
            mPlayers = story.attribute("heroes") ? split(text(story, "heroes"), ',') : mHeroes;
            gatherAt(file, story, [&] { addSeries(series, story, number); });
            int act = 0;
            for (auto actElement : story.children("act")) {
                ++act;
                gatherAt(file, actElement, [&] { addAct(issues, story, actElement, number, act); });
            }
            for (auto& cover : story.select_nodes(".//cover")) gatherAt(file, cover.node(), [&] { checkCover(cover.node()); });
            addCovers(story);
        }
        for (auto& [number, file] : stories) {
            for (auto& found : file.document.child("story").select_nodes(
                     "descendant-or-self::*[not(ancestor-or-self::room or ancestor-or-self::street or ancestor-or-self::tale)]"))
                gatherAt(file, found.node(), [&] { checkSettings(found.node()); });    // generators/rooms.cpp checks what is in rooms
        }
        mMistakes.throwIfAny();
        write("WritersTool/SeriesData/SeriesLibrary", mSeriesFile);
        write("WritersTool/IssueData/IssueLibrary", mIssueFile);
    }

private:
    struct SourceFile { std::string path, text; pugi::xml_document document; };
    SourceFile sourceFile(const std::string& path) const {
        auto text = mFiles.read(path);
        auto document = parsed(path + ".xml", text);
        return {path, std::move(text), std::move(document)};
    }
    pugi::xml_document read(const std::string& path) const { return sourceFile(path).document; }

    // Runs `work`. If it throws, the mistake is reported with the element's file and line, after everything else was checked.
    template<class Work> void gatherAt(const SourceFile& file, xml_node element, const Work& work) const {
        mMistakes.gather([&] {
            try {
                work();
            } catch (LocatedError&) {
                throw;
            } catch (std::exception& e) {
                failAt(file.path + ".xml", file.text, element.offset_debug(), e.what());
            }
        });
    }
    void write(const std::string& path, const pugi::xml_document& what) const { mFiles.write(path, textOf(what)); }

    // Returns the title as a name for files: "TheVeryBigLeftShoe". Letters that would lead to another folder, or that the build can't
    // handle, are replaced.
    static std::string fileName(xml_node story) {
        std::string name, word;
        for (std::istringstream in(text(story, "title")); in >> word; name += word) word[0] = char(std::toupper(word[0]));
        for (auto& letter : name) if (std::string_view(R"(/\";|[]$)").find(letter) != std::string_view::npos) letter = '-';
        return name;
    }

    // True for a walk: events come and go, and there is no story with an end.
    static bool IsWalk(xml_node story) { return text(story, "isWalk") == "true"; }

    // ---- checks that people, things and places exist

    // Throws if the resource with the path folder + name + suffix doesn't exist. `what` is for the message: "there is no place Strett. Is
    // it Street?" `others` are names that the message can suggest, too.
    void need(const std::string& folder, const std::string& name, const std::string& what, const char* suffix = "",
        std::vector<std::string> others = {}) const {
        auto path = folder + name + suffix;
        if (name.empty() || mKnownPaths.contains(path)) return;
        if (!mFiles.isThere(path)) {
            for (auto& other : mFiles.all(folder.substr(0, folder.rfind('/'))))
                if (other.starts_with(folder) && other.ends_with(suffix))
                    others.push_back(other.substr(folder.size(), other.size() - folder.size() - std::string_view(suffix).size()));
            throw std::runtime_error("there is " + what + " " + name + suggestion(name, others));
        }
        mKnownPaths.insert(path);
    }
    void needSomebody(const std::string& who) const {
        std::vector<std::string> others{"HERO", "AlterEgo"};
        for (auto& role : roles) others.emplace_back(role.first);
        if (std::ranges::find(others, who) == others.end())
            need("VelmoTheater/Characters/", who, "nobody in Figures/Cast.xml with the id", rigSuffix, others);
    }
    void needHero(const std::string& who) const { needOneOf(mHeroes, who, "hero"); }

    void checkCover(xml_node cover) const {
        need("Cards/Meanings/", text(cover, "scene"), "no picture");
        need("Things/", text(cover, "thing"), "no drawing of a");
        if (mLooks.empty()) {
            auto book = read("Figures/Poses");
            for (auto& found : book.select_nodes("//pose | //clip | //face")) mLooks.insert(text(found.node(), "name"));
        }
        for (auto* look : {"pose", "face"}) if (auto name = text(cover, look); !name.empty()) needOneOf(mLooks, name, look);
    }

    // Throws if no street contains the thing, such as "Houses/Bakery". "Shadows" stands for the shadows that the sun casts.
    void needInStreet(const std::string& thing) const {
        if (mStreets.empty()) for (auto& file : mFiles.all("Prefabs/Places")) mStreets += mFiles.read(file);
        auto name = thing.substr(thing.rfind('/') + 1) + '"';
        if (thing != "Shadows" && mStreets.find("name=\"" + name) == mStreets.npos && mStreets.find('/' + name) == mStreets.npos)
            throw std::runtime_error("no street in Prefabs/Places has a " + thing);
    }

    // Checks all comic panels in a file, including those in rooms, and the place of each room and street.
    void checkPanels(const SourceFile& file) const {
        for (auto& found : file.document.select_nodes("//room[@name] | //street[@name]")) {
            auto element = found.node();
            gatherAt(file, element, [&] {
                need("VelmoTheater/ComicPanels/ComicPanel_", text(element, "asksAs"), "no panel");
                need("Events/Places/", text(element, "place"), "no place");
            });
        }
        for (auto& found : file.document.select_nodes("//panel")) {
            auto panel = found.node();
            gatherAt(file, panel, [&] {
                for (auto& each : split(text(panel, "who"), ',')) needSomebody(each);
                comics::checkPlaces(panel);
                for (auto& thing : split(text(panel, "thing"), ',')) need("VelmoTheater/Props/", thing, "no thing");
                need("VelmoTheater/Places/", text(panel, "place"), "no place for comics called");
                need("VelmoTheater/Decals/", text(panel, "decal"), "no decal");
                auto as = comics::actionIn(panel);
                if (!mFiles.isThere("VelmoTheater/Deeds/" + as + "/Thing")) need("VelmoTheater/ComicPanels/ComicPanel_", as, "no panel");
                checkLengths(panel);
            });
            for (auto own : panel.children("for")) gatherAt(file, own, [&] {
                needHero(text(own, "hero"));
                checkLengths(own);
                for (auto line : own.attributes())
                    if (line.name() != std::string("hero") && !panel.attribute(line.name()))
                        throw std::runtime_error(
                            "it has a '" + std::string(line.name()) + "', so its panel needs one, too, for the other heroes");
            });
        }
    }

    static std::string digitsOf(xml_node element, const char* setting, const char* otherwise) {
        auto digits = text(element, setting, otherwise);
        if (digits.empty() || digits.find_first_not_of("0123456789") != digits.npos)
            throw std::runtime_error("'" + std::string(setting) + "' is '" + digits + "', and should be a number");
        return digits;
    }

    // ---- records of a story

    void addSeries(xml_node to, xml_node story, int number) const {
        for (std::string setting : {"title", "lead"})
            if (text(story, setting.c_str()).empty())
                throw std::runtime_error("it needs a '" + setting + "'. docs/stories.md tells what that is");
        std::string id = storyGuid(number, 0), lead = text(story, "lead"), mastermind = text(story, "mastermind"),
                    helper = text(story, "helper"), villain = text(story, "villain");
        int count = int(std::distance(story.children("act").begin(), story.children("act").end()));
        if (count == 0 || (count > 3 && !IsWalk(story)))
            throw std::runtime_error("a story has one to three acts, and it has " + std::to_string(count));
        for (auto& hero : mPlayers) needHero(hero);
        for (auto& who : {lead, mastermind, helper, villain}) needSomebody(who);
        need("VelmoTheater/Props/", text(story, "object"), "no thing");
        bool isDraft = text(story, "isDraft") == "true", isWalk = IsWalk(story);
        auto series = addEntry(to, "guid", id, "Series");
        addMembers(series, {{"UniqueID", id}, {"Title", text(story, "title")}, {"Synopsis", text(story, "about")}});
        std::vector<std::string> acts;
        for (int act = 1; act <= count; ++act) acts.push_back(storyGuid(number, act));
        addList(series, "IssueID", acts);
        addMember(series, "Hero", lead);
        addList(series, "Heroes", mPlayers);
        addMember(series, "SelectedMastermind", mastermind);
        addList(series, "SelectedMasterminds", {mastermind});
        addMembers(series, {{"SelectedVillain", villain}});
        addList(series, "SelectedVillains", split(villain, ','));
        addMembers(series,
            {{"SelectedHenchmen", helper}, {"SelectedAlly", lead}, {"MacGuffin", text(story, "object")},
                {"Availability", isDraft ? "ComingSoonAndHaveData" : "Available"}, {"IsFreeRoam", isWalk ? "true" : ""}});
        addCasts(series, story);
        auto finales = series.append_child("HeroSequenceOverrides");
        for (auto& hero : mPlayers) {
            auto own = finales.append_child("HeroSequenceOverride");
            addMember(own, "HeroID", hero);
            auto sequences = own.append_child("Sequences");
            auto addComic = [&](const std::string& scene, const std::string& comic) {
                if (!comic.empty()) addEntry(sequences, "WritersToolSceneType", scene, "string").text().set(comic.c_str());
            };
            int which = 0;
            for (auto act : story.children("act")) {
                auto name = comicOf(story, ++which);
                addComic("Issue" + std::to_string(which) + "StoryEventIntro", comicFor(name, act, comicsOfAct[1], hero));
            }
            addComic("Outro", comicFor(fileName(story), story, comicsOfAct[2], hero));
        }
        for (auto comic : story.children("outro")) {           // comics after the last act
            auto last = story.find_child([](xml_node child) { return child.name() == std::string("act") && !child.next_sibling("act"); });
            writeComic(fileName(story), comic, comicsOfAct[2], backdropFor(text(last, "place"), text(last, "time", "Day")));
        }
    }

    // Adds the characters who appear with each hero. By default, they are those of the story, and the ally is the story's lead. If the
    // player plays the lead, the ally is Pim. <cast hero="kestro" ally="raskel"/> changes the characters for one hero.
    void addCasts(xml_node series, xml_node story) const {
        for (auto cast : story.children("cast")) {
            needHero(text(cast, "hero"));
            for (auto* role : {"ally", "mastermind", "villain", "helper"}) needSomebody(text(cast, role));
        }
        auto lead = text(story, "lead");
        auto actors = series.append_child("Actors");
        for (auto& hero : mPlayers) {
            auto own = story.find_child_by_attribute("cast", "hero", hero.c_str());
            auto whom = [&](const char* role) { return text(own, role, text(story, role)); };
            addMembers(addEntry(actors, "string", hero, "ActorsPerHero"),
                {{"heroID", hero}, {"henchmen", whom("helper")}, {"villain", whom("villain")}, {"mastermind", whom("mastermind")},
                    {"ally", text(own, "ally", hero == lead ? "pim" : lead)}});
        }
        auto about = series.append_child("EventIssues");       // the acts in whose street each role appears
        for (auto& [role, name] : roles) {
            int which = 0;
            xml_node acts;
            for (auto act : story.children("act")) {
                auto guests = split(text(act, "guests"), ',');
                if (++which; !std::ranges::count(guests, role)) continue;
                if (!acts) acts = addEntry(about, "QuenorWritersToolTag", role, "ArrayOfInt");
                acts.append_child("int").text().set(which);
            }
        }
    }

    // ---- comics

    using Part = std::pair<const char*, const char*>;
    // Returns the name of the comic that a hero sees, or an empty string if there is none.
    static std::string comicFor(const std::string& name, xml_node element, const Part& part, const std::string& hero) {
        bool isOwn = bool(comicElement(element, part.first, hero));
        return isOwn || comicElement(element, part.first) ? name + "_" + part.second + (isOwn ? "_" + hero : "") : "";
    }
    void writeComic(const std::string& name, xml_node comic, const Part& part, const std::string& backdrop) const {
        auto hero = text(comic, "hero");
        if (!hero.empty()) needHero(hero);
        std::string end = std::string(part.second) + (hero.empty() ? "" : "_" + hero);
        write("VelmoTheater/HeroOverrides/" + name + "_" + end, comicStrip(name + "_" + end, comic, backdrop));
    }

    static std::string comicOf(xml_node story, int act) { return fileName(story) + "_" + std::to_string(act); }

    static std::vector<xml_node> eventsIn(xml_node act) {
        std::vector<xml_node> all;
        for (auto& found : act.select_nodes("*[self::room or self::tale or self::street]")) all.push_back(found.node());
        return all;
    }

    // Returns the events of an act that appear only after a certain other event.
    static std::set<std::string> followers(xml_node act) {
        std::set<std::string> all;
        for (auto event : eventsIn(act))
            for (auto* way : {"then", "otherwise"})
                for (auto& id : split(text(event, way), ',')) all.insert(id);
        return all;
    }

    // Adds the events that are written in the act itself: the first ones (O_), themed ones (T_), side events, the alter ego's event and the
    // last event. All other events of the act are listed in its setting `events`. On a walk, events in the street take turns with these.
    void addOwnEvents(xml_node issue, xml_node story, xml_node act, int which) const {
        std::vector<xml_node> alterEgo;
        std::vector<std::string> beats, last, first;
        std::vector<std::pair<std::string, bool>> themed;      // the id, and whether the event is in use
        pugi::xml_node sideEvents;             // side stories, quests and events in the street
        auto general = issue.child("GeneralEvents");
        bool isOutdoors = text(act, "isOutdoors") == "true";
        if (!IsWalk(story) && act.child("street").next_sibling("street"))
            throw std::runtime_error("it has two events in the street, and there is one spot for them");
        auto later = followers(act);
        for (auto& event : later) if (!mRooms.contains(event)) throw std::runtime_error("there is no event " + event);
        for (auto element : eventsIn(act)) {
            std::string kind = element.name(), event = text(element, "event");
            if (later.contains(event)) continue;
            if (!mRooms.contains(event)) throw std::runtime_error("no <" + kind + "> with a 'name' has the event " + event);
            if (event.starts_with("T_")) themed.emplace_back(event, text(element, "isOff") != "true");
            else if (kind == "street" && IsWalk(story)) addEntry(general, "string", event, "boolean").text().set("true");
            else if (kind == "street" || event.starts_with("N_") || event.starts_with("Q_")) {
                if (!sideEvents) sideEvents = issue.append_child("SubStoryEvents");
                addMembers(sideEvents.append_child("IssueSubStoryEvent"),
                    {{"SubStoryEvent", event}, {"UnlockThreshold", digitsOf(element, "after", "0")}});
            }
            else if (event.starts_with("A_")) alterEgo.push_back(element);
            else if (event.starts_with("S_")) {
                if (text(element, "isOff") == "true") continue;
                beats.push_back(event);
                last = split(text(element, "then"), ',');
            }
            else if (event.starts_with("O_")) first.push_back(event);
            else throw std::runtime_error("the event " + event + " of a story should begin with A_, S_, T_, N_, O_ or Q_");
        }
        addMembers(issue,
            {{"NumGeneralEvents", general.first_child() ? digitsOf(act, "eventsAtATime", isOutdoors ? "1" : eventsAtATime) : "0"},
                {"IsNewNas", isOutdoors ? "true" : ""},
                {"HasOnboardingEvents", first.empty() ? "" : "true"}});
        if (!first.empty()) addList(issue, "OnBoardingEvents", first);
        if (!themed.empty()) {
            auto all = issue.append_child("ThemedEvents");
            for (auto& [event, isOn] : themed) addEntry(all, "string", event, "boolean").text().set(isOn);
            if (std::ranges::any_of(themed, [](auto& event) { return event.second; }))
                addMembers(issue, {{"NumThemedEvents", digitsOf(act, "ownEventsAtATime", ownEventsAtATime)}});
        }
        if (IsWalk(story)) {
            addMember(issue, "IsFreeRoam", "true");
        } else {
            if (beats.empty()) throw std::runtime_error("act " + std::to_string(which) + " needs a last event, with an id S_...");
            auto points = digitsOf(act, "points", pointsForEnd);
            if (std::atoi(points.c_str()) == 0)
                throw std::runtime_error("'points' is 0, so it would never end. Only the acts of a walk (isWalk) have no end");
            // isLedTo: another event leads to the last event
            bool isComic = bool(act.child("finale")), isLedTo = !isComic && beats.size() == 1 && !last.empty();
            addMembers(issue,
                {{"StoryTriggerThreshhold",
                     isComic       ? "TriggerTheater"
                         : isLedTo ? "SpawnIntroEvent"
                                   : "SpawnStoryEvent"},
                    {"StoryIntroEvent", isLedTo ? beats[0] : ""}, {"StoryPoints", points}});
            addList(issue, "StoryEvents", isLedTo ? last : beats);
        }
        if (!alterEgo.empty()) {
            auto events = issue.append_child("AlterEgoEvents");
            for (auto element : alterEgo) {
                auto heroes = element.attribute("heroes") ? split(text(element, "heroes"), ',') : mPlayers;
                for (auto& hero : heroes) {
                    needOneOf(mPlayers, hero, "hero in this story");
                    addMembers(events.append_child("IssueAlterEgoEvent"), {{"HeroID", hero}, {"AlterEgoEvent", text(element, "event")}});
                }
            }
            addMembers(issue,
                {{"AlterEgoEventStoryPoint",
                    digitsOf(act, "alterEgoPoints", first.empty() ? pointsForAlterEgo : pointsAfterFirstRooms)}});
        }
    }

    // The A_ events of a hero are on the map at the same time, and so are the S_ events. Throws if the place has too few spots for them.
    static void checkSpotsOf(const char* beginning, const char* kind, xml_node act, const std::string& hero,
        const std::vector<std::string>& spots) {
        auto later = followers(act);
        auto events = eventsIn(act);
        auto count = std::ranges::count_if(events, [&](xml_node event) {
            auto id = text(event, "event");
            bool isForHero = !event.attribute("heroes") || std::ranges::count(split(text(event, "heroes"), ','), hero);
            return id.starts_with(beginning) && !later.contains(id) && isForHero && text(event, "isOff") != "true";
        });
        if (auto places = std::ranges::count(spots, kind); count > places)
            throw std::runtime_error(std::to_string(count) + " " + beginning + " events are too many: " + text(act, "place") + " has "
                + std::to_string(places) + " spots for them");
    }

    // Throws if the act's place has no spot for one of its events, which would then never appear, or too few spots for all events that
    // should be on the map at a time.
    void checkSpots(xml_node act) const {
        auto place = text(act, "place"), file = mPlaces.at(place).spots;
        std::vector<std::string> spots;        // kinds of the spots, such as Park
        auto spotsFile = parsed(file, mFiles.read(file));
        for (auto& spot : spotsFile.select_nodes("//EventObjectiveMarker/@EventLocation")) spots.emplace_back(spot.attribute().value());
        auto events = split(text(act, "events"), ',');
        int wanted = events.empty() ? 0 : std::atoi(text(act, "eventsAtATime", eventsAtATime).c_str());
        bool hasThemed = false;
        for (auto element : eventsIn(act)) {
            events.push_back(text(element, "event"));
            hasThemed |= events.back().starts_with("T_") && text(element, "isOff") != "true";
        }
        if (hasThemed) wanted += std::atoi(text(act, "ownEventsAtATime", ownEventsAtATime).c_str());
        if (wanted == 0 && !IsWalk(act.parent()))
            throw std::runtime_error("it would never end, because it has no 'events' at a time, and no T_ events");
        for (auto& event : events) {
            auto spawns = mRooms.at(event);    // if this is empty, the event can appear in all places
            if (!spawns.empty() && std::ranges::none_of(split(spawns, ','), [&](auto& kind) { return std::ranges::count(spots, kind); }))
                throw std::runtime_error(event + " can't appear in " + place + ": its 'spawns' is " + spawns + ", and " + file
                    + ".xml has no such spot");
        }
        for (auto& hero : mPlayers) {
            checkSpotsOf("A_", "AlterEgo", act, hero, spots);
            checkSpotsOf("S_", "Story", act, hero, spots);
        }
        // These spots are kept for other events.
        for (auto* kind : {"AlterEgo", "Story", "Street_Wide"}) std::erase(spots, kind);
        if (wanted > int(spots.size()))
            throw std::runtime_error(std::to_string(wanted) + " events at a time are too many: " + place + " has "
                + std::to_string(spots.size()) + " spots for them");
    }

    void addAct(xml_node to, xml_node story, xml_node act, int number, int which) const {
        std::string id = storyGuid(number, which), place = text(act, "place"), time = text(act, "time", "Day"),
                    comic = comicOf(story, which);
        needOneOf(std::views::keys(mPlaces), place, "place");
        auto& where = mPlaces.at(place);
        needOneOf(where.times, time, "time in " + place + " called");
        auto issue = addEntry(to, "guid", id, "SeriesIssue");
        addMembers(issue,
            {{"UniqueID", id}, {"SeriesTitle", text(story, "title")}, {"IssueSynopsis", text(act, "about")},
                {"IssueNumber", std::to_string(which - 1)}, {"Availability", "Available"}, {"IsInternal", text(story, "isDraft", "false")},
                {"MapTime", time}, {"MapRegionID", where.region}, {"MapLocationID", place}});
        auto general = issue.append_child("GeneralEvents");
        for (auto& event : split(text(act, "events"), ',')) {
            needOneOf(mEvents, event, "event");
            addEntry(general, "string", event, "boolean").text().set("true");
        }
        addOwnEvents(issue, story, act, which);
        checkSpots(act);
        auto moods = issue.append_child("PedestrianMoodData");
        for (auto thoughts = split(text(act, "moods"), ','); !thoughts.empty();) {
            auto mood = thoughts.front();
            addEntry(moods, "Mood", comics::named<Mood>(mood), "int").text().set(int(std::erase(thoughts, mood)));
        }
        auto guests = split(text(act, "guests"), ',');
        for (auto& guest : guests) needSomebody(guest);
        std::erase_if(guests, isRole);         // roles, such as the villain, are listed in the record of the series
        addList(issue, "GuestStarData", guests);
        addList(issue, "IssueHeros", mPlayers);
        auto things = issue.append_child("ObjectVisibility");
        for (auto* way : {"with", "without"})
            for (auto& thing : split(text(act, way), ',')) {
                needInStreet(thing);
                addEntry(things, "string", thing, "boolean").text().set(way == std::string_view("with"));
            }
        addComics(issue, story, act, comic);
    }

    void addComics(xml_node issue, xml_node story, xml_node act, const std::string& name) const {
        bool isWalk = IsWalk(story);
        for (auto& part : comicsOfAct) {
            bool isNeeded = part.second == std::string("Intro") || (!isWalk && part.second == std::string("Outro"));
            if (isNeeded && !comicElement(act, part.first)) throw std::runtime_error("it has no <" + std::string(part.first) + ">");
            if (isNeeded || !isWalk)
                for (auto comic : act.children(part.first))
                    writeComic(name, comic, part, backdropFor(text(act, "place"), text(act, "time", "Day"), text(act, "without")));
        }
        auto comics = issue.append_child("CharacterStorys");
        for (auto& hero : mPlayers)
            addMembers(comics.append_child("IssueCharacterStoryEvent"),
                {{"HeroID", hero}, {"IntroEvent", comicFor(name, act, comicsOfAct[0], hero)},
                    {"OutroEvent", isWalk ? "" : comicFor(name, act, comicsOfAct[2], hero)}});
    }

    void addCovers(xml_node story) const {
        pugi::xml_document file;
        auto pictures = file.append_child("SeriesPictures");
        auto addCover = [](xml_node to, const char* kind, xml_node of) {
            auto cover = of.child("cover");
            auto thing = text(cover, "thing"), scene = text(cover, "scene");
            add(to, kind,
                {{"Title", text(of, "title")}, {"Scene", scene.empty() ? "" : "Cards/Meanings/" + scene},
                    {"Thing", thing.empty() ? "" : "Things/" + thing}, {"Pose", text(cover, "pose")}, {"Face", text(cover, "face")}});
        };
        addCover(pictures, "Series", story);
        auto acts = pictures.append_child("Issues");
        for (auto act : story.children("act")) addCover(acts, "Issue", act);
        write("Data/Stories/" + fileName(story), file);
    }

    const StoryFiles& mFiles;
    mutable Mistakes mMistakes;
    std::vector<std::string> mHeroes, mPlayers;                // all heroes, and those who can play the current story
    // `spots`: the file with the spots for events. `times`: times of day for which the place has a map
    struct Place { std::string region, spots; std::set<std::string> times; };
    std::map<std::string, Place> mPlaces;
    mutable std::set<std::string> mKnownPaths; // paths of resources that were found to exist
    mutable std::string mStreets;              // text of all files in Prefabs/Places
    mutable std::set<std::string> mLooks;      // names of poses and faces
    std::set<std::string> mEvents;             // ids of the events in Rooms/, which can appear in all stories
    std::map<std::string, std::string> mRooms; // the attribute `spawns` of events, by the event's id
    pugi::xml_document mSeriesFile, mIssueFile;
};

}

void generateStories(const StoryFiles& files) { Stories stories(files); }

std::string storyGuid(int number, int act) {
    std::ostringstream made;
    made << "7a4e1d52-0f63-4c55-9d0f-0000000" << std::setfill('0') << std::setw(3) << number << std::setw(2) << act;
    return made.str();
}
