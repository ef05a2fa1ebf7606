#include "generators/RoomChecks.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/nas/EventClass.h"
#include "generators/ComicStrip.h"

namespace fs = std::filesystem;
using pugi::xml_node;

RoomChecks::RoomChecks(fs::path resources, const fs::path& to, const RoomPictures& pictures, const StreetEvents& rules)
    : mResources(std::move(resources)), mPictures(pictures), mRules(rules), mComponents(to.parent_path() / "components.described") {
    auto book = read(mResources / "Figures/Poses.xml"), adjectives = read(to / "Data/Adjective/Adjectives.xml");
    for (auto& found : book.select_nodes("//pose | //clip")) mPoses.insert(text(found.node(), "name"));
    for (auto& found : book.select_nodes("//face")) mFaces.insert(text(found.node(), "name"));
    for (auto& drawing : fs::directory_iterator(mResources / "VelmoTheater/Props/Faces")) mThingFaces.insert(drawing.path().stem());
    for (auto word : adjectives.first_child()) mAdjectives.insert(text(word, "Id"));
}

// ---- before it is made

static bool isRoom(xml_node told) { return told.name() == std::string("room"); }

static void need(xml_node told, std::initializer_list<const char*> settings, const char* page = "rooms") {
    for (auto* setting : settings)
        if (text(told, setting).empty())
            throw std::runtime_error(
                "there is no '" + std::string(setting) + "' in this <" + told.name() + ">. docs/" + page + ".md tells what it is");
}
static void need(const std::set<std::string>& known, const std::string& word, const char* what) {
    if (!word.empty()) needOneOf(known, word, what);
}

void RoomChecks::needWhole(const fs::path& file, xml_node told) {
    needToBeAlone(file, told);
    comics::named<EventClass>(text(told, "type"));
    std::set<std::string> things;
    for (auto thing : told.children("thing")) {
        need(thing, {"id"});
        if (auto id = text(thing, "id"); !things.insert(id).second) throw std::runtime_error("two things in it have the id " + id);
    }
    if (isRoom(told)) needAllOfRoom(told);
    if (told.name() != std::string("street")) return;
    need(told, {"event", "host", "calls", "trouble", "asks", "answer", "thanks", "comforts"}, "street");
    for (auto thing : told.children("thing")) need(thing, {"is"}, "street");   // without it there would be no word for how it is done
}

// Who has another's name or id would take their place. Stories that were begun side by side may share them all.
void RoomChecks::needToBeAlone(const fs::path& file, xml_node told) {
    std::string taken;
    auto tell = [&](const std::string& what) { taken += (taken.empty() ? "" : "; ") + what; };
    for (auto* kind : {"name", "event"})
        if (auto id = text(told, kind); !id.empty())
            if (auto [other, isNew] = mTaken.emplace(kind + id, text(told, "name") + " in " + file.filename().string()); !isNew)
                tell("the " + std::string(kind) + " " + id + " is taken, by " + other->second);
    if (isRoom(told)) for (auto thing : told.children("thing")) {              // its pictures have its name, and those of its states
        auto id = text(thing, "id");
        if (!thing.child("state")) continue;
        if (auto [other, isNew] = mTaken.emplace("star " + id, text(told, "name")); !isNew)
            tell(id + " has states in the room " + other->second
                + " already. Give this one another id, and say what it looks like: looks=\"" + mPictures.looksOf(thing) + "\"");
    }
    if (!taken.empty()) throw std::runtime_error(taken);
}

// What a room's event and its comics can't do without.
void RoomChecks::needAllOfRoom(xml_node room) const {
    need(room, {"place", "goal", "event", "host", "trouble", "asks", "answer", "thanks", "comforts"});
    for (auto visit : room.children("again")) need(visit, {"wish", "asks", "thanks"});
    std::set<std::string> places;
    for (auto& place : fs::directory_iterator(mResources / "Events/Places")) places.insert(place.path().stem());
    need(places, text(room, "place"), "place");
    for (auto& where : split(text(room, "spawns"), ',')) comics::named<EventLocation>(where);
    auto host = text(room, "host");
    if (!mPictures.isPerson(host) && !room.find_child_by_attribute("thing", "id", host.c_str()))
        throw std::runtime_error(
            "its host is " + host + ", but nobody in Figures/Cast.xml has that id, and no thing of the room" + mPictures.almost(host));
    for (auto thing : room.children("thing"))
        if (auto first = thing.child("state"); first && text(first, "id") != "Default")
            throw std::runtime_error(text(thing, "id") + " begins as " + text(first, "id") + ". The first state is called Default");
    if (!room.child("thing").child("state").next_sibling("state"))
        throw std::runtime_error("the first thing is the star: it needs two states at least, Default and the one that wins");
}

// ---- once it is made

void RoomChecks::needSense(xml_node told) const {
    needKnownWords(told);
    needKnownLooks(told);
    needKnownStates(told);
    needRoom(told);
}

void RoomChecks::needKnownLooks(xml_node told) const {
    std::string kind = told.name(), face = text(told, "face");
    if (kind == "thing") for (auto& word : split(mRules.AdjectivesOf(told), ',')) need(mAdjectives, word, "adjective");
    if (kind != "thing" && kind != "state" && kind != "with") return;
    auto looks = text(told, "who", text(told, "what", text(told, "looks", mPictures.looksOf(kind == "state" ? told.parent() : told))));
    need(mPoses, text(told, "pose"), "pose");
    if (auto others = split(text(told, "others"), ' '); others.size() == 2) {
        need(mPoses, others[0], "pose");
        need(mFaces, others[1], "face");
    }
    bool isFigure = looks == "HERO" || mPictures.isPerson(looks);
    need(isFigure ? mFaces : mThingFaces, face, isFigure ? "face" : "face for things");
    if (!face.empty() && !isFigure && mPictures.find(looks).face.empty())
        throw std::runtime_error(
            looks + ".svg has no face that could look " + face + ". docs/rooms.md, 'A new thing', tells how to give it one");
}

// States that others speak of: its own thing's, or any thing's of its event.
void RoomChecks::needKnownStates(xml_node told) {
    auto need = [](xml_node among, const std::string& states) {
        std::set<std::string> known;
        for (auto& state : among.select_nodes(".//state")) known.insert(text(state.node(), "id"));
        for (auto& state : split(states, ',')) ::need(known, state, "state");
    };
    std::string kind = told.name();
    if (kind == "state") {
        for (auto* other : {"from", "nearly"}) need(told.parent(), text(told, other));
        need(told.parent().parent(), text(told, "unless"));
    }
    if (kind == "quest")
        for (auto& one : split(text(told, "when"), ';')) {
            auto state = one.substr(std::min(one.rfind(' '), one.size() - 1) + 1);         // "KING !Cross", "KING +CROWN"
            if (!state.starts_with('+')) need(told.parent(), state.substr(state.starts_with('!')));
        }
}

void RoomChecks::needKnownComponents(xml_node part) const {
    auto isComponent = [](xml_node each) { return std::isupper(static_cast<unsigned char>(each.name()[0])) != 0; };
    if (isComponent(part) && !isComponent(part.parent())) mComponents.need(part);
}
