#include "generators/RoomChecks.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/nas/EventClass.h"
#include "generators/ComicStrip.h"
#include "generators/Sounds.h"
#include <ranges>

namespace fs = std::filesystem;
using pugi::xml_node;

RoomChecks::RoomChecks(fs::path resources, const fs::path& to, const RoomPictures& pictures, const StreetEvents& rules)
    : mResources(std::move(resources)), mPictures(pictures), mRules(rules) {
    learn(mPoses, mResources / "Figures/Poses.xml", "//pose/@name | //clip/@name");
    learn(mFaces, mResources / "Figures/Poses.xml", "//face/@name");
    mThingFaces = filesIn(mResources / "VelmoTheater/Props/Faces", ".svg");
    learn(mAdjectives, to / "Data/Adjective/Adjectives.xml", "/*/*/@Id");
    for (auto& name : filesIn(mResources / "FX"))
        if (constexpr std::string_view start = "NAS_FX_"; name.starts_with(start)) mEffects.insert(name.substr(start.size()));
    std::istringstream palette(wholeText(mResources / "Palette.txt"));
    for (std::string name, code; palette >> name >> code;) mColours.insert(name);
    mSounds = soundsIn(mResources / "Sounds");
    for (auto& name : filesIn(mResources / "Data")) learn(mSoundRecords, mResources / "Data" / (name + ".xml"), "/AudioSFXData/@Id");
}

// ---- checks of rooms and street events, before the game's files are generated from them

static bool isRoom(xml_node element) { return element.name() == std::string("room"); }

static void need(xml_node element, std::initializer_list<const char*> settings, const char* page = "rooms") {
    for (auto* setting : settings)
        if (text(element, setting).empty())
            throw std::runtime_error(
                "there is no '" + std::string(setting) + "' in this <" + element.name() + ">. docs/" + page + ".md tells what it is");
}
static void need(const std::set<std::string>& known, const std::string& word, const char* what) {
    if (!word.empty()) needOneOf(known, word, what);
}

void RoomChecks::checkStructure(const fs::path& file, xml_node element) {
    checkUnique(file, element);
    comics::named<EventClass>(text(element, "type"));
    std::set<std::string> things;
    for (auto thing : element.children("thing")) {
        need(thing, {"id"});
        if (auto id = text(thing, "id"); !things.insert(id).second) throw std::runtime_error("two things in it have the id " + id);
        std::set<std::string> states;
        for (auto state : thing.children("state"))
            if (auto id = text(state, "id"); id.empty() || !states.insert(id).second)
                throw std::runtime_error("each state of " + text(thing, "id") + " needs an id of its own. Two have the id '" + id + "'");
    }
    if (isRoom(element)) checkRoom(element);
    if (element.name() != std::string("street")) return;
    need(element, {"event", "goal", "host", "calls", "trouble", "asks", "answer", "thanks", "comforts"}, "street");
    // The attribute `is` contains the adjectives of the thing. They decide how well an adverb suits the thing.
    for (auto thing : element.children("thing")) need(thing, {"is", "at"}, "street");
}

// Throws if another element already uses the name or an id of this element, because the files of the other one would be overwritten. All
// clashes are reported at once: stories that were started at the same time may have many of them.
void RoomChecks::checkUnique(const fs::path& file, xml_node element) {
    std::string taken;
    auto tell = [&](const std::string& what) { taken += (taken.empty() ? "" : "; ") + what; };
    for (auto* kind : {"name", "event"})
        if (auto id = text(element, kind); !id.empty())
            if (auto [other, isNew] = mTaken.emplace(kind + id, text(element, "name") + " in " + file.filename().string()); !isNew)
                tell("the " + std::string(kind) + " " + id + " is taken, by " + other->second);
    // Two things with states can't have the same id, because their pictures would have the same names.
    if (isRoom(element)) for (auto thing : element.children("thing")) {
        auto id = text(thing, "id");
        if (!thing.child("state")) continue;
        if (auto [other, isNew] = mTaken.emplace("star " + id, text(element, "name")); !isNew)
            tell(id + " has states in the room " + other->second
                + " already. Give this one another id, and say what it looks like: looks=\"" + mPictures.looksOf(thing) + "\"");
    }
    if (!taken.empty()) throw std::runtime_error(taken);
}

// Checks the settings that a room's event and its comics need.
void RoomChecks::checkRoom(xml_node room) const {
    need(room, {"place", "goal", "event", "host", "trouble", "asks", "answer", "thanks", "comforts"});
    for (auto visit : room.children("again")) need(visit, {"wish", "asks", "thanks"});
    need(filesIn(mResources / "Events/Places"), text(room, "place"), "place");
    for (auto& where : split(text(room, "spawns"), ',')) comics::named<EventLocation>(where);
    auto host = text(room, "host");
    if (!mPictures.isPerson(host) && !mPictures.isPerson(room.find_child_by_attribute("thing", "id", host.c_str())))
        throw std::runtime_error(
            "its host is " + host + ", but nobody in Figures/Cast.xml has that id, and no person in the room"
            + mPictures.similarNames(host));
    for (auto thing : room.children("thing"))
        if (auto first = thing.child("state"); first && text(first, "id") != "Default")
            throw std::runtime_error(text(thing, "id") + " begins as " + text(first, "id") + ". The first state is called Default");
    if (!room.child("thing").child("state").next_sibling("state"))
        throw std::runtime_error("the first thing is the star: it needs two states at least, Default and the one that wins");
    constexpr int maxStates = 16;              // EnvironmentState has StateA to StateP for them
    auto states = room.child("thing").children("state");
    if (auto count = std::distance(states.begin(), states.end()); count > maxStates)
        throw std::runtime_error("the star has " + std::to_string(count) + " states, and there is room for " + std::to_string(maxStates));
}

// ---- checks of rooms and street events, after the game's files were generated from them

void RoomChecks::checkContent(xml_node element) const {
    checkSettings(element);
    needKnownLooks(element);
    needKnownStates(element);
    needKnownEffects(element);
    checkWays(element);
    checkHidden(element);
    checkLengths(element);
}

// Checks the colours, sounds and visual effects that an element names. The game would use white, silence, or no effect instead.
void RoomChecks::needKnownEffects(xml_node element) const {
    std::string kind = element.name(), colour = element.attribute("colour").value(), sound = element.attribute("sound").value();
    bool isCode = colour.starts_with('#') && (colour.size() == 7 || colour.size() == 9)
        && colour.find_first_not_of("0123456789abcdefABCDEF", 1) == colour.npos;
    if (!isCode) need(mColours, colour, "colour");
    if (kind == "thing") need(mSounds, sound, "sound in Sounds/Effects.txt called");
    if (kind != "state") return;
    need(mSoundRecords, sound, "sound record in Data/ called");
    need(mEffects, element.attribute("effect").value(), "effect");
    need({"Wet", "Burn", "Electrify", "Hit"}, element.attribute("spreads").value(), "effect for 'spreads' called");
    numbers<3>(element.attribute("to").value());               // throws if these aren't numbers
}

// In the street, each state after a thing's first one needs a sentence or an effect that leads to it. Exceptions are the state in which the
// thing starts, and the one that the comic after a quest shows.
void RoomChecks::checkWays(xml_node state) {
    auto street = state.parent().parent();
    if (state.name() != std::string("state") || street.name() != std::string("street") || !state.previous_sibling("state")) return;
    std::string id = text(state, "id");
    bool isShown = id == text(state.parent(), "starts") || id == text(street.child("quest"), "shows");
    if (text(state, "by").empty() && !isShown)
        throw std::runtime_error("it never begins. Write the verbs that lead to it into its 'by': by=\"Hug; Calm\"");
}

// A thing with isHidden="true" only appears when a state of another thing gives it, or when a <meanwhile> shows it.
void RoomChecks::checkHidden(xml_node thing) {
    if (thing.name() != std::string("thing") || text(thing, "isHidden") != "true") return;
    auto id = text(thing, "id");
    for (auto& found : thing.parent().select_nodes("thing/state/@gives | meanwhile/panel/@shows")) {
        auto ids = split(found.attribute().value(), ',');
        if (std::ranges::find(ids, id) != ids.end()) return;
    }
    throw std::runtime_error("it is hidden, and never appears. Write gives=\"" + id + "\" into the state in which players find it");
}

void RoomChecks::needKnownLooks(xml_node element) const {
    std::string kind = element.name(), face = element.attribute("face").value();
    if (kind == "thing") for (auto& word : split(mRules.AdjectivesOf(element), ','))
            need(mAdjectives, word, "adjective with a 'likes' in Words.xml called");
    if (kind != "thing" && kind != "state" && kind != "with" && kind != "again" && kind != "first") return;
    auto thing = kind == "state" ? element.parent() : kind == "again" || kind == "first" ? element.parent().child("thing") : element;
    auto looks = text(element, "who", text(element, "what", text(element, "looks", mPictures.looksOf(thing))));
    need(mPoses, text(element, "pose"), "pose");
    if (auto others = split(text(element, "others"), ' '); !others.empty()) {
        if (others.size() != 2) throw std::runtime_error("'others' needs a pose and a face: others=\"Cheer Joy\"");
        need(mPoses, others[0], "pose");
        need(mFaces, others[1], "face");
    }
    bool isFigure = looks == "HERO" || mPictures.isPerson(looks);
    need(isFigure ? mFaces : mThingFaces, face, isFigure ? "face" : "face for things");
    if (!face.empty() && !isFigure && mPictures.find(looks).face.empty())
        throw std::runtime_error(
            looks + ".svg has no face that could look " + face + ". docs/rooms.md, 'A new thing', tells how to give it one");
}

// Some settings name states of things. Checks that these states exist. `from` and `nearly` name states of the same thing. `unless` and
// `when` name states of any thing in the event.
void RoomChecks::needKnownStates(xml_node element) {
    auto need = [](xml_node among, const std::string& states) {
        std::set<std::string> known;
        for (auto& state : among.select_nodes(".//state")) known.insert(text(state.node(), "id"));
        for (auto& state : split(states, ',')) ::need(known, state, "state");
    };
    std::string kind = element.name();
    if (kind == "state") {
        for (auto* other : {"from", "nearly"}) need(element.parent(), text(element, other));
        need(element.parent().parent(), text(element, "unless"));
    }
    if (kind == "quest")
        for (auto& one : split(text(element, "when"), ';')) {
            // The last word of each condition is a state, as in "KING !Cross". But after a +, it is a thing that somebody must be given, as
            // in "KING +CROWN".
            auto state = one.substr(std::min(one.rfind(' '), one.size() - 1) + 1);
            if (!state.starts_with('+')) need(element.parent(), state.substr(state.starts_with('!')));
        }
}

void RoomChecks::needKnownComponent(xml_node part) {
    // The components that pictures in rooms can have, and their settings, as in the DESCRIBE of each component.
    static const std::map<std::string, std::set<std::string>> settingsOf{
        {"Entrance", {"at", "seconds", "ease", "from", "arc", "scale", "turn", "times", "wobbles", "shakes", "fadeOutSeconds"}},
        {"Fidget", {"every", "seconds", "hops", "swells", "sways", "strays", "delay"}}};
    std::string name = part.name();
    if (!std::isupper(static_cast<unsigned char>(name[0]))) return;
    needOneOf(std::views::keys(settingsOf), name, "component");
    auto& settings = settingsOf.at(name);
    for (auto setting : part.attributes())
        if (!settings.contains(setting.name()))
            throw std::runtime_error("a " + name + " has no " + setting.name() + ". It has: " + listed(settings));
}
