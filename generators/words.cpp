// Writes the tables of words for cards, sentences and word games when the game is built: words RESOURCES TO
//
// Their source is Words.xml. It has a row for each adverb and adjective, and one for each verb with its synonyms. See docs/words.md.
#include "generators/Records.h"
#include "generators/Sounds.h"
#include <cstring>
#include <map>
#include <ranges>
#include <set>

namespace fs = std::filesystem;
using std::string;
using pugi::xml_node;

namespace {

using Words = std::vector<string>;

string capital(string word) {
    if (!word.empty()) word[0] = char(std::toupper(static_cast<unsigned char>(word[0])));
    return word;
}

string joined(const Words& words) {
    string all;
    for (auto& word : words) addTo(all, capital(word));
    return all;
}

string withoutMarks(string pieces) {           // removes the marks between pieces: "qui*et*ly"
    std::erase(pieces, '*');
    return pieces;
}

string cardId(const char* kind, string word) { // "well-mannered" has the card adjective_well_mannered
    std::ranges::replace(word, '-', '_');
    return string(kind) + "_" + word;
}

// Prepositions in Words.xml, and their names in the tables
struct SmallWord { const char *written, *preposition; };
constexpr SmallWord smallWords[] = {{"at", ""}, {"to", "TO"}, {"in", "IN_ON"}, {"into", "INTO_ONTO"}, {"behind", "IN_BEHIND"}};

string preposition(const string& written) {
    for (auto& each : smallWords) if (written == each.written) return each.preposition;
    return "";
}

// Adds a card with the members that all cards have.
xml_node addCard(Table& table, const char* kind, const string& id, const string& word, xml_node row) {
    auto card = table.addRow(id, kind);
    addMembers(card, {{"CardID", id}, {"CardName", word}, {"FlavorText", text(row, "says")}});
    return card;
}

// All attributes that a row can have
const std::set<string> settings{"kind", "adverbs", "words", "second", "before", "talks", "fights", "near",
    "colours", "word", "sound", "also", "says", "scene", "pose", "face", "thing", "thingShift", "height", "shift", "likes", "hint",
    "heard", "fits", "needs"};

// What heroes say after a sentence, and the questions and answers for verbs with `talks`
constexpr auto heroesLines = "SerialisedData/Dialogue/DefaultDialogue/Lines.xml", talks = "SerialisedData/Dialogue/ActionDialogue/Talk.xml";

// The elements of Words.xml, each with the element that contains it
const std::map<string, string> places{{"words", ""}, {"verbs", "words"}, {"verb", "verbs"}, {"adverbs", "words"}, {"meaning", "adverbs"},
    {"adverb", "meaning"}, {"adjectives", "words"}, {"adjective", "adjectives"}, {"actions", "words"}, {"action", "actions"}};

class Writer {
public:
    Writer(const fs::path& resources, fs::path to) : mResources(resources), mFile(resources / "Words.xml"), mTo(std::move(to)) {
        mChoices["scene"] = filesIn(resources / "Cards/Meanings", ".svg");
        learn(mChoices["pose"], resources / "Figures/Poses.xml", "//pose/@name | //clip/@name");
        learn(mChoices["face"], resources / "Figures/Poses.xml", "//face/@name");
        learn(mChoices["kind"], resources / "SerialisedData/AdverbCategories/Categories.xml", "//@CategoryID");
        learn(mChoices["likes"], resources / "Data/AdjectiveDeck/Decks.xml", "//@Id");
        for (auto* file : {heroesLines, talks}) learn(mVerbsWithLines[file], resources / file, "//@ActionID");
        for (auto& each : smallWords) for (auto* setting : {"second", "before"}) mChoices[setting].insert(each.written);
    }

    void write() {
        auto document = read(mFile);
        learnThings();
        mMistakes.throwIfAny();
        auto words = document.child("words");
        each(words, "//*", [&](xml_node row) { checkWords(row); });            // first, because other rows and files refer to the words
        for (auto& verb : words.select_nodes("verbs/verb"))
            for (auto& core : split(text(verb.node(), "words"), ',') | std::views::take(1))
                mChoices["near"].insert(withoutMarks(core));
        for (auto& meaning : words.select_nodes("adverbs/meaning"))
            mChoices["adverbs"].insert(withoutMarks(text(meaning.node().first_child(), "word")));
        for (auto& adverb : words.select_nodes("adverbs/meaning/adverb"))
            mChoices["also"].insert(withoutMarks(text(adverb.node(), "word")));
        for (auto* file : {"Data/AdjectiveDeck/Decks.xml", "Data/NASHeroData/Heroes.xml"}) checkAdverbLists(mResources / file);
        each(words, "//*", [&](xml_node row) { check(row); });
        each(words, "verbs/verb", [&](xml_node verb) { addVerb(verb); });
        each(words, "adverbs/meaning", [&](xml_node meaning) { learnMeaning(meaning); });
        each(words, "adverbs/meaning/adverb", [&](xml_node adverb) { learnPartners(adverb); });
        each(words, "adverbs/meaning", [&](xml_node meaning) { addMeaning(meaning); });
        each(words, "adjectives/adjective", [&](xml_node adjective) { addAdjective(adjective); });
        each(words, "actions/action",
            [&](xml_node action) { addCard(mAdjectives, "AdjectiveCard", text(action, "word"), text(action, "word"), action); });
        addNearVerbs();
        for (auto& [word, row] : mAdjectivesByWord)
            addMember(addCard(mAdjectives, "AdjectiveCard", cardId("adjective", word), word, row), "AvailableToEndUsers", "true");
        const std::pair<const char*, const pugi::xml_document&> tables[] = {
            {"SerialisedData/Actions/Verbs", mVerbs},
            {"SerialisedData/Adverbs/Adverbs", mAdverbs},
            {"SerialisedData/Synonyms/Words", mSynonyms},
            {"Prefabs/UI/NAS/Verbs", mPoses},
            {"XML/NAS_PAC/AdverbMultiplierCollection", mAdverbCards.document()},
            {"XML/NAS_PAC/AdjectiveCollection", mAdjectives.document()},
            {"Data/Adjective/Adjectives", mMoods},
        };
        for (auto& [path, table] : tables) ::write(mTo / (string(path) + ".xml"), table);
    }

private:
    template<class Work> void each(xml_node words, const char* path, const Work& work) {
        for (auto& found : words.select_nodes(path)) mMistakes.gather([&] { withLocation(mFile, found.node(), work); });
        mMistakes.throwIfAny();                // stops if there are mistakes, because the next elements depend on those read so far
    }

    // Collects the names of all things in rooms and streets.
    void learnThings() {
        mThings.insert("people");
        for (auto* folder : {"Rooms", "Stories"})
            for (auto& file : fs::directory_iterator(mResources / folder)) {
                if (file.path().extension() != ".xml") continue;
                pugi::xml_document document;
                if (!mMistakes.gather([&] { document = read(file.path()); })) continue;
                for (auto& found : document.select_nodes("//thing")) {
                    auto name = text(found.node(), "name");
                    if (name.empty())
                        for (char letter : text(found.node(), "id"))
                            name += letter == '_' ? ' ' : char(std::tolower(static_cast<unsigned char>(letter)));
                    mThings.insert(name);
                }
            }
    }

    // Checks the lists of adverbs for sentences in the street. They contain core words, with capital letters.
    void checkAdverbLists(const fs::path& file) {
        auto document = read(file);
        std::set<string> known;
        for (auto& word : mChoices["adverbs"]) known.insert(capital(word));
        for (auto& found : document.select_nodes("/*/*"))
            mMistakes.gather([&] {
                withLocation(file, found.node(), [&](xml_node lists) {
                    for (auto list : lists.attributes())
                        if (string(list.name()).find("Adverb") != string::npos)
                            for (auto& word : split(list.value(), ',')) needOneOf(known, word, "core adverb");
                });
            });
    }

    // Returns the things that a word suits, for words that don't suit all things: "undo, unseal: letter, parcel; ..."
    std::map<string, string> fitsOf(xml_node verb) const {
        std::map<string, string> all;
        for (auto& rule : split(text(verb, "fits"), ';')) {
            auto colon = rule.find(':');
            auto things = colon == string::npos ? Words() : split(rule.substr(colon + 1), ',');
            if (things.empty()) throw std::runtime_error("'" + rule + "' should be a word, a colon, and the things that it suits");
            for (auto& thing : things)
                if (!mThings.contains(thing)) throw std::runtime_error("no room has a thing that is called '" + thing + "'");
            for (auto& word : split(rule.substr(0, colon), ',')) all[word] = listed(things);
        }
        return all;
    }

    void check(xml_node row) const {
        for (auto setting : row.attributes()) {
            string name = setting.name();
            if (name == "thing" && !fs::exists(mResources / (setting.value() + string(".svg"))))
                throw std::runtime_error("there is no drawing " + string(setting.value()) + ".svg");
            auto known = mChoices.find(name);
            if (known == mChoices.end()) continue;
            auto* kind = name == "near" || name == "adverbs" ? "core word" : "choice";
            for (auto& one : split(setting.value(), ',')) needOneOf(known->second, one, kind + (" for '" + name) + "' called");
        }
        string kind = row.name();
        if (kind == "meaning") need(row, "colours");
        number(text(row, "height", "0"));      // throws if it is no number
        checkLength("says", text(row, "says"), 60);
        checkLength("hint", text(row, "hint"), 55);
        if (kind == "adverb" || kind == "adjective") for (auto* setting : {"says", "scene"}) need(row, setting);
        if (kind == "adverb" || kind == "adjective" || kind == "verb")
            for (auto* setting : {"pose", "face"}) need(row, setting);
    }
    // Throws if a row is in the wrong place, has an unknown setting, or has no words that players can read.
    static void checkWords(xml_node row) {
        string kind = row.name();
        for (auto setting : row.attributes()) needOneOf(settings, setting.name(), "setting");
        needOneOf(std::views::keys(places), kind, "element called");
        if (auto place = places.at(kind); place != row.parent().name())
            throw std::runtime_error("<" + kind + "> belongs in a <" + place + ">");
        if (kind == "adverb" || kind == "adjective" || kind == "action") need(row, "word");
        if (kind == "verb") need(row, "words");
        for (auto& word : split(text(row, "words"), ',')) {
            checkWord(word);
            if (word.find(' ') != word.npos) throw std::runtime_error("'" + word + "' has a space. Is there a comma missing?");
        }
        checkWord(text(row, "word"));
    }
    // Throws if a word contains anything that players can't read as a word, such as a semicolon that should be a comma.
    static void checkWord(const string& word) {
        auto isWrong = [](unsigned char letter) { return letter < 0x80 && !std::islower(letter) && !std::strchr("*-' ", letter); };
        if (std::ranges::any_of(word, isWrong) || word.starts_with(' ') || word.ends_with(' '))
            throw std::runtime_error("'" + word + "' isn't written like a word: it can only have small letters, hyphens and a * "
                + "between pieces. Write commas between several words");
        checkLength("word", withoutMarks(word), 15);
    }
    static void need(xml_node row, const char* setting) {
        if (text(row, setting, text(row.parent(), setting)).empty())
            throw std::runtime_error("it needs a '" + string(setting) + "'. docs/words.md tells what that is");
    }

    // ---- words

    // Adds the words of a row. All players have the core word and the second one. They can buy the others in the word game.
    Words addSynonyms(const Words& pieces, const char* type, std::map<string, string> fits = {}) {
        constexpr std::size_t startingWords = 2;
        Words ids;
        for (auto& word : pieces) {
            auto id = withoutMarks(word);
            if (auto [known, isNew] = mKnown.emplace(id, withoutMarks(pieces.front())); !isNew)
                throw std::runtime_error(
                    "'" + id + "' is there twice: it also belongs to the core word '" + known->second + "'. Keep one of them");
            add(mSynonymRows, "Synonym",
                {{"SynonymID", capital(id)}, {"SplittedWord", capital(word)}, {"Type", type}, {"IsActive", "true"},
                    {"IsBaseSynonym", ids.size() < startingWords ? "true" : ""}, {"Fits", ids.empty() ? "" : fits[id]}});
            fits.erase(id);
            ids.push_back(id);
        }
        for (auto& rule : fits) throw std::runtime_error("its 'fits' names '" + rule.first + "', which isn't one of its words");
        return ids;
    }

    // Adds the picture in which the hero acts out a word. Settings that the word doesn't have come from its parent element.
    static void picture(xml_node to, xml_node word) {
        auto setting = [&](const char* name) { return text(word, name, text(word.parent(), name)); };
        auto place = setting("thingShift");
        if (place.empty() && !setting("thing").empty() && setting("pose") == "Hold") place = "46 -4";          // in the hero's hands
        add(to, "CardPicture",
            {{"scene", "Cards/Meanings/" + setting("scene")}, {"pose", setting("pose")}, {"face", setting("face")},
                {"height", setting("height")}, {"shift", setting("shift")}, {"thing", setting("thing")},
                {"thingShift", place}});
    }

    void cardTemplate(const char* kind, const string& id, xml_node word) const {
        pugi::xml_document made;
        auto folder = string("Prefabs/UI/PickACard/CardDecks/") + kind + "/";
        picture(add(made, "template", {{"from", folder + "__Generic_Placeholder"}, {"name", id}}), word);
        ::write(mTo / (folder + id + ".xml"), made);
    }

    void addVerb(xml_node verb) {
        auto words = addSynonyms(split(text(verb, "words"), ','), "Verb", fitsOf(verb));
        auto& id = words.front();
        if (auto sound = "SFX_" + engine::upperCase(id); !mVerbSounds.contains(sound))
            throw std::runtime_error("'" + id + "' has no sound. Add a sound " + sound + " to NAS SFX/Verbs.txt");
        if (auto* file = text(verb, "talks").empty() ? heroesLines : talks; !mVerbsWithLines[file].contains(capital(id)))
            throw std::runtime_error("'" + id + "' has no lines. Add a row with ActionID=\"" + capital(id) + "\" to " + file);
        auto second = text(verb, "second"), before = text(verb, "before");
        mVerbsById[id] = add(mVerbRows, "Action",
            {{"ID", capital(id)}, {"Name", capital(id)}, {"Category", text(verb.parent(), "kind")},
                {"TargetType", second.empty() ? "Self" : "All"}, {"Preposition", preposition(second.empty() ? before : second)},
                {"AttributeRelationshipTags", text(verb, "needs")},
                {"IsDialogue", text(verb, "talks")}, {"IsCombatAction", text(verb, "fights")},
                {"Synonyms", joined(words)}, {"Adverbs", joined(split(text(verb, "adverbs", text(verb.parent(), "adverbs")), ','))}});
        for (auto& other : split(text(verb, "near"), ',')) {
            mNearVerbs[id].insert(other);
            mNearVerbs[other].insert(id);
        }
        if (auto pose = text(verb, "pose"); !pose.empty())
            add(add(mPoseRows, "object", {{"name", capital(id)}}), "CardPicture", {{"pose", pose}, {"face", text(verb, "face")}});
    }

    void addNearVerbs() {
        for (auto& [verb, others] : mNearVerbs) {
            mVerbsById.at(verb).append_attribute("Near").set_value(joined({others.begin(), others.end()}).c_str());
        }
    }

    // ---- adverbs, which are cards as well

    void learnMeaning(xml_node meaning) {
        Words words;
        for (auto adverb : meaning) words.push_back(withoutMarks(text(adverb, "word")));
        for (auto adverb : meaning) {
            auto word = withoutMarks(text(adverb, "word"));
            mMeanings[word] = words.front();
            for (auto& other : words) if (other != word) mAlike[word].push_back(other);
            if (auto sound = text(adverb, "sound"); !sound.empty()) mSounds[sound].push_back(word);
        }
    }

    void learnPartners(xml_node adverb) {
        auto word = withoutMarks(text(adverb, "word"));
        for (auto& other : split(text(adverb, "also"), ',')) {
            mAlike[word].push_back(other);
            mAlike[other].push_back(word);
        }
    }

    void addMeaning(xml_node meaning) {
        Words pieces;
        std::set<string> near;                 // other core words that some words of this row could mean as well
        for (auto adverb : meaning) pieces.push_back(text(adverb, "word"));
        auto words = addSynonyms(pieces, "Adverb");
        for (auto& word : words) for (auto& other : mAlike[word]) if (mMeanings[other] != words.front()) near.insert(mMeanings[other]);
        add(mAdverbRows, "Adverb",
            {{"AdverbID", capital(words.front())}, {"Category", text(meaning.parent(), "kind")}, {"Synonyms", joined(words)},
                {"Near", joined({near.begin(), near.end()})}});
        for (auto adverb : meaning) addAdverbCard(adverb, withoutMarks(text(adverb, "word")));
    }

    void addAdverbCard(xml_node adverb, const string& word) {
        auto id = cardId("adverb", word);
        auto made = addCard(mAdverbCards, "AdverbMultiplierCard", id, word, adverb);
        // Despite the member's name, "false" lets players see the card: the page with all adverbs leaves out cards with "true".
        addMember(made, "AvailableToEndUsers", "false");
        auto power = addEntry(add(made, "CardAttributes"), "CardAttributeType", "DamageMultipication", "CardAttributeBase",
            "CardAttributeDamageMultipication");
        addMember(power, "Amount", "2");
        addMember(made, "IsUserUpdatable", "true");
        addList(made, "CardColors", split(text(adverb.parent(), "colours"), ','), "NASCardColor");
        auto chains = add(made, "ChainInfo");
        addChain(chains, "Synonym", mAlike[word]);
        auto sound = mSounds[text(adverb, "sound")];
        std::erase(sound, word);
        addChain(chains, "Alliteration", sound);
        cardTemplate("AdverbMultiplier", id, adverb);
    }

    static void addChain(xml_node chains, const string& type, const Words& words) {
        if (words.empty()) return;
        auto chain = addEntry(chains, "AdverbChainType", type, "AdverbChainInfoBase", type + "AdverbChainInfo");
        auto ids = add(chain, "ChainedUpAdverbIds");
        for (auto& word : words) addMember(ids, "string", cardId("adverb", word));
    }

    void addAdjective(xml_node adjective) {
        auto word = text(adjective, "word");
        if (!mAdjectivesByWord.emplace(word, adjective).second) throw std::runtime_error("'" + word + "' is there twice");
        cardTemplate("Adjective", cardId("adjective", word), adjective);
        auto likes = text(adjective, "likes"), hint = text(adjective, "hint");         // only events in the street use these two
        if (likes.empty() != hint.empty()) throw std::runtime_error("it needs both a 'likes' and a 'hint', or neither");
        if (!likes.empty())
            add(mMoodRows, "Adjective",
                {{"Id", word}, {"SoundsEffectType", text(adjective, "heard", "Light")}, {"Description", hint}});
    }

    Mistakes mMistakes;
    fs::path mResources, mFile, mTo;
    pugi::xml_document mVerbs, mAdverbs, mSynonyms, mPoses, mMoods;
    xml_node mVerbRows = add(mVerbs, "Verbs"), mAdverbRows = add(mAdverbs, "Adverbs"), mSynonymRows = add(mSynonyms, "Words"),
             mPoseRows = add(mPoses, "object", {{"name", "Verbs"}}), mMoodRows = add(mMoods, "Adjectives");
    Table mAdverbCards{"AdverbMultiplierCollection", "CardCollection"}, mAdjectives{"AdjectiveCardsCollection", "CardCollection"};
    std::map<string, std::set<string>> mChoices{// the allowed values of settings that have a fixed choice
        {"colours", {"Red", "Blue", "Yellow", "Green", "Pink"}},
        {"heard", {"Light", "Medium", "Strong"}}, {"talks", {"true"}}, {"fights", {"true"}}, {"needs", {"Container"}}};
    std::map<string, string> mKnown;           // all verbs and adverbs, with their core words
    std::set<string> mThings, mVerbSounds = soundsIn(mResources / "NAS SFX");
    std::map<string, std::set<string>> mVerbsWithLines;        // by file
    std::map<string, xml_node> mVerbsById, mAdjectivesByWord; // mAdjectivesByWord is in alphabetical order, as in the dictionary
    std::map<string, std::set<string>> mNearVerbs;
    std::map<string, string> mMeanings;        // the core word of each adverb
    std::map<string, Words> mAlike, mSounds;
};

}

int main(int count, char** arguments) {
    return generate("words", count, arguments, [](auto& resources, auto& to) { Writer(resources, to).write(); });
}
