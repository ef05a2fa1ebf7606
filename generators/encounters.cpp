// Writes the tables of the card game (events, targets, reactions and comic lines), the pictures of its targets, and the comics of its runs:
// encounters RESOURCES TO
//
// This happens when the game is built. The source of the tables is the short form in Encounters/, where an encounter has a dozen lines. See
// docs/cards.md.
#include "game/NAS_PickACard/Model/Enums.h"
#include "game/NAS_PickACard/View/World/VARORAEventTarget.h"
#include "generators/ComicStrip.h"
#include "generators/Records.h"
#include <algorithm>
#include <cctype>
#include <filesystem>
#include <map>
#include <pugixml.hpp>
#include <ranges>
#include <set>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace fs = std::filesystem;
using std::string;
using namespace std::string_literals;
using pugi::xml_node;

namespace {

// The attributes of a panel that hold its lines, with the speaker and the speech bubble of each
struct Speaker { const char *attribute, *slot, *bubble; };
constexpr Speaker speakers[] = {
    {"hero", "Hero", "Default"},
    {"adds", "Hero", "Default"},
    {"thinks", "Hero", "Thought"},
    {"yells", "Hero", "Rough"},
    {"end", "Hero", "Caption"},
    {"target", "Target", "Default"},
    {"other", "Target", "Default"},
    {"shouts", "Target", "Rough"},
    {"wonders", "Target", "Thought"},
};

// The kinds of targets, by the names of their elements, with the look of their icons and their usual animation in the street
struct TargetKind { const char *element, *type, *colour, *face, *idle; };
constexpr TargetKind targetKinds[] = {
    {"person", "Friendly_NPC", "mint", "", "DISTRSSED"},       // the name of this animation is misspelt
    {"villain", "Enemy_NPC", "rose", "Rest", "DEFAULT"},
    {"mastermind", "Enemy_Mastermind", "rose", "Rest", "DEFAULT"},
    {"thing", "Inanimate_Object_", "", "", ""},                // followed by the thing's size
};
const TargetKind* kindOfTarget(xml_node node) {
    auto* found = std::ranges::find(targetKinds, string(node.name()), &TargetKind::element);
    return found == std::end(targetKinds) ? nullptr : found;
}

class Writer {
public:
    explicit Writer(const fs::path& resources) : mResources(resources) {
        add(add(mLooks, "TargetLooks"), "targets");
        auto cast = read(resources / "Figures/Cast.xml");
        for (auto person : cast.child("Cast").child("people")) {
            string id = person.attribute("id").value(), build = person.attribute("build").value();
            mNames[id] = person.attribute("name").value();
            if (build == "small") mLowHands[id] = "-8 2";      // CardPicture already raises small characters
            if (build == "round") mLowHands[id] = "-8 28";
        }
        auto tables = resources / "XML/NAS_PAC";
        learn(mWildCards, tables / "WildMultiplierCardCollection.xml", keysInTable);
        for (auto* table : {"WildMultiplierCardCollection.xml", "HeroEffectCardCollection.xml", "MastermindCardCollection.xml"})
            learn(mCards, tables / table, keysInTable);
        learn(mQuips, tables / "HeroDialogQuipCollection.xml", keysInTable);
        learn(mAdjectives, resources / "Words.xml", "//adjective/@word");
        learn(mPoses, resources / "Figures/Poses.xml", "//pose/@name | //clip/@name");
        learn(mFaces, resources / "Figures/Poses.xml", "//face/@name");
        learn(mPanelNames, resources / "VelmoTheater/Panels.xml", "//panel/@id");
        learn(mPanelRows, resources / "VelmoTheater/Panels.xml", "//panel[@place or @layout]/@fits");
    }

    // Reads a file and learns its targets, so that encounters in other files can name them. addFile() adds the rest.
    void readFile(const fs::path& file) {
        mMistakes.gather([&] {
            for (auto each : mFiles.emplace(file, read(file)).first->second.document_element())
                if (auto* kind = kindOfTarget(each)) mTargetKinds[text(each, "id")] = kind;
        });
    }

    void addFiles() { for (auto& [file, document] : mFiles) addFile(file, document.document_element()); }

    // Reports mistyped attributes, which the game would ignore, and mistakes in the comics. Call this after all files were read.
    void checkSources() const {
        auto checkComic = [this](xml_node element) {
            needKnownSettings(element);
            checkPlace(element);
            checkLengths(element);
            if (string(element.name()) != "panel") return;
            comics::checkPlaces(element);
            for (auto& id : split(text(element, "who"), ','))
                if (id != "HERO" && !mTargetKinds.contains(id))
                    needOneOf(std::views::keys(mNames), id, "person in Figures/Cast.xml with the id");
            for (auto& thing : split(text(element, "thing"), ',')) needDrawing(thing);
            needOneOf(mPanelNames, "ComicPanel_" + comics::actionIn(element), "panel");
        };
        for (auto& [file, document] : mFiles) for (auto each : document.document_element()) gatherAt(file, each, [&](xml_node node) {
            string kind = node.name();
            // Checks only encounters, runs and targets. addPanel has already checked panels, and other elements aren't in the short form.
            if (kind != "encounter" && kind != "run" && !kindOfTarget(node)) return;
            needKnownSettings(node);
            if (kindOfTarget(node)) return;
            if (kind == "run") checkPlace(node);
            for (auto part : node.children()) {
                if (isComic(part))
                    for (auto element : part.select_nodes("descendant-or-self::*")) gatherAt(file, element.node(), checkComic);
                else if (string(part.name()) != "panel") needKnownSettings(part);              // addPanel has checked panels
            }
        });
        checkScenery();
        mMistakes.throwIfAny();
    }

    void write(const fs::path& folder) const {
        const std::pair<const char*, const Table&> tables[] = {{"NASPickACardEventCollection", mEvents}, {"NASTargetCards", mTargets},
            {"NASCustomReactionBundleCollection", mBundles}, {"VARORAPanelCollection", mPanels}};
        for (auto& [name, table] : tables) ::write(folder / "XML/NAS_PAC" / (string(name) + ".xml"), table.document());
        for (auto& [name, comic] : mComics) ::write(folder / "VelmoTheater/HeroOverrides" / (name + ".xml"), comic);
        for (auto& [path, picture] : mPictures) if (!fs::exists(mResources / path)) ::write(folder / path, picture);
        ::write(folder / "NASPickACard/Targets.xml", mLooks);
    }

private:
    void addFile(const fs::path& file, xml_node root) {
        string place = text(root, "place");
        gatherAt(file, root, [&](xml_node) { if (root.child("encounter")) needPlaceOfPanels(need(root, "place")); });
        for (auto each : root) gatherAt(file, each, [&](xml_node node) {
            string id = text(node, "id"), kind = node.name();
            if (kind == "encounter") addEncounter(file, node, id, place);
            else if (kind == "panel") addPanel(node, "Panel_" + id);
            else if (kindOfTarget(node)) addTarget(node, id, *kindOfTarget(node));
            else if (kind == "run") for (auto element : node.children()) addComic(element, id, text(node, "place"));
            else if (kind == "NASPickACardEvent") copy(node, mEvents, node.child_value("EventId"));
            else if (kind == "NASReactionBundle") copy(node, mBundles, node.child_value("ReactionBundleId"));
            else if (node.type() != pugi::node_element)
                throw std::runtime_error(
                    "'" + string(engine::trimmed(node.value())) + "' stands outside the elements. Move it into a setting, or remove it");
            else throw std::runtime_error("there is no element <" + kind + ">");
        });
    }

    // The comics of a file's encounters show the place that VelmoTheater/Panels.xml has for panels such as Panel_Pond_*. Without such a
    // row, they would show the street.
    void needPlaceOfPanels(const string& place) const {
        std::set<string> places{"Street"};
        for (auto& fits : mPanelRows) {
            auto parts = split(fits, '_');
            if (parts.size() == 3 && parts[1] != "*" && parts[2] == "*" && !mTargetKinds.contains(parts[1])) places.insert(parts[1]);
        }
        needOneOf(places, place, "place for encounters");
    }
    // Throws if VelmoTheater/Panels.xml has no picture for an encounter's panel. The end of the panel's id decides which picture it gets.
    void needPictureOfPanel(string id) const {
        auto end = id.find_last_not_of("0123456789");
        if (end != id.npos && id[end] == '_') id.resize(end);  // Ask_2 has the picture of Ask
        std::set<string> pictures;
        for (auto& fits : mPanelRows) if (fits.starts_with("Panel_*_")) pictures.insert(fits.substr(fits.rfind('_') + 1));
        needOneOf(pictures, id.substr(id.rfind('_') + 1), "picture for a <panel> with the id");
    }

    template<class Work> bool gatherAt(const fs::path& file, xml_node node, const Work& work) const {
        return mMistakes.gather([&] { withLocation(file, node, work); });
    }

    // Adds a record that is written in full.
    static void copy(xml_node record, Table& table, const string& id) {
        auto made = table.addRow(id, record.name());
        for (auto member : record) made.append_copy(member);
    }

    void needDrawing(const string& thing) const {
        if (!mThings.contains(thing)) throw std::runtime_error("there is no drawing Things/" + thing + ".svg" + suggestion(thing, mThings));
    }

    // Reports things beside encounters that have no drawing.
    void checkScenery() const {
        auto file = mResources / "NASPickACard/Events.xml";
        auto scenery = read(file);
        for (auto& found : scenery.select_nodes("//event"))
            gatherAt(file, found.node(), [&](xml_node event) {
                if (auto shown = event.attribute("shows")) needDrawing(shown.value());
                for (auto& thing : split(event.attribute("things").value(), ','))
                    if (auto name = thing.substr(0, thing.find(' ')); !mNames.contains(name)) needDrawing(name);
            });
    }

    // Throws if the element's place isn't one of the backgrounds of comics.
    void checkPlace(xml_node element) const {
        string place = element.attribute("place").value();
        if (!place.empty()) needOneOf(mPlaces, place, "place for comics");
    }

    static bool isComic(xml_node node) { return string(node.name()) == "intro" || string(node.name()) == "outro"; }

    // Adds the comic before or after a run or an encounter, and returns its name.
    string addComic(xml_node element, const string& id, const string& place) {
        if (!isComic(element)) throw std::runtime_error(id + " can have an <intro> and an <outro>, but no <" + element.name() + ">");
        knownSettingsOf(element.name());       // marks the element as known, even if it has no attributes
        auto name = id + (string(element.name()) == "intro" ? "_Intro" : "_Outro");
        if (!mComics.emplace(name, comicStrip(name, element, place)).second) throw std::runtime_error(name + " is there twice");
        return name;
    }

    // Throws if a panel's <picture> contains a mistake that the game would ignore. generators/theatre.cpp uses the picture.
    void checkPicture(xml_node picture) const {
        if (picture.name() != "picture"s) throw std::runtime_error("a panel can have a <picture>, but no <"s + picture.name() + ">");
        static const std::set<string> settings{"layout", "place", "hero", "target", "looks", "with", "without"};
        for (auto setting : picture.attributes()) needOneOf(settings, setting.name(), "setting of a <picture>");
        checkPlace(picture);
        auto looks = text(picture, "looks");
        if (!looks.empty() && !fs::exists(mResources / "VelmoTheater/Props" / (looks + ".xml"))) needDrawing(looks);
        for (auto& item : split(text(picture, "with"), ',')) {
            auto words = split(item, ' ');     // "3 Duck 0.8" or "Mei Hold Joy Basketball"
            if (words.size() > 1 && std::isdigit(words[0][0])) words.erase(words.begin());
            if (mThings.contains(words[0])) continue;
            needOneOf(std::views::keys(mNames), words[0], "drawing in Things/, and no person in Figures/Cast.xml with the id");
            if (words.size() > 1) needOneOf(mPoses, words[1], "pose");
            if (words.size() > 2) needOneOf(mFaces, words[2], "face");
            if (words.size() > 3) needDrawing(words[3]);
        }
    }

    void addPanel(xml_node panel, const string& id) {
        checkTexts(panel);
        for (auto picture : panel) checkPicture(picture);
        auto made = mPanels.addRow(id, "VARORAPanel");
        addMember(made, "UniqueId", id);
        auto dialogs = add(made, "Dialogs");
        int count = 0;
        for (auto line : panel.attributes()) {
            string who = line.name();
            if (who == "id") continue;
            auto* speaker = std::find_if(std::begin(speakers), std::end(speakers), [&](auto& s) { return who == s.attribute; });
            if (speaker == std::end(speakers))
                throw std::runtime_error("a panel has no setting '" + who
                    + "'. There are: " + listed(speakers | std::views::transform(&Speaker::attribute)));
            bool isInSecondRow = who == "end" || count == 2;
            auto dialog = add(dialogs, "VARORAPanelDialog");
            auto slot = addRecord(dialog, "SlotInfo", "PanelSlot"s + speaker->slot);
            if (who == "other") addMember(slot, "TargetSlotIndex", "1");
            addMembers(dialog, {{"SetId", isInSecondRow ? "1" : "0"}, {"RowId", isInSecondRow ? "0" : std::to_string(count)},
                {"DialogText", line.value()}, {"speechBubble", speaker->bubble}});
            ++count;
        }
    }

    // Throws if a panel's texts don't fit: three of them, the caption last, have room in a picture.
    void checkTexts(xml_node panel) const {
        constexpr std::size_t bubble = 60, caption = 85;       // in letters. docs/cards.md names them, too
        auto texts = std::distance(panel.attributes_begin(), panel.attributes_end()) - 1;      // without the id
        if (texts < 1 || texts > 3) throw std::runtime_error("a panel has one to three texts, and this one has " + std::to_string(texts));
        if (panel.attribute("end") && panel.last_attribute() != panel.attribute("end"))
            throw std::runtime_error("the caption, 'end', comes after the panel's other texts");
        for (auto line : panel.attributes())
            if (string name = line.name(), words = line.value(); name != "id") {
                checkLength(name, words, name == "end" ? caption : bubble);
                if (words.starts_with('[')) needOneOf(mQuips, words, "quip");
            }
    }

    // ---- targets

    static string need(xml_node row, const char* setting) {
        auto value = text(row, setting);
        if (value.empty()) throw std::runtime_error("<" + string(row.name()) + "> needs '" + setting + "'");
        return value;
    }

    // Returns the id of an adjective's card. For "hot-headed", it is adjective_hot_headed. Throws if Words.xml doesn't have the adjective.
    string adjectiveId(string word) const {
        std::ranges::replace(word, '_', '-');
        needOneOf(mAdjectives, word, "adjective");
        std::ranges::replace(word, '-', '_');
        return "adjective_" + word;
    }

    // Adds a target: its card, the pictures on the card and on the power bar, and its look in the street.
    void addTarget(xml_node row, const string& id, const TargetKind& kind) {
        bool isThing = kind.element == "thing"s, isPerson = kind.element == "person"s;
        string figure = isThing ? "" : text(row, "figure", id), size = isThing ? text(row, "size", "Medium") : "";
        if (isThing) needOneOf(std::array{"Small"s, "Medium"s, "Large"s}, size, "size");
        if (isThing) needDrawing(id);
        else needOneOf(std::views::keys(mNames), figure, "person in Figures/Cast.xml with the id");
        auto idle = isThing ? "" : comics::named<Tarnwick::NASPickACard::GamePlay::NASTargetStartIdleId>(text(row, "idle", kind.idle));
        for (auto* setting : {"name", "says", "attack", "examine", "talk"}) need(row, setting);
        for (auto* setting : {"health", "resolve", "scale", "height"}) number(text(row, setting, "0"));         // throws if it is no number
        checkLength("name", text(row, "name"), 15);
        checkLength("says", text(row, "says"), 90);
        // Players can't fight people who ask for help, and all of them are equally easy to talk to.
        auto health = isPerson ? "2" : need(row, "health"), resolve = isPerson ? "4" : need(row, "resolve");
        auto card = mTargets.addRow("Target_" + id, "TargetCard");
        addMembers(card, {{"CardID", "Target_" + id}, {"CardName", text(row, "name")}, {"FlavorText", text(row, "says")},
            {"AvailableToEndUsers", "true"}});
        auto attributes = add(card, "CardAttributes");
        for (auto& [name, amount] : {std::pair("Health"s, health), {"Resolve"s, resolve}})
            addMember(addEntry(attributes, "CardAttributeType", name, "CardAttributeBase", "CardAttribute" + name), "Amount", amount);
        addMembers(card, {{"AdjectiveId", adjectiveId(split(text(row, "attack"), ',')[0])}, {"TypeOfNPC", kind.type + size}});
        // Encounters have their own reactions for villains and things, unless they are written in full.
        if (auto own = row.child("DefaultReactions")) card.append_copy(own);
        else addUsualReactions(add(add(card, "DefaultReactions"), "ActionReaultSpecificReactionSets"), row, id);
        addMember(card, "DamageSecondaryAdjectiveThrehold01", "0.5");
        addAdjectives(add(card, "ActionAjectives"), row);
        addPictures(row, id, figure, kind);
        add(mLooks.first_child().first_child(), "target",
            {{"id", id}, {"figure", figure}, {"idle", idle},
                {"scale", isThing ? text(row, "scale") : ""}, {"height", isThing ? text(row, "height") : ""}});
    }

    // Adds the target's two adjectives for each verb. Verbs without a setting of their own have the adjectives of a similar verb.
    void addAdjectives(xml_node to, xml_node row) const {
        constexpr struct { const char *verb, *setting, *similar, *type; } verbs[] = {
            {"Attack", "attack", "", "Physical"}, {"Throw", "throw", "attack", "Physical"}, {"Examine", "examine", "", "Intelectual"},
            {"Talk", "talk", "", "Intelectual"}, {"Give", "give", "talk", "Intelectual"}, {"Use", "use", "examine", "Intelectual"}};
        for (auto& each : verbs) {
            auto words = split(*each.similar ? text(row, each.setting, need(row, each.similar)) : need(row, each.setting), ',');
            if (words.size() != 2)
                throw std::runtime_error("'"s + each.setting + "' needs two adjectives, the second one for after a failed sentence");
            auto info = addEntry(to, "ActionCardType", each.verb, "TargetActionRelatedAdjectiveInfo", each.type + "ActionAdverb"s);
            addMember(info, "ActionType", each.verb);
            auto pool = add(info, "AjectivePool");
            for (auto& [which, word] : {std::pair("Primary", words[0]), {"Secondary", words[1]}})
                addEntry(pool, "TargetActionAdjectiveType", which, "string").text().set(adjectiveId(word).c_str());
        }
    }

    // Adds the reactions of a person who asks for help. They are the same in all encounters.
    void addUsualReactions(xml_node to, xml_node row, const string& id) {
        if (row.name() != "person"s) return;
        auto adjective = adjectiveId(need(row, "calls"));
        Result oops{.panel = panelFor("Panel_", id + "_Oops")};
        addAnswer(to, "Examine", {oops, {.panel = panelFor("Panel_", id + "_Idea"), .card = nextWildCard()}});
        addAnswer(to, "Talk", {oops, {.panel = panelFor("Panel_", id + "_Chat"), .card = "Hero_Effect_PowerUp",
            .adjective = adjective, .adjectiveFor = {"Examine", "Talk", "Give"}}});
    }

    // Adds the pictures of a target: for its card, and the round icon on the power bar and on the map. If resources/ already has a file for
    // a picture, this file is used instead.
    void addPictures(xml_node row, const string& id, const string& figure, const TargetKind& kind) {
        auto picture = [&](const string& folder, const string& from, const string& name) {
            return add(mPictures["Prefabs/UI/PickACard/" + folder + "/Target_" + id + ".xml"], "template",
                {{"from", "Prefabs/UI/PickACard/" + from}, {"name", name}});
        };
        auto card = add(picture("CardDecks/Target", "CardDecks/Target/__Generic_Placeholder", "Target_" + id), "CardPicture");
        card.append_attribute("figure").set_value(figure.c_str());             // also if it is empty, because the placeholder has a figure
        auto icon = picture("Icons/TargetIcons", "Icons/Portrait", id);
        if (figure.empty()) {
            card.append_attribute("thing").set_value(("Things/" + id).c_str());
            add(icon, "object", {{"name", "Face"}, {"active", "false"}});
            add(add(icon, "object", {{"name", "Thing"}, {"active", "true"}}), "Image", {{"drawing", "Things/" + id}});
            return;
        }
        add(icon, "Image", {{"colour", kind.colour}});
        add(add(icon, "object", {{"name", "Face"}}), "Puppet", {{"figure", figure}, {"face", kind.face}});
        auto held = text(row, "holds"), pose = text(row, "pose", held.empty() ? "" : "Hold");
        if (!pose.empty()) needOneOf(mPoses, pose, "pose");
        if (!pose.empty()) card.append_attribute("pose").set_value(pose.c_str());
        if (held.empty()) return;
        needDrawing(held);
        auto low = mLowHands.find(figure);
        card.append_attribute("thing").set_value(("Things/" + held).c_str());
        card.append_attribute("shift").set_value(low != mLowHands.end() ? low->second.c_str() : "-8 6");
        card.append_attribute("thingShift").set_value(low != mLowHands.end() ? "50 -30" : "50 -8");
    }

    // A character or thing that the player meets in an encounter. `called` replaces its adjective: "ZedraHenchman as tired".
    struct Met { string id; bool isFriend, isThing; string called; };
    std::vector<Met> meets(xml_node encounter) const {
        std::vector<Met> all;
        for (auto& name : split(text(encounter, "meets"), ',')) {
            bool isFriend = name.starts_with('+');
            auto as = name.find(" as ");
            string id = "Target_" + name.substr(isFriend, as - isFriend), called = as == string::npos ? "" : name.substr(as + 4);
            auto target = id.substr(id.find('_') + 1);
            needOneOf(std::views::keys(mTargetKinds), target, "target");
            bool isThing = mTargetKinds.at(target)->element == "thing"s, isPerson = mTargetKinds.at(target)->element == "person"s;
            if (isPerson != isFriend)
                throw std::runtime_error(
                    "in 'meets', a + belongs in front of people who ask for help, and only there: meets=\"Balloon, +pim\"");
            all.push_back({id, isFriend, isThing, called});
        }
        return all;
    }

    void addEncounter(const fs::path& file, xml_node encounter, const string& id, const string& place) {
        string prefix = "Panel_" + place + "_" + id + "_";     // the ids of the encounter's own panels begin with this
        if (!mEncounters.insert(id).second) throw std::runtime_error("there is another encounter " + id + ". Give this one another id");
        for (auto* setting : {"id", "goal", "meets", "by", "says"}) need(encounter, setting);
        checkLength("goal", text(encounter, "goal"), longestGoal);
        checkLength("as", text(encounter, "as"), 15);
        if (split(text(encounter, "before"), ' ').size() > 3)
            throw std::runtime_error("'before' has more than three words, and players couldn't read it in time");
        for (auto& words : split(text(encounter, "says"), '|')) checkLength("says", words, 70);
        bool hasPanels = true;
        for (auto panel : encounter.children("panel"))
            hasPanels &= gatherAt(file, panel, [&](xml_node) {
                string name = panel.attribute("id").value();
                needPictureOfPanel(name);
                addPanel(panel, prefix + name);
            });
        if (!hasPanels) return;
        auto met = meets(encounter);
        std::vector<xml_node> verbs;
        for (auto node : encounter) if (string(node.name()) != "panel" && !isComic(node)) verbs.push_back(node);
        for (auto verb : verbs) {
            comics::named<Tarnwick::NASPickACard::Model::ActionCardType>(verb.name());
            string at = text(verb, "at");
            if (!at.empty() && std::ranges::none_of(met, [&](auto& each) { return !each.isFriend && each.id == "Target_" + at; }))
                throw std::runtime_error("'at' can't be '" + at + "'. Write a target from 'meets' that has no '+'");
        }
        bool isWhole = true;
        for (auto verb : verbs) for (auto* way : {"best", "works", "tooWeak", "helps"})
            isWhole &= gatherAt(file, verb, [&](xml_node) {
                if (auto result = text(verb, way); !result.empty()) resultOf(result, prefix);
            });
        if (!isWhole) return;                  // mistakes in panels were reported above
        needSolution(encounter, met, verbs);
        for (auto& target : met) if (!target.isFriend) addBundle(encounter, id, prefix, target, met, verbs);
        addEvent(encounter, id, met, verbs);
    }

    // True if the encounter says what the verb does to this target. If the verb has an attribute "at", that names the target. Without "at",
    // "Use", "Give" and "Throw" are for things. Other verbs are for the opponent, if there is only one. About a verb without attributes,
    // the encounter says nothing.
    static bool isFor(xml_node verb, const Met& target, const std::vector<Met>& met) {
        string name = verb.name(), at = text(verb, "at");
        if (!verb.first_attribute()) return false;
        if (!at.empty()) return target.id == "Target_" + at;
        if (name == "Use" || name == "Give" || name == "Throw") return target.isThing;
        return std::count_if(met.begin(), met.end(), [](auto& each) { return !each.isFriend; }) == 1;
    }

    // Throws if players could never win the encounter, or if the result of a verb is for none of the targets.
    static void needSolution(xml_node encounter, const std::vector<Met>& met, const std::vector<xml_node>& verbs) {
        std::vector<Met> opponents;
        std::ranges::copy_if(met, std::back_inserter(opponents), [](auto& target) { return !target.isFriend; });
        for (auto verb : verbs)
            if (verb.first_attribute() && std::ranges::none_of(opponents, [&](auto& target) { return isFor(verb, target, met); }))
                throw std::runtime_error("<"s + verb.name() + "> needs an 'at' with the target that its result is for");
        auto isSolvable = [&](auto& target) {
            return std::ranges::any_of(verbs, [&](auto verb) {
                return isFor(verb, target, met) && !(text(verb, "best") + text(verb, "works")).empty();
            });
        };
        bool needsAll = !text(encounter, "friend").empty();
        bool isWon = needsAll ? std::ranges::all_of(opponents, isSolvable) : std::ranges::any_of(opponents, isSolvable);
        if (!isWon)
            throw std::runtime_error("no sentence solves the problem, so the encounter would never end. Give a verb a 'best' or a 'works'");
    }

    // Adds the target's answers to the verbs that can be used on it. If the encounter offers "Talk" or "Examine" without a result for this
    // target, the target gives its usual answer.
    void addBundle(xml_node encounter, const string& id, const string& prefix, const Met& target, const std::vector<Met>& met,
        const std::vector<xml_node>& verbs) {
        auto name = target.id.substr(target.id.find('_') + 1), bundle = "Bundle_" + id + "_" + name;
        std::map<string, Answer> answers;
        for (auto verb : verbs)
            if (isFor(verb, target, met) && !answers.emplace(verb.name(), answerTo(encounter, verb, prefix)).second)
                throw std::runtime_error("there are two <"s + verb.name() + "> for " + name + ". Keep one of them");
        for (auto& [verb, panel] : {std::pair("Examine"s, "_Idea"), {"Talk"s, "_Chat"}})
            if (!answers.contains(verb) && std::ranges::any_of(verbs, [&](auto& each) { return verb == each.name(); }))
                answers[verb] = hint({.panel = panelFor("Panel_", name + panel)});
        auto made = mBundles.addRow(bundle, "NASReactionBundle");
        addMember(made, "ReactionBundleId", bundle);
        auto sets = add(made, "ActionReaultSpecificReactionSets");
        for (auto& [verb, answer] : answers) addAnswer(sets, verb, answer);
    }

    // What follows a sentence. Members other than `panel` can be empty.
    struct Result {
        string panel, hearts, card;            // the comic panel, the number of hearts that are lost, and the card that the player gets
        bool isSolution = false, bringsFriend = false;
        string adjective;                      // the target's new adjective for the verbs in `adjectiveFor`
        std::vector<const char*> adjectiveFor{"Attack", "Throw", "Examine", "Talk", "Give", "Use"};
    };
    struct Answer { Result weak, strong; };    // what follows a weak sentence, and a strong one

    static void addAnswer(xml_node to, const string& verb, const Answer& answer) {
        auto results = addEntry(to, "ActionCardType", verb, "dictionary");
        for (auto& [strength, result] : {std::pair("Fail", &answer.weak), {"Success", &answer.strong}})
            addResult(addEntry(results, "ActionResult", strength, "NASReactionSetBase", "NASReactionSetCustom"), *result);
    }
    static void addResult(xml_node to, const Result& result) {
        auto reactions = add(to, "Reactions");
        auto react = [&](const string& kind, const char* member, const string& value) {
            addMember(addRecord(reactions, "ReactionBase", "Reaction" + kind), member, value);
        };
        addMember(add(addRecord(reactions, "ReactionBase", "ReactionPlayPanel"), "PanelInfo"), "DefaultPanel", result.panel);
        if (!result.hearts.empty()) react("PlayerTakeDamage", "DamageAmount", result.hearts);
        if (result.card.starts_with("Hero_Effect_")) react("UnlockHeroCard", "HeroCardId", result.card);
        else if (result.card.starts_with("wild_")) react("UnlockWildCard", "WildCardId", result.card);
        else if (!result.card.empty()) react("UnlockMastermindCard", "MastermindCardId", result.card);
        if (result.isSolution) react("TargetDefets", "IsTargetDefets", "true");
        if (result.bringsFriend) react("SignalEventTrigger", "EventTriggerIndex", "0");
        if (result.adjective.empty()) return;
        auto adjectives = add(to, "OverrideAdjective");
        for (auto* verb : result.adjectiveFor) addEntry(adjectives, "ActionCardType", verb, "string").text().set(result.adjective.c_str());
    }

    // Returns the target's answer to a verb. These attributes of the verb decide what happens; their values begin with the name of a panel.
    // best="Kind": the verb always solves the problem. works="Idea" tooWeak="Oops -1": the verb solves the problem if the sentence is
    // strong enough. helps="Ask": the verb solves nothing and costs nothing, but the answer is a hint.
    Answer answerTo(xml_node encounter, xml_node verb, const string& prefix) {
        string best = text(verb, "best"), works = text(verb, "works"), weak = text(verb, "tooWeak"), help = text(verb, "helps"),
               calls = text(verb, "calls");
        if (int(!best.empty()) + int(!works.empty() && !weak.empty()) + int(!help.empty()) != 1)
            throw std::runtime_error(string(verb.name()) + " needs a 'best', or a 'works' and a 'tooWeak', or a 'helps'");
        if (help.empty() && !calls.empty())
            throw std::runtime_error(string(verb.name()) + " can have a 'calls' only with a 'helps'");
        auto strong = resultOf(best + works + help, prefix);
        strong.isSolution = help.empty();
        if (!best.empty()) return {strong, strong};
        strong.bringsFriend = !text(encounter, "friend").empty();
        if (!calls.empty()) strong.adjective = adjectiveId(calls);
        return help.empty() ? Answer{resultOf(weak, prefix), strong} : hint(strong);
    }

    // Returns the answer to a verb that solves nothing. A weak sentence only gets the panel. A strong one also gets a card: if the result
    // names none, the next wild card. The hints take turns, so players meet all wild cards.
    Answer hint(Result strong) {
        if (strong.card.empty()) strong.card = nextWildCard();
        return {{.panel = strong.panel}, strong};
    }
    string nextWildCard() { return mWildCards.at(mHintsWithWildCard++ % mWildCards.size()); }

    // Returns the id of a panel. If the encounter has its own panel with this name, that is used, and not the general one.
    string panelFor(const string& prefix, const string& name) const {
        for (auto& id : {prefix + name, "Panel_" + name}) if (mPanels.contains(id)) return id;
        if (prefix == "Panel_") throw std::runtime_error("there is no panel " + name + ". Add it to Encounters/Anybody.xml");
        auto hint = suggestion(name, panelsOf(prefix));
        throw std::runtime_error(
            "there is no panel '" + name + "'" + (hint.empty() ? ". Add a <panel id=\"" + name + "\" .../> to this encounter" : hint));
    }

    // Returns the ids of an encounter's own panels, as they are written there.
    std::set<string> panelsOf(const string& prefix) const {
        std::set<string> all;
        for (auto& id : mPanels.ids()) if (id.starts_with(prefix)) all.insert(id.substr(prefix.size()));
        return all;
    }

    // Reads a result such as "Oops -1 +Hero_Effect_PowerDown": a panel, the hearts that it costs, and a card that the player gets.
    Result resultOf(const string& text, const string& prefix) const {
        std::istringstream words(text);
        string panel, more;
        words >> panel;
        Result result{.panel = panelFor(prefix, panel)};
        while (words >> more) {
            auto value = more.substr(1);
            if (more[0] == '-') result.hearts = value;
            else if (more[0] == '+') result.card = value;
            else throw std::runtime_error("'" + more + "' is no reaction in " + prefix);
            if (more[0] == '-' && value != "1" && value != "2")
                throw std::runtime_error("'" + more + "' should be -1 or -2, because the hero has three hearts");
            if (more[0] == '+') needOneOf(mCards, value, "card");
        }
        return result;
    }

    void addEvent(xml_node encounter, const string& id, const std::vector<Met>& met, const std::vector<xml_node>& verbs) {
        string stage = text(encounter, "template", "Event");
        if (!fs::exists(mResources / "NASPickACard/Events" / (stage + ".xml")))
            throw std::runtime_error("there is no template NASPickACard/Events/" + stage);
        auto event = mEvents.addRow("Event_" + id, "NASPickACardEvent");
        addMembers(event, {{"EventId", "Event_" + id}, {"ResourcePrefabPath", "NASPickACard/Events/" + stage},
            {"EventNarrative", text(encounter, "goal")}});
        auto actions = add(event, "ActionCardAvailability");
        std::set<string> offered;
        for (auto verb : verbs)
            if (offered.insert(verb.name()).second)
                addEntry(actions, "string", "action_" + engine::lowerCase(verb.name()), "boolean").text().set("true");
        auto targets = add(event, "TargetIds");
        for (auto& target : met) {
            auto made = add(targets, "EventTarget");
            addMember(made, "TargetId", target.id);
            if (!target.isFriend) addMembers(made, {{"IsReactionSetOverridden", "true"},
                {"OverridenReactionSetId", "Bundle_" + id + target.id.substr(target.id.find('_'))}});
            if (!target.called.empty())
                addMembers(made, {{"IsTargetAdjectiveOverridden", "true"}, {"OverridenAdjectiveId", adjectiveId(target.called)}});
        }
        string helper = text(encounter, "friend");
        addObjectives(add(event, "EventObjectives_V2"), met, !helper.empty(), offered.contains("Give"));
        if (!helper.empty()) addFriend(event, helper);
        if (!text(encounter, "before").empty()) addDialog(encounter, add(event, "PreIntroDialogs"), "Event_" + id + "_Before", "before");
        addDialog(encounter, add(event, "IntroDialogs"), "Event_" + id + "_Intro", "says");
        for (auto element : encounter) if (isComic(element))
                addMember(event, element.name() == "intro"s ? "IntroSequence" : "OutroSequence",
                    addComic(element, "Event_" + id, text(element, "place")));
    }

    // Lets another hero take over after the first strong sentence.
    void addFriend(xml_node event, const string& hero) const {
        if (!mPanels.contains("Panel_TakesOver_" + hero))
            throw std::runtime_error("there is no panel TakesOver_" + hero + " in Anybody.xml, in which this friend comes");
        auto actions = add(add(add(event, "EventTriggers"), "VARORAEventTrigger"), "TriggerActions");
        addMembers(addRecord(actions, "EventTriggerActionBase", "EventTriggerActionSwitchHeroAndLoadDeck"),
            {{"HeroId", hero}, {"DeckId", "deck_" + hero}});
    }

    // The encounter is won if any opponent gives in or, with `needsAll`, if all of them do. If there are two opponents and one of them is a
    // thing, the player can also win by giving the thing to the other one ("Give" must be offered).
    static void addObjectives(xml_node to, const std::vector<Met>& met, bool needsAll, bool canGive) {
        auto addObjective = [&] { return add(add(to, "EventObjective_V2"), "EventObjectiveTasks"); };
        auto addTask = [](xml_node tasks, const char* type) { return addRecord(tasks, "EventObjectiveTaskBase_V2", type); };
        std::vector<std::size_t> opponents;
        xml_node tasks;
        for (std::size_t i = 0; i < met.size(); ++i) {
            if (met[i].isFriend) continue;
            opponents.push_back(i);
            if (!tasks || !needsAll) tasks = addObjective();
            addMember(addTask(tasks, "DefeatTargetObjectiveTask"), "TargetIndex", std::to_string(i));
        }
        if (needsAll || !canGive || opponents.size() != 2) return;
        if (!met[opponents[0]].isThing) std::swap(opponents[0], opponents[1]);
        auto give = addTask(addObjective(), "ActionAginstTargetObjectiveTask");
        addMember(give, "ActionType", "Give");
        auto indexes = add(give, "TargetIndexes");
        for (auto i : opponents) addMember(indexes, "int", std::to_string(i));
    }

    // Adds the lines of the character who asks for help: `says` at the encounter, `before` on the way there.
    void addDialog(xml_node encounter, xml_node to, const string& id, const char* lines) const {
        string by = text(encounter, "by");
        needOneOf(std::views::keys(mNames), by, "person in Figures/Cast.xml with the id");
        auto made = add(to, "NarrativeDialogData");
        addMembers(made, {{"UniqueId", id}, {"SpeakerId", by}, {"SpeakerName", text(encounter, "as", mNames.at(by))}});
        addList(made, "Sentences", split(text(encounter, lines), '|'));
    }

    fs::path mResources;
    std::set<string> mPlaces = filesIn(mResources / "VelmoTheater/Places");    // backgrounds of comics
    std::set<string> mThings = filesIn(mResources / "Things", ".svg");
    std::map<string, string> mLowHands;                        // by small and round characters: the shift that makes their hands visible
    mutable Mistakes mMistakes;
    std::map<fs::path, pugi::xml_document> mFiles;
    std::map<string, string> mNames;                           // names of the cast by id
    std::map<string, const TargetKind*> mTargetKinds;          // by the targets' ids
    std::vector<string> mWildCards;
    std::set<string> mEncounters;                              // ids of the encounters that were added
    std::set<string> mCards, mAdjectives, mPoses, mFaces;
    std::set<string> mQuips{"[Sentence]"};                     // this one stands for the player's sentence
    std::set<string> mPanelNames;                              // panels for stories, such as ComicPanel_Talk
    std::set<string> mPanelRows;                               // the patterns for panels in VelmoTheater/Panels.xml: "Panel_*_Friend"
    std::size_t mHintsWithWildCard = 0;
    std::map<string, pugi::xml_document> mComics;              // comics by their names
    std::map<string, pugi::xml_document> mPictures;            // pictures of targets by their paths
    pugi::xml_document mLooks;                                 // how targets look in the street
    Table mEvents{"NASPickACardEventCollection", "NASEvents"}, mTargets{"TargetCardCollection", "CardCollection"},
        mBundles{"NASCustomReactionBundleCollection", "ReactionCollection"}, mPanels{"VARORAPanelCollection", "CardCollection"};
};

}

int main(int count, char** arguments) {
    return generate("encounters", count, arguments, [](const fs::path& resources, const fs::path& to) {
        Writer writer(resources);
        for (auto& name : filesIn(resources / "Encounters")) writer.readFile(resources / "Encounters" / (name + ".xml"));
        writer.addFiles();
        writer.checkSources();
        writer.write(to);
    });
}
