// Writes the card game's tables of events, reactions and comic lines, and its runs' comics, when the game is built: encounters RESOURCES TO
//
// They come from the short form in Encounters/, where an encounter is a dozen lines; docs/cards.md tells how one is written.
#include "game/NAS_PickACard/Model/Enums.h"
#include "generators/ComicStrip.h"
#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace fs = std::filesystem;
using std::string;
using pugi::xml_node;

namespace {

string escaped(const string& text) {
    std::ostringstream out;
    for (char c : text) if (c == '&') out << "&amp;"; else if (c == '<') out << "&lt;"; else out << c;
    return out.str();
}

// A table: a map of records by their id, each in the element that its type is called.
struct Table {
    const char *file, *root, *member;
    std::ostringstream records;
    std::set<string> ids;

    std::ostream& add(const string& id) {
        if (!ids.insert(id).second) throw std::runtime_error(id + " is there twice");
        return records << "<item><key><string>" << id << "</string></key><value>";
    }
    void write(const fs::path& folder) const {
        std::ofstream out(folder / (string(file) + ".xml"), std::ios::binary);
        out << "<" << root << " xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\"><" << member << ">\n"
            << records.str() << "</" << member << "></" << root << ">\n";
        if (!out.flush()) throw std::runtime_error("can't write " + string(file));
    }
};

// Who says a panel's lines, and in which bubble, by the attribute that holds the line.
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

class Writer {
public:
    explicit Writer(const fs::path& resources) : mStages(resources / "NASPickACard/Events") {
        auto cast = read(resources / "Figures/Cast.xml");
        for (auto person : cast.child("Cast").child("people")) mNames[person.attribute("id").value()] = person.attribute("name").value();
        auto targets = read(resources / "XML/NAS_PAC/NASTargetCards.xml");
        for (auto item : targets.document_element().first_child())
            mTypes[item.child("key").child_value("string")] = item.child("value").first_child().child_value("TypeOfNPC");
    }

    void take(const fs::path& file) {
        xml_node root;
        if (!mMistakes.gather([&] { root = mFiles.emplace(file, read(file)).first->second.document_element(); })) return;
        string place = text(root, "place");
        for (auto each : root) at(file, each, [&](xml_node node) {
            string id = text(node, "id"), kind = node.name();
            if (kind == "encounter") addEncounter(file, node, id, place);
            else if (kind == "panel") addPanel(node, "Panel_" + id);
            else if (kind == "run") for (auto told : node.children()) addComic(told, id, text(node, "place"));
            else if (kind == "NASPickACardEvent") copy(node, mEvents, node.child_value("EventId"));
            else if (kind == "NASReactionBundle") copy(node, mBundles, node.child_value("ReactionBundleId"));
            else throw std::runtime_error("nobody knows a <" + kind + ">");
        });
    }

    // Once all was read: a setting that nobody asked for is mistyped, and would be missed in the game.
    void needKnownWriting() const {
        for (auto& [file, document] : mFiles) for (auto each : document.document_element()) at(file, each, [&](xml_node node) {
            string kind = node.name();
            if (kind != "encounter" && kind != "run") return;                  // the others stand as the game reads them
            needKnownSettings(node);
            for (auto part : node.children()) {
                if (isComic(part)) for (auto told : part.select_nodes("descendant-or-self::*")) needKnownSettings(told.node());
                else if (string(part.name()) != "panel") needKnownSettings(part);              // addPanel knows who speaks
            }
        });
        mMistakes.tell();
    }

    void write(const fs::path& folder) const {
        fs::create_directories(folder / "XML/NAS_PAC");
        for (auto* table : {&mEvents, &mBundles, &mPanels}) table->write(folder / "XML/NAS_PAC");
        for (auto& [name, comic] : mComics) ::write(folder / "VelmoTheater/HeroOverrides" / (name + ".xml"), comic);
    }

private:
    template<class Work> bool at(const fs::path& file, xml_node node, const Work& work) const {
        return mMistakes.gather([&] { withPlace(file, node, work); });
    }

    static void copy(xml_node record, Table& table, const string& id) {
        record.print(table.add(id), "", pugi::format_raw);
        table.records << "</value></item>\n";
    }

    static bool isComic(xml_node node) { return string(node.name()) == "intro" || string(node.name()) == "outro"; }

    // What is told before a run or an encounter, and after it.
    string addComic(xml_node told, const string& id, const string& place) {
        if (!isComic(told)) throw std::runtime_error(id + " has an intro and an outro, and no " + told.name());
        auto name = id + (string(told.name()) == "intro" ? "_Intro" : "_Outro");
        if (!mComics.emplace(name, comicStrip(name, told, place, name)).second) throw std::runtime_error(name + " is there twice");
        return name;
    }

    void addPanel(xml_node panel, const string& id) {
        auto& out = mPanels.add(id) << "<VARORAPanel><UniqueId>" << id << "</UniqueId><Dialogs>";
        int count = 0;
        for (auto line : panel.attributes()) {
            string who = line.name();
            if (who == "id") continue;
            auto* speaker = std::find_if(std::begin(speakers), std::end(speakers), [&](auto& s) { return who == s.attribute; });
            if (speaker == std::end(speakers)) throw std::runtime_error("nobody is called " + who + " in " + id);
            bool isLater = who == "end" || count == 2;         // it comes with the next tap
            out << "<VARORAPanelDialog><SlotInfo xsi:type=\"PanelSlot" << speaker->slot << "\">"
                << (who == "other" ? "<TargetSlotIndex>1</TargetSlotIndex>" : "") << "</SlotInfo><SetId>" << isLater << "</SetId><RowId>"
                << (isLater ? 0 : count) << "</RowId><DialogText>" << escaped(line.value()) << "</DialogText><speechBubble>"
                << speaker->bubble << "</speechBubble></VARORAPanelDialog>";
            ++count;
        }
        out << "</Dialogs></VARORAPanel></value></item>\n";
    }

    struct Met { string id; bool isFriend, isThing; string called; };          // "ZedraHenchman as tired": for this encounter
    std::vector<Met> meets(xml_node encounter) const {
        std::vector<Met> all;
        for (auto& name : split(text(encounter, "meets"), ',')) {
            bool isFriend = name.starts_with('+');
            auto as = name.find(" as ");
            string id = "Target_" + name.substr(isFriend, as - isFriend), called = as == string::npos ? "" : name.substr(as + 4);
            auto type = mTypes.find(id);
            if (type == mTypes.end()) throw std::runtime_error("there is no " + id);
            all.push_back({id, isFriend, type->second.starts_with("Inanimate"), called});
        }
        return all;
    }

    void addEncounter(const fs::path& file, xml_node encounter, const string& id, const string& place) {
        string own = "Panel_" + place + "_" + id + "_";
        for (auto panel : encounter.children("panel")) addPanel(panel, own + panel.attribute("id").value());
        auto met = meets(encounter);
        std::vector<xml_node> verbs;
        for (auto node : encounter) if (string(node.name()) != "panel" && !isComic(node)) verbs.push_back(node);
        for (auto verb : verbs) {
            comics::named<Tarnwick::NASPickACard::Model::ActionCardType>(verb.name());
            string at = text(verb, "at");
            if (!at.empty() && std::ranges::none_of(met, [&](auto& each) { return each.id == "Target_" + at; }))
                throw std::runtime_error("it doesn't meet '" + at + "'");
        }
        bool isWhole = true;
        for (auto verb : verbs) for (auto* way : {"best", "works", "tooWeak", "helps"})
            isWhole &= at(file, verb, [&](xml_node) { if (auto panel = text(verb, way); !panel.empty()) named(panel, own); });
        if (!isWhole) return;                  // each panel that is missing is told
        for (auto& target : met) if (!target.isFriend) addBundle(encounter, id, own, target, met, verbs);
        addEvent(encounter, id, met, verbs);
    }

    // Whom a verb is for. Things are used, given and thrown; where a villain and a thing are there, "at" tells who else is meant.
    static bool isFor(xml_node verb, const Met& target, const std::vector<Met>& met) {
        string name = verb.name(), at = text(verb, "at");
        if (!verb.first_attribute()) return false;
        if (!at.empty()) return target.id == "Target_" + at;
        if (name == "Use" || name == "Give" || name == "Throw") return target.isThing;
        return std::count_if(met.begin(), met.end(), [](auto& each) { return !each.isFriend; }) == 1;
    }

    // What a target answers to each verb. Who is asked or looked at, and isn't meant, says what they always say.
    void addBundle(xml_node encounter, const string& id, const string& own, const Met& target, const std::vector<Met>& met,
        const std::vector<xml_node>& verbs) {
        auto name = target.id.substr(target.id.find('_') + 1), bundle = "Bundle_" + id + "_" + name;
        std::map<string, string> answers;
        for (auto verb : verbs)
            if (isFor(verb, target, met) && !answers.emplace(verb.name(), answer(encounter, verb, own)).second)
                throw std::runtime_error(bundle + " answers " + verb.name() + " twice");
        for (string verb : {"Talk", "Examine"})
            if (std::any_of(verbs.begin(), verbs.end(), [&](auto& each) { return verb == each.name(); })) answers.emplace(verb, "");
        auto& out = mBundles.add(bundle) << "<NASReactionBundle><ReactionBundleId>" << bundle
                                         << "</ReactionBundleId><ActionReaultSpecificReactionSets>";
        for (auto& [verb, sets] : answers) {
            auto usual = [&] { return helps(whole("Panel_", name + (verb == "Talk" ? "_Chat" : "_Idea")), ""); };
            out << "<item><key><ActionCardType>" << verb << "</ActionCardType></key><value><dictionary>" << (sets.empty() ? usual() : sets)
                << "</dictionary></value></item>";
        }
        out << "</ActionReaultSpecificReactionSets></NASReactionBundle></value></item>\n";
    }

    // best="Kind": it solves the problem, however it is said. works="Idea" tooWeak="Oops -1": it does when it is strong enough.
    // helps="Ask": it solves nothing and costs nothing, and the answer tells what would.
    string answer(xml_node encounter, xml_node verb, const string& own) const {
        string best = text(verb, "best"), works = text(verb, "works"), weak = text(verb, "tooWeak"), help = text(verb, "helps"),
               calls = text(verb, "calls");
        string more = text(encounter, "friend").empty() ? "" : signal;             // a friend comes when a sentence was strong enough
        if (int(!best.empty()) + int(!works.empty() && !weak.empty()) + int(!help.empty()) != 1)
            throw std::runtime_error(own + ": " + verb.name() + " is the best way, or it works, or it helps");
        if (help.empty() && !calls.empty()) throw std::runtime_error(own + ": who gives in needs no other name");
        if (!help.empty()) return helps(named(help, own), more, calls);
        if (!best.empty()) return result("Fail", named(best, own) + defeat) + result("Success", named(best, own) + defeat);
        return result("Fail", named(weak, own)) + result("Success", named(works, own) + defeat + more);
    }

    static constexpr auto defeat = "<ReactionBase xsi:type=\"ReactionTargetDefets\"><IsTargetDefets>true</IsTargetDefets></ReactionBase>";
    static constexpr auto signal =
        "<ReactionBase xsi:type=\"ReactionSignalEventTrigger\"><EventTriggerIndex>0</EventTriggerIndex></ReactionBase>";

    static string result(const char* how, const string& reactions, const string& names = "") {
        return string("<item><key><ActionResult>") + how
            + "</ActionResult></key><value><NASReactionSetBase xsi:type=\"NASReactionSetCustom\"><Reactions>" + reactions + "</Reactions>"
            + names + "</NASReactionSetBase></value></item>";
    }
    static string helps(const string& reactions, const string& more, const string& calls = "") {
        bool givesCard = reactions.find("Unlock") != string::npos;
        string names;                          // what the target is called from then on
        if (!calls.empty())
            for (auto verb : {"Attack", "Throw", "Examine", "Talk", "Give", "Use"})
                names += string("<item><key><ActionCardType>") + verb + "</ActionCardType></key><value><string>adjective_" + calls
                    + "</string></value></item>";
        return result("Fail", reactions.substr(0, reactions.find("<ReactionBase", 1)))
            + result("Success", reactions + (givesCard ? "" : card("Hero_Effect_PowerUp")) + more,
                names.empty() ? "" : "<OverrideAdjective>" + names + "</OverrideAdjective>");
    }

    // A card that comes of it: one that makes an action stronger or weaker, one that goes with any sentence, or one that a mastermind can't
    // resist.
    static string card(const string& id) {
        const char* kind = id.starts_with("Hero_Effect_") ? "Hero" : id.starts_with("wild_") ? "Wild" : "Mastermind";
        return string("<ReactionBase xsi:type=\"ReactionUnlock") + kind + "Card\"><" + kind + "CardId>" + id + "</" + kind
            + "CardId></ReactionBase>";
    }

    // One of the encounter's own panels, or one of everybody's.
    string whole(const string& own, const string& name) const {
        for (auto& id : {own + name, "Panel_" + name}) if (mPanels.ids.contains(id))
                return "<ReactionBase xsi:type=\"ReactionPlayPanel\"><PanelInfo><DefaultPanel>" + id
                    + "</DefaultPanel></PanelInfo></ReactionBase>";
        throw std::runtime_error("there is no panel " + own + name + ", and no Panel_" + name);
    }

    // "Oops -1 +Hero_Effect_PowerDown": a panel, what it costs, and a card that comes of it.
    string named(const string& text, const string& own) const {
        std::istringstream words(text);
        string panel, more;
        words >> panel;
        string out = whole(own, panel);
        while (words >> more) {
            if (more[0] == '-')
                out += "<ReactionBase xsi:type=\"ReactionPlayerTakeDamage\"><DamageAmount>" + more.substr(1)
                    + "</DamageAmount></ReactionBase>";
            else if (more[0] == '+') out += card(more.substr(1));
            else throw std::runtime_error("'" + more + "' is no reaction in " + own);
        }
        return out;
    }

    void addEvent(xml_node encounter, const string& id, const std::vector<Met>& met, const std::vector<xml_node>& verbs) {
        string stage = text(encounter, "template", "Event");
        if (!fs::exists(mStages / (stage + ".xml"))) throw std::runtime_error("there is no template NASPickACard/Events/" + stage);
        auto& out = mEvents.add("Event_" + id) << "<NASPickACardEvent><EventId>Event_" << id
                                               << "</EventId><ResourcePrefabPath>NASPickACard/Events/" << stage
                                               << "</ResourcePrefabPath><EventNarrative>" << escaped(text(encounter, "goal"))
                                               << "</EventNarrative><ActionCardAvailability>";
        std::set<string> offered;
        for (auto verb : verbs) {
            string action = verb.name();
            if (!offered.insert(action).second) continue;
            action[0] = char(std::tolower(action[0]));
            out << "<item><key><string>action_" << action << "</string></key><value><boolean>true</boolean></value></item>";
        }
        out << "</ActionCardAvailability><TargetIds>";
        for (auto& target : met) {
            out << "<EventTarget><TargetId>" << target.id << "</TargetId>";
            if (!target.isFriend)
                out << "<IsReactionSetOverridden>true</IsReactionSetOverridden><OverridenReactionSetId>Bundle_" << id
                    << target.id.substr(target.id.find('_')) << "</OverridenReactionSetId>";
            if (!target.called.empty())
                out << "<IsTargetAdjectiveOverridden>true</IsTargetAdjectiveOverridden><OverridenAdjectiveId>adjective_" << target.called
                    << "</OverridenAdjectiveId>";
            out << "</EventTarget>";
        }
        string helper = text(encounter, "friend");
        out << "</TargetIds><EventObjectives_V2>" << (helper.empty() ? objectives(met, offered.contains("Give")) : wholeObjective(met))
            << "</EventObjectives_V2>";
        if (!helper.empty())
            out << "<EventTriggers><VARORAEventTrigger><TriggerActions><EventTriggerActionBase "
                   "xsi:type=\"EventTriggerActionSwitchHeroAndLoadDeck\"><HeroId>"
                << helper << "</HeroId><DeckId>deck_" << helper
                << "</DeckId></EventTriggerActionBase></TriggerActions></VARORAEventTrigger></EventTriggers>";
        addIntro(encounter, id);
        for (auto told : encounter) {
            if (!isComic(told)) continue;
            auto member = string(told.name()) == "intro" ? "IntroSequence" : "OutroSequence";
            out << "<" << member << ">" << addComic(told, "Event_" + id, text(told, "place")) << "</" << member << ">";
        }
        out << "</NASPickACardEvent></value></item>\n";
    }

    static string task(const char* type, const string& members) {
        return string("<EventObjectiveTaskBase_V2 xsi:type=\"") + type + "\">" + members + "</EventObjectiveTaskBase_V2>";
    }
    static string objective(const string& tasks) {
        return "<EventObjective_V2><EventObjectiveTasks>" + tasks + "</EventObjectiveTasks></EventObjective_V2>";
    }
    static string defeated(std::size_t i) {
        return task("DefeatTargetObjectiveTask", "<TargetIndex>" + std::to_string(i) + "</TargetIndex>");
    }

    // Any opponent who gives in will do, and so does a thing that is given to the other one.
    static string objectives(const std::vector<Met>& met, bool canGive) {
        string out;
        std::vector<std::size_t> opponents;
        for (std::size_t i = 0; i < met.size(); ++i) if (!met[i].isFriend) opponents.push_back(i);
        for (auto i : opponents) out += objective(defeated(i));
        if (!canGive || opponents.size() != 2) return out;
        auto thing = met[opponents[0]].isThing ? opponents[0] : opponents[1], taker = opponents[0] + opponents[1] - thing;
        return out
            + objective(task("ActionAginstTargetObjectiveTask",
                "<ActionType>Give</ActionType><TargetIndexes><int>" + std::to_string(thing) + "</int><int>" + std::to_string(taker)
                    + "</int></TargetIndexes>"));
    }

    // Where a friend comes to help, all of them have to give in.
    static string wholeObjective(const std::vector<Met>& met) {
        string tasks;
        for (std::size_t i = 0; i < met.size(); ++i) if (!met[i].isFriend) tasks += defeated(i);
        return objective(tasks);
    }

    // Who asks for help is heard on the way there, too: before="Has anybody seen a cherry?"
    void addIntro(xml_node encounter, const string& id) {
        if (!text(encounter, "before").empty()) addDialog(encounter, id, "PreIntroDialogs", "_Before", "before");
        addDialog(encounter, id, "IntroDialogs", "_Intro", "says");
    }

    void addDialog(xml_node encounter, const string& id, const string& list, const char* name, const char* lines) {
        string by = text(encounter, "by");
        if (!mNames.contains(by)) throw std::runtime_error("nobody is called '" + by + "' in " + id);
        auto& out = mEvents.records << "<" << list << "><NarrativeDialogData><UniqueId>Event_" << id << name << "</UniqueId><SpeakerId>"
                                    << by << "</SpeakerId><SpeakerName>" << escaped(text(encounter, "as", mNames.at(by)))
                                    << "</SpeakerName><Sentences>";
        for (auto& line : split(text(encounter, lines), '|')) out << "<string>" << escaped(line) << "</string>";
        out << "</Sentences></NarrativeDialogData></" << list << ">";
    }

    fs::path mStages;                                          // templates that encounters stand in
    mutable Mistakes mMistakes;
    std::map<fs::path, pugi::xml_document> mFiles;
    std::map<string, string> mNames, mTypes;                   // of the cast, and of targets
    std::map<string, pugi::xml_document> mComics;              // by name
    Table mEvents{"NASPickACardEventCollection", "NASPickACardEventCollection", "NASEvents"};
    Table mBundles{"NASCustomReactionBundleCollection", "NASCustomReactionBundleCollection", "ReactionCollection"};
    Table mPanels{"VARORAPanelCollection", "VARORAPanelCollection", "CardCollection"};
};

}

int main(int argc, char** argv) {
    if (argc != 3) return std::cerr << "encounters RESOURCES TO\n", 1;
    try {
        fs::path resources = argv[1];
        Writer writer(resources);
        std::set<fs::path> files;
        for (auto& file : fs::directory_iterator(resources / "Encounters"))
            if (file.path().extension() == ".xml") files.insert(file.path());
        for (auto& file : files) writer.take(file);
        writer.needKnownWriting();
        writer.write(argv[2]);
    } catch (std::exception& e) {
        return std::cerr << e.what() << "\n", 1;
    }
}
