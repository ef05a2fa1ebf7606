// Writes the comic theatre's templates when the game is built: theatre RESOURCES TO
//
// Each character of the cast gets a rig and portraits. The panels in the card game's table, and those with an id in
// VelmoTheater/Panels.xml, get a template and an entry in the table of panels. All rows of Panels.xml that match a panel's id describe what
// it looks like. In Encounters/, a panel can also have a <picture> of its own.
#include "generators/CastTemplates.h"
#include "game/VelmoTheater/Rig.h"
#include "generators/Postures.h"
#include <algorithm>
#include <cctype>
#include <filesystem>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

// Returns the object for a drawing's face. data-face="-30 160 170" has three numbers: how far the middle of the face is to the right of the
// feet, how far it is above them, and the width of the face.
std::string faceOf(pugi::xml_node drawing, float size) {
    float x = 0, y = 0, width = 0;
    if (!(std::istringstream(drawing.attribute("data-face").value()) >> x >> y >> width)) return "";
    auto number = [&](float length) { return std::to_string(int(length * size)); };
    return "<object name=\"Face\" position=\"" + number(x) + " " + number(y) + "\" size=\"" + number(width) + " "
        + number(width * 128 / 180) + "\"/>";
}

// Writes a template for each drawing in Things/, so that comics can show it. Things that need more than their drawing have a template in
// VelmoTheater/Props.
void writeProps(const fs::path& resources, const fs::path& to) {
    for (auto& entry : fs::directory_iterator(resources / "Things")) {
        auto name = entry.path().stem().string();
        if (entry.path().extension() != ".svg" || fs::exists(resources / "VelmoTheater/Props" / (name + ".xml"))) continue;
        auto drawing = read(entry.path());
        float left = 0, top = 0, width = 0, height = 0;
        if (!(std::istringstream(drawing.document_element().attribute("viewBox").value()) >> left >> top >> width >> height) || top >= 0)
            throw std::runtime_error("Things/" + name + ".svg would lie under the ground: it needs a viewBox, with its feet at 0 0");
        float size = std::min(420 / width, 340 / height);
        write(to / (name + ".xml"),
            "<template from=\"VelmoTheater/Thing\" name=\"" + name + "\" size=\"" + std::to_string(int(width * size)) + " "
                + std::to_string(int(height * size)) + "\"><object name=\"Body\"><Image drawing=\"Things/" + name + "\"/></object>"
                + faceOf(drawing.document_element(), size) + "</template>\n");
    }
}

// True if an id matches a pattern such as "Panel_*_Hit", where * is any text.
bool fits(std::string_view pattern, std::string_view id) {
    auto star = pattern.find('*');
    if (star == pattern.npos) return pattern == id;
    if (!id.starts_with(pattern.substr(0, star))) return false;
    for (auto rest = id.substr(star);; rest.remove_prefix(1)) {
        if (fits(pattern.substr(star + 1), rest)) return true;
        if (rest.empty()) return false;
    }
}

// Panel_Grandma_Chat_2 has other words than Panel_Grandma_Chat, but the same template, unless it has a <picture>. Returns the id without the
// number.
std::string withoutNumber(const std::string& id) {
    auto end = id.find_last_not_of("0123456789");
    return end != id.npos && end + 1 < id.size() && id[end] == '_' ? id.substr(0, end) : id;
}

// Returns the whole id of a panel in Encounters/, such as Panel_Street_BallGame_Kind.
std::string wholeId(pugi::xml_node panel) {
    auto encounter = panel.parent();
    std::string prefix = encounter.name() == std::string_view("encounter")
        ? std::string(encounter.parent().attribute("place").value()) + "_" + encounter.attribute("id").value() + "_" : "";
    return "Panel_" + prefix + panel.attribute("id").value();
}

// Returns the <picture> of each panel in Encounters/ that has one, by the panel's id.
using Pictures = std::map<std::string, pugi::xml_node>;
Pictures picturesIn(const std::vector<pugi::xml_document>& encounters) {
    Pictures pictures;
    for (auto& file : encounters)
        for (auto& found : file.select_nodes("//panel/picture")) pictures[wholeId(found.node().parent())] = found.node();
    return pictures;
}

// Returns the ids of all panels in Encounters/ in which the hero says something that isn't a question.
std::set<std::string> statementsIn(const std::vector<pugi::xml_document>& encounters) {
    std::set<std::string> ids;
    for (auto& file : encounters)
        for (auto& found : file.select_nodes("//panel[@hero and not(contains(@hero, '?'))]")) ids.insert(wholeId(found.node()));
    return ids;
}

// Writes the look that an encounter's thing has in a single panel: <picture looks="Deckchair_ShutChairs">. The game finds it by its name,
// such as Deckchair_MarketQueue_Idea.
void writeLooks(const Pictures& pictures, const fs::path& resources, const fs::path& props) {
    for (auto& [_, picture] : pictures) {
        std::string looks = picture.attribute("looks").value();
        if (looks.empty()) continue;
        auto panel = picture.parent(), encounter = panel.parent();
        auto met = split(encounter.attribute("meets").value(), ',');
        auto thing = std::ranges::find_if(met, [&](auto& name) { return fs::exists(resources / "Things" / (name + ".svg")); });
        if (thing == met.end()) throw std::runtime_error("looks=\"" + looks + "\" needs an encounter that 'meets' a thing");
        auto name = *thing + "_" + encounter.attribute("id").value() + "_" + panel.attribute("id").value();
        write(props / (name + ".xml"), "<template from=\"VelmoTheater/Props/" + looks + "\" name=\"" + name + "\"/>\n");
    }
}

// Throws if a design has a place for words that the writers' tool doesn't know. The tool couldn't show these words, or would mix them up.
void checkPlaceForWords(pugi::xml_node place) {
    int column = place.attribute("SetId").as_int(), row = place.attribute("UniqueDialogId").as_int();
    bool isKnown = column == 0 ? row == 0 || row == 1 : column == 1 && row == 0;
    if (!isKnown)
        throw std::runtime_error("a panel has three places for words: one without SetId and UniqueDialogId for the left speech bubble, "
                                 "SetId=\"1\" for the right one, and UniqueDialogId=\"1\" for the caption");
}

// Throws if the designs of panels contain mistakes that the game would ignore.
void checkDesigns(const fs::path& resources) {
    std::vector<fs::path> files{resources / "VelmoTheater/Panels.xml"};
    for (auto* folder : {"Encounters", "VelmoTheater/Layouts", "VelmoTheater/Deeds"})
        for (auto& entry : fs::recursive_directory_iterator(resources / folder))
            if (entry.path().extension() == ".xml") files.push_back(entry.path());
    Postures postures(resources);
    Mistakes mistakes;
    auto checkDrawing = [&](pugi::xml_node picture) {
        std::string drawing = picture.attribute("drawing").value();
        if (!drawing.empty() && !fs::exists(resources / (drawing + ".svg")))
            throw std::runtime_error("there is no drawing " + drawing + ".svg");
    };
    for (auto& file : files) mistakes.gather([&] {
        auto design = read(file);
        for (auto& found : design.select_nodes("//*[@drawing]"))
            mistakes.gather([&] { withLocation(file, found.node(), checkDrawing); });
        for (auto& found : design.select_nodes("//DialogLocation")) withLocation(file, found.node(), checkPlaceForWords);
        for (auto& found : design.select_nodes("//Acting | //Puppet | /Panels/panel | //picture"))
            mistakes.gather([&] { withLocation(file, found.node(), [&](auto element) { postures.check(element); }); });
    });
    mistakes.throwIfAny();
}

// Throws if a verb has no deed. Sentences with this verb would show an empty street.
void checkVerbs(const fs::path& resources) {
    auto file = resources / "Words.xml";
    auto words = read(file);
    Mistakes mistakes;
    for (auto& found : words.select_nodes("//verb")) mistakes.gather([&] {
        withLocation(file, found.node(), [&](pugi::xml_node row) {
            auto synonyms = split(row.attribute("words").value(), ',');
            if (synonyms.empty()) return;      // generators/words.cpp reports this
            std::string verb = synonyms[0];
            std::erase(verb, '*');             // marks between the pieces of a word
            verb[0] = char(std::toupper(static_cast<unsigned char>(verb[0])));
            if (auto deed = "VelmoTheater/Deeds/" + verb + "/Thing.xml"; !fs::exists(resources / deed))
                throw std::runtime_error(
                    verb + " needs a comic panel that shows it: " + deed + " (docs/comics.md, \"Show what a sentence says\")");
        });
    });
    mistakes.throwIfAny();
}

void writeCast(const fs::path& resources, const fs::path& to) {
    auto cast = read(resources / "Figures/Cast.xml");          // the rows exist only as long as this document
    for (auto person : cast.child("Cast").child("people"))
        for (auto& [path, text] : castTemplates(person)) write(to / (path + ".xml"), text);
}

// Returns the names of all deeds: panels with a folder in VelmoTheater/Deeds, in which a hero acts as a sentence says.
std::set<std::string> deedsIn(const fs::path& resources) {
    std::set<std::string> deeds;               // sorted, so that each build writes the same file
    for (auto& entry : fs::directory_iterator(resources / "VelmoTheater/Deeds"))
        if (fs::exists(entry.path() / "Thing.xml")) deeds.insert(entry.path().filename());
    return deeds;
}

// Returns the object for the short form hero="Shrug Sad". It sets the pose and the face that the character has at the end of the panel.
std::string acting(pugi::xml_node row, const char* who) {
    std::istringstream words(row.attribute(who).value());
    std::string pose, face, name = who;
    if (!(words >> pose >> face)) return "";
    name[0] = char(std::toupper(name[0]));
    return std::string("  <object name=\"Cast\"><object name=\"") + name + "\"><Acting pose=\"" + pose + "\" face=\"" + face
        + "\"/></object></object>\n";
}

// The settings of a panel, merged from all rows that match its id
struct Panel {
    // `own`: components of the panel; `more`: objects on its stage
    std::string id, layout, place, flags, own, more;
    std::string counts = "2+1";                // number of characters and things in the panel
    bool isArranged = false;                   // true: has objects or components of its own, which don't fit other views, such as Talk2

    void add(const pugi::xml_node& row) {
        auto take = [&](const char* name, std::string& value) { if (auto given = row.attribute(name)) value = given.value(); };
        take("layout", layout);
        take("place", place);
        take("flags", flags);
        bool keepsPlace = row.name() == std::string_view("picture") && row.attribute("place");
        if (auto with = row.attribute("with"), without = row.attribute("without"); with || without || keepsPlace)
            own += std::string("<SceneryInPanel with=\"") + with.value() + "\" without=\"" + without.value()
                + (keepsPlace ? "\" keepsPlace=\"true\"/>" : "\"/>");
        more += acting(row, "hero") + acting(row, "target");
        for (auto part : row) {
            std::ostringstream text;
            part.print(text, "  ");
            (part.name() == std::string("object") ? more : own) += text.str();
            isArranged = true;
        }
    }
};

// How the angles of PanelCamera change a picture. From below, the picture shows much sky; from above, it shows much ground. So the backdrop
// is enlarged, and moved down or up. The characters become taller or smaller than in Layouts/Deed.
const struct { const char *camera, *backdrop, *backdropDown, *people, *peopleDown; } angles[] = {
    {"Low", "1.45", "-236", "1", "-110"}, {"MidLow", "1.2", "-104", "0.96", "-94"},
    {"High", "1.45", "236", "0.8", "-97"}, {"ExHigh", "1.8", "424", "0.69", "-98"}};

class Panels {
public:
    Panels(const fs::path& resources, const fs::path& to)
        : mResources(resources), mTo(to), mRows(read(resources / "VelmoTheater/Panels.xml")), mDeeds(deedsIn(resources)) {
        for (auto& file : fs::directory_iterator(resources / "Encounters")) mEncounters.push_back(read(file));
        mPictures = picturesIn(mEncounters);
        mStatements = statementsIn(mEncounters);
        writeLooks(mPictures, resources, to / "Props");
        for (auto* folder : {"VelmoPACTheater", "ComicPanels"}) fs::remove_all(to / folder);   // removes the panels of the previous build
        for (auto& verb : mDeeds)
            for (std::string counts : {"1+1", "1+2", "2+0", "2+1"})
                addRecord("ComicPanel_" + verb + "_" + counts, counts, verb + " Default");
        auto lines = read(to.parent_path() / "XML/NAS_PAC/VARORAPanelCollection.xml"); // generators/encounters.cpp has written it
        for (auto& found : lines.select_nodes("//VARORAPanel/UniqueId"))
            if (std::string id = found.node().child_value(); !hasOwnTemplate(id)) continue;
            else if (mDeeds.contains(id.substr(id.find('_') + 1))) addRecord(id);               // its templates are in the deed's folder
            else make({id}, id, "VelmoPACTheater");
        for (auto row : mRows.child("Panels")) {
            std::string id = row.attribute("id").value();
            std::istringstream counts(row.attribute("for").value());           // "1+2": one character and two things
            for (std::string count; counts >> count;)
                make({.id = id + "_" + count, .counts = count}, id, "ComicPanels");
            if (!id.empty() && !row.attribute("for")) makeWithViews(id);
        }
        write(to / "CommicPanelDesignerData.xml",
            "<TheaterComicPanelDesignDataCollection><DataVersionNuumber>1</DataVersionNuumber><TheaterPanels>\n"
                + mRecords + "</TheaterPanels></TheaterComicPanelDesignDataCollection>\n");
    }

private:
    // False if the panel is a second version of another one, such as Ask_2, and can have the same picture.
    bool hasOwnTemplate(const std::string& id) const {
        auto first = withoutNumber(id);
        bool canAsk = first.ends_with("_Ask") || first.ends_with("_Chat");
        return id == first || mPictures.contains(id) || (canAsk && mStatements.contains(id) != mStatements.contains(first));
    }
    bool hasLayout(const std::string& name) const { return fs::exists(mResources / "VelmoTheater/Layouts" / (name + ".xml")); }

    // Writes a panel. Its settings come from its own row and from all other rows that match its id. Some layouts have more views, numbered
    // from 2: Talk2 shows the same as Talk, but from near. For each of these views, writes another panel, unless the panel has objects or
    // components of its own.
    Panel make(Panel panel, const std::string& rowId, const char* folder) {
        for (auto row : mRows.child("Panels"))
            if (row.attribute("id").value() == rowId || fits(row.attribute("fits").value(), withoutNumber(panel.id))) panel.add(row);
        auto own = mPictures.find(panel.id);
        if (own == mPictures.end()) own = mPictures.find(withoutNumber(panel.id));
        if (own != mPictures.end()) panel.add(own->second);
        if (panel.layout == "Answer" && mStatements.contains(panel.id))         // hides the question mark, but keeps its sound
            panel.more += "  <object name=\"Front\"><object name=\"Question\" size=\"0 0\"/></object>\n";
        if (panel.layout.empty() || panel.place.empty())
            throw std::runtime_error("there is no picture for the comic panel " + panel.id + ". Write VelmoTheater/Deeds/"
                + panel.id.substr(panel.id.find('_') + 1)
                + "/Thing.xml, or give the panel a layout and a place in VelmoTheater/Panels.xml");
        add(panel, folder, "", panel.layout);
        panel.flags.clear();                   // by flags, the game should find only the panel itself, and not its other views
        for (int view = 2; !panel.isArranged && hasLayout(panel.layout + std::to_string(view)); ++view)
            add(panel, folder, "~" + std::to_string(view), panel.layout + std::to_string(view));
        return panel;
    }

    // Writes a panel. If its layout has more views (Talk2 for Talk), also writes the same panel for each distance and angle of PanelCamera.
    void makeWithViews(const std::string& id) {
        constexpr auto folder = "ComicPanels";
        auto panel = make({id}, id, folder);
        if (!hasLayout(panel.layout + "2")) return;
        const std::pair<const char*, const char*> cameras[] = {{"~Near", "2"}, {"~Mid", ""}, {"~Far", "3"}};
        for (auto& [camera, number] : cameras)
            if (hasLayout(panel.layout + number)) add(panel, folder, camera, panel.layout + number);
        auto part = [](const char* name, const std::string& scale, const std::string& down) {
            return "  <object name=\"" + std::string(name) + "\" scale=\"" + scale + ' ' + scale + " 1\" position=\"0 " + down + "\"/>";
        };
        for (auto& angle : angles)
            add(panel, folder, std::string("~") + angle.camera, panel.layout, part("Backdrop", angle.backdrop, angle.backdropDown)
                + part("Behind", angle.people, angle.peopleDown) + part("Cast", angle.people, angle.peopleDown)
                + part("Front", angle.people, angle.peopleDown) + '\n');
    }

    void add(Panel panel, const char* folder, const std::string& view, const std::string& layout, const std::string& stage = "") {
        panel.id += view;
        panel.layout = layout;
        write(mTo / folder / (panel.id + ".xml"),
            "<template from=\"VelmoTheater/Layouts/" + layout + "\" name=\"" + panel.id + "\"><TheaterActiveComicPanel Place=\""
                + panel.place + "\"/>" + panel.own + "<object name=\"Stage\">\n" + stage + panel.more + "</object></template>\n");
        addRecord(panel.id, panel.counts, panel.flags);
    }

    // Adds a panel to the table by which the game finds panels. The poses are in the panel's template, not in this table.
    void addRecord(const std::string& id, const std::string& counts = "2+1", const std::string& flags = "") {
        auto times = [](char count, const std::string& element) {
            std::string all;
            while (count-- > '0') all += element;
            return all;
        };
        std::string words;
        std::istringstream given(flags);
        for (std::string flag; given >> flag;) // "Verbs" stands for all deeds
            for (auto& each : flag == "Verbs" ? mDeeds : std::set{flag}) words += "<string>" + each + "</string>";
        mRecords += "<item><key><string>" + id + "</string></key><value><TheaterComicPanelDesignData><UniqueId>" + id
            + "</UniqueId><CharactersInPanel>" + times(counts[0], "<TheaterCharacter />") + "</CharactersInPanel><PropsInPanel>"
            + times(counts[2], "<TheaterPropLocation />") + "</PropsInPanel><TheaterComicPanelActionFlags>" + words
            + "</TheaterComicPanelActionFlags></TheaterComicPanelDesignData></value></item>\n";
    }

    fs::path mResources, mTo;
    pugi::xml_document mRows;
    std::vector<pugi::xml_document> mEncounters;
    Pictures mPictures;                        // they belong to mEncounters
    std::set<std::string> mStatements;
    std::set<std::string> mDeeds;
    std::string mRecords;
};

// Lists the characters, things and backdrops that the writers' tool offers. Backdrops that only belong to certain panels, such as flashes,
// are left out.
void writeAssets(const fs::path& resources, const fs::path& to) {
    auto list = [](std::vector<std::string> ids) {
        std::string text;
        std::ranges::sort(ids);
        for (auto& id : ids) text += "<string>" + id + "</string>";
        return text;
    };
    auto namesIn = [&](const char* folder, const char* kind) {
        std::vector<std::string> names;
        for (auto& entry : fs::directory_iterator(resources / folder))
            if (entry.path().extension() == kind) names.push_back(entry.path().stem().string());
        return names;
    };
    std::vector<std::string> rigs;
    auto cast = read(resources / "Figures/Cast.xml");
    for (auto& person : cast.select_nodes("//person")) rigs.push_back(rigOf(person.node().attribute("id").value()));
    auto places = namesIn("VelmoTheater/Places", ".xml");
    std::erase_if(places, [](auto& id) { return id.starts_with("Flash") || id == "Houses"; });
    write(to / "XML/CommicPanel3DAssests.xml",
        "<TheaterComicPanel3DAssestCollection><AvailableCharacters>" + list(rigs) + "</AvailableCharacters><AvailableProps>"
            + list(namesIn("Things", ".svg")) + "</AvailableProps><AvailableBackground>" + list(places)
            + "</AvailableBackground></TheaterComicPanel3DAssestCollection>\n");
}

}

int main(int count, char** arguments) {
    return generate("theatre", count, arguments, [](const fs::path& resources, const fs::path& built) {
        fs::path to = built / "VelmoTheater";
        checkDesigns(resources);
        checkVerbs(resources);
        writeCast(resources, built);
        writeProps(resources, to / "Props");
        Panels(resources, to);
        writeAssets(resources, to);
    });
}
