#include "game/nas/ui/SentenceShow.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Tween.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/nas/room/RoomCamera.h"
#include "game/nas/room/RoomRules.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/ui/ObjectMarkers.h"
#include "game/nas/ui/WordStack.h"
#include <algorithm>
#include <cctype>

DESCRIBE(ShownVerb, MEMBER(id), MEMBER(preposition), MEMBER(words), MEMBER(adverbs))
DESCRIBE(ShownAdverb, MEMBER(category), MEMBER(words))
DESCRIBE(ShownWords, MEMBER(verbs), MEMBER(adverbs))
SHARED_RECORD(ShownWords)
DESCRIBE(SentenceShow, MEMBER(rooms), MEMBER(Screen), MEMBER(Place), MEMBER(View), OPERATION(Go), OPERATION(Clear), OPERATION(ShowObjectives), OPERATION(HideTip))

namespace {

constexpr std::size_t mostWords = 6;           // on the side, at a time
constexpr const char* adverbCards = "Prefabs/UI/PickACard/CardDecks/AdverbMultiplier/adverb_";

// Six kinds of "how", each with a colour of its own.
Colour colourOf(const std::string& category) {
    static const std::pair<const char*, unsigned> all[] = {{"Strength", 0xffb8a6}, {"Speed", 0xffe28a}, {"Skill", 0xbfe8b4}, {"Agility", 0xd3c2f9}, {"Intellect", 0xafd8f8}, {"Charisma", 0xffc4da}};
    for (auto& [name, rgb] : all) if (name == category) return {float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
    return {};
}

Colour paler(const Colour& c, float part) { return {c.r + (1 - c.r) * part, c.g + (1 - c.g) * part, c.b + (1 - c.b) * part, c.a}; }

void copyPicture(const CardPicture& from, CardPicture& to) {
    to.scene = from.scene;
    to.figure = from.figure;
    to.pose = from.pose;
    to.face = from.face;
    to.thing = from.thing;
    to.thingShift = from.thingShift;
    to.height = from.height;
    to.shift = from.shift;
    to.isMirrored = from.isMirrored;
}

}

// ---- the screen

Ref<Object> SentenceShow::Part(const char* path) const { return Screen->find(path); }

Ref<Object> SentenceShow::Slot(const char* name) const {
    auto words = Part("NASSentenceUI/Words");
    for (auto* row : {"Row/", "SecondRow/"}) if (auto slot = words->child(0).find(std::string(row) + name)) return slot;
    throw std::logic_error(std::string("the sentence has no ") + name);
}

// Anywhere in the speech bubble is right.
Ref<DropSlot> SentenceShow::SlotFor(const char* name) const {
    auto slot = Slot(name)->get<DropSlot>();
    slot->field = Part("NASSentenceUI/Bubble");
    return slot;
}

void SentenceShow::Say(const char* name, const std::string& word) {
    auto slot = Slot(name);
    auto text = slot->find("Text")->get<Label>();
    text->text = word;
    text->colour = Colour{0.141f, 0.086f, 0.204f, 1};
    slot->find("TargetIcon")->setActive(false);
    slot->find("SetWord")->setActive(true);
    tween(slot->find("SetWord"), 1.15f, 1.f, {.seconds = 0.35f, .ease = Ease::OutBack}, [slot](float size) { slot->find("SetWord")->transform.setScale({size, size, 1}); });
}

void SentenceShow::Ask(const char* name) {
    for (auto* slot : {"Noun_Object", "Verb", "Adverb", "Noun_Subject"}) Slot(slot)->find("Underline")->setActive(std::string(slot) == name);
}

void SentenceShow::Clear() {
    if (!mRoom) return;
    mSentence = {};
    mIsComplete = mIsGoing = false;
    auto words = Part("NASSentenceUI/Words");
    while (words->childCount() > 0) words->child(0).destroyNow();
    constexpr float narrow = 1600;             // tablets have room for two rows
    bool isNarrow = engine::screen().size().x < narrow;
    instantiate(loadTemplate(isNarrow ? "Prefabs/UI/NAS/SentenceWordsNarrow" : "Prefabs/UI/NAS/SentenceWords"), words);
    auto bubble = Part("NASSentenceUI");
    bubble->transform.setOffsetMax({bubble->transform.offsetMax().x, isNarrow ? 276.f : 206.f});
    View->raises = isNarrow ? 66 : 0;
    Part("NASSentenceUI/ClearButton")->setActive(false);
    Part("StartEventWidget")->setActive(false);
    Part("StartTheaterBackground")->setActive(false);
    Part("Character")->get<Puppet>()->pose = "Idle";
    Part("Character")->get<Puppet>()->face = "Happy";
    ClearWords();
    View->UnFocus();
    OfferThings(false);
}

void SentenceShow::ShowObjectives() {
    auto list = Part("Objectives");
    list->setActive(!list->isSwitchedOn());
    Part("ObjectMarkers")->setActive(!list->isSwitchedOn());
}

// Nobody is told at the first time.
void SentenceShow::Miss() {
    if (++mMisses != 2) return;
    auto tip = Part("TipPanelUI");
    tip->find("TipText")->get<Label>()->text = "Take the word into the speech bubble, and let go.";
    tip->setActive(true);
}

void SentenceShow::HideTip() { Part("TipPanelUI")->setActive(false); }

// ---- what is offered

Ref<RoomThing> SentenceShow::Thing(const std::string& id) const {
    auto object = mRoom->find(id);
    return object ? object->get<RoomThing>() : nullptr;
}

void SentenceShow::OfferThings(bool isTarget) {
    auto markers = Part("ObjectMarkers")->get<ObjectMarkers>();
    markers->Clear();
    markers->Bottom = Part("NASSentenceUI")->transform.offsetMax().y + 6;
    const char* slot = isTarget ? "Noun_Subject" : "Noun_Object";
    Ask(slot);
    for (auto& thing : mRoom->findAllBelow<RoomThing>()) {
        auto id = thing->id;
        bool isUsable = std::any_of(mRules->rules.begin(), mRules->rules.end(), [&](auto& rule) { return rule.thing == id; });
        if (isTarget ? id == mSentence.thing : !isUsable) continue;
        auto word = markers->Add(thing);
        word->slots = {SlotFor(slot)};
        word->OnDrop.add(this, [this, id, isTarget](Ref<DropSlot>) { TakeThing(id, isTarget); });
        word->OnMiss.add(this, &SentenceShow::Miss);
    }
}

// Into the letterbox, but onto the cat.
std::string SentenceShow::PrepositionTo(bool isContainer) const {
    for (auto& verb : mWords->verbs) if (verb.id == mSentence.verb) return isContainer || !verb.preposition.starts_with("in") ? verb.preposition : "on" + verb.preposition.substr(2);
    return "";
}

// Two fingers may bring two words at once: the first counts.
void SentenceShow::TakeThing(std::string id, bool isTarget) {
    if (!(isTarget ? mSentence.target : mSentence.thing).empty()) return;
    auto thing = Thing(id);
    HideTip();
    Part("ObjectMarkers")->get<ObjectMarkers>()->Clear();
    (isTarget ? mSentence.target : mSentence.thing) = id;
    Say(isTarget ? "Noun_Subject" : "Noun_Object", thing->name);
    bool isName = std::isupper(static_cast<unsigned char>(thing->name[0]));
    if (isTarget) {
        Slot("Preposition")->get<Label>()->text = PrepositionTo(thing->isContainer) + (isName ? "" : " the");
        mIsComplete = true;
        return;
    }
    Slot("Determiner")->setActive(!isName);
    Part("NASSentenceUI/ClearButton")->setActive(true);
    View->FocusOn(&thing->object(), {-0.5f, -0.15f});
    thing->Hop();
    OfferVerbs();
}

void SentenceShow::ClearWords() {
    auto buttons = Part("SideBar/Buttons");
    for (auto& child : buttons->children()) child->destroy();
    Part("SideBar")->get<Animator>()->setBool("Open", false);
    Part("ObjectivesButton")->setActive(true);
}

Ref<Object> SentenceShow::Offer(const std::string& picture, const List<std::string>& words, const char* tile, const std::string& id) {
    auto buttons = Part("SideBar/Buttons");
    auto before = float(buttons->childCount());
    auto original = loadTemplate(std::string("Prefabs/UI/NAS/") + tile);
    auto made = copyObject(*original);
    made->get<WordStack>()->Words = words;
    auto from = picture.starts_with("Verbs/") ? loadTemplate("Prefabs/UI/NAS/Verbs")->find(picture.substr(6)) : loadTemplate(adverbCards + picture);
    if (from) copyPicture(*from->get<CardPicture>(), *made->get<CardPicture>());
    Ref<Object> button = &world().adopt(*buttons, std::move(made));
    auto grow = [button](float size) { button->transform.setScale({size, size, 1}); };
    tween(button, 0.f, 1.f, {.seconds = 0.3f, .delay = 0.15f + 0.08f * before, .ease = Ease::OutBack}, grow);
    grow(0);
    auto stack = button->get<WordStack>();
    auto word = button->get<Draggable>();
    bool isVerb = std::string(tile) == "WordTile";
    word->slots = {SlotFor(isVerb ? "Verb" : "Adverb")};
    word->OnTap.add(stack.get(), &WordStack::Next);
    word->OnDrop.add(this, [this, stack, id, isVerb](Ref<DropSlot>) { Take(id, stack->Word(), isVerb); });
    word->OnMiss.add(this, &SentenceShow::Miss);
    Part("SideBar")->get<Animator>()->setBool("Open", true);
    Part("ObjectivesButton")->setActive(false);
    Part("Objectives")->setActive(false);
    return button;
}

void SentenceShow::OfferVerbs() {
    ClearWords();
    Ask("Verb");
    std::vector<std::string> offered;
    auto add = [&](const std::string& verb) { if (offered.size() < mostWords && std::find(offered.begin(), offered.end(), verb) == offered.end()) offered.push_back(verb); };
    for (auto& rule : mRules->rules) if (rule.thing == mSentence.thing) add(rule.verb);
    for (auto* verb : {"Examine", "Throw", "Hug", "Wave"}) if (offered.size() < 4) add(verb);
    for (auto& verb : mWords->verbs) if (std::find(offered.begin(), offered.end(), verb.id) != offered.end()) Offer("Verbs/" + verb.id, verb.words, "WordTile", verb.id);
}

void SentenceShow::OfferAdverbs() {
    ClearWords();
    Ask("Adverb");
    for (auto& verb : mWords->verbs) {
        if (verb.id != mSentence.verb) continue;
        for (auto& core : verb.adverbs)
            for (auto& adverb : mWords->adverbs) {
                if (adverb.words.at(0) != core) continue;
                auto tile = Offer(core, adverb.words, "AdverbTile", core)->find("Tile");
                auto colour = colourOf(adverb.category);
                tile->find("Front")->get<Image>()->colour = colour;
                tile->find("Second")->get<Image>()->colour = paler(colour, 0.35f);
                tile->find("Third")->get<Image>()->colour = paler(colour, 0.6f);
            }
    }
}

void SentenceShow::Take(std::string id, std::string word, bool isVerb) {
    if (!(isVerb ? mSentence.verb : mSentence.adverb).empty()) return;
    auto hero = Part("Character")->get<Puppet>();
    if (isVerb) {
        mSentence.verb = id;
        mSentence.verbWord = word;
        Say("Verb", word);
        hero->pose = loadTemplate("Prefabs/UI/NAS/Verbs")->find(id)->get<CardPicture>()->pose;     // the hero tries it out
        return OfferAdverbs();
    }
    mSentence.adverb = id;
    mSentence.adverbWord = word;
    Say("Adverb", word);
    for (auto& adverb : mWords->adverbs) if (adverb.words.at(0) == id) Slot("Adverb")->find("SetWord")->get<Image>()->colour = colourOf(adverb.category);
    if (auto card = loadTemplate(adverbCards + id)) hero->face = card->get<CardPicture>()->face;
    ClearWords();
    View->UnFocus();
    auto verb = std::find_if(mWords->verbs.begin(), mWords->verbs.end(), [&](auto& v) { return v.id == mSentence.verb; });
    bool hasTarget = std::any_of(mRules->rules.begin(), mRules->rules.end(), [&](auto& r) { return r.verb == mSentence.verb && r.thing == mSentence.thing && !r.target.empty(); });
    if (verb->preposition.empty() || !hasTarget) {
        mIsComplete = true;
        return;
    }
    Slot("Preposition")->get<Label>()->text = PrepositionTo(true) + " the";
    Slot("Preposition")->setActive(true);
    Slot("Noun_Subject")->setActive(true);
    OfferThings(true);
}

// ---- the play

void SentenceShow::Enter(const std::string& room) {
    if (mRoom) mRoom->destroyNow();
    mRoom = instantiate(loadTemplate("Events/" + room), Place);
    mRules = mRoom->get<RoomRules>();
    Part("ObjectiveText/Words")->get<Label>()->text = mRules->goal;
    auto tell = [&](const char* bar, const std::string& text) { Part("Objectives")->find(bar)->find("Text")->get<Label>()->text = text; };
    tell("First", mRules->goal);
    tell("Second", "Find something funny on the way!");
    tell("Third", "Have three turns left!");
    mTurns = 6;
}

Routine SentenceShow::Act() {
    Part("StartEventWidget")->setActive(false);
    Part("StartTheaterBackground")->setActive(false);
    Screen->setActive(false);                  // all eyes on the room
    View->raises = -110;
    View->FocusOn(Place, {}, 0.84f);
    co_await seconds(0.4);
    auto rule = mRules->Find(mSentence.verb, mSentence.thing, mSentence.target);
    if (rule) mRules->Become(rule->state);
    else for (auto& thing : mRoom->findAllBelow<RoomThing>()) thing->Watch("Shrug", "Thinking");
    co_await seconds(3.5);
    if (!rule) for (auto& thing : mRoom->findAllBelow<RoomThing>()) thing->Watch("", "");
    Screen->setActive(true);
}

Routine SentenceShow::PlayTurn() {
    Part("TurnCounter/TurnsText")->get<Label>()->text = std::to_string(mTurns);
    for (auto& others : mRoom->findAllBelow<Onlookers>()) others->End();
    Clear();
    while (!mIsComplete) co_await nextFrame();
    Ask("");
    Part("StartTheaterBackground")->setActive(true);
    Part("StartEventWidget")->setActive(true);
    mIsGoing = false;
    while (!mIsGoing && mIsComplete) co_await nextFrame();
    if (!mIsComplete) co_return;               // somebody thought better of it
    co_await Act();
    --mTurns;
}

Routine SentenceShow::Play() {
    mWords = sharedRecord<ShownWords>("Samples/SentenceWords");
    for (std::size_t i = 0; ; i = (i + 1) % rooms.size()) {
        Enter(rooms[i]);
        while (mTurns > 0) {
            co_await PlayTurn();
            if (mRules->State() == mRules->wins) break;
        }
    }
}
