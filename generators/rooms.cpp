// Writes the templates of the sentence mode's rooms when the game is built: rooms RESOURCES TO
//
// The files in Rooms/, and the stories in Stories/, tell who and what stands in each room, and what becomes of it. docs/rooms.md tells
// more.
#include "game/MissionsEngine/MissionEvents.h"
#include "game/VelmoTheater/Rig.h"
#include "game/nas/EventClass.h"
#include "generators/ComicStrip.h"
#include "generators/Components.h"
#include "generators/StreetEvents.h"
#include "generators/Writing.h"
#include <cmath>
#include <iostream>
#include <set>

namespace fs = std::filesystem;
using pugi::xml_node;

namespace {

constexpr double unit = 0.0021;                // metres: the cast is drawn 1000 units high
constexpr double thingScale = 1.5;             // things are larger than life, so that small fingers find them

// LAMP_POST: LampPost, or "lamp post"
std::string camel(const std::string& id) {
    std::string name;
    for (std::size_t i = 0; i < id.size(); ++i)
        if (id[i] != '_') name += i == 0 || id[i - 1] == '_' ? id[i] : char(std::tolower(id[i]));
    return name;
}
std::string spoken(std::string id) {
    for (auto& c : id) c = c == '_' ? ' ' : char(std::tolower(c));
    return id;
}

class Rooms {
public:
    Rooms(fs::path resources, const fs::path& to)
        : mResources(std::move(resources)), mEvents(to / "Events"), mMarkers(to / "EventMarkers"), mProps(to / "VelmoTheater/Props"),
          mRigs(to / "VelmoTheater/Characters"), mRules(to) {
        auto cast = read(mResources / "Figures/Cast.xml");
        for (auto person : cast.child("Cast").child("people")) mCast[text(person, "id")] = text(person, "name");
        std::vector<std::pair<fs::path, pugi::xml_document>> files;
        for (auto* folder : {"Rooms", "Stories"})
            for (auto& file : fs::directory_iterator(mResources / folder))
                mMistakes.gather([&, path = file.path()] { files.emplace_back(path, read(path)); });
        mMistakes.tell();
        std::set<xml_node> wrong;              // they aren't made
        auto each = [&](const char* path, const auto& work) {
            for (auto& [file, document] : files) for (auto& found : document.select_nodes(path)) {
                auto looked = [&, path = file] { withPlace(path, found.node(), [&](xml_node told) { work(told, path); }); };
                if (!mMistakes.gather(looked)) wrong.insert(found.node());
            }
        };
        auto make = [&](const char* path, const auto& work) {
            each(path, [&](xml_node told, const fs::path&) { if (!wrong.contains(told)) work(told); });
        };
        each("//*[(self::room or self::street or self::tale) and @name]",
            [&](xml_node told, const fs::path& file) { needToBeAlone(file, told); });
        mRules.LearnVerbs(read(to / "SerialisedData/Actions/Verbs.xml").first_child());
        make("//room[@name]", [&](xml_node room) { mRules.Learn(room); });                 // the others are named again
        make("//room[@name]", [&](xml_node room) { furnish(room); });
        make("//street[@name]", [&](xml_node street) { furnishStreet(street); });
        make("//tale[@name]", [&](xml_node tale) { mRules.AddTale(tale); });
        mRules.Write();
        LearnLooks(read(to / "Data/Adjective/Adjectives.xml").first_child());
        // Generators/Storybook.cpp asks that
        for (auto* kind : {"room", "street", "tale"}) for (auto* setting : {"after", "isOff"}) askedOf(kind).insert(setting);
        for (auto* kind : {"room", "street", "tale"})
            each((std::string("//") + kind + "[@name]/" + allThatIsWritten).c_str(), [&](xml_node told, const fs::path&) {
                needKnownWords(told);
                needKnownLooks(told);
                needKnownStates(told);
                needRoom(told);
            });
        Components components(sources());
        auto isComponent = [](xml_node part) { return std::isupper(static_cast<unsigned char>(part.name()[0])) != 0; };
        for (auto* kind : {"thing", "state", "with"})
            each((std::string("//") + kind + "//*").c_str(), [&](xml_node told, const fs::path&) {
                if (isComponent(told) && !isComponent(told.parent())) components.need(told);
            });
        mMistakes.tell();
    }

private:
    // Where the resources are at home: a test's are linked there.
    fs::path sources() const {
        auto folder = fs::canonical(mResources / "Figures/Cast.xml");
        while (!fs::exists(folder / "engine/core") && folder.has_relative_path()) folder = folder.parent_path();
        return folder;
    }

    // ---- what may be said

    // Who has another's name or id would take their place.
    void needToBeAlone(const fs::path& file, xml_node told) {
        for (auto* kind : {"name", "event"})
            if (auto id = text(told, kind); !id.empty())
                if (auto [other, isNew] = mTaken.emplace(kind + id, text(told, "name") + " in " + file.filename().string()); !isNew)
                    throw std::runtime_error("the " + std::string(kind) + " " + id + " is taken, by " + other->second);
        comics::named<EventClass>(text(told, "type"));
        if (told.name() != std::string("room")) return;
        for (auto thing : told.children("thing")) {            // its pictures have its name, and those of its states
            auto id = text(thing, "id");
            if (!thing.child("state")) continue;
            if (auto [other, isNew] = mTaken.emplace("star " + id, text(told, "name")); !isNew)
                throw std::runtime_error(id + " has states in the room " + other->second
                    + " already. Give this one another id, and say what it looks like: looks=\"" + looksOf(thing) + "\"");
        }
        if (auto place = text(told, "place"); !fs::exists(mResources / "Events/Places" / (place + ".xml")))
            throw std::runtime_error("there is no place Events/Places/" + place);
        needWhole(told);
    }

    // What a room's event and its comics can't do without.
    void needWhole(xml_node room) const {
        auto need = [](xml_node told, std::initializer_list<const char*> settings) {
            for (auto* setting : settings)
                if (text(told, setting).empty())
                    throw std::runtime_error(
                        "there is no '" + std::string(setting) + "' in this <" + told.name() + ">. docs/rooms.md tells what it is");
        };
        need(room, {"goal", "event", "host", "trouble", "asks", "answer", "thanks", "comforts"});
        for (auto visit : room.children("again")) need(visit, {"wish", "asks", "thanks"});
        for (auto& where : split(text(room, "spawns"), ',')) comics::named<EventLocation>(where);
        auto host = text(room, "host");
        if (!mCast.contains(host) && !room.find_child_by_attribute("thing", "id", host.c_str()))
            throw std::runtime_error("its host is " + host + ", but nobody in Figures/Cast.xml has that id, and no thing of the room");
        for (auto thing : room.children("thing"))
            if (auto first = thing.child("state"); first && text(first, "id") != "Default")
                throw std::runtime_error(text(thing, "id") + " begins as " + text(first, "id") + ". The first state is called Default");
        if (!room.child("thing").child("state").next_sibling("state"))
            throw std::runtime_error("the first thing is the star: it needs two states at least, Default and the one that wins");
    }

    void LearnLooks(xml_node adjectives) {
        auto book = read(mResources / "Figures/Poses.xml");
        for (auto& found : book.select_nodes("//pose | //clip")) mPoses.insert(text(found.node(), "name"));
        for (auto& found : book.select_nodes("//face")) mFaces.insert(text(found.node(), "name"));
        for (auto& drawing : fs::directory_iterator(mResources / "VelmoTheater/Props/Faces")) mThingFaces.insert(drawing.path().stem());
        for (auto word : adjectives) mAdjectives.insert(text(word, "Id"));
    }
    static void need(const std::set<std::string>& known, const std::string& word, const char* what) {
        if (word.empty() || known.contains(word)) return;
        std::string all;
        for (auto& each : known) all += (all.empty() ? "" : ", ") + each;
        throw std::runtime_error("there is no " + std::string(what) + " '" + word + "'. There are: " + all);
    }
    void needKnownLooks(xml_node told) const {
        std::string kind = told.name(), face = text(told, "face");
        if (kind == "thing") for (auto& word : split(mRules.AdjectivesOf(told), ',')) need(mAdjectives, word, "adjective");
        if (kind != "thing" && kind != "state" && kind != "with") return;
        auto looks = text(told, "who", text(told, "what", text(told, "looks", looksOf(kind == "state" ? told.parent() : told))));
        need(mPoses, text(told, "pose"), "pose");
        if (auto others = split(text(told, "others"), ' '); others.size() == 2) {
            need(mPoses, others[0], "pose");
            need(mFaces, others[1], "face");
        }
        if (mCast.contains(looks) || looks == "HERO") need(mFaces, face, "face");
        else need(mThingFaces, face, "face for things");
        if (!face.empty() && !mCast.contains(looks) && looks != "HERO" && find(looks).face.empty())
            throw std::runtime_error(
                looks + ".svg has no face that could look " + face + ". docs/rooms.md, 'A new thing', tells how to give it one");
    }

    // States that others speak of: its own thing's, or any thing's of its event.
    static void needKnownStates(xml_node told) {
        auto need = [](xml_node among, const std::string& states) {
            for (auto& state : split(states, ','))
                if (!among.select_node((".//state[@id='" + state + "']").c_str())) throw std::runtime_error("there is no state " + state);
        };
        std::string kind = told.name();
        if (kind == "state") {
            need(told.parent(), text(told, "from"));
            need(told.parent().parent(), text(told, "unless"));
        }
        if (kind == "quest")
            for (auto& one : split(text(told, "when"), ';')) {
                auto state = one.substr(std::min(one.rfind(' '), one.size() - 1) + 1);         // "KING !Cross", "KING +CROWN"
                if (!state.starts_with('+')) need(told.parent(), state.substr(state.starts_with('!')));
            }
    }

    // ---- drawings

    // The box: left, top, width, height
    struct Drawn { std::string path; std::array<double, 4> box; std::string face; bool isAlive, isNoTarget; };

    Drawn find(const std::string& name) const {
        for (std::string folder : {"Things/", "VelmoTheater/Bits/", "VelmoTheater/Props/Faces/", "Scenery/"}) {
            if (!fs::exists(mResources / (folder + name + ".svg"))) continue;
            auto file = read(mResources / (folder + name + ".svg"));
            auto svg = file.child("svg");
            return {folder + name, numbers<4>(text(svg, "viewBox", "0 0 " + text(svg, "width") + " " + text(svg, "height"))),
                text(svg, "data-face"), text(svg, "data-isAlive") == "true", text(svg, "data-isNoTarget") == "true"};
        }
        std::string almost;
        for (auto& [id, called] : mCast) if (called == name) almost = ". " + called + " is written " + id;
        throw std::runtime_error("there is no drawing Things/" + name + ".svg, and nobody in Figures/Cast.xml has the id " + name + almost);
    }

    // `turn` is how its drawing is turned, about its middle.
    static void addFace(xml_node to, const Drawn& drawn, const std::string& face, double scale, double turn = 0) {
        auto [x, y, width] = numbers<3>(drawn.face);
        auto [left, top, wide, high] = drawn.box;
        double right = x - left - wide / 2, up = y + top + high / 2, angle = turn * 3.14159265 / 180;      // from the middle
        std::string place = words(
            (right * std::cos(angle) - up * std::sin(angle)) * scale, (right * std::sin(angle) + up * std::cos(angle) + high / 2) * scale);
        add(add(to, "object",
                {{"name", "Face"}, {"at", "bottom"}, {"pivot", "0.5 0.5"}, {"position", place}, {"rotation", words(0, 0, turn)},
                    {"size", words(width * scale, width * scale * 128 / 180)}}),
            "Image", {{"drawing", "VelmoTheater/Props/Faces/" + face}});
    }

    // ---- pictures of things

    // A `with`: its middle is so far from the feet of what it is added to, which goes on `below` them, or from a hand or a head.
    void addMore(xml_node to, xml_node with, double below) const {
        std::string on = text(with, "on"), who = text(with, "who"), says = text(with, "says"), sign = text(with, "words");
        bool isHeld = on == "Head" || on == "NearHand" || on == "FarHand";
        if (!on.empty() && on != "Behind" && !isHeld)
            throw std::runtime_error("something is on '" + on + "'. There are: Head, NearHand, FarHand, Behind");
        if (isHeld && to.name() == std::string("template")) to = add(to, "object", {{"name", "Figure"}});
        if (!on.empty()) to = add(to, "object", {{"name", on}});

        double scale = number(text(with, "scale", "1")), innerBelow = 0;
        auto [x, y] = numbers<2>(text(with, "at"));
        auto made = add(to, "object",
            {{"at", isHeld ? "" : "bottom"}, {"pivot", "0.5 0.5"}, {"position", words(x, isHeld ? y : y + below)},
                {"rotation", words(0, 0, text(with, "turn", "0"))}});
        auto setSize = [&](const std::string& size) { made.append_attribute("size").set_value(size.c_str()); };
        if (!says.empty()) {
            setSize(text(with, "size", "420 240"));
            auto bubble = add(made, "template",
                {{"from", "VelmoTheater/SpeechBubbles/TheaterSpeechBubble" + text(with, "as", "Rough")}, {"at", "fill"}, {"size", "0 0"}});
            add(add(bubble, "object", {{"name", "Text"}}), "Label", {{"text", says}});
        } else if (!sign.empty()) {
            setSize(text(with, "size", "400 120"));
            add(made, "Label",
                {{"text", sign}, {"size", text(with, "letters", "80")}, {"smallestSize", "20"}, {"font", "bold"}, {"glow", "9"},
                    {"glowColour", "paper"}, {"colour", text(with, "colour", "ink")}});
        } else if (!who.empty()) {
            setSize(words(500 * scale, 1000 * scale));
            if (who == "HERO") add(made, "HeroInPicture", {{"role", RoomEvents::HeroOf(with.select_node("ancestor::room").node())}});
            add(made, "Puppet",
                {{"figure", who == "HERO" ? "tovira" : who}, {"pose", text(with, "pose")}, {"face", text(with, "face", "Happy")},
                    {"isMirrored", text(with, "isMirrored")}});
        } else {
            auto drawn = find(text(with, "what"));
            setSize(words(drawn.box[2] * scale, drawn.box[3] * scale));
            innerBelow = (drawn.box[1] + drawn.box[3]) * scale;
            if (text(with, "isMirrored") == "true") made.append_attribute("scale").set_value("-1 1 1");
            add(made, "Image", {{"drawing", drawn.path}, {"colour", text(with, "colour")}, {"shinesAtNight", text(with, "shinesAtNight")}});
            if (auto face = text(with, "face"); !face.empty()) addFace(made, drawn, face, scale);
        }
        addRest(made, with, innerBelow);
    }

    void addRest(xml_node to, xml_node row, double below) const {
        for (auto part : row)
            if (std::string kind = part.name(); kind == "with") addMore(to, part, below);
            else if (kind != "state" && kind != "panel") to.append_copy(part);
    }

    // A thing in one of its states, or as it always is. `others` is how people look on, `takes` what leaves its place.
    void draw(
        const std::string& name, xml_node thing, xml_node state, const std::string& others = "", const std::string& takes = "") const {
        auto setting = [&](const char* what, const std::string& otherwise = "") { return text(state, what, text(thing, what, otherwise)); };
        std::string looks = text(state, "looks", looksOf(thing)), face = setting("face", "Rest");
        pugi::xml_document file;
        xml_node prop;
        double below = 0;
        if (mCast.contains(looks)) {
            prop = add(file, "template", {{"from", rigPath(looks)}, {"name", name}});
            add(add(prop, "object", {{"name", "Figure"}}), "Puppet",
                {{"pose", setting("pose", "Idle")}, {"face", face}, {"isMirrored", setting("isMirrored")}});
        } else {
            auto drawn = find(looks);
            below = drawn.box[1] + drawn.box[3];
            prop = add(file, "template",
                {{"from", "VelmoTheater/Thing"}, {"name", name}, {"position", words(0, -below)},
                    {"size", words(drawn.box[2], drawn.box[3])}});
            add(add(prop, "object", {{"name", "Body"}, {"rotation", words(0, 0, setting("turn", "0"))}}), "Image",
                {{"drawing", drawn.path}, {"colour", setting("colour")}});
            if (drawn.face.empty() || state.attribute("over")) add(prop, "object", {{"name", "Face"}, {"active", "false"}});
            else addFace(prop, drawn, face, 1, number(setting("turn", "0")));
        }
        if (state.attribute("over"))
            for (auto body : {"Body", "Figure"})
                if (auto part = prop.find_child_by_attribute("object", "name", body)) part.append_attribute("active").set_value("false");
        if (auto space = others.find(' '); space != others.npos)
            add(prop, "Onlookers", {{"pose", others.substr(0, space)}, {"face", others.substr(space + 1)}, {"takes", takes}});
        addRest(prop, state ? state : thing, below);
        ::write(mProps / (name + ".xml"), file);
    }

    std::string looksOf(xml_node thing) const {
        auto id = text(thing, "id");
        return text(thing, "looks", mCast.contains(id) ? id : camel(id));
    }

    // ---- rooms

    // What stands in the room, and in the picture of a state: nobody shall see it twice.
    std::string takenBy(xml_node state, const std::string& picturesOf = "") const {        // in the street, people too
        std::set<std::string> drawn{text(state, "looks")};
        for (auto& found : state.select_nodes(".//with/@what | .//with/@who")) drawn.insert(found.attribute().value());
        std::string ids;
        for (auto thing : state.parent().parent().children("thing"))
            if ((!thing.child("state") || !picturesOf.empty()) && thing != state.parent() && drawn.contains(looksOf(thing)))
                ids += (ids.empty() ? "" : ", ") + picturesOf + text(thing, "id");
        return ids;
    }

    // How far up it reaches, or how far aside, as that needs as much room; people are 1000 high.
    double heightOf(xml_node thing, xml_node state) const {
        auto looks = text(state, "looks", looksOf(thing));
        bool isPerson = mCast.contains(looks);
        double height = isPerson ? 1000 + numbers<2>(text(state.find_child_by_attribute("object", "name", "Figure"), "position"))[1]
                                 : -find(looks).box[1],
               aside = 0;
        for (auto with : state.children("with")) {
            std::string on = text(with, "on"), what = text(with, "what");
            auto [x, y] = numbers<2>(text(with, "at"));
            double scale = number(text(with, "scale", "1")),
                   half = !what.empty()      ? find(what).box[3] / 2 * scale
                : !text(with, "who").empty() ? 500 * scale
                                             : 90;
            bool isHeld = on == "Head" || on == "NearHand" || on == "FarHand";
            height = std::max(height, (on == "Head" ? 1000 : isHeld ? 500 : 0) + y + half);
            if (!isHeld) aside = std::max(aside, std::abs(x) + half);
        }
        return std::max(height, aside * 1.2);
    }

    void furnish(xml_node room) {
        // Where nobody says otherwise: the star in the middle, people on the left, things around.
        static const std::vector<std::string> peoplesPlaces{"-1.85 0.6", "-2.75 1.3", "-1.1 1.6"},
            thingsPlaces{"1.5 -0.6", "-0.95 -0.7", "2.5 0.3", "0.35 -1"};
        std::size_t people = 0, things = 0;
        auto star = room.child("thing");
        std::string name = text(room, "name");
        pugi::xml_document file;
        auto stage = add(file, "template", {{"from", "Events/Places/" + text(room, "place")}, {"name", name}});
        std::vector<RoomThingKind> kinds;
        for (auto thing : room.children("thing")) {
            std::string id = text(thing, "id");
            bool isPerson = mCast.contains(looksOf(thing)), hasStates = bool(thing.child("state"));
            std::string place = text(thing, "at");
            if (thing == star && place.empty()) place = "0.3 0.5";
            if (place.empty() && !thing.attribute("on")) {
                auto& usual = isPerson ? peoplesPlaces : thingsPlaces;
                auto& taken = isPerson ? people : things;
                if (taken == usual.size())
                    throw std::runtime_error(
                        "all usual places are taken: " + id + " needs an 'at', so many metres to the right and to the back");
                place = usual[taken++];
            }
            auto [x, z] = numbers<2>(place);
            double scale = number(text(thing, "scale", "1")) * unit * (isPerson ? 1 : thingScale);
            auto position = thing.attribute("on") ? onTopOf(stage, room, text(thing, "on"), text(thing, "at")) : words(x, 0, z);
            // Who has no states looks in each room as that room wants it: the same man sits here and shouts there.
            add(add(stage, "template", {{"from", "Events/Thing"}, {"name", id}, {"position", position}, {"scale", words(scale, scale, 1)}}),
                "RoomThing",
                {{"id", id}, {"name", text(thing, "name", mCast.contains(id) ? mCast.at(id) : spoken(id))},
                    {"state", hasStates ? "Default" : name}});
            bool isDrawn = !isPerson && !thing.attribute("oneOf"), isAlive = isPerson || (isDrawn && find(looksOf(thing)).isAlive);
            kinds.push_back({id, text(thing, "name", mCast.contains(id) ? mCast.at(id) : spoken(id)), isPerson ? looksOf(thing) : "", {},
                isAlive, isDrawn && find(looksOf(thing)).isNoTarget});
            if (isPerson && looksOf(thing) != id) addRig(id, rigPath(looksOf(thing)));
            auto choices = RoomEvents::ChoicesOf(thing);
            // The second for whoever asks without a room
            if (!hasStates && choices.empty()) for (auto& prop : {id + "_" + name, id}) draw(prop, thing, {});
            for (auto& one : choices) {
                pugi::xml_document copy;       // each of them looks like itself; as long as nobody has chosen, the first one is there
                auto drawn = copy.append_copy(thing);
                drawn.append_attribute("looks").set_value(one.looks.c_str());
                if (mCast.contains(one.looks)) addRig(one.id, rigPath(one.looks));
                for (auto& prop : {one.id, id})
                    if (&one == &choices.front() || prop != id)
                        for (auto& where : {prop + "_" + name, prop}) draw(where, drawn, {});
            }
            int count = 0;
            for (auto state : thing.children("state")) {
                std::string usual = count == 0 || thing != star ? "" : count == 1 ? "Cheer Joy" : "Laugh Joy";
                draw(id + "_" + text(state, "id"), thing, state, text(state, "others", usual), takenBy(state));
                if (mCast.contains(text(state, "looks", looksOf(thing))))      // who bathes does it in the comic, too
                    addRig(id + "_" + text(state, "id"), "VelmoTheater/Props/" + id + "_" + text(state, "id"));
                kinds.back().heights[text(state, "id")] = heightOf(thing, state);
                ++count;
            }
        }
        if (auto elsewhere = room.child("meanwhile"); elsewhere.attribute("way") || elsewhere.attribute("at"))
            addElsewhere(stage, elsewhere, name + "_Meanwhile");
        mRules.Add(room, stage, kinds);
        ::write(mEvents / (name + ".xml"), file);
    }

    // A little in front, so that nothing of it is hidden. `at` is from the middle of the top.
    std::string onTopOf(xml_node stage, xml_node room, const std::string& id, const std::string& at) const {
        auto carrier = room.find_child_by_attribute("thing", "id", id.c_str());
        auto placed = stage.find_child_by_attribute("template", "name", id.c_str());
        if (!placed) throw std::runtime_error("something stands on " + id + ", which should be named before it");
        auto [x, y, z] = numbers<3>(text(placed, "position"));
        auto [aside, up] = numbers<2>(at);
        double high = mCast.contains(looksOf(carrier)) ? 1000 : -find(looksOf(carrier)).box[1];
        return words(x + aside, y + high * numbers<2>(text(placed, "scale"))[1] + up, z - 0.02);
    }

    // ---- what goes on elsewhere

    // It is a stop further after each turn: somebody has a way of their own through the room, things come and go.
    void addElsewhere(xml_node stage, xml_node elsewhere, const std::string& picture) const {
        auto all = add(stage, "object", {{"name", "Meanwhile"}});
        auto stops = split(text(elsewhere, "way", text(elsewhere, "at")), ',');
        std::string points, first = stops.front();
        bool isWay = elsewhere.attribute("way");
        auto panel = elsewhere.child("panel");
        for (std::size_t i = 0; i < stops.size() || panel; ++i) {
            auto point = addStop(all, "Stop" + std::to_string(i), stops[std::min(i, stops.size() - 1)], isWay && i < stops.size());
            points += (points.empty() ? "" : ", ") + text(point, "name");
            if (i == 0) continue;                              // how it is before the first turn
            auto rules = point.child("MeanwhilePoint");
            for (auto [setting, told] : {std::pair{"NASObjectsToEnable", "shows"}, std::pair{"NASObjectsToDisable", "hides"}})
                if (auto ids = text(panel, told); !ids.empty()) rules.append_attribute(setting).set_value(ids.c_str());
            panel = panel.next_sibling("panel");
        }
        if (isWay) addWalker(all, elsewhere, first, picture);
        addStages(all, elsewhere, first);
        addViews(all);
        add(all, "MeanwhileTurns");
        add(all, "MeanwhilePath", {{"MeanwhilePoints", points}, {"ObjectGroup", isWay ? "Walker" : ""}, {"Camera", "Lookout"}});
    }

    static xml_node addStop(xml_node to, const std::string& name, const std::string& place, bool isMarked) {
        auto [x, z] = numbers<2>(place);
        auto point = add(to, "object", {{"name", name}, {"position", words(x, 0.05, z - 0.45)}});
        add(point, "MeanwhilePoint");
        if (isMarked) for (auto* mark : {"Ahead", "Reached"}) {                // how far it still has to go
            auto dot = add(point, "object", {{"name", mark}, {"rotation", "90 0 0"}, {"size", "0.75 0.55"}});
            add(dot, "Image",
                {{"drawing", "Scenery/Markers/Ring"}, {"colour", mark == std::string("Ahead") ? "#6b4d9ad0" : "coral"},
                    {"isTouchable", "false"}});
            if (mark == std::string("Reached")) add(dot, "MeanwhileProgressIcon");
        }
        return point;
    }

    void addWalker(xml_node to, xml_node elsewhere, const std::string& place, const std::string& picture) const {
        auto [x, z] = numbers<2>(place);
        double scale = number(text(elsewhere, "scale", "1")) * unit * (mCast.contains(looksOf(elsewhere)) ? 1 : thingScale);
        draw(picture, elsewhere, {});
        add(add(to, "template",
                {{"from", "Events/Thing"}, {"name", "Walker"}, {"position", words(x, 0, z)}, {"scale", words(scale, scale, 1)}}),
            "RoomThing", {{"id", picture}});
    }

    // What a panel brings stands in the room from that turn on, until another one brings something.
    void addStages(xml_node to, xml_node elsewhere, const std::string& place) const {
        if (!elsewhere.select_node("panel/with")) return;
        auto [x, z] = numbers<2>(place);
        double scale = unit * thingScale;
        auto stages = add(to, "object", {{"name", "Stages"}, {"position", words(x, 0, z)}, {"scale", words(scale, scale, 1)}});
        std::string all;
        xml_node shown;
        auto addStage = [&] {
            auto name = "Stage" + std::to_string(std::distance(stages.begin(), stages.end()));
            auto stage = add(stages, "object", {{"name", name}, {"active", "false"}});
            add(stage, "Canvas", {{"kind", "World"}});
            for (auto with : shown.children("with")) addMore(stage, with, 0);
            add(stage, "MeanwhileObjectContainer");
            all += (all.empty() ? "" : ", ") + name;
        };
        addStage();
        for (auto panel : elsewhere.children("panel")) {
            if (panel.child("with")) shown = panel;
            addStage();
        }
        add(stages, "MeanwhileObjectManager", {{"MeanwhileObjectContainers", all}});
    }

    // After each turn the room is left alone for a moment, and the picture goes there.
    static void addViews(xml_node to) {
        add(to, "NASCameraController");
        add(add(add(to, "object", {{"name", "Lookout"}}), "object",
                {{"name", "Meanwhile_1"}, {"position", "0.6 1.75 -5.6"}, {"rotation", "9 0 0"}}),
            "NASCamera");
        auto places = add(to, "object", {{"name", "Places"}});
        add(add(places, "object", {{"name", "Here"}}), "MeanwhileLocation", {{"Activation", "NASCameraController.SetCamera(Main)"}});
        add(add(places, "object", {{"name", "There"}}), "MeanwhileLocation", {{"Activation", "NASCameraController.SetMeanwhileCamera(1)"}});
        add(places, "MeanwhileController");
    }

    // What is played in the street itself: things stand on the pavement, and nothing is around them. Their pictures are the event's own.
    void furnishStreet(xml_node street) {
        std::string name = text(street, "name");
        pugi::xml_document file;
        auto stage = add(file, "template", {{"from", "EventMarkers/Street"}, {"name", name}});
        std::vector<RoomThingKind> kinds;
        for (auto thing : street.children("thing")) {
            std::string id = text(thing, "id"), picture = name + "_" + id,
                        called = text(thing, "name", mCast.contains(id) ? mCast.at(id) : spoken(id));
            bool isPerson = mCast.contains(looksOf(thing));
            auto [x, z] = numbers<2>(text(thing, "at"));
            double scale = number(text(thing, "scale", "1")) * unit * (isPerson ? 1 : thingScale);
            auto placed = add(stage, "template",
                {{"from", "Events/StreetThing"}, {"name", id}, {"position", words(x, number(text(thing, "up", "0")), z)},
                    {"scale", words(scale, scale, 1)}});
            add(placed, "RoomThing", {{"id", picture}, {"name", called}});
            mark(placed, thing, scale, isPerson);
            kinds.push_back({id, called, isPerson ? looksOf(thing) : "", {}});
            if (!thing.child("state")) draw(picture, thing, {});
            for (auto state : thing.children("state")) {
                draw(picture + "_" + text(state, "id"), thing, state,
                    text(state, "others", text(state, "wins") == "true" ? "Cheer Joy" : ""), takenBy(state, name + "_"));
                kinds.back().heights[text(state, "id")] = heightOf(thing, state);
            }
            if (id == text(street, "host") && !text(street, "calls").empty()) {
                auto call = add(placed, "object", {{"name", "Call"}, {"active", "false"}, {"position", "0 1240 0"}, {"size", "940 330"}});
                auto bubble = add(
                    call, "template", {{"from", "VelmoTheater/SpeechBubbles/TheaterSpeechBubbleDefault"}, {"at", "fill"}, {"size", "0 0"}});
                add(bubble, "TheaterPanelSpeechBubble", {{"largestText", "130"}, {"smallestText", "90"}});         // read from afar
                add(add(bubble, "object", {{"name", "Text"}}), "Label", {{"text", text(street, "calls")}});
            }
            if (auto sound = text(thing, "sound"); !sound.empty())
                add(placed, "Sound", {{"clip", "Sounds/" + sound}, {"loops", "true"}, {"volume", "0.5"}});
        }
        mRules.AddStreet(street, stage, kinds);
        ::write(mMarkers / (name + ".xml"), file);
    }

    // What shows that it can be chosen: a ring on the ground, and another one when something can be thrown at it, or given. As large as it
    // is.
    void mark(xml_node placed, xml_node thing, double scale, bool isPerson) const {
        auto size = isPerson ? std::array<double, 2>{400, 1000}
                             : std::array<double, 2>{find(looksOf(thing)).box[2], -find(looksOf(thing)).box[1]};
        bool isInTheAir = !text(thing, "up").empty();
        auto ring = [&](const char* name, const char* drawing, const char* colour, bool isFlat) {
            double wide = size[0] * scale + 0.7;               // metres
            auto made = add(placed, "object",
                {{"name", name}, {"active", "false"}, {"rotation", isFlat ? "90 0 0" : ""},
                    {"position", words(0, isFlat ? 12 : size[1] / 2, isFlat ? 0 : 0.1)},
                    {"size", words(wide / scale, isFlat ? wide * 0.72 : wide / scale)}});
            add(made, "Image", {{"drawing", std::string("Scenery/Markers/") + drawing}, {"colour", colour}, {"isTouchable", "false"}});
            add(made, "Fidget", {{"every", "1"}, {"seconds", "1"}, {"swells", "0.12"}});
        };
        if (!isInTheAir) ring("Ring", "Ring", "orange", true);
        ring("Target", "Target", "sun", !isInTheAir);
    }

    // Comics know the people of a room by the names that they have there.
    void addRig(const std::string& id, const std::string& from) const {
        pugi::xml_document file;
        add(file, "template", {{"from", from}, {"name", rigOf(id)}});
        ::write(mRigs / (rigOf(id) + ".xml"), file);
    }

    Mistakes mMistakes;
    fs::path mResources, mEvents, mMarkers, mProps, mRigs;
    StreetEvents mRules;
    std::map<std::string, std::string> mCast;  // names by id
    std::map<std::string, std::string> mTaken; // names and events: by whom
    std::set<std::string> mPoses, mFaces, mThingFaces, mAdjectives;
};

}

int main(int count, char** words) {
    if (count != 3) {
        std::cerr << "usage: rooms RESOURCES TO\n";
        return 2;
    }
    try {
        Rooms(words[1], words[2]);
        removeWhatIsGone(fs::path(words[2]).parent_path() / "rooms.files");
    } catch (std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}
