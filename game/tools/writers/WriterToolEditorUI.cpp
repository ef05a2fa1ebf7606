#include "game/tools/writers/WriterToolEditorUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/Parts.h"
#include "engine/core/RecordXml.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Image.h"
#include "engine/screen/Layout.h"
#include "engine/screen/TextField.h"
#include "game/MissionsEngine/MapData.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Rig.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/mission_editor/Cast.h"
#include "game/tools/writers/CastAndThings.h"
#include "game/tools/writers/PanelPhotographer.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "game/tools/writers/QuenorWritersToolIssueWrangler.h"
#include "game/tools/writers/StoryElements.h"
#include "game/tools/writers/StoryFiles.h"
#include "game/tools/writers/WritersToolOwners.h"
#include "generators/Backdrops.h"
#include <algorithm>

DESCRIBE(WriterToolEditorUI, REQUIRED(Story_), REQUIRED(Acts_), REQUIRED(NewActs_), REQUIRED(Question_), REQUIRED(Parts_),
    REQUIRED(Search_), REQUIRED(List_), REQUIRED(Person_), REQUIRED(Scene_), REQUIRED(Cover_), REQUIRED(Photographer_))

namespace {

using NewEvent = QuenorWritersToolDataHandler::NewEvent;

const SeriesIssue& act(int number) { return EditedStory()->CurrentSeries()->Issues.at(std::size_t(number)); }

constexpr auto notBuilt = ", not built yet";
constexpr const char* poses[] = {"Hold", "Cheer", "Jump", "Wave", "Point", "Give", "Reach", "Think", "Talk", "Shout", "Shrug", "Proud",
    "Use", "Throw", "Run", "Sneak", "Hug", "Cower"};
constexpr const char* faces[] = {"Happy", "Joy", "SayingOh", "Thinking", "Shocked", "Sad", "Sly", "Determined", "Angry", "Asleep"};

// Thoughts that the passers-by in an act can have.
struct Thought { Mood mood; const char* text; const char* drawing; };
constexpr Thought thoughts[] = {{Mood::Delivery, "Parcels", "Things/Parcel"}, {Mood::Hungry, "Lunch", "Things/Sandwich"},
    {Mood::Shoes, "Shoes", "Things/Shoe"}, {Mood::Shopping, "Shopping", "Things/Trolley"}, {Mood::Phone, "A talk", "Things/Said"},
    {Mood::Money, "Money", "Things/Ticket"}, {Mood::Sick, "A cold", "Things/Plaster"}, {Mood::Toilet, "A hurry", "VelmoTheater/Bits/Speed"},
    {Mood::Mordrake, "The king", "Things/Crown"}, {Mood::Meteor, "The sky", "Scenery/Comet"}};

void draw(const std::string& path, Ref<Image> where) {
    where->drawing = path.empty() ? nullptr : Drawing::load(path);
    where->setEnabled(bool(where->drawing));
}

std::vector<std::string> namesIn(const std::string& folder) {
    std::vector<std::string> names;
    for (auto& path : resourcesIn(folder, ".drawing")) names.push_back(path.substr(path.rfind('/') + 1));
    return names;
}

// Returns a panel with the background that comics have for this place and time, such as "MarketNight".
WritersToolScenePanel viewOf(const std::string& place, const std::string& time) {
    WritersToolScenePanel panel;
    panel.TheatrePanelID = "ComicPanel_Star";
    panel.Background = backdropFor(place, time);
    return panel;
}

std::string nameOfPlace(const std::string& id, const std::string& time) {
    for (auto& region : ResourceContainer::GetMapData())
        for (auto& place : region->MapLocations)
            if (place.LocationID == id) return place.LocationName.str() + (time == "Night" ? ", night" : time == "Winter" ? ", snow" : "");
    return id;
}

// Changes the thing that the story is about, also in the covers and panels that show the old one.
void changeThing(const std::string& id) {
    EditedStory()->Change([&](pugi::xml_node story) {
        auto before = settingIn(story, "object");
        auto old = drawingOf(before);
        setSetting(story, "object", id);
        for (auto& found : story.select_nodes(".//cover[@thing]"))
            if (old && Drawing::load("Things/" + settingIn(found.node(), "thing")) == old) setSetting(found.node(), "thing", id);
        for (auto& found : story.select_nodes(".//*[self::intro or self::finale or self::outro]/panel[@thing]"))
            if (auto things = split(settingIn(found.node(), "thing"), ','); std::ranges::count(things, before)) {
                std::ranges::replace(things, before, id);
                setSetting(found.node(), "thing", listed(things));
            }
    });
}

std::size_t countEnabled(const auto& toggles) {
    std::size_t count = 0;
    for (auto& [id, isOn] : toggles) count += isOn ? 1 : 0;
    return count;
}

std::string counted(std::size_t count, const std::string& what) {
    return std::to_string(count) + " " + what + (count == 1 ? "" : "s");
}

using EventRecord = std::shared_ptr<const Tarnwick::NAS::EventData>;

// Returns the general events that can happen in the act, and those that are switched on although they don't suit its place.
std::vector<EventRecord> generalEventsOf(int number) {
    auto events = QuenorWritersToolDataHandler::GetEventsForIssue(act(number).MapLocationID);
    for (auto& [id, isOn] : act(number).GeneralEvents)
        if (std::ranges::none_of(events, [&](auto& event) { return event->ID == id; }))
            if (auto event = ResourceContainer::GetEvent(id)) events.push_back(event);
    return events;
}

// Returns the act's own events, and the themed events of other stories that can happen in its place.
std::vector<std::string> themedEventsOf(int number) {
    auto ids = EditedStory()->OwnEvents(number);
    for (auto& event : QuenorWritersToolDataHandler::GetEventsForIssue(act(number).MapLocationID, QuenorWritersToolEventType::Themed))
        if (!std::ranges::count(ids, event->ID.str())) ids.push_back(event->ID.str());
    return ids;
}

// Returns the people who can have the role, according to the relations in the actor library. `isHerosOwn` is true if the role changes only
// for the current hero. Then the ally can be any other hero or a friend from the city, and the hero's best friends come first.
std::vector<std::string> candidatesFor(const StoryRole& role, bool isHerosOwn) {
    using enum QuenorWritersToolTag;
    using Library = QuenorWritersToolActorLibrary;
    auto& series = *EditedStory()->CurrentSeries();
    auto hero = isHerosOwn ? EditedStory()->ActiveHeroId() : series.Hero.str();
    std::vector<std::string> ids;
    auto add = [&](const std::string& id) { if (!std::ranges::count(ids, id)) ids.push_back(id); };
    auto addRelated = [&](const std::string& to, QuenorWritersToolTag tag) { for (auto& id : relatedTo(to, tag)) add(id); };
    if (role.tag == Mastermind) addRelated(hero, Mastermind);
    else if (role.tag == Ally) {
        if (isHerosOwn) addRelated(hero, Ally);
        for (auto& each : Library::GetHeroes()) if (!isHerosOwn || each->UniqueID != hero) add(each->UniqueID);
        if (auto* people = Library::GetActors(Ally); people && isHerosOwn) for (auto& each : *people) add(each->UniqueID);
    } else {
        auto mastermind = isHerosOwn ? storyRole("Mastermind")->ActorFor(series, hero) : series.SelectedMastermind.str();
        for (auto tag : {role.tag, role.tag == Henchmen ? Villains : Henchmen}) addRelated(mastermind, tag);
    }
    return ids;
}

}

// ---- the forms

const std::pair<const char*, WriterToolEditorUI::Question> WriterToolEditorUI::actButtons[] = {{"Place", Question::Place},
    {"Cover", Question::Cover}, {"Take", Question::OtherActs}, {"More/Events", Question::Events}, {"More/OwnEvents", Question::OwnEvents},
    {"More/Moods", Question::Moods}, {"More/Guests", Question::Guests}, {"More/Ending", Question::Ending}};

const StoryRole* WriterToolEditorUI::roleAsked(Question question) {
    auto which = std::size_t(int(question) - int(Question::Ally));
    return which < storyRoles().size() ? &storyRoles()[which] : nullptr;
}

WriterToolEditorUI::Question WriterToolEditorUI::questionOf(const StoryRole& role) {
    return Question(int(Question::Ally) + int(&role - &storyRoles()[0]));
}

void WriterToolEditorUI::Started() {
    auto ask = [this](Ref<Object> button, Question question) {
        button->get<Button>()->OnClick.add(this, [this, question] { Ask(question); });
    };
    ask(Story_->find("Cover"), Question::Cover);
    for (auto& role : storyRoles()) {
        auto castForm = Story_->find(std::string("Cast/") + role.name);
        ask(castForm->find("Current"), questionOf(role));
        castForm->findBelow<WritersToolOwners>(Find::All)->OnHero.add(
            this, [this, part = &role](std::string hero) { ToggleOwnActor(*part, hero); });
    }
    ask(Story_->find("Cast/Thing/Current"), Question::Thing);
    ask(Story_->find("Players"), Question::Players);
    Story_->find("About")->get<TextField>()->OnEnd.add(
        this, [](const std::string& text) { EditedStory()->UpdateCurrentIssueSynopsis(text); });
    Story_->find("Draft")->get<Button>()->OnClick.add(this, [] {
        EditedStory()->Change(
            [](pugi::xml_node story) { setSetting(story, "isDraft", settingIn(story, "isDraft") == "true" ? "" : "true"); });
    });
    for (int number = 0; number < int(Acts_->childCount()); ++number) ListenTo(Acts_->child(std::size_t(number)), number);
    for (auto& newActButton : NewActs_->children()) newActButton->get<Button>()->OnClick.add(this, [] { EditedStory()->AddAct(); });
    for (auto& part : Parts_->children())
        part->get<Button>()->OnClick.add(this, [this, name = part->name] {
            mPart = name;
            Ask(Question::Cover, mAct);
        });
    Search_->OnChange.add(this, [this](const std::string&) { PopulateList(); });
}

void WriterToolEditorUI::ListenTo(Object& card, int number) {
    card.find("Title")->get<TextField>()->OnEnd.add(this, [number, field = card.find("Title")->get<TextField>()](const std::string& title) {
        if (isBlank(title)) field->setQuietly(EditedStory()->ActTitle(number));
        else EditedStory()->ChangeAct(number, [&](pugi::xml_node act) { setSetting(act, "title", title); });
    });
    card.find("About")->get<TextField>()->OnEnd.add(this, [number](const std::string& text) {
        EditedStory()->ChangeAct(number, [&](pugi::xml_node act) { setSetting(act, "about", text); });
    });
    card.find("Delete")->get<Button>()->OnClick.add(this, [number] { EditedStory()->RemoveAct(number); });
    card.find("Earlier")->get<Button>()->OnClick.add(this, [number] { EditedStory()->SwapActs(number, number - 1); });
    card.find("Later")->get<Button>()->OnClick.add(this, [number] { EditedStory()->SwapActs(number, number + 1); });
    for (auto& [name, question] : actButtons)
        card.find(name)->get<Button>()->OnClick.add(this, [this, number, asked = question] { Ask(asked, number); });
}

void WriterToolEditorUI::Refresh() {
    auto write = [](Ref<Object> field, const std::string& text) {
        if (auto input = field->get<TextField>(); !input->isSelected()) input->setQuietly(text);
    };
    auto& series = *EditedStory()->CurrentSeries();
    write(Story_->find("About"), series.Synopsis);
    DrawCover(-1, Cover(-1), Story_->find("Cover/Picture")->get<Image>());
    for (auto& role : storyRoles()) ShowRole(role);
    auto thing = Story_->find("Cast/Thing/Current");
    drawThing(series.MacGuffin, thing->find("Picture")->get<Image>());
    thing->find("Name")->get<Label>()->text = readable(series.MacGuffin);
    auto all = QuenorWritersToolActorLibrary::GetHeroes().size();
    auto players = series.Heroes.size();
    Story_->find("Players")->findBelow<Label>()->text = "Alt Heroes: " + (players == all ? "all" : std::to_string(players));
    bool isDraft = series.Availability != Availability::Available;
    auto draft = Story_->find("Draft");
    draft->findBelow<Label>()->text = isDraft ? "A draft" : "For all players";
    draft->get<Image>()->colour = Colour::of(isDraft ? "paper" : "mint");
    for (int number = 0; number < int(Acts_->childCount()); ++number) {
        auto& card = Acts_->child(std::size_t(number));
        card.setActive(number < EditedStory()->ActCount());
        if (number >= EditedStory()->ActCount()) continue;
        // Acts can only be deleted and moved in drafts.
        card.find("Delete")->get<Button>()->isInteractable = isDraft && EditedStory()->ActCount() > 1;
        card.find("Earlier")->setActive(isDraft && number > 0);
        card.find("Later")->setActive(isDraft && number + 1 < EditedStory()->ActCount());
        write(card.find("Title"), EditedStory()->ActTitle(number));
        write(card.find("About"), act(number).IssueSynopsis);
        UpdateIssueEditor(card, number);
    }
    for (auto& newActButton : NewActs_->children())
        newActButton->setActive(int(newActButton->siblingIndex()) + 1 == EditedStory()->ActCount());
    if (mAct >= EditedStory()->ActCount()) return AskForCover();
    Ask(mQuestion, mAct);
}

// Shows who has the role for the current hero, and next to them the heroes who have their own person in it. If the current hero has no ally
// of their own, shows the story's lead.
void WriterToolEditorUI::ShowRole(const StoryRole& role) {
    auto& series = *EditedStory()->CurrentSeries();
    auto hero = EditedStory()->ActiveHeroId();
    auto castForm = Story_->find(std::string("Cast/") + role.name);
    auto who = castForm->find("Current");
    // True for the role of the ally, if the current hero has no ally of their own. Then the story's lead is shown.
    bool isLead = role.tag == QuenorWritersToolTag::Ally && !role.HasOwnActor(series, hero);
    if (auto caption = castForm->find("Caption")) caption->get<Label>()->text = isLead ? "Hero" : "With you";
    CastMember member(isLead ? series.Hero.str() : role.ActorFor(series, hero));
    Photographer_->ShowHead(member.figure, who->find("Picture")->get<Image>());
    who->find("Name")->get<Label>()->text = member.name;
    std::vector<std::string> owners;
    for (auto& [id, cast] : series.Actors) if (role.HasOwnActor(series, id)) owners.push_back(id);
    castForm->findBelow<WritersToolOwners>(Find::All)->Show(owners, lowerCase(role.text));
}

// Called after a press on a head next to a role. If it is the current hero, gives this hero their own person in the role, such as the
// hero's best friend, or removes this person. If it is another hero, shows the story as that hero's player sees it.
void WriterToolEditorUI::ToggleOwnActor(const StoryRole& role, const std::string& hero) {
    if (hero != EditedStory()->ActiveHeroId()) return EditedStory()->SwitchHero(hero);
    auto& series = *EditedStory()->CurrentSeries();
    std::string who;                           // the hero's new person in the role; if empty, the hero no longer has their own
    if (!role.HasOwnActor(series, hero))
        for (auto& id : candidatesFor(role, true)) if (who.empty() && id != role.UsualActor(series, hero)) who = id;
    EditedStory()->Change([&](pugi::xml_node story) { setCast(story, hero, role.castSetting, who); });
    Ask(questionOf(role));
}

void WriterToolEditorUI::UpdateIssueEditor(Object& card, int number) {
    auto& now = act(number);
    DrawCover(number, Cover(number), card.find("Cover/Picture")->get<Image>());
    Photographer_->Show(SequenceCreator::GetComicPanel(viewOf(now.MapLocationID, now.MapTime)), card.find("Place/Picture")->get<Image>());
    card.find("Place/Name")->get<Label>()->text = nameOfPlace(now.MapLocationID, now.MapTime);
    card.find("More/Events")->findBelow<Label>()->text = std::to_string(generalEventsOf(number).size()) + " General Events";
    card.find("More/OwnEvents")->findBelow<Label>()->text = std::to_string(themedEventsOf(number).size()) + " Themed Events";
    card.find("More/Moods")->findBelow<Label>()->text = counted(countEnabled(now.PedestrianMoodData), "thought");
    card.find("More/Guests")->findBelow<Label>()->text = counted(guestsOf(*EditedStory()->CurrentSeries(), number).size(), "guest");
    bool hasEnd = !now.StoryEvents.empty() && isBuilt(now.StoryEvents[0]);
    auto end = hasEnd ? ResourceContainer::GetEvent(now.StoryEvents[0].str()) : nullptr;
    card.find("More/Ending")->findBelow<Label>()->text
        = end ? end->EventExpositionText.str() : now.StoryEvents.empty() ? "No end yet" : now.StoryEvents[0].str() + notBuilt;
}

// ---- questions to the writer

void WriterToolEditorUI::Ask(Question question, int number) {
    if (question != mQuestion || number != mAct) Search_->setQuietly("");
    mQuestion = question;
    mAct = number;
    auto mark = [](Ref<Object> button, bool isAsked) { if (auto ring = button->find("Chosen")) ring->setActive(isAsked); };
    for (auto& role : storyRoles()) mark(Story_->find(std::string("Cast/") + role.name + "/Current"), roleAsked(question) == &role);
    mark(Story_->find("Cast/Thing/Current"), question == Question::Thing);
    Story_->find("Players")->get<Image>()->colour = Colour::of(question == Question::Players ? "sun" : "paper");
    mark(Story_->find("Cover"), question == Question::Cover && number < 0);
    for (int each = 0; each < int(Acts_->childCount()); ++each) {
        auto& card = Acts_->child(std::size_t(each));
        for (auto& [name, asked] : actButtons) {
            auto button = card.find(name);
            bool isAsked = question == asked && each == number;
            if (button->find("Chosen") || name == std::string("Cover")) mark(button, isAsked);
            else button->get<Image>()->colour = Colour::of(isAsked ? "sun" : "paper");
        }
    }
    Parts_->setActive(question == Question::Cover);
    for (auto& part : Parts_->children()) part->get<Image>()->colour = Colour::of(part->name == mPart ? "sun" : "paper");
    PopulateList();
}

std::string WriterToolEditorUI::QuestionText() const {
    auto inAct = " act " + std::to_string(mAct + 1), hero = EditedStory()->ActiveHeroId();
    auto* role = roleAsked(mQuestion);
    std::string with = role && role->HasOwnActor(*EditedStory()->CurrentSeries(), hero) ? " with " + CastMember(hero).name + "?" : "?";
    switch (mQuestion) {
    case Question::Cover: return mAct < 0 ? "What is on the cover?" : "What is on the cover of" + inAct + "?";
    case Question::Ally: return with == "?" ? "Choose a Hero\nWhose story is it?" : "Who comes along" + with;
    case Question::Mastermind: return "Choose a Mastermind\nWho is behind it all" + with;
    case Question::Villains: return "Choose a Villain\nWho else is in the way" + with;
    case Question::Henchmen: return "Choose Henchmen\nWho helps the mastermind" + with;
    case Question::Thing: return "What is everybody after?";
    case Question::Players: return "Choose Alternative Heroes\nWho may play it?";
    case Question::Hero: return "Choose a Hero\nWho plays the story?";
    case Question::Place: return "Choose a Location\nWhere is" + inAct + "?";
    case Question::Events: return "General Events\nWhat can happen in" + inAct + "?";
    case Question::OwnEvents: return "Themed Events\nWhat happens only in" + inAct + "?";
    case Question::Moods: return "What do people think of?";
    case Question::Guests: return "Who is about in" + inAct + "?";
    case Question::OtherActs: return "Select an Issue for the current series\nWhich one could be" + inAct + "?";
    default: return "How does" + inAct + " end?";
    }
}

WriterToolEditorUI::Options WriterToolEditorUI::OfferedOptions() const {
    switch (mQuestion) {
    case Question::Cover: return OfferCovers();
    case Question::Thing: return OfferThings([](auto& id) { return id == EditedStory()->CurrentSeries()->MacGuffin; }, changeThing);
    case Question::Players: return OfferPlayers();
    case Question::Hero: return OfferHeroes();
    case Question::Place: return PopulateLocationList();
    case Question::Events: return PopulateDeckList();
    case Question::Ending: return OfferEndings();
    case Question::OwnEvents: return OfferOwnEvents();
    case Question::Moods: return OfferMoods();
    case Question::Guests: return OfferGuests();
    case Question::OtherActs: return OfferOtherActs();
    default: return OfferPeople(*roleAsked(mQuestion));
    }
}

// Lists the options for the current question. If the same options are already shown, only updates which ones are marked as chosen.
void WriterToolEditorUI::PopulateList() {
    auto options = OfferedOptions();
    auto words = Search_->text();
    std::erase_if(options, [&](auto& option) { return !StringExtensions::ContainsString(option.text, words, true); });
    Question_->text = options.empty() && !words.empty() ? "Nothing is called that" : QuestionText();
    bool isCover = (mQuestion == Question::Cover && mPart != "Thing") || mQuestion == Question::OtherActs;
    bool isWide = mQuestion == Question::Place || mQuestion == Question::Events || mQuestion == Question::OwnEvents
        || mQuestion == Question::Ending;
    auto itemsKey = std::to_string(int(mQuestion)) + " " + std::to_string(mAct) + (isCover ? toXml(Cover(mAct)) : "");
    for (auto& option : options) itemsKey += " " + option.id;
    if (std::exchange(mItemsKey, itemsKey) != itemsKey) {
        auto grid = List_->get<GridLayout>();
        auto& design = isCover ? Cover_ : isWide ? Scene_ : Person_;
        grid->cell = design->transform.rectangle().size;
        int columns = isCover ? 3 : 2;         // number of covers or scenes in a row, however narrow the list is
        float width = (List_->transform.rectangle().size.x - grid->spacing * float(columns - 1)) / float(columns) - 1;
        if (isCover) grid->cell = {width, (width - 8) * 446 / 316 + 52};
        if (isWide) grid->cell = {width, (width - 8) * 9 / 16 + 52};
        mItems.clear();
        fill(List_, design, options, [&](Object& item, const Option& option) {
            mItems.emplace_back(&item);
            item.name = option.text;
            item.find("Name")->get<Label>()->text = option.text;
            option.draw(item.find("Picture")->get<Image>());
            item.get<Button>()->OnClick.add(this, option.choose);
        });
    }
    for (std::size_t i = 0; i < mItems.size(); ++i) mItems[i]->find("Chosen")->setActive(options[i].isOn);
}

// ---- possible answers

const CoverPicture& WriterToolEditorUI::Cover(int number) const {
    auto& covers = EditedStory()->Covers();
    return number < 0 ? covers.Series : covers.Issues.at(std::size_t(number));
}

void WriterToolEditorUI::DrawCover(int number, const CoverPicture& cover, Ref<Image> where) const {
    auto& series = *EditedStory()->CurrentSeries();
    Photographer_->ShowCover(cover, series.Hero, number < 0 ? series.Title : cover.Title, where);
}

WriterToolEditorUI::Options WriterToolEditorUI::OfferCovers() const {
    Options all;
    auto add = [&](const std::string& text, const char* setting, std::string CoverPicture::*part, const std::string& value) {
        auto cover = Cover(mAct);
        bool isOn = cover.*part == value;
        cover.*part = value;
        all.push_back({value, text, isOn, [this, cover](Ref<Image> where) { DrawCover(mAct, cover, where); },
            [act = mAct, setting, name = value.substr(value.rfind('/') + 1)] {
                EditedStory()->Change(
                    [&](pugi::xml_node story) { setSetting(coverOf(act < 0 ? story : actIn(story, act)), setting, name); });
            }});
    };
    if (mPart == "Scene") for (auto& name : namesIn("Cards/Meanings")) add(name, "scene", &CoverPicture::Scene, "Cards/Meanings/" + name);
    if (mPart == "Pose") for (auto* name : poses) add(readable(name), "pose", &CoverPicture::Pose, name);
    if (mPart == "Face") for (auto* name : faces) add(readable(name), "face", &CoverPicture::Face, name);
    if (mPart != "Thing") return all;
    add("Nothing", "thing", &CoverPicture::Thing, "");
    for (auto& name : namesIn("Things")) add(readable(name), "thing", &CoverPicture::Thing, "Things/" + name);
    for (auto& option : all) option.draw = [path = option.id](Ref<Image> where) { draw(path, where); };
    return all;
}

// Offers people for the role, always including the current one. If the current hero has their own person in the role, the choice counts
// only for this hero.
WriterToolEditorUI::Options WriterToolEditorUI::OfferPeople(const StoryRole& role) const {
    using enum QuenorWritersToolTag;
    auto& series = *EditedStory()->CurrentSeries();
    auto hero = EditedStory()->ActiveHeroId();
    bool isOwn = role.HasOwnActor(series, hero);
    auto chosen = isOwn ? role.ActorFor(series, hero) : (series.*role.seriesMember).str();
    auto ids = candidatesFor(role, isOwn);
    if (!chosen.empty() && !std::ranges::count(ids, chosen)) ids.push_back(chosen);

    Options all;
    if (role.tag == Villains && !isOwn)
        all.push_back({"", "Nobody", chosen.empty(), [](Ref<Image> where) { draw("", where); },
            [&role] { EditedStory()->UpdateCurrentIssue(role, ""); }});
    for (auto& id : ids)
        all.push_back({id, CastMember(id).name, chosen == id, DrawHead(id), [&role, id] { EditedStory()->UpdateCurrentIssue(role, id); }});
    return all;
}

WriterToolEditorUI::Options WriterToolEditorUI::OfferPlayers() const {
    Options all;
    auto heroes = QuenorWritersToolActorLibrary::GetHeroes();
    for (auto& hero : heroes) {
        auto id = hero->UniqueID;
        all.push_back({id, hero->Name, std::ranges::count(EditedStory()->CurrentSeries()->Heroes, id) > 0,
            [this, id](Ref<Image> where) { Photographer_->ShowHead(id, where); },
            [id, heroes] {
                auto& before = EditedStory()->CurrentSeries()->Heroes;
                std::vector<std::string> players;
                for (auto& each : heroes)
                    if ((std::ranges::count(before, each->UniqueID) > 0) != (each->UniqueID == id)) players.push_back(each->UniqueID);
                if (!players.empty()) EditedStory()->Change([&](pugi::xml_node story) {
                    setSetting(story, "heroes", players.size() == heroes.size() ? "" : listed(players));
                });
            }});
    }
    return all;
}

WriterToolEditorUI::Options WriterToolEditorUI::OfferHeroes() const {
    Options all;
    for (auto& hero : EditedStory()->Players())
        all.push_back({hero->UniqueID, hero->Name, hero->UniqueID == EditedStory()->ActiveHeroId(), DrawHead(hero->UniqueID),
            [id = hero->UniqueID] { EditedStory()->SwitchHero(id); }});
    return all;
}

WriterToolEditorUI::Options WriterToolEditorUI::OfferThings(
    const std::function<bool(const std::string&)>& isOn, const std::function<void(const std::string&)>& choose) const {
    Options all;
    auto add = [&](const std::string& id) {
        all.push_back({id, readable(id), isOn(id), [id](Ref<Image> where) { drawThing(id, where); }, [choose, id] { choose(id); }});
    };
    auto now = EditedStory()->CurrentSeries()->MacGuffin.str();
    if (!now.empty()) add(now);
    for (auto& name : namesIn("Things")) if (name != now && hasResource("VelmoTheater/Props/" + name, ".xml")) add(name);
    return all;
}

// Offers all places of the city. The first ones are those where the story's lead often is.
WriterToolEditorUI::Options WriterToolEditorUI::PopulateLocationList() const {
    Options all;
    auto& now = act(mAct);
    for (auto& region : ResourceContainer::GetMapData())
        for (auto& place : region->MapLocations)
            for (auto time : valuesOf<TimeOfDay>()) {
                if (!hasResource("scenes/" + place.GetSceneName(time), ".xml") || region->RegionID == "Onboarding") continue;
                std::string id = place.LocationID, when(nameOf(time));
                all.push_back({id + when, nameOfPlace(id, when), now.MapLocationID == id && now.MapTime == when,
                    [this, id, when](Ref<Image> where) { Photographer_->Show(SequenceCreator::GetComicPanel(viewOf(id, when)), where); },
                    [number = mAct, id, when] { EditedStory()->MoveAct(number, id, when); }});
            }
    auto homes = QuenorWritersToolDataHandler::HomesOf(EditedStory()->CurrentSeries()->Hero);
    auto isHome = [&](auto& option) { return std::ranges::any_of(homes, [&](auto& home) { return option.id.starts_with(home); }); };
    std::ranges::stable_partition(all, isHome);
    return all;
}

static std::function<void(Ref<Image>)> icon(const char* name) {
    return [path = std::string("UI/Icons/") + name](Ref<Image> where) {
        draw(path, where);
        where->keepsShape = true;
    };
}

WriterToolEditorUI::Option WriterToolEditorUI::NewRoomOption(const char* text, QuenorWritersToolDataHandler::NewEvent kind) const {
    return {text, text, false, icon("Plus"), [this, number = mAct, kind] {
        auto event = EditedStory()->AddRoom(number, kind);
        if (EditedStory()->Problem().empty()) ShowFileOf(event);
    }};
}

WriterToolEditorUI::Option WriterToolEditorUI::UnbuiltOption(const std::string& event) const {
    return {event, event + notBuilt, false, icon("Pencil"), [this, event] { ShowFileOf(event); }};
}

// Offers general events for the act. The picture of an event is the first panel of its comic. Events that are switched on are always in the
// list.
WriterToolEditorUI::Options WriterToolEditorUI::PopulateDeckList() const {
    Options all;
    auto& now = act(mAct);
    for (auto& event : generalEventsOf(mAct)) {
        std::string id = event->ID;
        auto* isOn = now.GeneralEvents.find(id);
        all.push_back({id, event->EventExpositionText, isOn && *isOn, DrawEvent(*event), [number = mAct, id] {
            EditedStory()->ChangeAct(number, [&](pugi::xml_node act) {
                // At least one event stays switched on, because without any, the act would never end.
                if (settingIn(act, "events") != id) toggleInList(act, "events", id);
            });
        }});
    }
    return all;
}

// Offers events that can end the act. If the current one is written in the act itself, a press on it shows its file and line.
WriterToolEditorUI::Options WriterToolEditorUI::OfferEndings() const {
    Options all;
    auto& now = act(mAct);
    auto own = EditedStory()->OwnEnds(mAct);
    auto isChosen = [&](const std::string& id) { return std::ranges::count(now.StoryEvents, Text(id)) > 0 || now.StoryIntroEvent == id; };
    auto choose = [&](const std::string& id) {
        return [this, number = mAct, id, isShown = isChosen(id) && std::ranges::count(own, id) > 0] {
            if (isShown) ShowFileOf(id);
            else EditedStory()->ChangeAct(number, [&](pugi::xml_node act) { chooseEnd(act, id); });
        };
    };
    if (EditedStory()->HasSharedEnd(mAct)) all.push_back(NewRoomOption("New room", NewEvent::End));
    for (auto& id : own) if (!isBuilt(id)) all.push_back({id, id + notBuilt, isChosen(id), icon("Pencil"), choose(id)});
    for (auto& event : EditedStory()->Endings(mAct)) {
        std::string id = event->ID;
        all.push_back({id, event->EventExpositionText, isChosen(id), DrawEvent(*event), choose(id)});
    }
    std::ranges::stable_partition(all, [&](auto& option) { return option.id == "New room" || std::ranges::count(own, option.id) > 0; });
    return all;
}

std::function<void(Ref<Image>)> WriterToolEditorUI::DrawEvent(const Tarnwick::NAS::EventData& event) const {
    return [this, comic = event.IntroComicPanelSequence ? event.IntroComicPanelSequence : event.IntroBridgingSequence](Ref<Image> where) {
        if (comic && !comic->Panels.empty())
            Photographer_->Show(SequenceCreator::GetSequenceFromTheaterPanelSequence(*comic).ComicPanels.at(0), where);
    };
}

void WriterToolEditorUI::ShowFileOf(const std::string& event) const {
    auto source = fileAndLineOf(event);
    auto folder = source.rfind("resources/");
    OnStatus(event + " is written in " + (folder == source.npos ? source : source.substr(folder))
        + (isBuilt(event) ? "" : ". The next start builds it"));
}

// Offers the act's own events. Themed events can be switched on and off, also those of other stories. Other events can only be changed in
// their files: a press on such an event shows the name of its file.
WriterToolEditorUI::Options WriterToolEditorUI::OfferOwnEvents() const {
    Options all;
    auto& now = act(mAct);
    all.push_back(NewRoomOption("New room", NewEvent::Room));
    auto ids = themedEventsOf(mAct), own = EditedStory()->OwnEvents(mAct);
    bool hasStreetEvent = std::ranges::any_of(own, [](auto& id) { return id.starts_with("G_"); }); // an act can have only one street event
    if (!hasStreetEvent) all.push_back(NewRoomOption("New event", NewEvent::Street));
    for (auto& id : ids) {
        if (!isBuilt(id)) all.push_back(UnbuiltOption(id));
        auto event = isBuilt(id) ? ResourceContainer::GetEvent(id) : nullptr;
        if (!event) continue;
        bool isThemed = event->MissionEventType == MissionEventType::Themed;
        auto* isOn = now.ThemedEvents.find(id);
        all.push_back(
            {id, event->EventExpositionText, !isThemed || (isOn && *isOn), DrawEvent(*event), [this, number = mAct, id, isThemed] {
                 if (!isThemed) return ShowFileOf(id);
                 EditedStory()->ChangeAct(number, [&](pugi::xml_node act) { toggleEvent(act, id); });
             }});
    }
    return all;
}

std::function<void(Ref<Image>)> WriterToolEditorUI::DrawHead(const std::string& who) const {
    return [this, figure = CastMember(who).figure](Ref<Image> where) { Photographer_->ShowHead(figure, where); };
}

// Offers people who can walk about in the act's street: first the story's own cast, then other heroes, then everybody in the city.
WriterToolEditorUI::Options WriterToolEditorUI::OfferGuests() const {
    Options all;
    auto guests = guestsOf(*EditedStory()->CurrentSeries(), mAct);
    auto add = [&](const std::string& id, const std::string& text) {
        if (std::ranges::find(all, id, &Option::id) != all.end() || CastMember(id).figure.empty()) return;
        bool isOn = std::ranges::count(guests, id) > 0;
        all.push_back({id, text, isOn, DrawHead(id), [number = mAct, id, isOn] {
            EditedStory()->Change([&](pugi::xml_node story) {
                using Wrangler = QuenorWritersToolIssueWrangler;
                if (auto* role = storyRole(id)) (isOn ? Wrangler::RemoveIssueAct : Wrangler::AddIssueAct)(story, role->tag, number + 1);
                else toggleInList(actIn(story, number), "guests", id);
            });
        }});
    };
    for (auto& role : storyRoles()) if (!((*EditedStory()->CurrentSeries()).*role.seriesMember).empty()) add(role.name, role.text);
    for (auto& hero : QuenorWritersToolActorLibrary::GetHeroes()) add(hero->UniqueID, hero->Name);
    for (auto& id : Cast::All("id")) if (hasResource(rigPath(id), ".xml")) add(id, heroName(id));
    return all;
}

// Offers to copy an act of another story, with everything that happens in it.
WriterToolEditorUI::Options WriterToolEditorUI::OfferOtherActs() const {
    Options all;
    for (auto& [guid, series] : SeriesCollection::Library()->Series) {
        if (series->IsFreeRoam || series->UniqueID == EditedStory()->CurrentSeries()->UniqueID) continue;
        auto covers = sharedRecord<SeriesPictures>("Data/Stories/" + series->GetResourceId().str());
        for (int number = 0; number < int(covers->Issues.size()); ++number) {
            auto cover = covers->Issues[std::size_t(number)];
            all.push_back({series->UniqueID.str() + std::to_string(number), cover.Title, false,
                [this, cover = cover, lead = series->Hero](Ref<Image> where) { Photographer_->ShowCover(cover, lead, cover.Title, where); },
                [to = mAct, from = series, number] { EditedStory()->TakeAct(to, from, number); }});
        }
    }
    return all;
}

WriterToolEditorUI::Options WriterToolEditorUI::OfferMoods() const {
    Options all;
    for (auto& thought : thoughts) {
        auto* isOn = act(mAct).PedestrianMoodData.find(thought.mood);
        all.push_back({std::string(nameOf(thought.mood)), thought.text, isOn && *isOn,
            [path = thought.drawing](Ref<Image> where) { draw(path, where); },
            [number = mAct, mood = thought.mood] {
                EditedStory()->ChangeAct(number, [&](pugi::xml_node act) { toggleInList(act, "moods", std::string(nameOf(mood))); });
            }});
    }
    return all;
}
