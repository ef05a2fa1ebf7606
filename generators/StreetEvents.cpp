#include "generators/StreetEvents.h"
#include <algorithm>

StreetEvents::StreetEvents(std::filesystem::path to)
    : RoomEvents(std::move(to)), mThings(add(mThingFile, "Interactables")), mTraits(add(mTraitFile, "Traits")),
      mStates(add(mStateFile, "States")), mTalks(add(mTalkFile, "Sequences")) {}

void StreetEvents::LearnAdjectives(pugi::xml_node words, pugi::xml_node decks) {
    for (auto& found : words.select_nodes("//adjective[@likes]")) {
        auto deck = decks.find_child_by_attribute("AdjectiveDeck", "Id", text(found.node(), "likes").c_str());
        mDecks[text(found.node(), "word")] = {text(deck, "MissAdverbs"), text(deck, "PassAdverbs"), text(deck, "PerfectAdverbs")};
    }
}

void StreetEvents::AddStreet(pugi::xml_node street, pugi::xml_node stage, const std::vector<RoomThingKind>& things) {
    std::string name = text(street, "name"), host = text(street, "host");
    mCast = things;
    Find(host, "host");
    add(stage, "NASEvent", {{"Host", host}, {"Asks", text(street, "asks")}, {"EventData", text(street, "event")}});
    mDialogueEvents = add(stage, "NASEventDialogueListener").append_child("DialogueEvents");
    for (auto& kind : things)
        Describe(name + "_" + kind.id, street.find_child_by_attribute("thing", "id", kind.id.c_str()), kind,
            stage.find_child_by_attribute("template", "name", kind.id.c_str()));
    auto quest = add(stage, "NASEventQuestCompleteListener", {{"QuestDescription", text(street, "goal")}});
    if (auto element = street.child("quest")) AddQuest(element, quest.append_child("QuestEvents"));
    WriteEvent(street, things);
}

void StreetEvents::Write() {
    RoomEvents::Write();
    write(mTo / "Data/Interactable/Street.xml", mThingFile);
    write(mTo / "Data/Trait/Street.xml", mTraitFile);
    write(mTo / "Data/State/Street.xml", mStateFile);
    write(mTo / "GenericEventDialogue/Street.xml", mTalkFile);
}

const RoomThingKind& StreetEvents::Find(const std::string& id, const std::string& setting) const {
    for (auto& each : mCast) if (each.id == id) return each;
    throw std::runtime_error((setting.empty() ? "it" : "'" + setting + "'") + " names " + id
        + ", but no thing of this event has that id" + suggestion(id, mCast | std::views::transform(&RoomThingKind::id)));
}

// ---- effects of sentences

namespace {

// What a verb does. `behaviour` is the behaviour of its first thing, `output` the effect on its second thing. If `output` is "Itself", the
// verb has no second thing. Verbs that aren't listed have the behaviour "Comfort", except for "Bump".
struct Deed { std::string verb, behaviour, output; };
Deed deedOf(const std::string& verb, bool isPerson) {
    static const Deed deeds[] = {{"Throw", "Throw", "Hit"}, {"Give", "Give", "Give"}, {"Pour", "Give", "Wet"},
        {"Point", "Give", "Electrify"}, {"Eat", "Consume", "Itself"}, {"Drink", "Consume", "Itself"},
        {"Examine", "RevealObject", "Itself"}, {"Ask", "Question", "Itself"}};
    for (auto& deed : deeds) if (verb == deed.verb) return deed;
    return {verb, verb != "Bump" ? "Comfort" : isPerson ? "Attacked" : "Break", "Itself"};
}

bool isEffect(const std::string& word) { return word == "Wet" || word == "Burn" || word == "Hit" || word == "Electrify"; }

// True if the thing can be the first thing of a sentence with this verb, such as the thing that is thrown in "Throw >".
bool takes(pugi::xml_node thing, const std::string& verb) {
    auto all = split(text(thing, "also"), ',');
    for (auto state : thing.children("state")) std::ranges::copy(split(text(state, "by"), ';'), std::back_inserter(all));
    return std::ranges::find(all, verb) != all.end();
}

// Things can have two states together: a lantern can be both wet and lit. The second one is a state with the attribute `over`. Returns the
// second state that the thing has from the beginning, or an empty string.
std::string startOf(pugi::xml_node thing) {
    auto starts = text(thing, "starts");
    if (!starts.empty() && !thing.find_child_by_attribute("state", "id", starts.c_str()).attribute("over"))
        throw std::runtime_error("it has starts=\"" + starts + "\", but no state " + starts + " with an 'over'");
    return starts;
}

// True if the hero pushes or pulls the thing to another place. The same verb then moves it back.
bool isMovedBy(const std::string& verb, pugi::xml_node state) {
    return (verb == "Push" || verb == "Pull") && !text(state, "to").empty();
}

// Returns the verbs that players can use with the thing while it is in this state.
std::vector<std::string> verbsIn(pugi::xml_node thing, pugi::xml_node state) {
    std::set<std::string> verbs;
    for (auto& verb : split(text(thing, "also"), ',')) verbs.insert(verb);
    for (auto& verb : split(text(state, "over"), ';')) verbs.insert(verb);
    for (auto next : thing.children("state")) {
        auto from = text(next, "from");
        bool canBegin = next != state && (from.empty() || from == text(state, "id"));
        for (auto& sentence : split(text(next, "by"), ';')) {
            bool isVerb = !sentence.ends_with('>') && !isEffect(sentence);
            if (next == state ? isMovedBy(sentence, state) : canBegin && isVerb) verbs.insert(sentence);
        }
    }
    return {verbs.begin(), verbs.end()};
}

// The thing's first place, written like the `to` of a state.
std::string firstPlaceOf(pugi::xml_node thing) {
    std::string aside, back;
    std::istringstream(text(thing, "at")) >> aside >> back;
    return aside + " " + text(thing, "up", "0") + " " + back;
}

std::string allBut(pugi::xml_node thing, const std::string& state) {
    std::string others;
    for (auto other : thing.children("state"))
        if (text(other, "id") != state) addTo(others, text(other, "id"));
    return others;
}

}

// What a trait reacts to: a verb, or an effect that comes from another thing.
struct StreetEvents::Answer { std::string verb, input, item; };
struct StreetEvents::Thing {                                   // the thing for which Describe generates the records
    std::string id;
    pugi::xml_node element, placed;
    bool isPerson;
    std::map<std::string, std::string> skills;
    std::string traits;
    std::set<std::string> verbs;                               // verbs that can be used with the thing
};

std::string StreetEvents::AdjectivesOf(pugi::xml_node thing) const {
    std::string all;
    for (auto& [verb, adjective] : ByVerb(text(thing, "is"))) addTo(all, adjective);
    return all;
}

std::string StreetEvents::AdjectiveFor(const std::string& verb, pugi::xml_node noun) const {
    std::string usual;
    for (auto& [one, adjective] : ByVerb(text(noun, "is"))) {
        if (one == verb) return adjective;
        if (one.empty() && usual.empty()) usual = adjective;
    }
    return usual;
}

// Returns the adjectives that an adverb has to suit. If the verb needs two things, those of the second thing count.
std::string StreetEvents::AdjectivesFor(const std::string& verb, pugi::xml_node thing) const {
    bool takesTwo = deedOf(verb, false).output != "Itself";
    std::vector<std::string> all;
    for (auto noun : thing.parent().children("thing")) {
        auto adjective = takesTwo == (noun == thing) ? "" : AdjectiveFor(verb, noun);
        if (adjective.empty() || std::ranges::find(all, adjective) != all.end()) continue;
        // If the noun has several adjectives in the returned list, the game uses the first of them. So the adjective for this verb comes
        // before the others.
        auto isOther = [&](auto& one) {
            auto isLike = split(AdjectivesOf(noun), ',');
            return std::ranges::find(isLike, one) != isLike.end();
        };
        all.insert(std::ranges::find_if(all, isOther), adjective);
    }
    std::string adjectives;
    for (auto& each : all) addTo(adjectives, each);
    return adjectives;
}

void StreetEvents::AddDecks(pugi::xml_node kind, pugi::xml_node thing) const {
    auto decks = kind.append_child("InteractiableAdjectiveDecks");
    for (auto& adjective : split(AdjectivesOf(thing), ',')) {
        auto known = mDecks.find(adjective);
        if (known == mDecks.end()) continue;   // RoomChecks reports unknown adjectives
        auto& [miss, pass, perfect] = known->second;
        add(decks, "Deck",
            {{"InteractiableId", text(kind, "Id")}, {"AdjectiveId", adjective}, {"AdverbsMiss", miss}, {"AdverbsPass", pass},
                {"AdverbsPerfect", perfect}});
    }
}

void StreetEvents::AddTrait(Thing& to, const std::string& what, const Answer& answer, const Settings& settings, const Settings& reactions) {
    auto id = to.id + "_" + what;
    bool isDone = !answer.verb.empty();
    to.verbs.insert(answer.verb);
    addTo(to.traits, id);
    auto trait = add(mTraits, "Trait",
        {{"Id", id}, {"ActionIds", answer.verb}, {"AdjectiveIds", isDone ? AdjectivesFor(answer.verb, to.element) : ""},
            {"SkillLevel", isDone ? to.skills[answer.verb] : ""}});
    for (auto& [setting, value] : settings) if (!value.empty()) trait.append_attribute(setting.c_str()).set_value(value.c_str());
    auto list = trait.append_child("Reactions");
    for (auto& [behaviour, value] : reactions)
        add(list, "Reaction", {{"IfItem", answer.item}, {"Input", answer.input}, {"Behaviour", behaviour}, {"Value", value}});
}

// Adds one way to reach a state. "Hug": the hero hugs the thing. "Wet": the thing becomes wet, for example because another thing beside it
// spreads water. "Throw >": anything is thrown at the thing. "Give BUN >": the thing is given the bun.
void StreetEvents::AddWay(Thing& to, pugi::xml_node state, const std::string& sentence, int number, const Settings& settings) {
    std::istringstream in(sentence);
    std::string verb, item, arrow, name = text(state, "id"), gives = text(state, "gives"), goal = text(state, "to");
    in >> verb >> item >> arrow;
    bool isHeard = item == ">" || arrow == ">", isDone = !isHeard && !isEffect(verb);
    if (item == ">") item.clear();
    if (!item.empty()) Find(item, "by");
    if (!item.empty() && !isHeard) throw std::runtime_error("'" + sentence + "' needs a > after the thing: '" + sentence + " >'");
    if (!isEffect(verb)) TakesTwo(verb, sentence);             // throws if the verb doesn't exist
    auto isSaidOf = [&](auto thing) { return (item.empty() || text(thing, "id") == item) && takes(thing, verb); };
    if (isHeard && std::ranges::none_of(to.element.parent().children("thing"), isSaidOf))
        throw std::runtime_error(
            "'" + sentence + "' can't be said: " + (item.empty() ? "nothing there" : item) + " has " + verb + " in its 'also'");
    auto deed = deedOf(verb, to.isPerson);
    bool isMoved = isDone && isMovedBy(verb, state);
    if (isMoved) deed.behaviour = "Move";
    Settings reactions;
    if (isDone) reactions.emplace_back(deed.behaviour, isMoved ? goal : deed.behaviour == "Consume" ? name : gives);
    if (!gives.empty() && !(isDone && (deed.behaviour == "RevealObject" || deed.behaviour == "Break")))
        reactions.emplace_back("RevealObject", gives);
    if (!goal.empty() && !isMoved) reactions.emplace_back("Move", goal);
    reactions.emplace_back("ChangeState", name);
    AddTrait(to, name + "_" + verb + std::to_string(number),
        {isDone ? verb : "", isEffect(verb) ? verb : isHeard ? deed.output : "Itself", item}, settings, reactions);
    if (isMoved)
        AddTrait(to, name + "_Back" + verb, {verb, "Itself", ""}, {{"BlockedByStates", allBut(to.element, name)}},
            {{"Move", firstPlaceOf(to.element)}, {"ChangeState", text(state, "from", "Default")}});
    // When a thing breaks, the thing that is hidden in it doesn't always come out. Then players find it by examining the pieces.
    if (isDone && deed.behaviour == "Break" && !gives.empty())
        AddTrait(
            to, name + "_Pieces", {"Examine", "Itself", ""}, {{"BlockedByStates", allBut(to.element, name)}}, {{"RevealObject", gives}});
}

void StreetEvents::AddState(Thing& to, pugi::xml_node state) {
    std::string name = text(state, "id"), gives = text(state, "gives"), from = text(state, "from"), blocked = name;
    if (!gives.empty()) Find(gives, "gives");
    for (auto& other : split(from.empty() ? "" : allBut(to.element, from), ',')) if (other != name) addTo(blocked, other);
    Settings settings{{"BlockedByStates", blocked}, {"BlockedByEnvironmentStates", text(state, "unless")},
        {"AreaOfEffectTrigger", text(state, "spreads")}};
    int count = 0;
    for (auto& sentence : split(text(state, "by"), ';')) AddWay(to, state, sentence, count++, settings);
    if (auto effect = text(state, "effect"); !effect.empty())
        add(add(to.placed, "object", {{"name", name}}), "NASInteractableObjectState",
            {{"TriggerFX", "true"}, {"OnActivateFX", effect}, {"OnActivateSFX", text(state, "sound")}});
    else if (!text(state, "sound").empty())
        throw std::runtime_error(name + " has a 'sound', but no 'effect'. The sound is only played with an effect");
    add(mStates, "State", {{"Id", to.id + "_" + name}, {"Type", state.attribute("over") ? "Additional" : ""}});
    if (!state.attribute("over")) return;
    // The thing can have this state together with another one. This state ends when the player uses one of the verbs in `over`.
    if (text(state, "wins") == "true") throw std::runtime_error(name + " has an 'over', so it can't have wins=\"true\"");
    for (auto& verb : split(text(state, "over"), ';')) {
        TakesTwo(verb, verb);                                  // throws if the verb doesn't exist
        AddTrait(to, name + "_Off" + verb, {verb, "Itself", ""}, {}, {{deedOf(verb, to.isPerson).behaviour, ""}, {"RemoveState", name}});
    }
}

void StreetEvents::Describe(const std::string& id, pugi::xml_node thing, const RoomThingKind& kind, pugi::xml_node placed) {
    bool isNamed = std::isupper(static_cast<unsigned char>(kind.name[0]));
    Thing made{id, thing, placed, !kind.rig.empty(), VerbsIn(thing, "skill"), {}, {}};
    for (auto state : thing.children("state")) {
        AddState(made, state);
        if (auto talk = AddTalk(id + "_" + text(state, "id"), text(state, "says"), kind); !talk.empty())
            add(mDialogueEvents, "DialogueEvent",
                {{"InstanceId", kind.id}, {"Behaviour", "ChangeState"}, {"Value", text(state, "id")}, {"Sequence", talk}});
    }
    for (auto& verb : split(text(thing, "also"), ',')) {
        TakesTwo(verb, verb);                                  // throws if the verb doesn't exist
        auto deed = deedOf(verb, made.isPerson);
        AddTrait(made, verb, {verb, "Itself", ""}, {{"BehaviourOutput", deed.output}},
            {{deed.behaviour, deed.behaviour == "Give" ? deed.output : ""}});
    }
    if (!thing.child("state")) CheckVerbCount(kind.id, verbsIn(thing, {}));
    for (auto state : thing.children("state")) CheckVerbCount(kind.id + " in the state " + text(state, "id"), verbsIn(thing, state));
    for (auto& [verb, level] : made.skills)
        if (!level.empty() && !made.verbs.contains(verb))
            throw std::runtime_error(kind.id + " has a 'skill' for " + verb + ", which isn't one of its verbs. "
                + "For a throw, the thing that is thrown needs the 'also' and the 'skill', not the target");
    auto says = AddTalk(id + "_Says", text(thing, "says"), kind);
    auto mumbles = AddTalk(id + "_Mumbles", text(thing, "mumbles", text(thing, "says")), kind);
    if (!says.empty() || !mumbles.empty())
        add(placed, "NASQuestionBehaviour", {{"SuccessDialogue", says}, {"LowSuccessDialogue", mumbles}});
    AddDecks(add(mThings, "Interactable",
                 {{"Id", id}, {"Name", kind.name}, {"Type", made.isPerson ? "Friendly_NPC" : ""}, {"Size", kind.isLarge ? "Large" : ""},
                     {"IsNamed", isNamed ? "true" : ""}, {"IsContainer", text(thing, "isContainer")}, {"TraitIds", made.traits}}),
        thing);
    add(placed, "NASInteractableObject",
        {{"InteractableId", id}, {"Adjective", AdjectivesOf(thing)}, {"FailTargets", text(thing, "misses", "Beside")},
            {"IsHidden", text(thing, "isHidden")}});
    for (auto& other : split(text(thing, "misses"), ',')) Find(other, "misses");
    if (auto starts = startOf(thing); !starts.empty())
        add(placed, "NASInteractableStateController", {{"StartingAdditionalState", starts}});
    constexpr auto declines = "How kind! But what would I do with it? | For me? Where would I put it? | Lovely! It suits you better."
                              " | Thank you! May I only look at it?";
    add(placed, "NASQuestItemRequest", {{"Declines", text(thing, "declines", declines)}});
}

// Adds the conditions of a quest. In "LAMP Lit; KING !Cross; KING +CROWN", the lamp must be in the state Lit, the king must not be in the
// state Cross, and the king must have been given the crown.
void StreetEvents::AddQuest(pugi::xml_node quest, pugi::xml_node to) const {
    for (auto& one : split(text(quest, "when"), ';')) {
        std::string id, state, rule = "IsInState";
        std::istringstream(one) >> id >> state;
        if (state.empty()) throw std::runtime_error("the quest's when=\"" + one + "\" needs a state behind the thing: \"LAMP Lit\"");
        if (state.starts_with('!')) rule = "IsNotInState";
        if (state.starts_with('+')) rule = "QuestItemDelivered";
        if (rule != "IsInState") state.erase(0, 1);
        if (rule == "QuestItemDelivered") Find(state, "when");         // throws if the event has no such thing
        add(to, "QuestEvent", {{"InteractableInstance", Find(id, "when").id}, {"QuestRule", rule}, {"StateId", state}});
    }
}

// ---- dialogue

// Adds a conversation, such as "Who took it? | HERO: I have an idea. | ada: So have I." Lines without a name are said by `speaker`.
std::string StreetEvents::AddTalk(const std::string& id, const std::string& lines, const RoomThingKind& speaker) {
    if (lines.empty()) return "";
    auto all = split(lines, '|');
    auto talk = add(mTalks, "DialogueSequence", {{"DialogueId", id}}).append_child("Dialogues");
    for (auto& line : all) {
        auto colon = std::min(line.find(": "), line.size());
        bool isNamed = line.find(' ') == colon + 1;    // a name is a single word, so "I mean: hmpf." has none
        std::string who = isNamed ? line.substr(0, colon) : "", words = who.empty() ? line : line.substr(colon + 2);
        if (who.empty()) who = speaker.id;
        if (who != "HERO" && all.size() > 1) {
            who = Find(who).rig;
            if (who.empty()) throw std::runtime_error(id + " has several lines, and a thing can only say one");
        }
        add(talk, "Line", {{"DialogParty", who == "HERO" ? "Right" : "Left"}, {"ActorId", who}, {"DialogText", words}});
    }
    return id;
}

// ---- the event, and its comics

void StreetEvents::WriteEvent(pugi::xml_node street, const std::vector<RoomThingKind>& things) const {
    std::string id = text(street, "event"), name = text(street, "name"), host = Find(text(street, "host")).rig;
    if (host.empty()) throw std::runtime_error("its host is a thing, but the host speaks in the comics. Name a person of this event");
    pugi::xml_document file;
    auto event = add(file, "EventData",
        {{"ID", id}, {"Name", name}, {"IsNewEvent", "true"}, {"EventType", text(street, "type")},
            {"EventSpawnLocations", "Street_Wide"}, {"EventMarker", name}, {"EventExpositionText", text(street, "goal")},
            {"EventEndState", text(street, "then").empty() ? "RespawnOnFail" : "Remove"}, {"ConnectedEventIDs", text(street, "then")}});
    auto comic = [&](pugi::xml_node to, const char* setting, const std::string& what, auto fill) {
        pugi::xml_document sequence;
        fill(add(sequence, "TheaterPanelSequence").append_child("Panels"));
        to.append_attribute(setting).set_value(Save(name + what, sequence).c_str());
    };
    CheckFirstThing(things.front());
    auto about = [&](const RoomThingKind& thing) { return Room{street, name, thing.id}; };
    auto room = about(things.front());
    std::string begins = street.child("thing").find_child_by_attribute("picture", "id", "First") ? "First" : "Default";
    comic(event, "IntroBridgingSequence", "_Intro", [&](pugi::xml_node panels) {
        ShowTrouble(room, panels, begins, text(street, "trouble"));
        AddExchange(room, panels, "ComicPanel_" + text(street, "asksAs", "Trouble"), AskingHost(room, begins) + ", HERO", begins,
            {{0, 0, text(street, "asks"), "Default"}, {1, 0, text(street, "answer"), "Default"}});
    });
    comic(event, "OutroFailComicPanelSequence", "_Lost", [&](pugi::xml_node panels) {
        AddExchange(room, panels, "ComicPanel_Lost", "HERO, " + AskingHost(room, begins), begins,
            {{0, 0, "Those were my words for today.", "Default"}, {1, 0, text(street, "comforts"), "Default"}});
    });
    if (auto before = street.child("intro")) {         // adds a comic before the event's first sentence
        auto comicName = name + "_Before";
        event.append_attribute("IntroComicPanelSequence")
            .set_value(Save(comicName, Panels(id, comicName, before, BackdropOf(room))).c_str());
    }
    auto end = [&](pugi::xml_node to, const char* setting, const std::string& what, const RoomThingKind& thing,
                   const std::string& state, pugi::xml_node element) {
        if (text(element, "tells").empty())
            throw std::runtime_error(thing.id + " " + state + " wins, so it needs a 'tells' for the comic at the end");
        comic(to, setting, what, [&](pugi::xml_node panels) {
            auto drawn = street.find_child_by_attribute("thing", "id", thing.id.c_str());
            drawn = drawn.find_child_by_attribute("state", "id", state.c_str());
            ShowOutcome(room, panels, name + "_" + thing.id + "_" + state, drawn, host, text(element, "tells"));
            AddExchange(about(thing), panels, "ComicPanel_Thanks", "HERO, " + host, state,
                {{1, 0, text(element, "thanks", text(street, "thanks")), "Default"}});
        });
    };
    if (auto quest = street.child("quest")) {          // the comic after a quest shows the first thing that the quest names
        std::string thing, state;
        std::istringstream(text(quest, "when")) >> thing >> state;
        auto shown = text(quest, "shows", split(state, ';').at(0));
        if (!Find(thing).states.contains(shown))
            throw std::runtime_error("the comic at the end can't show " + thing + " " + shown + ". Name one of its states in 'shows'");
        end(event, "OutroSuccessComicPanelSequence", "_Quest", Find(thing), shown, quest);
    }
    auto conditions = event.append_child("NewWinConditions");
    for (auto& thing : things)
        for (auto state : street.find_child_by_attribute("thing", "id", thing.id.c_str()).children("state")) {
            if (text(state, "wins") != "true") continue;
            auto condition = conditions.append_child("Condition");
            end(condition, "OutroComicPanelSequence", "_" + thing.id + "_" + text(state, "id"), thing, text(state, "id"), state);
            add(condition.append_child("WinConditionRules"), "Rule", {{"ObjectID", thing.id}, {"StateID", text(state, "id")}});
        }
    if (!conditions.first_child() && !street.child("quest"))
        throw std::runtime_error("nobody can win: no state has wins=\"true\", and there is no <quest>");
    write(mTo / "SerialisedData/EventData" / (id + ".xml"), file);
}
