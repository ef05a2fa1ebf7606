// Writes the templates and records of rooms, tales and events in the street when the game is built: rooms RESOURCES TO
//
// The files in Rooms/ and Stories/ describe who and what stands in each room, and what sentences change there. See docs/rooms.md.
#include "game/VelmoTheater/Rig.h"
#include "generators/RoomChecks.h"
#include <cmath>

namespace fs = std::filesystem;
using pugi::xml_node;

namespace {

constexpr double unit = 0.0021;                // metres for each unit of a drawing; people are 1000 units high
constexpr double personWidth = 500;            // in units of a drawing
// Settings with which a <first> or <again> changes the picture of the main thing
constexpr const char* pictureSettings[] = {"looks", "pose", "face", "turn", "colour", "isMirrored", "beside"};
constexpr double thingScale = 1.5;             // things are larger than life, so that small fingers can touch them

class Rooms {
public:
    Rooms(const fs::path& resources, const fs::path& to)
        : mEvents(to / "Events"), mMarkers(to / "EventMarkers"), mPictures(resources, to), mRules(to) {
        auto street = read(resources / "EventMarkers/Street.xml");
        mStreetZone = numbers<3>(street.child("object").child("Collider").attribute("size").value());
        std::vector<std::pair<fs::path, pugi::xml_document>> files;
        auto readFile = [&](const fs::path& file) { mMistakes.gather([&] { files.emplace_back(file, read(file)); }); };
        for (auto* folder : {"Rooms", "Stories"})
            for (auto& file : fs::directory_iterator(resources / folder)) if (file.path().extension() == ".xml") readFile(file);
        readFile(resources / "Things/Traces.xml");
        mMistakes.throwIfAny();
        std::set<xml_node> wrong;              // elements with mistakes: nothing is generated from them
        // Runs `work` with all elements that the XPath `path` finds, and collects the mistakes.
        auto each = [&](const std::string& path, const auto& work) {
            for (auto& source : files) for (auto& found : source.second.select_nodes(path.c_str())) {
                auto& file = source.first;
                auto workHere = [&] { withLocation(file, found.node(), [&](xml_node element) { work(element, file); }); };
                if (!mMistakes.gather(workHere)) wrong.insert(found.node());
            }
        };
        // Does the same as `each`, but leaves out elements in which a mistake was found before.
        auto make = [&](const char* path, const auto& work) {
            each(path, [&](xml_node element, const fs::path&) { if (!wrong.contains(element)) work(element); });
        };
        RoomChecks checks(resources, to, mPictures, mRules);
        // Elements without a name only refer to a room that is written elsewhere.
        const std::string all = "//*[(self::room or self::street or self::tale) and @name]";
        each(all, [&](xml_node element, const fs::path& file) { checks.checkStructure(file, element); });
        mRules.LearnVerbs(read(to / "SerialisedData/Actions/Verbs.xml").first_child());
        mRules.LearnAdjectives(read(resources / "Words.xml"), read(resources / "Data/AdjectiveDeck/Decks.xml").first_child());
        make("/traces/trace", [&](xml_node element) {
            auto trace = mRules.ReadTrace(element);
            if (std::ranges::find(mTraces, trace.name, &Trace::name) != mTraces.end())
                throw std::runtime_error("there is a trace " + trace.name + " already. Give this one another name");
            mPictures.checkTrace(element);
            mTraces.push_back(trace);
        });
        make("//room[@name]", [&](xml_node room) { mRules.Learn(room); });
        make("//room[@name]", [&](xml_node room) { furnish(room); });
        make("//street[@name]", [&](xml_node street) { furnishStreet(street); });
        make("//tale[@name]", [&](xml_node tale) { mRules.AddTale(tale); });
        mRules.Write();
        // Marks settings as known that only generators/Storybook.cpp reads. Otherwise, they would be reported as mistyped.
        for (auto* kind : {"room", "street", "tale"})
            for (auto* setting : {"after", "isOff", "heroes"}) knownSettingsOf(kind).insert(setting);
        for (auto* kind : {"meanwhile", "street/intro"}) knownSettingsOf(kind);        // known, even if none has an attribute
        each(all + "/" + writtenElements, [&](xml_node element, const fs::path&) { checks.checkContent(element); });
        each("/Rooms/*", [&](xml_node element, const fs::path&) {
            needOneOf(std::array<std::string, 3>{"room", "street", "tale"}, element.name(), "element for events called");
        });
        each("//*[self::thing or self::state or self::first or self::again or self::with]//*",
            [&](xml_node part, const fs::path&) { checks.needKnownComponent(part); });
        mMistakes.throwIfAny();
    }

private:
    double scaleOf(xml_node thing) const { return number(text(thing, "scale", "1")) * unit * (mPictures.isPerson(thing) ? 1 : thingScale); }

    // Default places: people stand on the left, things around the room's main thing.
    class UsualPlaces {
    public:
        std::string next(const std::string& id, bool isPerson) {
            auto& places = isPerson ? mPeoples : mThings;
            if (places.empty())
                throw std::runtime_error(
                    "all default places are taken: " + id + " needs an 'at', with the metres to the right and to the back");
            auto place = places.front();
            places.erase(places.begin());
            return place;
        }
    private:
        std::vector<std::string> mPeoples{"-1.85 0.6", "-2.75 1.3", "-1.1 1.6"}, mThings{"1.5 -0.6", "-0.95 -0.7", "2.5 0.3", "0.35 -1"};
    };

    void furnish(xml_node room) {
        std::string name = text(room, "name");
        pugi::xml_document file;
        auto stage = add(file, "template", {{"from", "Events/Places/" + text(room, "place")}, {"name", name}});
        std::vector<RoomThingKind> kinds;
        UsualPlaces usual;
        describeVisits(room);
        for (auto thing : room.children("thing")) {
            std::string id = text(thing, "id"), looks = mPictures.looksOf(thing);
            bool isStar = kinds.empty(), isPerson = mPictures.isPerson(looks), hasStates = bool(thing.child("state"));
            kinds.push_back({id, mPictures.nameOf(thing), isPerson ? looks : ""});
            auto& kind = kinds.back();
            kind.isNoTarget = !isPerson && !thing.attribute("oneOf") && mPictures.find(looks).isNoTarget;
            if (!isPerson && !hasStates) kind.traces = tracesOn(thing);

            std::string place = text(thing, "at", isStar ? "0.3 0.5" : ""), on = text(thing, "on");
            if (place.empty() && on.empty()) place = usual.next(id, isPerson);
            auto [x, z] = numbers<2>(place);
            if (constexpr double farthest = 6; std::abs(x) > farthest || std::abs(z) > farthest)
                throw std::runtime_error(id + " is out of sight. Its 'at' has the metres to the right and to the back, at most "
                    + words(farthest) + " each");
            double scale = scaleOf(thing);
            add(add(stage, "template",
                    {{"from", "Events/Thing"}, {"name", id}, {"position", on.empty() ? words(x, 0, z) : onTopOf(stage, room, on, place)},
                        {"scale", words(scale, scale, 1)}}),
                "RoomThing", {{"id", id}, {"name", kind.name}, {"state", hasStates ? "Default" : name}});
            if (isPerson && looks != id) mPictures.addRig(id, rigPath(looks));
            if (hasStates) drawStates(thing, kind, isStar);
            else drawIn(name, thing, kind);
            if (isPerson && RoomEvents::IsDressed(thing)) mPictures.addRig(id + "_" + name, "VelmoTheater/Props/" + id + "_" + name);
        }
        if (auto elsewhere = room.child("meanwhile"); elsewhere.attribute("way") || elsewhere.attribute("at"))
            addElsewhere(stage, elsewhere, name + "_Meanwhile");
        mRules.Add(room, stage, kinds);
        while (room.child("thing").remove_child("picture")) {}
        write(mEvents / (name + ".xml"), file);
    }

    // The comic at the beginning can show the main thing in another way than the room does: on the first visit as <first> says, on later
    // visits as their <again> says. Adds an element <picture> to the main thing for each of these: a copy of one of its states, with the
    // settings and additions of the <first> or <again>.
    static void describeVisits(xml_node room) {
        auto star = room.child("thing");
        int visit = 1;
        for (auto again : room.children("again")) addPicture(star, again, "Again" + std::to_string(++visit));
        if (auto first = room.child("first")) addPicture(star, first, "First");
    }

    static void addPicture(xml_node star, xml_node from, const std::string& id) {
        auto shown = text(from, "shows", "Default");
        bool isDifferent = shown != "Default" || from.first_child();
        for (auto* setting : pictureSettings) isDifferent |= !text(from, setting).empty() || from.attribute(setting);
        if (!isDifferent) return;
        auto state = star.find_child_by_attribute("state", "id", shown.c_str());
        if (!state)
            throw std::runtime_error("it has shows=\"" + shown + "\", but " + text(star, "id") + " has no state " + shown);
        auto picture = star.append_child("picture");
        picture.append_attribute("id").set_value(id.c_str());
        for (auto element : {from, state}) for (auto* setting : pictureSettings)
            if (element.attribute(setting) && !picture.attribute(setting)) picture.append_copy(element.attribute(setting));
        for (auto element : {state, from}) for (auto part : element.children()) picture.append_copy(part);
    }

    // Draws a thing without states. The thing can look different in each room: the same man sits in one room and shouts in another.
    void drawIn(const std::string& room, xml_node thing, const RoomThingKind& kind) const {
        auto draw = [&](const std::string& prop, xml_node drawn) {
            // The first picture is for this room. The second one is for comics and other places that name the thing without a room.
            for (auto& picture : {prop + "_" + room, prop}) mPictures.draw(picture, drawn, {});
            mPictures.drawTraces(prop, drawn, kind, room);
        };
        auto choices = RoomEvents::ChoicesOf(thing);
        if (choices.empty()) draw(kind.id, thing);
        for (auto& one : choices) {            // each choice has its own picture; the first is shown until one is chosen
            pugi::xml_document copy;
            auto drawn = copy.append_copy(thing);
            drawn.append_attribute("looks").set_value(one.looks.c_str());
            if (mPictures.isPerson(one.looks)) mPictures.addRig(one.id, rigPath(one.looks));
            draw(one.id, drawn);
            if (&one == &choices.front()) draw(kind.id, drawn);
        }
    }

    void drawStates(xml_node thing, RoomThingKind& kind, bool isStar) const {
        for (auto state : thing.children("state")) {
            auto picture = kind.id + "_" + text(state, "id");
            std::string usual = kind.states.empty() || !isStar ? "" : kind.states.size() == 1 ? "Cheer Joy" : "Laugh Joy";
            mPictures.draw(picture, thing, state, text(state, "others", usual), mPictures.thingsReplacedBy(state));
            // Comics show people in their state in the room, too: somebody in a bath stays in the bath.
            if (mPictures.isPerson(text(state, "looks", mPictures.looksOf(thing))))
                mPictures.addRig(picture, "VelmoTheater/Props/" + picture);
            kind.states.insert(text(state, "id"));
        }
        drawVisits(thing, kind.id);
    }

    // Draws the pictures that describeVisits added.
    void drawVisits(xml_node thing, const std::string& name) const {
        for (auto visit : thing.children("picture")) {
            auto picture = name + "_" + text(visit, "id");
            mPictures.draw(picture, thing, visit);
            if (mPictures.isPerson(text(visit, "looks", mPictures.looksOf(thing))))
                mPictures.addRig(picture, "VelmoTheater/Props/" + picture);
        }
    }

    // Returns a position on top of the thing `id`, slightly nearer to the camera, so that nothing is hidden. `at` is the offset from the
    // middle of the thing's top.
    std::string onTopOf(xml_node stage, xml_node room, const std::string& id, const std::string& at) const {
        auto carrier = room.find_child_by_attribute("thing", "id", id.c_str());
        auto placed = stage.find_child_by_attribute("template", "name", id.c_str());
        if (!placed) throw std::runtime_error("something stands on " + id + ", so " + id + " must come before it in the room");
        auto [x, y, z] = numbers<3>(text(placed, "position"));
        auto [aside, up] = numbers<2>(at);
        double high = mPictures.isPerson(carrier) ? 1000 : -mPictures.find(mPictures.looksOf(carrier)).box[1];
        return words(x + aside, y + high * numbers<2>(text(placed, "scale"))[1] + up, z - 0.02);
    }

    // ---- what happens elsewhere (<meanwhile>)

    // Adds a path with a stop for each turn. After each turn, a character walks to the next stop, or things appear and disappear.
    void addElsewhere(xml_node stage, xml_node elsewhere, const std::string& picture) const {
        auto all = add(stage, "object", {{"name", "Meanwhile"}});
        auto stops = split(text(elsewhere, "way", text(elsewhere, "at")), ',');
        std::string points, first = stops.front();
        bool isWay = elsewhere.attribute("way");
        auto panel = elsewhere.child("panel");
        for (std::size_t i = 0; i < stops.size() || panel; ++i) {
            auto point = addStop(all, "Stop" + std::to_string(i), stops[std::min(i, stops.size() - 1)], isWay && i < stops.size());
            addTo(points, text(point, "name"));
            if (i == 0) continue; // the first stop is for the time before the first turn, so no <panel> belongs to it
            auto rules = point.child("MeanwhilePoint");
            for (auto [setting, attribute] : {std::pair{"NASObjectsToEnable", "shows"}, std::pair{"NASObjectsToDisable", "hides"}})
                if (auto ids = text(panel, attribute); !ids.empty()) rules.append_attribute(setting).set_value(ids.c_str());
            if (panel.child("with")) drawForComic(picture + std::to_string(i), panel);
            panel = panel.next_sibling("panel");
        }
        if (isWay) addWalker(all, elsewhere, first, picture);
        addStages(all, elsewhere, first);
        addViews(all);
        add(all, "MeanwhileTurns");
        add(all, "MeanwhilePath", {{"MeanwhilePoints", points}, {"ObjectGroup", isWay ? "Walker" : ""}, {"Camera", "Lookout"}});
    }

    // Draws the panel's thing together with what its <with> elements add. If one of them adds the thing itself, it is drawn only there.
    void drawForComic(const std::string& picture, xml_node panel) const {
        pugi::xml_document copy;
        auto thing = copy.append_copy(panel);
        thing.append_attribute("looks").set_value(text(panel, "thing").c_str());
        if (thing.find_child_by_attribute("with", "what", text(panel, "thing").c_str())) thing.append_attribute("over").set_value("true");
        mPictures.draw(picture, thing, thing);
    }

    static xml_node addStop(xml_node to, const std::string& name, const std::string& place, bool isMarked) {
        auto [x, z] = numbers<2>(place);
        auto point = add(to, "object", {{"name", name}, {"position", words(x, 0.05, z - 0.45)}});
        add(point, "MeanwhilePoint");
        if (isMarked) for (auto* mark : {"Ahead", "Reached"}) {                // dots that show which stops were reached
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
        double scale = scaleOf(elsewhere);
        mPictures.draw(picture, elsewhere, {});
        add(add(to, "template",
                {{"from", "Events/Thing"}, {"name", "Walker"}, {"position", words(x, 0, z)}, {"scale", words(scale, scale, 1)}}),
            "RoomThing", {{"id", picture}});
    }

    // A <with> in a panel of <meanwhile> also adds things to the room. They appear after the panel's turn, and stay until another panel has
    // a <with>.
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
            for (auto with : shown.children("with")) mPictures.addWith(stage, with, 0);
            add(stage, "MeanwhileObjectContainer");
            addTo(all, name);
        };
        addStage();
        for (auto panel : elsewhere.children("panel")) {
            if (panel.child("with")) shown = panel;
            addStage();
        }
        add(stages, "MeanwhileObjectManager", {{"MeanwhileObjectContainers", all}});
    }

    // Adds the views for the moment after each turn, when the camera leaves the room and shows what happens elsewhere.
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

    // Throws if a thing isn't completely inside the event's zone. Only the zone is free of other things of the street.
    void checkZone(const std::string& id, double x, double z, double width) const {
        double maxX = (mStreetZone[0] - width) / 2, maxZ = mStreetZone[2] / 2;
        if (std::abs(x) > maxX || std::abs(z) > maxZ)
            throw std::runtime_error(id + " stands too far from the middle of the event. Its 'at' can be up to "
                + words(std::floor(maxX * 10) / 10) + " to each side, and up to " + words(maxZ) + " to the back or front");
    }

    // Adds the speech bubble with which a person calls the hero from a distance. Players can touch both.
    void addCall(xml_node placed, xml_node caller) {
        auto street = caller.parent();
        auto [callerX, z] = numbers<2>(text(caller, "at"));
        bool hasThingAbove = false;            // for example a rain cloud, which the bubble must not cover
        for (auto thing : street.children("thing"))
            hasThingAbove |= number(text(thing, "up", "0")) > 1 && std::abs(numbers<2>(text(thing, "at"))[0] - callerX) < 0.5;
        bool isSitting = text(caller.child("state"), "pose", text(caller, "pose")) == "Sit";
        // The bubble is close to the caller's head. Otherwise, somebody taller behind the caller would seem to speak.
        double height = 1300 - (mPictures.isSmallPerson(mPictures.looksOf(caller)) ? 250 : 0) - (isSitting ? 150 : 0);
        auto place = hasThingAbove ? words(690, height - 290, 0) : words(0, height, 0);
        auto call = add(placed, "object", {{"name", "Call"}, {"active", "false"}, {"position", place}, {"size", "940 330"}});
        auto bubble = add(
            call, "template", {{"from", "VelmoTheater/SpeechBubbles/TheaterSpeechBubbleDefault"}, {"at", "fill"}, {"size", "0 0"}});
        // The text in this bubble is larger than usual, because players read it from a distance.
        add(bubble, "TheaterPanelSpeechBubble", {{"largestText", "130"}, {"smallestText", "90"},
            {"alignment", hasThingAbove ? "-1 -1" : "0 -1"}, {"tailDirection", hasThingAbove ? "-0.95 -0.7" : "0 -1"}});
        auto label = add(bubble, "object", {{"name", "Text"}});
        std::string calls = text(street, "calls");
        add(label, "Label", {{"text", calls.substr(0, calls.find(" |"))}});
        add(label, "FreshText", {{"Lines", calls}});
        add(call, "NASInteractableDialogueContainer");
        // Players can touch this area: the person, the speech bubble with its outline, and what is between them.
        add(placed, "HeroGoal", {{"Size", hasThingAbove ? "3.2 3.2" : "2.4 3.2"}, {"Centre", hasThingAbove ? "0.4 1.5" : "0 1.5"}});
    }

    // Generates an event that is played in the street itself: its things stand on the pavement. Their pictures are named after the event,
    // because the same thing can look different in other events.
    void furnishStreet(xml_node street) {
        std::string name = text(street, "name");
        pugi::xml_document file;
        auto stage = add(file, "template", {{"from", "EventMarkers/Street"}, {"name", name}});
        std::vector<RoomThingKind> kinds;
        describeVisits(street);
        for (auto thing : street.children("thing")) {
            std::string id = text(thing, "id"), picture = name + "_" + id,
                        called = mPictures.nameOf(thing), looks = mPictures.looksOf(thing);
            auto [x, z] = numbers<2>(text(thing, "at"));
            double scale = scaleOf(thing);
            auto placed = add(stage, "template",
                {{"from", "Events/StreetThing"}, {"name", id}, {"position", words(x, number(text(thing, "up", "0")), z)},
                    {"scale", words(scale, scale, 1)}});
            add(placed, "RoomThing", {{"id", picture}, {"name", called}});
            kinds.push_back({id, called, mPictures.isPerson(looks) ? looks : ""});
            constexpr double large = 1.5;      // in metres; wider things count as large
            bool isPerson = mPictures.isPerson(looks);
            double width = (isPerson ? personWidth : mPictures.find(looks).box[2]) * scale;
            kinds.back().isLarge = !isPerson && width > large;
            checkZone(id, x, z, width);
            if (!thing.child("state")) mPictures.draw(picture, thing, {});
            for (auto state : thing.children("state")) {
                mPictures.draw(picture + "_" + text(state, "id"), thing, state,
                    text(state, "others", text(state, "wins") == "true" ? "Cheer Joy" : ""), mPictures.thingsReplacedBy(state, name + "_"));
                kinds.back().states.insert(text(state, "id"));
            }
            drawVisits(thing, picture);
            if (isPerson && RoomEvents::IsDressed(thing)) mPictures.addRig(id + "_" + name, "VelmoTheater/Props/" + picture);
            if (id == text(street, "host") && !text(street, "calls").empty()) addCall(placed, thing);
            if (auto sound = text(thing, "sound"); !sound.empty())
                add(placed, "Sound", {{"clip", "Sounds/" + sound}, {"loops", "true"}, {"volume", "0.5"}});
        }
        mRules.AddStreet(street, stage, kinds);
        while (street.child("thing").remove_child("picture")) {}
        write(mMarkers / (name + ".xml"), file);
    }

    // Returns the traces, such as a bite, that the verbs in the thing's attribute `also` can leave on it. A verb leaves no trace if a
    // sentence with this verb and this thing leads to a state of the room's main thing.
    std::vector<Trace> tracesOn(xml_node thing) const {
        auto id = text(thing, "id");
        auto taken = split(text(thing, "also"), ',');
        for (auto state : thing.parent().child("thing").children("state")) for (auto& sentence : split(text(state, "by"), ';'))
                std::erase_if(taken, [&](auto& verb) { return sentence == verb + " " + id; });
        auto all = mTraces;
        for (auto& trace : all)
            std::erase_if(trace.verbs, [&](auto& verb) { return std::ranges::find(taken, verb) == taken.end(); });
        std::erase_if(all, [](auto& trace) { return trace.verbs.empty(); });
        return all;
    }

    Mistakes mMistakes;
    fs::path mEvents, mMarkers;
    std::array<double, 3> mStreetZone{};       // size of the zone of events in the street, in metres
    RoomPictures mPictures;
    StreetEvents mRules;
    std::vector<Trace> mTraces;
};

}

int main(int count, char** arguments) {
    return generate("rooms", count, arguments, [](auto& resources, auto& to) { Rooms(resources, to); });
}
