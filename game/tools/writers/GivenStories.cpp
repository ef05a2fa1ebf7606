#include "game/tools/writers/GivenStories.h"
#include "engine/core/Parts.h"
#include "engine/core/RecordXml.h"
#include "engine/resources/Resources.h"
#include "engine/system/Files.h"
#include "game/MissionsEngine/Series.h"
#include "game/tools/mission_editor/Cast.h"
#include "game/tools/writers/StoryElements.h"
#include "game/tools/writers/StoryFiles.h"
#include <algorithm>
#include <cctype>
#include <set>
#include <stdexcept>

namespace fs = std::filesystem;
using pugi::xml_node;

namespace {

// Settings that contain texts for players. All others can contain ids.
constexpr std::string_view texts[] = {"title", "about", "name", "left", "right", "tells", "under", "goal", "before", "trouble", "asks",
    "answer", "thanks", "comforts", "calls", "says", "lines", "wish", "loses", "sorry", "words"};

struct WrittenEvent {
    std::string storyTitle;
    pugi::xml_document element;
};
// Finds the story in which an event is written. The title is empty if there is none.
WrittenEvent eventInStories(const std::string& event) {
    WrittenEvent result;
    for (auto& path : resourcesIn("Stories", ".xml")) {
        auto file = readXml(contentOf(path));
        auto found = file.select_node(("//act/*[@name and @event='" + event + "']").c_str()).node();
        if (!found) continue;
        result.storyTitle = settingIn(file.child("story"), "title");
        result.element.append_copy(found);
    }
    return result;
}

// Replaces an id in all settings, also where it is followed by a state: KING_Cross.
void rename(xml_node gift, const std::string& id, const std::string& newId) {
    auto isPartOfWord = [](const std::string& text, std::size_t at) {
        return at < text.size() && (std::isalnum(static_cast<unsigned char>(text[at])) || text[at] == '_');
    };
    auto replaced = [&](std::string text) {
        for (auto at = text.find(id); at != text.npos; at = text.find(id, at + 1)) {
            auto end = at + id.size();
            bool hasState = end < text.size() && text[end] == '_';
            if (!isPartOfWord(text, at - 1) && (hasState || !isPartOfWord(text, end))) text.replace(at, id.size(), newId);
        }
        return text;
    };
    for (auto& found : gift.select_nodes(".//*")) {
        for (auto setting : found.node().attributes())
            if (!std::ranges::count(texts, std::string_view(setting.name()))) setting.set_value(replaced(setting.value()).c_str());
        if (auto name = std::string_view(found.node().name()); name == "UniqueID" || name == "string")
            found.node().text().set(replaced(found.node().text().get()).c_str());
    }
}

// ---- people

// Returns the rows of the people in the story, from the cast and from the actor library, and the relations that others have to them. The
// other copy of the game has the heroes anyway.
std::string peopleIn(const std::string& story) {
    pugi::xml_document file;
    auto people = file.append_child("people");
    auto add = [&](const char* kind, const Cast::Settings& settings) {
        auto added = addElement(people, kind, lastElement(people));
        for (auto& [name, value] : settings) setSetting(added, name, value);
    };
    ActorLibrary actors;
    for (auto& id : Cast::All("id")) {
        if (!holdsWord(story, id)) continue;
        add("person", Cast::Look(id));
        for (auto& [tag, all] : QuenorWritersToolActorLibrary::Actors()) for (auto& actor : all) {
            if (actor->UniqueID == id && tag != QuenorWritersToolTag::Hero) actors.Actors[tag].push_back(actor);
            for (auto& [role, others] : actor->RelatedActors)
                if (std::ranges::count(others, Text(id)))
                    add("relation", {{"of", actor->UniqueID}, {"as", std::string(nameOf(role))}, {"to", id}});
        }
    }
    return toText(file) + "\n" + toXml(actors);
}

// Adds the people who aren't in the cast yet.
void addPeople(xml_node gift) {
    auto oldCast = contentOf(Cast::File);
    std::set<std::string> newIds;
    for (auto person : gift.child("people").children("person")) {
        auto id = settingIn(person, "id");
        if (Cast::Has(id)) continue;
        Cast::Settings look;
        for (auto setting : person.attributes())
            if (std::isalpha(static_cast<unsigned char>(setting.name()[0])) && setting.name() != std::string_view("id"))
                look.emplace_back(setting.name(), settingIn(person, setting.name()));
        Cast::Add(id, look, Cast::All("id").back());
        newIds.insert(id);
    }
    if (newIds.empty()) return;
    Cast::UpdateFigures(oldCast);
    for (auto& [tag, actors] : fromXml<ActorLibrary>(toText(gift.child("ActorLibrary"))).Actors)
        for (auto& actor : actors) if (newIds.contains(actor->UniqueID)) ActorLibraryFile::AddActorToLibrary(tag, *actor);
    for (auto relation : gift.child("people").children("relation")) {
        auto from = settingIn(relation, "of"), to = settingIn(relation, "to");
        QuenorWritersToolTag role{};
        if (!newIds.contains(to) || QuenorWritersToolActorLibrary::IsNewActor(from) || !valueOf(settingIn(relation, "as"), role)) continue;
        ActorLibraryFile::ChangeActor(from, [&](Actor& actor) { actor.AddRelatedActor(role, to); });
    }
    for (auto& id : newIds) {                  // removes relations to people who aren't here
        if (QuenorWritersToolActorLibrary::IsNewActor(id)) continue;
        ActorLibraryFile::ChangeActor(id, [](Actor& actor) {
            for (auto& [tag, others] : actor.RelatedActors)
                std::erase_if(others, [](auto& other) { return QuenorWritersToolActorLibrary::IsNewActor(other.str()); });
        });
    }
}

// Gives a person another id if the cast has somebody else with this id. People with the same name are the same person.
void renamePeople(xml_node gift) {
    for (auto person : gift.child("people").children("person")) {
        auto id = settingIn(person, "id");
        if (Cast::Has(id) ? Cast::Get(id, "name") == settingIn(person, "name") : Cast::IsFree(id)) continue;
        int number = 2;
        while (!Cast::IsFree(id + std::to_string(number))) ++number;
        rename(gift, id, id + std::to_string(number));
    }
}

// ---- rooms

// Names and ids that only one event can have, such as "event N_911", "name NewRoom911", and "star NEW_911" for a thing with states.
struct TakenNames : std::set<std::string> {
    TakenNames() {
        for (auto* folder : {"Rooms", "Stories"}) for (auto& path : resourcesIn(folder, ".xml")) {
            auto file = readXml(contentOf(path));
            for (auto& event : file.select_nodes("//*[@name and @event]"))
                for (auto* setting : {"event", "name"}) insert(std::string(setting) + " " + settingIn(event.node(), setting));
            for (auto& star : file.select_nodes("//room/thing[state]")) insert("star " + settingIn(star.node(), "id"));
        }
    }
    // If the name is taken, returns another one: `beginning` and the first free number.
    std::string free(const std::string& kind, std::string name, const std::string& beginning) {
        for (int number = 1; !insert(kind + " " + name).second; ++number) name = beginning + std::to_string(number);
        return name;
    }
};

// Sets what a thing looks like and what it is called, if this depends on its id until now.
void nameThing(xml_node thing) {
    auto id = settingIn(thing, "id");
    std::string looks, name = lowerCase(id);
    for (auto& word : split(id, '_')) looks += word.substr(0, 1) + lowerCase(word.substr(1));
    std::ranges::replace(name, '_', ' ');
    if (!thing.attribute("looks")) setSetting(thing, "looks", looks);
    if (!thing.attribute("name")) setSetting(thing, "name", name);
}

void renameRooms(xml_node gift, const std::string& number) {
    TakenNames taken;
    int actNumber = 0;
    for (auto act : gift.child("story").children("act")) {
        ++actNumber;
        for (auto& found : act.select_nodes("*[@name and @event]")) {
            auto event = found.node();
            auto id = settingIn(event, "event"), name = settingIn(event, "name");
            auto newId = taken.free("event", id, id.substr(0, 2) + number + std::to_string(actNumber));
            if (newId != id) rename(gift, id, newId);
            setSetting(event, "name", taken.free("name", name, name + "_"));
            for (auto thing : event.children("thing")) {
                if (event.name() != std::string_view("room") || !thing.child("state")) continue;
                auto star = settingIn(thing, "id"), newStar = taken.free("star", star, star + "_");
                if (newStar == star) continue;
                if (Cast::Has(star))
                    throw std::runtime_error("the room " + name + " and a room in this game both show " + star
                        + " in several states. In one of them, this thing needs another id, and looks=\"" + star + "\"");
                nameThing(thing);
                rename(gift, star, newStar);
            }
        }
    }
}

}

fs::path giveStory(const std::string& file) {
    auto story = readXml(contentOf(file));
    std::string borrowed;                      // events that are written in other stories
    for (auto& found : story.select_nodes("story/act/*[@event and not(@name)]")) {
        auto event = settingIn(found.node(), "event");
        auto original = eventInStories(event);
        if (original.storyTitle.empty()) continue;
        replaceReference(found.node(), original.element.first_child());
        pugi::xml_document row;
        auto element = row.append_child("borrowed");
        setSetting(element, "event", event);
        setSetting(element, "from", original.storyTitle);
        borrowed += toText(row) + "\n";
    }
    auto text = toText(story);
    auto gift = "<!-- A story for another copy of the game. Copy this file to resources/Stories/ there, and start the writers' tool. -->\n"
                "<gift>\n" + borrowed + peopleIn(text) + "\n" + text + "</gift>\n";
    // The file is written into the build folder, because people who work on the project know this folder, and git ignores it.
    std::string library = SeriesCollection::DATA_PATH, libraryFile = findResource(library, ".xml");
    fs::path built = libraryFile.substr(0, libraryFile.size() - (library + ".xml").size());
    auto to = built.parent_path().parent_path() / "for others" / (file.substr(file.rfind('/') + 1) + givenStory);
    replaceFile(to, gift);
    return to;
}

std::string takeGivenStory(const std::string& text) {
    auto file = readXml(text);
    auto gift = file.child("gift");
    auto story = gift.child("story");
    if (!story) throw std::runtime_error("it contains no story");
    for (auto borrowed : gift.children("borrowed")) {          // if this game has the other story, too, its room needn't be copied
        auto event = settingIn(borrowed, "event");
        if (eventInStories(event).storyTitle == settingIn(borrowed, "from"))
            replaceWithReference(story.select_node(("act/*[@event='" + event + "']").c_str()).node());
    }
    renamePeople(gift);
    auto number = std::to_string(freeStoryNumber(std::atoi(settingIn(story, "number").c_str())));
    renameRooms(gift, number);
    setSetting(story, "number", number);
    setSetting(story, "isDraft", "true");

    auto cast = contentOf(Cast::File), library = contentOf(ActorLibraryFile::File);
    try {
        addPeople(gift);
        pugi::xml_document added;
        added.append_copy(story);
        added.append_child(pugi::node_pcdata).set_value("\n");
        return publishNew(added, settingIn(story, "title"));
    } catch (...) {
        auto newCast = contentOf(Cast::File);
        if (newCast != cast) {
            writeResource(Cast::File, ".xml", cast);
            writeResource(ActorLibraryFile::File, ".xml", library);
            QuenorWritersToolActorLibrary::LoadLibrary();
            Cast::UpdateFigures(newCast);
        }
        throw;
    }
}
