#include "generators/RoomPictures.h"
#include "game/VelmoTheater/Rig.h"
#include <cmath>

namespace fs = std::filesystem;
using pugi::xml_node;

RoomPictures::RoomPictures(fs::path resources, const fs::path& to)
    : mResources(std::move(resources)), mProps(to / "VelmoTheater/Props"), mRigs(to / "VelmoTheater/Characters") {
    auto cast = read(mResources / "Figures/Cast.xml");
    for (auto person : cast.child("Cast").child("people")) {
        mCast[text(person, "id")] = text(person, "name");
        if (text(person, "build") == "small") mSmallPeople.insert(text(person, "id"));
    }
}

// "LAMP_POST" becomes "LampPost".
static std::string camel(const std::string& id) {
    std::string name;
    for (std::size_t i = 0; i < id.size(); ++i)
        if (id[i] != '_') name += i == 0 || id[i - 1] == '_' ? id[i] : char(std::tolower(id[i]));
    return name;
}

std::string RoomPictures::looksOf(xml_node thing) const {
    auto id = text(thing, "id");
    return text(thing, "looks", mCast.contains(id) ? id : camel(id));
}

// "LAMP_POST" becomes "lamp post", if the thing has no name and isn't in the cast.
std::string RoomPictures::nameOf(xml_node thing) const {
    auto name = text(thing, "id");
    if (auto person = mCast.find(name); person != mCast.end()) name = person->second;
    else for (auto& c : name) c = c == '_' ? ' ' : char(std::tolower(c));
    return text(thing, "name", name);
}

RoomPictures::Drawing RoomPictures::find(const std::string& name) const {
    for (std::string folder : {"Things/", "VelmoTheater/Bits/", "VelmoTheater/Props/Faces/", "Scenery/"}) {
        if (!fs::exists(mResources / (folder + name + ".svg"))) continue;
        auto file = read(mResources / (folder + name + ".svg"));
        auto svg = file.child("svg");
        return {folder + name, numbers<4>(text(svg, "viewBox", "0 0 " + text(svg, "width") + " " + text(svg, "height"))),
            text(svg, "data-face"), text(svg, "data-isNoTarget") == "true"};
    }
    throw std::runtime_error(
        "there is no drawing Things/" + name + ".svg, and nobody in Figures/Cast.xml has the id " + name + similarNames(name));
}

std::string RoomPictures::similarNames(const std::string& looks) const {
    std::set<std::string> names;
    for (auto& [id, called] : mCast) {
        if (called == looks) return ". The id of " + called + " is " + id;
        names.insert(id);
    }
    for (auto& drawing : fs::directory_iterator(mResources / "Things")) names.insert(drawing.path().stem());
    return suggestion(looks, names);
}

// ---- drawing

// `turn` is how far the thing's drawing is turned around its middle, in degrees.
static void addFace(xml_node to, const RoomPictures::Drawing& drawn, const std::string& face, double scale, double turn = 0) {
    auto [x, y, width] = numbers<3>(drawn.face);
    auto [left, top, wide, high] = drawn.box;
    double right = x - left - wide / 2, up = y + top + high / 2, angle = turn * 3.14159265 / 180; // from the drawing's middle to the face
    std::string place = words(
        (right * std::cos(angle) - up * std::sin(angle)) * scale, (right * std::sin(angle) + up * std::cos(angle) + high / 2) * scale);
    add(add(to, "object",
            {{"name", "Face"}, {"at", "bottom"}, {"pivot", "0.5 0.5"}, {"position", place}, {"rotation", words(0, 0, turn)},
                {"size", words(width * scale, width * scale * 128 / 180)}}),
        "Image", {{"drawing", "VelmoTheater/Props/Faces/" + face}});
}

static bool isHeld(const std::string& on) { return on == "Head" || on == "NearHand" || on == "FarHand"; }

void RoomPictures::addWith(xml_node to, xml_node with, double below) const {
    std::string on = text(with, "on"), who = text(with, "who"), says = text(with, "says"), sign = text(with, "words");
    if (!on.empty() && on != "Behind" && !isHeld(on))
        throw std::runtime_error("'on' is '" + on + "', and can be Head, NearHand, FarHand or Behind");
    if (isHeld(on) && to.name() == std::string("template")) to = add(to, "object", {{"name", "Figure"}});
    if (!on.empty()) to = add(to, "object", {{"name", on}});

    double scale = number(text(with, "scale", "1")), innerBelow = 0;
    auto [x, y] = numbers<2>(text(with, "at"));
    auto made = add(to, "object",
        {{"at", isHeld(on) ? "" : "bottom"}, {"pivot", "0.5 0.5"}, {"position", words(x, isHeld(on) ? y : y + below)},
            {"rotation", words(0, 0, text(with, "turn", "0"))}});
    auto setSize = [&](const std::string& size) { made.append_attribute("size").set_value(size.c_str()); };
    if (auto shows = text(with, "shows"); !shows.empty()) {
        setSize(text(with, "size", "230 200"));
        auto bubble = add(made, "template", {{"from", "VelmoTheater/Parts/PictureBubble"}, {"at", "fill"}, {"size", "0 0"}});
        auto picture = add(bubble, "object", {{"at", "fill"}, {"offsetMin", "32 22"}, {"offsetMax", "-32 -22"}});
        add(picture, "Image", {{"drawing", find(shows).path}, {"keepsShape", "true"}, {"colour", text(with, "colour")}});
    } else if (!says.empty()) {
        setSize(text(with, "size", "420 240"));
        auto bubble = add(made, "template",
            {{"from", "VelmoTheater/SpeechBubbles/TheaterSpeechBubble" + text(with, "as", "Rough")}, {"at", "fill"}, {"size", "0 0"}});
        add(add(bubble, "object", {{"name", "Text"}}), "Label", {{"text", says}});
    } else if (!sign.empty()) {
        setSize(text(with, "size", "400 120"));
        add(made, "Label",
            {{"text", sign}, {"size", text(with, "letters", "80")}, {"smallestSize", "20"}, {"font", "bold"}, {"outline", "6"},
                {"outlineColour", "paper"}, {"colour", text(with, "colour", "ink")}});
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
    addChildren(made, with, innerBelow);
}

void RoomPictures::addChildren(xml_node to, xml_node row, double below) const {
    for (auto part : row)
        if (std::string kind = part.name(); kind == "with") addWith(to, part, below);
        else if (kind != "state" && kind != "panel") to.append_copy(part);
}

void RoomPictures::addTrace(xml_node prop, xml_node trace, const Drawing& on) const {
    auto [left, top, wide, high] = on.box;
    if (auto material = text(trace, "material"); !material.empty())
        prop.find_child_by_attribute("object", "name", "Body").child("Image").append_attribute("material").set_value(material.c_str());
    for (auto with : trace.children("with")) {
        pugi::xml_document copy;
        auto own = copy.append_copy(with);
        auto [x, y] = numbers<2>(text(with, "at"));
        auto size = find(text(with, "what")).box;
        double scale = number(text(with, "scale", "1")) * std::sqrt(wide * high) / std::max(size[2], size[3]);
        own.attribute("at").set_value(words(left + wide / 2 + x * wide, y * high - top - high).c_str());
        own.attribute("scale").set_value(words(scale).c_str());
        addWith(prop, own, top + high);
    }
}

void RoomPictures::checkTrace(xml_node trace) const {
    pugi::xml_document anything;
    addTrace(add(anything, "object"), trace, {.path = "", .box = {0, 0, 1, 1}, .face = "", .isNoTarget = false});
}

void RoomPictures::draw(const std::string& name, xml_node thing, xml_node state, const std::string& others, const std::string& hides,
    xml_node trace) const {
    auto setting = [&](const char* what, const std::string& otherwise = "") { return text(state, what, text(thing, what, otherwise)); };
    std::string looks = text(state, "looks", looksOf(thing)), face = setting("face", "Rest");
    pugi::xml_document file;
    xml_node prop;
    double below = 0;
    if (isPerson(looks)) {
        prop = add(file, "template", {{"from", rigPath(looks)}, {"name", name}});
        add(add(prop, "object", {{"name", "Figure"}}), "Puppet",
            {{"pose", setting("pose", "Idle")}, {"face", face}, {"isMirrored", setting("isMirrored")}});
    } else {
        auto drawn = find(looks);
        below = drawn.box[1] + drawn.box[3];
        prop = add(file, "template",
            {{"from", "VelmoTheater/Thing"}, {"name", name}, {"position", words(0, -below)},
                {"size", words(drawn.box[2], drawn.box[3])}});
        add(prop, "object", {{"name", "Shadow"}, {"size", words(std::max(330.0, 0.78 * drawn.box[2]), 50)}});
        add(add(prop, "object", {{"name", "Body"}, {"rotation", words(0, 0, setting("turn", "0"))}}), "Image",
            {{"drawing", drawn.path}, {"colour", setting("colour")}});
        if (drawn.face.empty() || state.attribute("over")) add(prop, "object", {{"name", "Face"}, {"active", "false"}});
        else addFace(prop, drawn, face, 1, number(setting("turn", "0")));
    }
    if (state.attribute("over"))
        for (auto body : {"Body", "Figure"})
            if (auto part = prop.find_child_by_attribute("object", "name", body)) part.append_attribute("active").set_value("false");
    // After a win in the street, the reaction lasts until the event disappears. Otherwise, somebody who sits in the picture of the new
    // state would get up again, and stand beside it.
    std::string seconds = state.attribute("wins").as_bool() ? "3600" : "";
    if (auto space = others.find(' '); space != others.npos)
        add(prop, "RoomReaction",
            {{"duration", seconds}, {"pose", others.substr(0, space)}, {"face", others.substr(space + 1)}, {"hides", hides}});
    addChildren(prop, state ? state : thing, below);
    // Gives a name to the "zzz" of a sleeping character. By this name, panels that open the character's eyes find the "zzz" and hide it.
    if (face == "Asleep")
        for (auto& said : prop.select_nodes("object[not(@name)][Label or template]"))
            said.node().append_attribute("name").set_value("SaidAsleep");
    if (trace) addTrace(prop, trace, find(looks));
    write(mProps / (name + ".xml"), file);
    // `beside` can also be the id of another thing of the room, which has a picture already.
    if (auto beside = text(state, "beside"); !beside.empty() && !thing.parent().find_child_by_attribute("thing", "id", beside.c_str()))
        drawBeside(name + "_Beside", beside);
    auto hosts = ".//with[@who='" + text(thing.parent(), "host") + "']";
    if (state.parent() != thing || !state.select_node(hosts.c_str())) return;
    // In comics in which the host speaks, this picture is shown without the host.
    pugi::xml_document copy;
    thing = copy.append_copy(thing.parent()).find_child_by_attribute("thing", "id", text(thing, "id").c_str());
    state = thing.find_child_by_attribute("id", text(state, "id").c_str());
    for (auto& host : state.select_nodes(hosts.c_str())) host.node().parent().remove_child(host.node());
    draw(name + "_WithoutHost", thing, state);
}

// Draws the thing with each trace that verbs can leave on it, such as a bite or a plaster.
void RoomPictures::drawTraces(const std::string& prop, xml_node thing, const RoomThingKind& kind, const std::string& room) const {
    for (auto& trace : kind.traces) draw(prop + "_" + room + trace.name, thing, {}, "", "", trace.drawn);
}

void RoomPictures::drawBeside(const std::string& name, const std::string& beside) const {
    struct One { std::string looks, pose, face; };
    std::vector<One> all;
    for (auto& row : split(beside, ',')) {
        std::istringstream words(row);
        std::size_t count = 1;
        if (std::isdigit(static_cast<unsigned char>(row[0]))) words >> count;
        One one;
        words >> one.looks >> one.pose >> one.face;
        if (one.face.empty()) std::swap(one.pose, one.face);   // a single word is the face: "Flarrock Joy"
        if (!isPerson(one.looks)) find(one.looks);             // throws if there is no such drawing
        all.insert(all.end(), count, one);
    }
    // Many things form rows. Those in front hide the feet of those behind.
    constexpr double cell = 400, height = 380, personWidth = 290, personHeight = 620;
    std::size_t perRow = all.size() < 2 ? 1 : all.size() < 5 ? 2 : all.size() < 10 ? 3 : 4;
    // People need less room than things. Beside people, things are smaller.
    bool hasPeople = std::ranges::any_of(all, [&](auto& one) { return isPerson(one.looks); });
    double width = hasPeople ? personWidth : cell, rowHeight = 290;
    // With three, nothing hides the feet of the one behind, who would seem to stand in the air.
    if (hasPeople && all.size() == 3) width = 330, rowHeight = 150;
    pugi::xml_document file;
    auto prop = add(file, "object", {{"name", name}});
    for (std::size_t i = all.size(); i-- > 0;) {
        auto& [looks, pose, face] = all[i];
        std::size_t row = i / perRow, inRow = std::min(perRow, all.size() - row * perRow);
        double x = (double(i % perRow) - double(inRow - 1) / 2) * width, y = double(row) * rowHeight;
        pugi::xml_document copy;
        auto with = copy.append_child("with");
        double scale = personHeight / 1000, tall = personHeight;
        if (!isPerson(looks)) {
            auto drawn = find(looks);
            scale = std::min(width * 0.95 / drawn.box[2], height / drawn.box[3]);
            tall = drawn.box[3] * scale;
            if (face.empty() && !drawn.face.empty()) with.append_attribute("face").set_value("Happy");
        }
        with.append_attribute(isPerson(looks) ? "who" : "what").set_value(looks.c_str());
        if (!pose.empty()) with.append_attribute("pose").set_value(pose.c_str());
        if (!face.empty()) with.append_attribute("face").set_value(face.c_str());
        with.append_attribute("at").set_value(words(x, y + tall / 2).c_str());
        with.append_attribute("scale").set_value(words(scale).c_str());
        addWith(prop, with, 0);
    }
    write(mProps / (name + ".xml"), file);
}

void RoomPictures::addRig(const std::string& id, const std::string& from) const {
    pugi::xml_document file;
    add(file, "template", {{"from", from}, {"name", rigOf(id)}});
    write(mRigs / (rigOf(id) + ".xml"), file);
}

// ---- things that a state's picture replaces

// Returns the thing that was given to the thing with this state, or put into it, if all sentences that lead to this state name the same
// one: "Put LETTER >; Give LETTER >"
static std::string givenIn(xml_node state) {
    static const std::set<std::string> gifts{"Drop", "Give", "Pour", "Put", "Send", "Squeeze", "Throw"};
    std::string given;
    for (auto& sentence : split(text(state, "by"), ';')) {
        std::istringstream in(sentence);
        std::string verb, thing, target;
        in >> verb >> thing >> target;
        if (!gifts.contains(verb) || target != ">" || (!given.empty() && thing != given)) return "";
        given = thing;
    }
    return given;
}

std::string RoomPictures::thingsReplacedBy(xml_node state, const std::string& picturesOf) const {
    std::set<std::string> drawn{text(state, "looks")};
    for (auto& found : state.select_nodes(".//with/@what | .//with/@who")) drawn.insert(found.attribute().value());
    std::string ids, given = givenIn(state);
    for (auto thing : state.parent().parent().children("thing"))
        if ((!thing.child("state") || !picturesOf.empty()) && thing != state.parent()
            && (drawn.contains(looksOf(thing)) || text(thing, "id") == given))
            addTo(ids, picturesOf + text(thing, "id"));
    return ids;
}
