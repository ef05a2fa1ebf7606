// Writes the card game's tables of events, reactions and comic lines when the game is built: encounters RESOURCES TO
//
// They come from the short form in Encounters/, where an encounter is a dozen lines; docs/cards.md tells how one is written.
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

pugi::xml_document read(const fs::path& file) {
    pugi::xml_document document;
    if (auto result = document.load_file(file.c_str()); !result) throw std::runtime_error(file.string() + ": " + result.description());
    return document;
}

string trimmed(const string& text) {
    auto first = text.find_first_not_of(" \n\t"), last = text.find_last_not_of(" \n\t");
    return first == string::npos ? "" : text.substr(first, last - first + 1);
}

std::vector<string> split(const string& text, char at) {
    std::vector<string> parts;
    std::istringstream in(text);
    for (string part; std::getline(in, part, at);) parts.push_back(trimmed(part));
    return parts;
}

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
        out << "<" << root << " xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\"><" << member << ">\n" << records.str() << "</" << member << "></" << root << ">\n";
        if (!out.flush()) throw std::runtime_error("can't write " + string(file));
    }
};

// Who says a panel's lines, and in which bubble, by the attribute that holds the line.
struct Speaker { const char *attribute, *slot, *bubble; };
constexpr Speaker speakers[] = {
    {"hero", "Hero", "Default"}, {"adds", "Hero", "Default"}, {"thinks", "Hero", "Thought"}, {"yells", "Hero", "Rough"}, {"end", "Hero", "Caption"},
    {"target", "Target", "Default"}, {"other", "Target", "Default"}, {"shouts", "Target", "Rough"}, {"wonders", "Target", "Thought"},
};

class Writer {
public:
    explicit Writer(const fs::path& resources) {
        auto cast = read(resources / "Figures/Cast.xml");
        for (auto person : cast.child("Cast").child("people")) mNames[person.attribute("id").value()] = person.attribute("name").value();
        auto targets = read(resources / "XML/NAS_PAC/NASTargetCards.xml");
        for (auto item : targets.document_element().first_child()) mTypes[item.child("key").child_value("string")] = item.child("value").first_child().child_value("TypeOfNPC");
    }

    void take(const fs::path& file) {
        auto document = read(file);
        auto root = document.document_element();
        string place = root.attribute("place").value();
        for (auto node : root) {
            string id = node.attribute("id").value(), kind = node.name();
            if (kind == "encounter") addEncounter(node, id, place);
            else if (kind == "panel") addPanel(node, "Panel_" + id);
            else if (kind == "NASPickACardEvent") copy(node, mEvents, node.child_value("EventId"));
            else if (kind == "NASReactionBundle") copy(node, mBundles, node.child_value("ReactionBundleId"));
            else throw std::runtime_error("nobody knows a <" + kind + ">");
        }
    }

    void write(const fs::path& folder) const {
        fs::create_directories(folder);
        for (auto* table : {&mEvents, &mBundles, &mPanels}) table->write(folder);
    }

private:
    static void copy(xml_node record, Table& table, const string& id) {
        record.print(table.add(id), "", pugi::format_raw);
        table.records << "</value></item>\n";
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
            out << "<VARORAPanelDialog><SlotInfo xsi:type=\"PanelSlot" << speaker->slot << "\">" << (who == "other" ? "<TargetSlotIndex>1</TargetSlotIndex>" : "") << "</SlotInfo><SetId>"
                << isLater << "</SetId><RowId>" << (isLater ? 0 : count) << "</RowId><DialogText>" << escaped(line.value()) << "</DialogText><speechBubble>" << speaker->bubble
                << "</speechBubble></VARORAPanelDialog>";
            ++count;
        }
        out << "</Dialogs></VARORAPanel></value></item>\n";
    }

    struct Met { string id; bool isFriend, isThing; };
    std::vector<Met> meets(xml_node encounter) const {
        std::vector<Met> all;
        for (auto& name : split(encounter.attribute("meets").value(), ',')) {
            bool isFriend = name.starts_with('+');
            string id = "Target_" + name.substr(isFriend);
            auto type = mTypes.find(id);
            if (type == mTypes.end()) throw std::runtime_error("there is no " + id);
            all.push_back({id, isFriend, type->second.starts_with("Inanimate")});
        }
        return all;
    }

    void addEncounter(xml_node encounter, const string& id, const string& place) {
        string own = "Panel_" + place + "_" + id + "_";
        for (auto panel : encounter.children("panel")) addPanel(panel, own + panel.attribute("id").value());
        auto met = meets(encounter);
        std::vector<xml_node> verbs;
        for (auto node : encounter) if (string(node.name()) != "panel") verbs.push_back(node);
        addBundle(encounter, id, own, met, verbs);
        addEvent(encounter, id, met, verbs);
    }

    void addBundle(xml_node encounter, const string& id, const string& own, const std::vector<Met>& met, const std::vector<xml_node>& verbs) {
        auto thing = std::find_if(met.begin(), met.end(), [](auto& m) { return m.isThing; });
        string thingType = thing == met.end() ? "" : mTypes.at(thing->id);
        auto& out = mBundles.add("Bundle_" + id) << "<NASReactionBundle><ReactionBundleId>Bundle_" << id << "</ReactionBundleId><ActionReaultSpecificReactionSets>";
        for (auto verb : verbs) {
            out << "<item><key><ActionCardType>" << verb.name() << "</ActionCardType></key><value><dictionary>";
            for (auto [result, attribute] : {std::pair{"Fail", "tooWeak"}, {"Success", "works"}}) {
                bool calls = encounter.attribute("friend") && result == string("Success");
                out << "<item><key><ActionResult>" << result << "</ActionResult></key><value>" << reaction(verb.attribute(attribute).value(), own, thingType, calls) << "</value></item>";
            }
            out << "</dictionary></value></item>";
        }
        out << "</ActionReaultSpecificReactionSets></NASReactionBundle></value></item>\n";
    }

    // "Grizzle_Hit/Deckchair_Hit -2": a panel, another one when it happens to the thing, and what comes of it.
    string reaction(const string& text, const string& own, const string& thingType, bool callsFriend) const {
        std::istringstream words(text);
        string panels, more;
        words >> panels;
        bool isSolved = panels.ends_with('!');
        if (isSolved) panels.pop_back();
        auto named = split(panels, '/');
        if (named.empty() || (named.size() > 1 && thingType.empty())) throw std::runtime_error("'" + text + "' is no reaction in " + own);
        auto whole = [&](const string& name) { return mPanels.ids.contains(own + name) ? own + name : "Panel_" + name; };
        string out = "<NASReactionSetBase xsi:type=\"NASReactionSetCustom\"><Reactions><ReactionBase xsi:type=\"ReactionPlayPanel\"><PanelInfo><DefaultPanel>" + whole(named[0]) + "</DefaultPanel>";
        if (named.size() > 1) out += "<TargetSpecificReactions><item><key><TargetCardType>" + thingType + "</TargetCardType></key><value><string>" + whole(named[1]) + "</string></value></item></TargetSpecificReactions>";
        out += "</PanelInfo></ReactionBase>";
        if (isSolved) out += "<ReactionBase xsi:type=\"ReactionTargetDefets\"><IsTargetDefets>true</IsTargetDefets></ReactionBase>";
        while (words >> more) {
            if (more[0] == '-') out += "<ReactionBase xsi:type=\"ReactionPlayerTakeDamage\"><DamageAmount>" + more.substr(1) + "</DamageAmount></ReactionBase>";
            else if (more[0] == '+') out += "<ReactionBase xsi:type=\"ReactionUnlockHeroCard\"><HeroCardId>" + more.substr(1) + "</HeroCardId></ReactionBase>";
            else throw std::runtime_error("'" + more + "' is no reaction in " + own);
        }
        if (callsFriend) out += "<ReactionBase xsi:type=\"ReactionSignalEventTrigger\"><EventTriggerIndex>0</EventTriggerIndex></ReactionBase>";
        return out + "</Reactions></NASReactionSetBase>";
    }

    void addEvent(xml_node encounter, const string& id, const std::vector<Met>& met, const std::vector<xml_node>& verbs) {
        auto& out = mEvents.add("Event_" + id) << "<NASPickACardEvent><EventId>Event_" << id << "</EventId><ResourcePrefabPath>NASPickACard/Events/Event_" << id << "</ResourcePrefabPath><EventNarrative>"
            << escaped(encounter.attribute("goal").value()) << "</EventNarrative><ActionCardAvailability>";
        bool canGive = false;
        for (auto verb : verbs) {
            string action = verb.name();
            canGive |= action == "Give";
            action[0] = char(std::tolower(action[0]));
            out << "<item><key><string>action_" << action << "</string></key><value><boolean>true</boolean></value></item>";
        }
        out << "</ActionCardAvailability><TargetIds>";
        for (auto& target : met) {
            out << "<EventTarget><TargetId>" << target.id << "</TargetId>";
            if (!target.isFriend) out << "<IsReactionSetOverridden>true</IsReactionSetOverridden><OverridenReactionSetId>Bundle_" << id << "</OverridenReactionSetId>";
            out << "</EventTarget>";
        }
        string helper = encounter.attribute("friend").value();
        out << "</TargetIds><EventObjectives_V2>" << (helper.empty() ? objectives(met, canGive) : wholeObjective(met)) << "</EventObjectives_V2>";
        if (!helper.empty()) out << "<EventTriggers><VARORAEventTrigger><TriggerActions><EventTriggerActionBase xsi:type=\"EventTriggerActionSwitchHeroAndLoadDeck\"><HeroId>" << helper
            << "</HeroId><DeckId>deck_" << helper << "</DeckId></EventTriggerActionBase></TriggerActions></VARORAEventTrigger></EventTriggers>";
        addIntro(encounter, id);
        out << "</NASPickACardEvent></value></item>\n";
    }

    static string task(const char* type, const string& members) { return string("<EventObjectiveTaskBase_V2 xsi:type=\"") + type + "\">" + members + "</EventObjectiveTaskBase_V2>"; }
    static string objective(const string& tasks) { return "<EventObjective_V2><EventObjectiveTasks>" + tasks + "</EventObjectiveTasks></EventObjective_V2>"; }
    static string defeat(std::size_t i) { return task("DefeatTargetObjectiveTask", "<TargetIndex>" + std::to_string(i) + "</TargetIndex>"); }

    // Any opponent who gives in will do, and so does a thing that is given to the other one.
    static string objectives(const std::vector<Met>& met, bool canGive) {
        string out;
        std::vector<std::size_t> opponents;
        for (std::size_t i = 0; i < met.size(); ++i) if (!met[i].isFriend) opponents.push_back(i);
        for (auto i : opponents) out += objective(defeat(i));
        if (!canGive || opponents.size() != 2) return out;
        auto thing = met[opponents[0]].isThing ? opponents[0] : opponents[1], taker = opponents[0] + opponents[1] - thing;
        return out + objective(task("ActionAginstTargetObjectiveTask", "<ActionType>Give</ActionType><TargetIndexes><int>" + std::to_string(thing) + "</int><int>" + std::to_string(taker) + "</int></TargetIndexes>"));
    }

    // Where a friend comes to help, all of them have to give in.
    static string wholeObjective(const std::vector<Met>& met) {
        string tasks;
        for (std::size_t i = 0; i < met.size(); ++i) if (!met[i].isFriend) tasks += defeat(i);
        return objective(tasks);
    }

    void addIntro(xml_node encounter, const string& id) {
        string by = encounter.attribute("by").value();
        if (!mNames.contains(by)) throw std::runtime_error("nobody is called '" + by + "' in " + id);
        auto& out = mEvents.records << "<IntroDialogs><NarrativeDialogData><UniqueId>Event_" << id << "_Intro</UniqueId><SpeakerId>" << by << "</SpeakerId><SpeakerName>"
            << escaped(encounter.attribute("as").as_string(mNames.at(by).c_str())) << "</SpeakerName><Sentences>";
        for (auto& line : split(encounter.attribute("says").value(), '|')) out << "<string>" << escaped(line) << "</string>";
        out << "</Sentences></NarrativeDialogData></IntroDialogs>";
    }

    std::map<string, string> mNames, mTypes;                   // of the cast, and of targets
    Table mEvents{"NASPickACardEventCollection", "NASPickACardEventCollection", "NASEvents"};
    Table mBundles{"NASCustomReactionBundleCollection", "NASCustomReactionBundleCollection", "ReactionCollection"};
    Table mPanels{"VARORAPanelCollection", "VARORAPanelCollection", "CardCollection"};
};

}

int main(int argc, char** argv) {
    if (argc != 3) return std::cerr << "encounters RESOURCES TO\n", 1;
    fs::path at;
    try {
        fs::path resources = argv[1];
        Writer writer(resources);
        std::set<fs::path> files;
        for (auto& file : fs::directory_iterator(resources / "Encounters")) if (file.path().extension() == ".xml") files.insert(file.path());
        for (auto& file : files) writer.take(at = file);
        writer.write(fs::path(argv[2]) / "XML/NAS_PAC");
    } catch (std::exception& e) {
        return std::cerr << at.string() << ": " << e.what() << "\n", 1;
    }
}
