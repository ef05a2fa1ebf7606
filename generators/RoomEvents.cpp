#include "generators/RoomEvents.h"
#include "generators/Backdrops.h"
#include "generators/ComicStrip.h"
#include <algorithm>
#include <ranges>

using Room = RoomEvents::Room;
using Rule = RoomEvents::Rule;

RoomEvents::RoomEvents(std::filesystem::path to)
    : mTo(std::move(to)), mObjects(add(mObjectFile, "GenericObjects")), mUniques(add(mUniqueFile, "UniqueObjects")) {}

namespace {

constexpr int turnCount = 6;

// The first letter of an event's id tells its kind.
struct Kind { char first; const char *type, *spawns, *end, *hero; };
const Kind& kindOf(const std::string& event) {
    static const Kind kinds[] = {{'G', "", "", "RespawnAnotherEvent", "HERO"},
        // Events for players who haven't played a room yet. They are removed after a loss, too, so that the next event can begin. In the
        // tutorial, each of these events has a spot of its own on the map, such as OnBoarding01.
        {'O', "Onboarding", "Universal01", "Remove", "HERO"},
        {'A', "AlterEgo", "AlterEgo", "Remove", "AlterEgo"},   // in the comics of this event, the hero has no cape
        {'S', "StoryBeat", "Story", "RespawnOnFail", "HERO"},
        {'T', "Themed", "Universal01", "RespawnAnotherEvent", "HERO"}, // events that only a single story has; they appear one at a time
        {'N', "SubStory", "Universal01", "RespawnOnFail", "HERO"},     // side stories: each is won once
        {'Q', "", "Universal01", "RespawnOnFail", "HERO"}};                          // events of quests
    for (auto& kind : kinds) if (event.starts_with(kind.first)) return kind;
    throw std::runtime_error("the event " + event + " should begin with G, O, A, S, T, N or Q");
}

// Adds an event with the settings that rooms and tales have in common. Only quests (Q_) and story events (S_) can have different next
// events after a win and a loss.
using Members = std::vector<std::pair<std::string, std::string>>;
pugi::xml_node addEvent(pugi::xml_document& file, pugi::xml_node element, const std::string& id, const Members& own) {
    auto& kind = kindOf(id);
    std::string then = text(element, "then"), otherwise = text(element, "otherwise");
    bool isByResult = kind.first == 'Q' || kind.first == 'S';
    if (text(element, "spawns", kind.spawns).empty())
        throw std::runtime_error("it needs a 'spawns': on which kinds of spots in the city it can stand, such as Park");
    if (!otherwise.empty() && !isByResult)
        throw std::runtime_error(id + " can't have an 'otherwise'. Only after events Q_ and S_, the result decides what follows");
    bool comesAgain = otherwise.empty() && (isByResult || then.empty());
    auto event = add(file, "EventData",
        {{"ID", id}, {"Name", text(element, "name")}, {"EventType", text(element, "type")},
            {"EventSpawnLocations", text(element, "spawns", kind.spawns)},
            {"EventMarker", kind.first == 'O' && element.parent().name() != std::string("act") ? id : "Marker"},
            {"MissionEventType", kind.type},
            {"EventEndState", !comesAgain && kind.end == std::string("RespawnOnFail") ? "Remove" : kind.end},
            {"EventSequenceFinished", kind.first == 'A' && then.empty() ? "true" : ""},
            {"IsQuestChain", kind.first == 'Q' ? "true" : ""}, {isByResult ? "ConnectedEventsBySuccess" : "ConnectedEventIDs", then},
            {"ConnectedEventsByFail", otherwise}});
    for (auto& [name, value] : own) if (!value.empty()) event.append_attribute(name.c_str()).set_value(value.c_str());
    return event;
}

// Returns the id of the thing whose state the sentence changes.
const std::string& changedBy(const Rule& rule) { return rule.target.empty() ? rule.thing : rule.target; }

// Parses a sentence, such as "Give BUN >" or "Tie LACE > LAMP_POST". If a thing isn't named, it is the room's main thing.
Rule parse(const std::string& sentence, const std::string& star, const std::string& state) {
    std::istringstream in(sentence);
    Rule rule{.verb = {}, .thing = star, .target = {}, .state = state, .from = {}, .nearly = {}};
    in >> rule.verb;
    for (std::string word; in >> word;) {
        if (word == ">") rule.target = star;
        else (rule.target.empty() ? rule.thing : rule.target) = word;
    }
    return rule;
}

std::string winningState(const Room& room) {
    return text(room.xml, "wins", text(room.xml.child("thing").child("state").next_sibling("state"), "id"));
}

}

void RoomEvents::Learn(pugi::xml_node room) {
    for (auto thing : room.children("thing")) if (text(thing, "isContainer") == "true") mContainers[text(thing, "id")] = true;
}

void RoomEvents::LearnVerbs(pugi::xml_node verbs) {
    for (auto verb : verbs.children("Action")) {
        mTakesTwo[text(verb, "ID")] = text(verb, "TargetType") == "All";
        mKinds.insert(text(verb, "Category"));
    }
}

Trace RoomEvents::ReadTrace(pugi::xml_node element) const {
    auto name = text(element, "name");
    auto verbs = split(text(element, "by"), ',');
    if (name.empty() || verbs.empty())
        throw std::runtime_error("a trace needs a 'name', and the verbs 'by' which it comes: by=\"Wash, Clean\"");
    for (auto& verb : verbs) TakesTwo(verb, verb);             // throws if the verb doesn't exist
    return {name, verbs, element};
}

std::vector<RoomEvents::Choice> RoomEvents::ChoicesOf(pugi::xml_node thing) {
    std::vector<Choice> all;
    for (auto& looks : split(text(thing, "oneOf"), ',')) {
        std::string name;              // "IceCream" becomes "ice cream"
        for (char letter : looks)
            name += std::isupper(static_cast<unsigned char>(letter))
                ? (name.empty() ? "" : " ") + std::string(1, char(std::tolower(letter)))
                : std::string(1, letter);
        all.push_back({text(thing, "id") + "_" + looks, looks, text(thing, "name", name)});
    }
    return all;
}

std::string RoomEvents::HeroOf(pugi::xml_node room) {
    auto event = text(room, "event");
    return event.empty() ? "HERO" : kindOf(event).hero;
}

bool RoomEvents::TakesTwo(const std::string& verb, const std::string& where) const {
    auto known = mTakesTwo.find(verb);
    if (known != mTakesTwo.end()) return known->second;
    throw std::runtime_error(
        "there is no verb for '" + where + "'. Write the first word of a verb's row in Words.xml, with a capital letter"
        + suggestion(verb, std::views::keys(mTakesTwo)));
}

void RoomEvents::CheckVerbCount(const std::string& thing, const std::vector<std::string>& verbs) {
    if (verbs.size() > maxVerbs)
        throw std::runtime_error(thing + " has " + std::to_string(verbs.size()) + " verbs, and there is room for "
            + std::to_string(maxVerbs) + ": " + listed(verbs));
}

void RoomEvents::CheckSentence(const Rule& rule, const std::string& sentence) const {
    bool takesTwo = TakesTwo(rule.verb, sentence);
    if (takesTwo == rule.target.empty())
        throw std::runtime_error("'" + sentence + "' can't be said. " + rule.verb
            + (takesTwo ? " needs a second thing, behind a >" : " takes one thing only"));
}

// ---- rooms

void RoomEvents::Add(pugi::xml_node room, pugi::xml_node stage, const std::vector<RoomThingKind>& things) {
    CheckFirstThing(things.front());
    Room r{room, text(room, "name"), things.front().id};
    for (auto state : room.child("thing").children("state")) for (auto& one : split(text(state, "by"), ';')) {
            if (text(state, "tells").empty())
                throw std::runtime_error(text(state, "id") + " needs a 'tells': the caption of the comic that shows this state");
            r.rules.push_back(parse(one, r.star, text(state, "id")));
            auto& rule = r.rules.back();
            CheckSentence(rule, one);
            for (auto& id : {rule.thing, rule.target})
                if (!id.empty() && std::ranges::find(things, id, &RoomThingKind::id) == things.end())
                    throw std::runtime_error("'" + one + "' can't be said: no thing of the room has the id " + id);
            rule.from = text(state, "from");
            rule.nearly = text(state, "nearly");
            if (!rule.from.empty() && changedBy(rule) != r.star)
                throw std::runtime_error("'" + one + "' must change the star itself, because its state has a 'from'");
    }
    if (room.attribute("sentences") && room.child("again"))
        throw std::runtime_error("it can't have an <again>, because it has 'sentences'");
    auto manager = add(stage, "NASEnvironmentManager").append_child("EnvironmentEventStates");
    for (auto thing : room.children("thing")) {
        auto kind = std::find_if(things.begin(), things.end(), [&](auto& each) { return each.id == text(thing, "id"); });
        Describe(r, thing, *kind, stage.find_child_by_attribute("template", "name", kind->id.c_str()), manager);
    }
    if (!text(room, "event").empty()) WriteEvent(r);
}

void RoomEvents::Write() {
    write(mTo / "SerialisedData/GenericObjects/Rooms.xml", mObjectFile);
    write(mTo / "SerialisedData/UniqueObjects/Rooms.xml", mUniqueFile);
}

// ---- the things of a room

namespace {

// Adds the position at which the thing's name is shown. nameAt="X Y" is its offset from the thing's feet, to the right and up.
std::string placeForName(pugi::xml_node to, pugi::xml_node element) {
    auto at = text(element, "nameAt");
    if (!at.empty()) add(to, "object", {{"name", "NameHere"}, {"position", at}});
    return at.empty() ? "" : "NameHere";
}

// If the thing moves in this state, adds the places where it starts and ends.
void addMovement(pugi::xml_node placed, pugi::xml_node state, const std::string& id) {
    if (text(state, "to").empty()) return;
    if (!state.previous_sibling("state"))
        throw std::runtime_error(id + " is the first state, so it can't have a 'to'. The thing's 'at' is where it stands");
    std::string name = text(placed, "name");
    auto [x, z] = numbers<2>(text(state, "to"));
    auto stage = placed.parent();
    if (!stage.find_child_by_attribute("object", "name", (name + "Here").c_str()))
        add(stage, "object", {{"name", name + "Here"}, {"position", text(placed, "position")}});
    add(stage, "object", {{"name", name + id}, {"position", words(x, 0, z)}});
}

// Makes a state begin after a number of bumps (the attribute `hits`), or by itself after a number of turns (the attribute `after`).
void addAutomaticChanges(pugi::xml_node placed, pugi::xml_node state) {
    std::string id = text(state, "id"), hits = text(state, "hits"), turns = text(state, "after");
    if (hits.empty() && turns.empty()) return;
    auto fate = placed.child("NASObjectStatusTracker") ? placed.child("NASObjectStatusTracker") : add(placed, "NASObjectStatusTracker");
    if (!hits.empty()) {
        fate.append_attribute("UseHitPoints").set_value("true");
        fate.append_attribute("HitPoints").set_value(hits.c_str());
        add(fate, "StateToTriggerOnNoHP", {{"State", id}});
    }
    if (turns.empty()) return;
    if (!state.select_node("ancestor::room/meanwhile"))
        throw std::runtime_error(id + " has an 'after', so the room needs a <meanwhile>");
    add(fate.child("MeanwhileStates") ? fate.child("MeanwhileStates") : add(fate, "MeanwhileStates"), "MeanwhileState",
        {{"TriggerNumber", turns}, {"State", id}});
}

// Returns the id of the thing that comes out when another thing gets this state. The room must already contain it, as a hidden thing.
std::string given(const Room& room, pugi::xml_node state) {
    std::string id = text(state, "gives");
    if (id.empty()) return "";
    if (text(room.xml.find_child_by_attribute("thing", "id", id.c_str()), "isHidden") != "true")
        throw std::runtime_error(text(state, "id") + " gives " + id + ", so the room needs this thing, with isHidden=\"true\"");
    return id;
}

// Adds the effects of sentences on the room's main thing to the thing `id`, which the sentences name, and which is in the state `now`. If a
// turn can have several sentences, the main thing stays in the winning state: later sentences with it have no effect on it.
void addBehaviours(const Room& room, const std::string& id, const std::string& now, pugi::xml_node to) {
    if (room.xml.attribute("sentences") && id == room.star && now == winningState(room)) return;
    for (auto& rule : room.rules) {
        if (id != changedBy(rule) || (!rule.from.empty() && rule.from != now)) continue;
        add(to, "Behaviour",
            {{"Action", rule.verb}, {"Tag", rule.target.empty() ? "" : rule.thing},
                {"Target", rule.target.empty() ? "Self" : "ReactTo"}, {"NewState", rule.state},
                {"NewStateFail", rule.nearly}, {"Object", id == room.star ? "" : room.star}});
    }
}

// Adds the verbs that leave traces. They only change how the thing looks: all other sentences still work, so a goal stays possible after a
// thing was eaten.
void addTraces(const RoomThingKind& kind, const std::string& now, const std::string& room, pugi::xml_node to) {
    for (auto& trace : kind.traces) for (auto& verb : trace.verbs)
            if (now != room + trace.name) add(to, "Behaviour", {{"Action", verb}, {"Target", "Self"}, {"NewState", room + trace.name}});
}

// When the room's main thing changes its state, all other things with states change to the state of the same name, or back to Default. If
// the new state has a `remark`, the hero thinks it in an extra comic panel. For this, each state of the main thing has a state of the room,
// from StateA on.
void addFollowers(const Room& room, pugi::xml_node placed, pugi::xml_node manager) {
    std::vector<pugi::xml_node> others;
    for (auto thing : room.xml.children("thing")) if (thing.child("state") && text(thing, "id") != room.star) others.push_back(thing);
    if (others.empty() && !room.xml.select_node("thing[1]/state/@remark")) return;
    auto affectors = add(placed, "NASEnvironmentAffector").append_child("EnvironmentAffectors");
    char letter = 'A';
    for (auto state : room.xml.child("thing").children("state")) {
        auto id = text(state, "id"), roomState = std::string("State") + letter++;
        add(affectors, "affector", {{"State", id}, {"EnvironmentState", roomState}});
        auto events = add(manager, "change",
            {{"EnvironmentState", roomState}, {"Dialogue", text(state, "remark")},
                {"CharacterBlendShape", text(state, "remark").empty() ? "" : "Shocked"}})
                          .append_child("Events");
        for (auto& other : others)
            add(events, "event",
                {{"NASObject", text(other, "id")},
                    {"ObjectState", other.find_child_by_attribute("state", "id", id.c_str()) ? id : "Default"}});
    }
}

}

void RoomEvents::Describe(
    const Room& room, pugi::xml_node thing, const RoomThingKind& kind, pugi::xml_node placed, pugi::xml_node manager) {
    auto object = mObjects.find_child_by_attribute("GenericObject", "ID", kind.id.c_str());
    std::string tags = kind.id + (mContainers[kind.id] ? ", Container" : "");
    bool isNamed = std::isupper(static_cast<unsigned char>(kind.name[0])), isStar = kind.id == room.star;
    if (!object) {
        object = add(mObjects, "GenericObject",
            {{"ID", kind.id}, {"IsCharacter", kind.rig.empty() ? "" : "true"},
                {"IsAntagonist", isStar && !kind.rig.empty() ? "true" : ""}, {"Determiner", isNamed ? "None" : "THE"},
                {"IsImportant", thing.attribute("role") ? "true" : ""}, {"ImportantTag", text(thing, "role")}});
        object.append_child("States");
        auto choices = ChoicesOf(thing);
        if (choices.empty()) choices.push_back({kind.id, "", kind.name});
        for (auto& one : choices) add(mUniques, "UniqueObject", {{"ID", one.id}, {"Name", one.name}, {"Tags", tags}});
    }
    std::string carried;
    for (auto other : room.xml.children("thing"))
        if (text(other, "on") == kind.id) addTo(carried, text(other, "id"));
    add(placed, "NASObject",
        {{"GenericObjectData", kind.id}, {"PanelObjectOverrideID", thing.attribute("oneOf") ? kind.id : ""},
            {"IsContained", text(thing, "isHidden")}, {"AttachedObjects", carried}, {"TargetLocation", placeForName(placed, thing)}});
    AddLines(placed.child("NASObject"), text(thing, "lines"));
    std::vector<std::string> states;
    for (auto state : thing.children("state")) states.push_back(text(state, "id"));
    // A thing without states can look different in each room. So it gets a state for this room, and one for each trace that verbs can leave
    // on it, such as a bite.
    if (states.empty()) {
        states.push_back(room.name);
        for (auto& trace : kind.traces) states.push_back(room.name + trace.name);
    }
    for (auto& id : states) {
        auto shown = add(placed, "object", {{"name", id}});
        auto element = thing.find_child_by_attribute("state", "id", id.c_str());
        add(shown, "GenericSwitchState",
            {{"ContainedObjects", given(room, element)},
                {"DisableTargeting", text(element, "isNoTarget", text(thing, "isNoTarget", kind.isNoTarget ? "true" : ""))},
                {"OverrideTargetLocation", placeForName(shown, element)},
                {"DefaultPosition", element.attribute("to") ? kind.id + "Here" : ""},
                {"MovedPosition", element.attribute("to") ? kind.id + id : ""}});
        addMovement(placed, element, id);
        AddAnswers(shown, text(element, "says", text(thing, "says")));
        addAutomaticChanges(placed, element);
        auto state = add(object.child("States"), "State", {{"StateID", id}, {"ObjectTags", tags}});
        AddVerbs(room, thing, kind, state.append_child("StateActions"));
        auto rules = state.append_child("Behaviours");
        addBehaviours(room, kind.id, id, rules);
        addTraces(kind, id, room.name, rules);
        AddSequence(room, thing.find_child_by_attribute("state", "id", id.c_str()), state);
    }
    if (isStar) addFollowers(room, placed, manager);
}

std::vector<std::pair<std::string, std::string>> RoomEvents::ByVerb(const std::string& versions) const {
    std::vector<std::pair<std::string, std::string>> all;
    for (auto& each : split(versions, '|')) {
        auto colon = each.find(": ");
        bool isForOne = colon != each.npos && mTakesTwo.contains(each.substr(0, colon));
        bool isMistyped = !isForOne && colon < each.find(' ') && !suggestion(each.substr(0, colon), std::views::keys(mTakesTwo)).empty();
        if (isMistyped) needOneOf(std::views::keys(mTakesTwo), each.substr(0, colon), "verb");
        all.emplace_back(isForOne ? each.substr(0, colon) : "", isForOne ? each.substr(colon + 2) : each);
    }
    return all;
}

// Adds the thing's answers to sentences that have no effect.
void RoomEvents::AddAnswers(pugi::xml_node state, const std::string& says) const {
    if (says.empty()) return;
    auto all = add(state, "StateDialogueHandler").append_child("Dialogues");
    add(add(all, "Dialogue"), "NegativeSentences");            // the first <Dialogue> is for all verbs
    for (auto& [verb, words] : ByVerb(says)) {
        auto own = verb.empty() ? all.first_child() : all.find_child_by_attribute("Dialogue", "ActionID", verb.c_str());
        if (!own) add(own = add(all, "Dialogue", {{"ActionID", verb}}), "NegativeSentences");
        add(own.child("NegativeSentences"), "Line", {{"Sentence", words}});
    }
}

// Adds what the hero says in the comic after a success, in place of the verb's usual lines.
void RoomEvents::AddLines(pugi::xml_node object, const std::string& lines) const {
    if (lines.empty()) return;
    auto all = object.append_child("ReplacementDialogue");
    for (auto& [verb, words] : ByVerb(lines)) {
        if (verb.empty()) throw std::runtime_error("'" + words + "' needs a verb in front: lines=\"Lift: It smells of toast.\"");
        auto own = all.find_child_by_attribute("Dialogue", "ActionID", verb.c_str());
        if (!own) {
            own = add(all, "Dialogue", {{"ActionID", verb}});
            own.append_child("SuccessDialogueStrings").append_child("line").append_child("RandomDialogueStrings");
        }
        own.first_element_by_path("SuccessDialogueStrings/line/RandomDialogueStrings").append_child("string").text().set(words.c_str());
    }
}

// Reads a setting with a value for each verb, such as "Warm 1, Hug 3" or "Push Strength".
std::map<std::string, std::string> RoomEvents::VerbsIn(pugi::xml_node thing, const char* attribute) {
    std::map<std::string, std::string> values;
    for (auto& each : split(text(thing, attribute), ',')) values[each.substr(0, each.find(' '))] = each.substr(each.find(' ') + 1);
    return values;
}

void RoomEvents::AddVerbs(const Room& room, pugi::xml_node thing, const RoomThingKind& kind, pugi::xml_node to) const {
    std::vector<std::string> verbs;
    auto isOffered = [&](const std::string& verb) { return std::ranges::find(verbs, verb) != verbs.end(); };
    auto offer = [&](const std::string& verb) { if (!isOffered(verb)) verbs.push_back(verb); };
    for (auto& rule : room.rules) if (rule.thing == kind.id) offer(rule.verb);
    bool countsHits = bool(thing.find_child([](auto state) { return bool(state.attribute("hits")); }));
    if (countsHits) offer("Bump");
    for (auto& verb : split(text(thing, "also"), ',')) {
        TakesTwo(verb, verb);          // throws if the verb doesn't exist
        offer(verb);
    }
    CheckVerbCount(kind.id, verbs);
    // People can also be spoken to, as long as they have fewer than `maxVerbs` verbs.
    if (!kind.rig.empty()) for (auto* verb : {"Ask", "Greet", "Praise"}) if (verbs.size() < maxVerbs) offer(verb);
    auto skillLevels = VerbsIn(thing, "skill"), neededAbilities = VerbsIn(thing, "needs");
    for (auto* setting : {&skillLevels, &neededAbilities}) for (auto& [verb, value] : *setting)
            if (!isOffered(verb))
                throw std::runtime_error(kind.id + " has a 'skill' or 'needs' for " + verb
                    + ", which isn't one of its verbs: those of the sentences with it, and those in its 'also'");
    for (auto& [verb, level] : skillLevels) {
        if (!(countsHits && verb == "Bump")
            && std::ranges::none_of(room.rules, [&](auto& rule) { return rule.thing == kind.id && rule.verb == verb; }))
            throw std::runtime_error(kind.id + " has a 'skill' for " + verb + ", but no sentence with it changes the room");
        if (level.size() != 1 || level < "1" || level > "4")
            throw std::runtime_error("the skill for " + verb + " is '" + level + "', and should be from 1 to 4: skill=\"" + verb + " 2\"");
    }
    for (auto& [verb, ability] : neededAbilities)
        if (!mKinds.contains(ability))
            throw std::runtime_error(
                verb + " needs '" + ability + "', which is no kind of verb. Words.xml shows the kind of each verb");
    for (auto& verb : verbs) {
        auto action = add(to, "StateAction", {{"Action", verb}});
        // Only heroes who are best at this kind of verb can use it.
        if (neededAbilities.contains(verb)) {
            action.append_attribute("UseCategoryLevel").set_value("true");
            action.append_attribute("Category").set_value(neededAbilities[verb].c_str());
            action.append_attribute("Level").set_value("3");
            continue;
        }
        if (!skillLevels.contains(verb)) continue;
        action.append_attribute("UseCategoryLevel").set_value("true");
        action.append_attribute("MinigameLevel").set_value(("Level" + skillLevels[verb]).c_str());
    }
}

// ---- comics

std::string RoomEvents::BackdropOf(const Room& room) {
    auto act = room.xml.parent();
    return backdropFor(text(room.xml, "place"), text(act, "time", "Day"), text(room.xml, "without", text(act, "without")),
               text(act, "place", text(room.xml, "spawns")))
        + ":" + room.name;
}

void RoomEvents::AddPanel(const Room& room, pugi::xml_node sequence, const std::string& panel, const std::string& characters,
    const std::string& props, const std::vector<Bubble>& bubbles) {
    auto made = add(
        sequence, "Panel", {{"PanelID", panel}, {"Characters", characters}, {"Props", props}, {"Background", BackdropOf(room)}});
    auto lines = made.append_child("Dialogue");
    for (auto& says : bubbles) if (!says.words.empty())
            add(lines, "Line",
                {{"Column", std::to_string(says.column)}, {"Row", std::to_string(says.row)}, {"Text", says.words},
                    {"Type", says.kind}});
}

std::string RoomEvents::PictureOf(const Room& room, const std::string& id, const std::string& state) {
    bool isStreet = room.xml.name() == std::string("street");  // there, the names of all pictures begin with the event's name
    bool hasStates = bool(room.xml.find_child_by_attribute("thing", "id", id.c_str()).child("state"));
    std::string picture = isStreet ? room.name + "_" + id : id;
    if (hasStates) return picture + "_" + (state.empty() ? "Default" : state);
    return isStreet ? picture : picture + "_" + room.name;
}

namespace {

// Returns the element that describes a picture of the room's main thing: a state, or the picture of an <again>.
pugi::xml_node elementOf(const Room& room, const std::string& state) {
    return room.xml.find_child_by_attribute("thing", "id", room.star.c_str()).find_child_by_attribute("id", state.c_str());
}

bool contains(pugi::xml_node drawn, const std::string& who) {
    auto thing = drawn.parent();
    return text(thing, "id") == who || text(drawn, "looks", text(thing, "looks")) == who
        || drawn.select_node((".//with[@who='" + who + "']").c_str());
}

}

std::string RoomEvents::Beside(const Room& room, pugi::xml_node drawn, const std::string& picture) {
    auto beside = text(drawn, "beside");
    bool isThing = bool(room.xml.find_child_by_attribute("thing", "id", beside.c_str()));
    return beside.empty() ? "" : isThing ? PictureOf(room, beside) : picture + "_Beside";
}

void RoomEvents::ShowTrouble(const Room& room, pugi::xml_node panels, const std::string& state, const std::string& tells) {
    auto drawn = elementOf(room, state);
    std::string picture = PictureOf(room, room.star, state), host = text(room.xml, "host"), beside = Beside(room, drawn, picture);
    auto isHost = [&](auto thing) { return text(thing, "id") == host; };
    if (!drawn.attribute("beside") && room.xml.find_child(isHost) && !contains(drawn, host))
        beside = PictureOf(room, host);
    // If the picture contains the hero, the hero is the panel's character. So a saved comic always shows the hero who was in it.
    AddPanel(room, panels, beside.empty() ? "ComicPanel_Star" : "ComicPanel_Beginning", contains(drawn, "HERO") ? HeroOf(room.xml) : "",
        beside.empty() ? picture : picture + ", " + beside, {{0, 0, tells, "Caption"}});
}

void RoomEvents::AddExchange(const Room& room, pugi::xml_node panels, const std::string& panel, const std::string& characters,
    const std::string& state, const std::vector<Bubble>& bubbles) {
    auto drawn = elementOf(room, state);
    std::string picture = PictureOf(room, room.star, state);
    std::string host = text(room.xml, "host");
    // If the thing's picture contains the host, the host would be there twice.
    if (drawn.select_node((".//with[@who='" + host + "']").c_str())) picture += "_WithoutHost";
    else if (contains(drawn, host)) picture = Beside(room, drawn, picture);
    // In a close-up, the arms of the two speakers would hide the thing between them.
    AddPanel(room, panels, panel + (picture.empty() ? "" : "~Mid"), characters, "", bubbles);
    if (picture.empty()) return;
    auto props = panels.last_child().prepend_child("Props");
    props.append_child("Thing");               // the second person has the place of the first thing
    props.append_child("Thing").text().set(picture.c_str());
}

std::string RoomEvents::Save(const std::string& name, const pugi::xml_document& sequence) const {
    write(mTo / "VelmoTheater/Sequences" / (name + ".xml"), sequence);
    return "VelmoTheater/Sequences/" + name;
}

void RoomEvents::CheckFirstThing(const RoomThingKind& thing) {
    if (!thing.states.contains("Default")) throw std::runtime_error(thing.id + " comes first, so it needs a <state id=\"Default\"/>");
}

// Adds a panel with what came of a sentence: the thing in its new state (`picture`), what stands beside it, the hero, and the event's host,
// who is surprised. If something stands beside the thing, or if the host is in its picture, there is no other host. The hero is sad if the
// new state loses the event.
void RoomEvents::ShowOutcome(const Room& room, pugi::xml_node panels, const std::string& picture, pugi::xml_node state,
    const std::string& host, const std::string& tells) {
    std::string panel = state.attribute("loses") ? "ComicPanel_OutcomeLost" : "ComicPanel_Outcome";
    auto beside = Beside(room, state, picture);
    AddPanel(room, panels, panel, HeroOf(room.xml) + (contains(state, host) || state.attribute("beside") ? "" : ", " + host),
        picture + (beside.empty() ? "" : ", " + beside), {{0, 0, tells, "Caption"}});
}

// Saves a comic of one panel, which shows the new state of the room's main thing, and a caption.
void RoomEvents::AddSequence(const Room& room, pugi::xml_node state, pugi::xml_node record) const {
    std::string tells = text(state, "tells"), id = text(state, "id");
    if (tells.empty() || id == "Default") return;
    pugi::xml_document file;
    ShowOutcome(room, add(file, "TheaterPanelSequence").append_child("Panels"), room.star + "_" + id, state, text(room.xml, "host"), tells);
    record.append_attribute("UseStatePanel").set_value("true");
    record.append_attribute("StateSequence").set_value(Save(room.name + "_" + id, file).c_str());
}

pugi::xml_document RoomEvents::Panels(
    const std::string& event, const std::string& name, pugi::xml_node element, const std::string& backdrop) {
    auto strip = comicStrip(name, element, backdrop);
    for (auto panel : strip.child("TheaterPanelSequence").child("Panels").children()) {
        auto characters = panel.attribute("Characters");
        std::string who = characters.value();
        if (auto at = who.find("HERO"); at != who.npos) characters.set_value(who.replace(at, 4, kindOf(event).hero).c_str());
    }
    return strip;
}

// ---- events

void RoomEvents::AddTale(pugi::xml_node tale) const {
    std::string id = text(tale, "event"), name = text(tale, "name");
    pugi::xml_document file;
    auto event = addEvent(file, tale, id, {{"EventVariation", "Theater"}, {"EventExpositionText", text(tale, "goal")}});
    if (text(tale, "goal").empty()) throw std::runtime_error("it needs a 'goal', which players read before they start it");
    auto act = tale.parent();
    event.append_attribute("IntroComicPanelSequence")
        .set_value(
            Save(name + "_Tale",
                Panels(id, name + "_Tale", tale, backdropFor(text(act, "place"), text(act, "time", "Day"), text(act, "without"))))
                .c_str());
    write(mTo / "SerialisedData/EventData" / (id + ".xml"), file);
}

static std::string persistentThings(pugi::xml_node room) {
    std::string ids;
    for (auto thing : room.children("thing")) if (thing.attribute("oneOf")) addTo(ids, text(thing, "id"));
    return ids;
}

// A room can appear again with another goal and other dialogue (<again>): each time is a Visit. The names of its comics contain the number
// of the visit. Without the number, they could be the same as the names of comics for states: a state may be called Lost.
struct RoomEvents::Visit { std::string event, comics, goal, wins, trouble, asks, answer, thanks, next, begins = "Default"; };
std::vector<RoomEvents::Visit> RoomEvents::VisitsOf(const Room& room) {
    auto star = room.xml.child("thing");
    std::string event = text(room.xml, "event"), trouble = text(room.xml, "trouble"), answer = text(room.xml, "answer");
    std::vector<Visit> visits{{event, room.name + "_1", text(room.xml, "goal"), winningState(room), trouble, text(room.xml, "asks"),
        answer, text(room.xml, "thanks"), ""}};
    if (star.find_child_by_attribute("picture", "id", "First")) visits.back().begins = "First";
    for (auto again : room.xml.children("again")) {
        auto number = "_" + std::to_string(visits.size() + 1), wins = text(again, "wish");
        auto goal = text(star.find_child_by_attribute("state", "id", wins.c_str()), "wish");
        if (goal.empty()) throw std::runtime_error("<again wish=\"" + wins + "\"> needs a state " + wins + " that has a 'wish'");
        visits.back().next = event + number;
        visits.push_back({event + number, room.name + number, goal, wins, text(again, "trouble", trouble), text(again, "asks"),
            text(again, "answer", answer), text(again, "thanks"), ""});
        auto picture = "Again" + number.substr(1);
        if (star.find_child_by_attribute("picture", "id", picture.c_str())) visits.back().begins = picture;
    }
    return visits;
}

void RoomEvents::WriteEvent(const Room& room) const { for (auto& visit : VisitsOf(room)) WriteVisit(room, visit); }

void RoomEvents::WriteVisit(const Room& room, const Visit& visit) const {
    pugi::xml_document file;
    auto event = addEvent(file, room.xml, visit.event,
        {{"SceneName", room.name}, {"TurnCount", std::to_string(turnCount)}, {"ObjectiveTurnCount", "3"},
            {"EventExpositionText", visit.goal}, {"NextVisitID", visit.next}});
    AddTurns(room, event);
    auto won = room.xml.child("thing").find_child_by_attribute("state", "id", visit.wins.c_str());
    if (text(won, "by").empty() && text(won, "hits").empty() && text(won, "after").empty())
        throw std::runtime_error("nobody can win: no sentence leads to " + visit.wins + ". Write one in its 'by'");
    auto rule = add(event, "WinConditions").append_child("Condition").append_child("WinConditionRules");
    add(rule, "Rule", {{"ObjectID", room.star}, {"StateID", visit.wins}});
    if (visit.event[0] == 'Q') event.append_attribute("PersistentObjects").set_value(persistentThings(room.xml).c_str());
    // True if only heroes who are best at a kind of verb can reach this state. Then the state doesn't become an optional goal, because
    // other players couldn't reach it.
    auto isForExperts = [&](const std::string& state) {
        return std::ranges::all_of(room.rules, [&](auto& rule) {
            auto thing = room.xml.find_child_by_attribute("thing", "id", rule.thing.c_str());
            return rule.state != state || VerbsIn(thing, "needs").contains(rule.verb);
        });
    };
    // The optional goals are states of the main thing. Usually, the attribute `wish` of a state is the text of the goal. The goals of the
    // room's other visits are optional goals, too.
    auto wishes = event.append_child("Objectives");
    for (auto state : room.xml.child("thing").children("state")) {
        auto id = text(state, "id"), wish = id == winningState(room) ? text(room.xml, "goal") : text(state, "wish");
        bool isTooMuch = !text(state, "by").empty() && isForExperts(id);
        if (!wish.empty() && id != visit.wins && !isTooMuch)
            add(wishes, "Objective", {{"ObjectID", room.star}, {"StateID", id}, {"Text", wish}});
    }
    AddComics(room, visit, event);
    write(mTo / "SerialisedData/EventData" / (visit.event + ".xml"), file);
}

namespace {

// Returns what the hero says when the player has no turns left: one of several texts, so that players don't always read the same. The name
// of the visit's comics decides which one.
std::string wordsAfterDefeat(const std::string& comics) {
    static const char* const all[] = {"That was six sentences. I need a biscuit.", "I'm out of words. They need a rest.",
        "Nearly! Shall I try again after tea?", "Six good sentences. Just not today's.", "My tongue is tired. My feet are fine.",
        "I know what to say now! Is it too late?", "That went well! Only not the way I meant.", "Hm. I'll think about it on the bus."};
    std::size_t sum = 0;
    for (unsigned char letter : comics) sum = sum * 31 + letter;
    return all[sum % std::size(all)];
}

}

// Sets how many sentences each turn has. Also sets the comic after each turn, which shows what happens elsewhere.
void RoomEvents::AddTurns(const Room& room, pugi::xml_node event) const {
    auto elsewhere = room.xml.child("meanwhile");
    std::string sentences = text(room.xml, "sentences", "1");
    if (!elsewhere && sentences == "1") return;
    if (elsewhere) event.append_attribute("UseMeanwhile").set_value("true");
    auto turns = event.append_child("MeanwhilePoints");
    auto panel = elsewhere.child("panel");
    for (int turn = 1; turn <= turnCount; ++turn, panel = panel.next_sibling("panel")) {
        auto section = add(turns, "Turn", {{"ActionSequenceLength", sentences}});
        if (!panel) continue;
        pugi::xml_document copy;
        auto shown = copy.append_child("meanwhile").append_copy(panel);
        auto name = room.name + "_Meanwhile" + std::to_string(turn);
        if (panel.child("with")) shown.attribute("thing").set_value(name.c_str());       // a picture that generators/rooms.cpp draws
        section.append_attribute("PanelSequence")
            .set_value(Save(name, Panels(text(room.xml, "event"), name, copy.first_child(), BackdropOf(room))).c_str());
    }
}

bool RoomEvents::IsDressed(pugi::xml_node thing) {
    auto isWorn = [](auto part) { return part.name() == std::string("with") && text(part, "on") == "Head"; };
    return !thing.child("state") && thing.find_child(isWorn);
}

std::string RoomEvents::AskingHost(const Room& room, const std::string& begins) {
    std::string host = text(room.xml, "host");
    if (IsDressed(room.xml.find_child_by_attribute("thing", "id", host.c_str()))) return host + "_" + room.name;
    auto drawn = elementOf(room, begins), star = drawn.parent();
    bool isHost = text(star, "id") == host || text(drawn, "looks", text(star, "looks")) == host;
    return isHost && begins == "First" ? PictureOf(room, room.star, begins) : host;
}

void RoomEvents::AddComics(const Room& room, const Visit& visit, pugi::xml_node event) const {
    auto sequence = [&](const char* setting, const std::string& name, auto fill) {
        pugi::xml_document file;
        fill(add(file, "TheaterPanelSequence").append_child("Panels"));
        event.append_attribute(setting).set_value(Save(visit.comics + name, file).c_str());
    };
    std::string host = text(room.xml, "host"), before = text(room.xml, "before"), hero = HeroOf(room.xml);
    if (!before.empty()) sequence("IntroBridgingSequence", "_Before", [&](pugi::xml_node panels) {
        // The hero and the ally see the room's main thing from afar.
        AddPanel(room, panels, "ComicPanel_Ahead", hero + ", Ally", room.star + "_Default",
            {{0, 0, before, "Caption"}});
    });
    sequence("IntroComicPanelSequence", "_Intro", [&](pugi::xml_node panels) {
        ShowTrouble(room, panels, visit.begins, visit.trouble);
        auto asking = AskingHost(room, visit.begins) + ", " + hero;
        AddExchange(room, panels, "ComicPanel_" + text(room.xml, "asksAs", "Trouble"), asking, visit.begins,
            {{0, 0, visit.asks, "Default"}, {1, 0, visit.answer, "Default"}});
    });
    pugi::xml_node own, lost;
    // Some heroes have an intro of their own. Its first panel, with the trouble, is the same for all.
    for (auto intro : room.xml.children("intro")) {
        if (!own) own = event.append_child("HeroIntroPanelSequences");
        std::string who = text(intro, "hero"), name = visit.comics + "_Intro_" + who;
        pugi::xml_document file;
        auto panels = add(file, "TheaterPanelSequence").append_child("Panels");
        ShowTrouble(room, panels, visit.begins, visit.trouble);
        auto strip = Panels(visit.event, name, intro, BackdropOf(room));
        for (auto panel : strip.child("TheaterPanelSequence").child("Panels").children()) panels.append_copy(panel);
        add(own, "Intro", {{"HeroID", who}, {"ComicPanelSequence", Save(name, file)}});
    }
    for (auto state : room.xml.child("thing").children("state")) {
        if (!state.attribute("loses")) continue;       // `loses`: in this state, the event is lost
        if (!lost) lost = event.append_child("FailConditions");
        auto id = text(state, "id"), name = visit.comics + "_LostBy" + id;
        pugi::xml_document file;
        AddExchange(room, add(file, "TheaterPanelSequence").append_child("Panels"), "ComicPanel_Lost", hero + ", " + host, id,
            {{0, 0, text(state, "sorry", "Did I say that?"), "Default"}, {1, 0, text(state, "loses"), "Default"}});
        auto condition = add(lost, "Condition", {{"OutroComicPanelSequence", Save(name, file)}});
        add(condition.append_child("WinConditionRules"), "Rule", {{"ObjectID", room.star}, {"StateID", id}});
    }
    sequence("OutroSuccessComicPanelSequence", "_Won", [&](pugi::xml_node panels) {
        AddExchange(room, panels, "ComicPanel_Thanks", hero + ", " + host, visit.wins, {{1, 0, visit.thanks, "Default"}});
    });
    sequence("OutroFailComicPanelSequence", "_Lost", [&](pugi::xml_node panels) {
        AddExchange(room, panels, "ComicPanel_Lost", hero + ", " + AskingHost(room, visit.begins), visit.begins,
            {{0, 0, wordsAfterDefeat(visit.comics), "Default"}, {1, 0, text(room.xml, "comforts"), "Default"}});
    });
}
