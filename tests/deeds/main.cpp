// Draws the panel of a deed, so that people can look at it while they make it (docs/comics.md):
//
//   deed Push                         with very different heroes and targets, as each looks at its end
//   deed Push tovira Bus [Bath]       as a film, in eight pictures
//   deed "Panel_Thief_Hit tovira Thief" "Panel_Cake_Chat lumira Cake" ...         up to 16 panels of the card game or of stories, with words
//   deed Chimney [Pond ...]           what comes of the sentences in these rooms; "all" stands for all rooms
//
// Saves build/pictures/deed-Push.png, and lists faults such as covered faces. The last picture is that on the verb's buttons. For rooms, also
// lists what each picture shows.
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/ButtonPicture.h"
#include "game/VelmoTheater/Panel/Deed.h"
#include "tests/VelmoTheater/CardPanel.h"
#include "tests/VelmoTheater/PanelFaults.h"
#include <algorithm>
#include <iostream>
#include <memory>
#include <sstream>

using Tarnwick::MissionSystem::ComicPanel;

namespace {

constexpr auto sentence = "I'll kindly do it, and I won't drop anything this time.";

ComicPanel panelOf(const std::string& verb, const std::vector<std::string>& actors, bool isCardGames) {
    ComicPanel panel;
    // The first one after the hero is the target. If there is a second one, the target counts as a thing, even if it is a person.
    for (std::size_t i = 0; i < actors.size(); ++i) {
        bool isCharacter = hasResource("VelmoTheater/Characters/" + actors[i] + "_Theatre_Rig", ".xml");
        if (isCharacter) panel.Characters.push_back(actors[i] + "_Theatre_Rig");
        else panel.Props.push_back(actors[i]);
    }
    panel.TypeOfPanel = isCardGames ? "Panel_" + verb
                                    : "ComicPanel_" + verb + "_" + std::to_string(panel.Characters.size()) + "+"
            + std::to_string(panel.Props.size());
    panel.ComicPanelDialogCollection.push_back({0, 0, sentence, {}});
    return panel;
}

class Sheet {
public:
    static constexpr int perRow = 4;
    static constexpr float width = 480, height = 270;

    explicit Sheet(TestScreen& world)
        : mWorld(world), mSheet(world.add("<object at='fill'><Canvas order='100'/><Image colour='ink'/></object>")) {
        mSheet->setActive(false);
    }
    void Add(TheaterActiveComicPanel& panel, const std::string& caption, bool isNarrow = false) {
        float shown = isNarrow ? height * 4 / 3 : width;
        Add(panel.Photograph(int(shown), int(height)), shown, caption);
    }
    void Add(std::shared_ptr<const Drawing> drawing, float shown, const std::string& caption) {
        auto photo = mWorld.add("<object size='" + std::to_string(int(shown) - 4)
            + " 266'><Image/><object at='bottom' position='0 2' size='300 22'>"
              "<Image colour='paper'/><object at='fill'><Label size='17' smallestSize='10' colour='ink'/></object></object></object>");
        photo->get<Image>()->drawing = drawing;
        photo->findBelow<Label>(Find::All)->text = caption;
        photo->setParent(mSheet);
        photo->transform.setPosition(Vector2{(float(mPlace % perRow) - 1.5f) * width, (1.5f - float(mPlace / perRow)) * height});
        ++mPlace;
    }
    bool IsFull() const { return mPlace == 4 * perRow; }
    ~Sheet() { mSheet->destroyNow(); }
    Sheet(const Sheet&) = delete;
    void Save(const std::string& name) {
        mSheet->setActive(true);
        mWorld.picture(name);
        std::cout << "build/pictures/" << name << ".png\n";
    }

private:
    TestScreen& mWorld;
    Ref<Object> mSheet;
    int mPlace = 0;
};

// Returns the faults of a panel, and the hands that don't reach their spots.
std::vector<std::string> allFaultsOf(TheaterActiveComicPanel& panel) {
    auto faults = faultsOf(panel);
    auto check = [&](const Acting& acting, const PanelSpot& spot, const char* part) {
        auto wanted = spot.isSet() ? spot.Find(panel.object()) : std::nullopt;
        auto hand = PanelSpot::Read(acting.object().name + " " + part).Find(panel.object());
        constexpr float tolerance = 15;
        if (float distance = wanted && hand ? (*wanted - *hand).length() : 0; distance > tolerance)
            faults.push_back("the " + std::string(part) + " of " + acting.object().name + " is " + std::to_string(int(distance))
                + " units away from its spot");
    };
    for (auto& acting : panel.object().findAllBelow<Acting>()) {
        check(*acting, acting->nearHand, "nearHand");
        check(*acting, acting->farHand, "farHand");
    }
    return faults;
}

std::string namesOf(const std::vector<std::string>& actors) {
    std::string names;
    for (auto& actor : actors) names += (names.empty() ? "" : ", ") + actor;
    return names;
}

void drawFilm(TestScreen& world, Sheet& sheet, const std::string& verb, const std::vector<std::string>& actors, bool isCardGames) {
    auto panel = TheaterActiveComicPanel::Load(panelOf(verb, actors, isCardGames), nullptr, isCardGames, 1);
    panel->object().setActive(true);
    panel->RefreshPanelWritersTool();
    panel->GetDialogHandler().ShowAllDialogue();
    int frame = 0;
    for (int until : {2, 12, 21, 30, 39, 48, 60, 90}) {        // at 60 frames per second
        world.frames(until - frame);
        frame = until;
        char seconds[16];
        std::snprintf(seconds, sizeof seconds, "%.2f s", double(frame) / 60);
        sheet.Add(*panel, seconds);
    }
    sheet.Add(*panel, "at the end, on a narrow screen", true);
    for (auto& fault : allFaultsOf(*panel)) std::cout << fault << "\n";
    panel->object().destroyNow();
}

void drawExtremes(TestScreen& world, Sheet& sheet, const std::string& verb, bool isCardGames) {
    const std::vector<std::vector<std::string>> casts{{"tovira", "Bus"}, {"nimbrel", "Comma"}, {"kestro", "RainCloud"},
        {"dorrant", "Snail"}, {"jorrun", "Lighthouse"}, {"belvane", "Biscuit"}, {"quarrix", "Geese"}, {"lumira", "Duck"},
        {"sarnel", "Grizzle"},
        {"hovrin", "KingMordrake"}, {"raskel", "tovira"}, {"cadrel", "Bus", "Bath"}, {"tovira", "Duck", "Letterbox"},
        {"nimbrel", "Grizzle", "Cake"}, {"lumira", "Bell", "Fir"}};
    bool hasSecond = Deed(verb).Has("Second");
    for (auto& actors : casts) {
        if (actors.size() > 2 && !hasSecond) continue;
        auto panel = showAtRest(world, panelOf(verb, actors, isCardGames), isCardGames ? 1 : 0);
        world.frames(3);
        sheet.Add(*panel, namesOf(actors));
        for (auto& fault : allFaultsOf(*panel)) std::cout << namesOf(actors) << ": " << fault << "\n";
        panel->object().destroyNow();
    }
    if (isCardGames) return;
    auto panel = ButtonPicture::LoadPanel(verb, "tovira", nullptr);
    rest(world, *panel);
    sheet.Add(panel->object().get<ButtonPicture>()->Photograph(int(Sheet::height)), Sheet::height, "on buttons");
    panel->object().destroyNow();
}

void drawCards(TestScreen& world, Sheet& sheet, const std::vector<std::string>& panels) {
    for (auto& words : panels) {
        std::istringstream stream(words);
        std::vector<std::string> names{std::istream_iterator<std::string>(stream), {}};
        auto content = cardPanel(names[0], {names.begin() + 1, names.end()});
        bool isCardGames = !content.ComicPanelDialogCollection.empty();        // the card game's table has no words for panels of stories
        if (!isCardGames) content.ComicPanelDialogCollection = {{0, 0, "Have you seen my left shoe?", {}}, {1, 0, "It went that way.", {}}};
        auto panel = showAtRest(world, content, 1, isCardGames);
        world.frames(3);
        sheet.Add(*panel, words);
        for (auto& fault : allFaultsOf(*panel)) std::cout << words << ": " << fault << "\n";
        panel->object().destroyNow();
    }
}

// Returns the names of the people and drawings in the pictures of a panel's things.
std::string shownIn(const TheaterActiveComicPanel& panel) {
    std::string all;
    for (auto& slot : panel.PropsSlot())
        if (slot->HasProp()) for (auto& puppet : slot->object().findAllBelow<Puppet>()) all += " " + puppet->figure;
    for (auto& path : resourcesIn("Things", ".drawing")) {
        auto drawing = Drawing::load(path);
        int times = 0;
        for (auto& slot : panel.PropsSlot())
            for (auto& image : slot->object().findAllBelow<Image>()) times += image->drawing == drawing;
        if (times > 0) all += " " + path.substr(path.rfind('/') + 1) + (times > 1 ? "*" + std::to_string(times) : "");
    }
    return all;
}

// Draws the panels that show what comes of the sentences in rooms. "all" stands for all rooms.
void drawOutcomes(TestScreen& world, const std::vector<std::string>& rooms) {
    static const char* heroes[] = {"tovira", "dorrant", "nimbrel", "quarrix", "jorrun", "belvane", "kestro", "lumira"};
    std::unique_ptr<Sheet> sheet;
    int sheets = 0, number = 0;
    auto save = [&] {
        if (sheet) sheet->Save("outcomes-" + std::to_string(++sheets));
        sheet = nullptr;
    };
    for (auto& path : resourcesIn("VelmoTheater/Sequences", ".xml")) {
        auto name = path.substr(path.rfind('/') + 1), room = name.substr(0, name.find('_'));
        auto designed = rooms[0] == "all" || std::ranges::count(rooms, room) ? sharedRecord<TheaterPanelSequence>(path) : nullptr;
        if (!designed || designed->Panels.empty() || !designed->Panels[0].PanelID.str().starts_with("ComicPanel_Outcome")) continue;
        auto strip = SequenceCreator::GetSequenceFromTheaterPanelSequence(*designed);
        auto& outcome = strip.ComicPanels[0];
        outcome.Characters[0] = std::string(heroes[std::size_t(number++) % std::size(heroes)]) + "_Theatre_Rig";
        auto panel = showAtRest(world, outcome);
        if (!sheet) sheet = std::make_unique<Sheet>(world);
        sheet->Add(*panel, name);
        std::cout << name << ": " << outcome.ComicPanelDialogCollection[0].Text.str() << " |" << shownIn(*panel) << "\n";
        for (auto& fault : faultsOf(*panel)) std::cout << "    " << fault << "\n";
        panel->object().destroyNow();
        if (sheet->IsFull()) save();
    }
    save();
}

// Prints the errors and warnings in the game's log, such as mistakes in templates. Returns the program's result.
int reportMistakes(const TestScreen& world) {
    for (auto& line : world.log) if (!line.starts_with("info: ")) std::cout << line << "\n";
    return world.errors().empty() ? EXIT_SUCCESS : EXIT_FAILURE;
}

}

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    if (words.empty()) {
        std::cerr << "usage: deed VERB [HERO TARGET [SECOND]], such as: deed Push tovira Bus\n";
        return EXIT_FAILURE;
    }
    TestScreen world;
    useResources(world);
    if (words[0].find("Panel_") != std::string::npos) {
        Sheet sheet(world);
        drawCards(world, sheet, words);
        sheet.Save("deed-panels");
        return EXIT_SUCCESS;
    }
    auto verb = words[0];
    if (verb == "all" || hasResource("Events/" + verb, ".xml")) {
        drawOutcomes(world, words);
        return reportMistakes(world);
    }
    words.erase(words.begin());
    if (!Deed(verb).Exists()) {
        std::cerr << "There is neither a file resources/VelmoTheater/Deeds/" << verb << "/Thing.xml nor a room called " << verb << "\n";
        return EXIT_FAILURE;
    }
    // The card game's table contains the panels of heroes' finishers, and of its own six verbs.
    bool isCardGames = !cardPanel("Panel_" + verb, {}).ComicPanelDialogCollection.empty();
    Sheet sheet(world);
    if (words.empty()) drawExtremes(world, sheet, verb, isCardGames);
    else drawFilm(world, sheet, verb, words, isCardGames);
    sheet.Save("deed-" + verb);
    return reportMistakes(world);
}
