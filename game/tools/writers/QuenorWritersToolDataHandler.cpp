#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "engine/core/Describe.h"
#include "engine/core/Parts.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Settings.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Input.h"
#include "engine/system/Files.h"
#include "game/MissionsEngine/MapData.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/content/ResourceContainer.h"
#include "game/tools/writers/CastAndThings.h"
#include "game/tools/writers/GivenStories.h"
#include "game/tools/writers/QuenorWritersToolIssueWrangler.h"
#include "game/tools/writers/StoryElements.h"
#include "game/world/events/EventMarkers.h"
#include "generators/PanelPlaces.h"
#include "generators/Storybook.h"
#include <algorithm>
#include <filesystem>
#include <functional>
#include <map>
#include <set>

DESCRIBE(QuenorWritersToolDataHandler, MEMBER(SequenceEditOnly))

namespace fs = std::filesystem;

// ---- panels

WritersToolScenePanel QuenorWritersToolDataHandler::ConvertToScenePanel(const TheaterPanelOverride& from) {
    WritersToolScenePanel panel;
    panel.TheatrePanelID = from.PanelID;
    panel.Characters = from.Characters;
    panel.Background = from.Background;
    panel.Decal = from.Decal;
    panel.FacialExp = from.FacialExp;
    for (auto& line : from.Dialogue)
        panel.SpeechBubbles.push_back({line.Column, line.Row, line.Text, line.Type, line.Tail, line.overriderTexts});
    for (auto& id : from.Props) panel.Props.emplace_back(own<WritersToolProp>())->UniqueObjectID = id;
    return panel;
}

std::vector<std::string> QuenorWritersToolDataHandler::ThingsIn(const WritersToolScenePanel& panel) {
    std::vector<std::string> things;
    for (auto& prop : panel.Props) if (prop && !prop->UniqueObjectID.empty()) things.push_back(prop->UniqueObjectID);
    return things;
}

void QuenorWritersToolDataHandler::PutThings(WritersToolScenePanel& panel, std::vector<std::string> things) {
    constexpr std::string_view prefix = "ComicPanel_";
    auto people = panel.Characters.size();
    std::erase(things, "");
    things.resize(std::min(things.size(), placesForThings(people)));
    panel.Props = {};
    if (!things.empty() && isThingsPlaceTaken(panel.Kind().substr(prefix.size()), people)) panel.Props.emplace_back(own<WritersToolProp>());
    for (auto& thing : things) panel.Props.emplace_back(own<WritersToolProp>())->UniqueObjectID = thing;
}

// ---- the story

struct QuenorWritersToolDataHandler::KeptHistory {
    explicit KeptHistory(World&) {}
    struct { std::string file, text, hero; int act = 0; std::vector<State> undoSteps, redoSteps; } last;
};

void QuenorWritersToolDataHandler::Destroyed() {
    VelmoSingleton::Destroyed();
    Leave();
    if (mSeries) World::current().part<KeptHistory>().last = {mFile, mText, mHero, mAct, mUndoSteps, mRedoSteps};
}

// If the story couldn't be saved, tries again every few seconds, because a full disk may have free space later.
void QuenorWritersToolDataHandler::Step(float seconds) {
    constexpr float pause = 3;
    if (IsSaved() || input().focused() || (mSecondsSinceSave += seconds) < pause) return;
    mSecondsSinceSave = 0;
    SaveCurrentSeries();
}

bool QuenorWritersToolDataHandler::Leave() {
    if (!IsSaved()) SaveCurrentSeries();
    return IsSaved();
}

// Reads the records that the generator makes from the story. `generated` has the texts of generated files that aren't written yet.
void QuenorWritersToolDataHandler::Read(const Guid& uniqueID, const Texts& generated) {
    auto textOf = [&](const std::string& path) {
        auto found = generated.find(path);
        return found == generated.end() ? contentOf(path) : found->second;
    };
    auto read = [&](auto record, const std::string& path) {
        engine::readShortForm(type_of<decltype(record)>(), &record, textOf(path), path);
        return record;
    };
    auto allSeries = fromXml<SeriesCollection>(textOf(SeriesCollection::DATA_PATH));
    auto allActs = fromXml<IssueCollection>(textOf(IssueCollection::DATA_PATH));
    auto* played = allSeries.Series.find(uniqueID);
    if (!played) throw std::runtime_error("there is no story with the id " + uniqueID.str());
    auto series = std::make_shared<Series>(**played);
    series->Issues = {};
    for (auto& id : series->IssueID) series->Issues.push_back(*allActs.GetIssue(id.str()));
    auto readComic = [&](const std::string& name, WritersToolScene& scene) {
        if (name.empty()) return;
        auto comic = read(TheaterPanelSequence(), "VelmoTheater/HeroOverrides/" + name);
        for (auto& panel : comic.Panels) scene.ScenePanels[int(scene.ScenePanels.size())] = ConvertToScenePanel(panel);
    };
    for (auto& comic : comicsOf(*series)) {
        readComic(comic.generatedName(*series), series->Scenes[comic.scene]);
        for (auto& own : series->HeroSequenceOverrides)
            if (auto name = comic.generatedName(*series, own.HeroID.str()); !name.empty()) readComic(name, own.Scenes[comic.scene]);
    }
    mCovers = std::make_shared<SeriesPictures>(read(SeriesPictures(), "Data/Stories/" + series->GetResourceId().str()));
    mSeries = series;
    mAct = std::min(mAct, ActCount() - 1);
    if (!series->ContainHero(mHero)) mHero = series->Heroes.at(0);             // the tool shows the story as one of its players sees it
}

bool QuenorWritersToolDataHandler::LoadSeries(Guid uniqueID) {
    if (!Leave()) return false;
    ReadStories();
    auto played = ResourceContainer::GetISeries(uniqueID);
    if (!played || played->IsFreeRoam) return false;
    auto mistakes = mProblem;                  // of any story
    std::string file, text, hero = std::exchange(mHero, played->Hero);
    bool isRead = Try([&] {
        file = fileOf(uniqueID);
        text = contentOf(file);
        // If another story has a mistake, nothing was generated, so the generated files can be older than this story.
        Read(uniqueID, mistakes.empty() ? Texts() : generatedWithoutMistakes(file));
    });
    if (!isRead) {
        mHero = hero;
        if (!mistakes.empty()) mProblem = mistakes;
        return false;
    }
    mProblem = mistakes;
    mFile = file;
    mText = mFileText = text;
    mAct = 0;
    mUndoSteps.clear();
    mRedoSteps.clear();
    if (auto& kept = World::current().part<KeptHistory>().last; kept.file == mFile && kept.text == mText) {
        mUndoSteps.swap(kept.undoSteps);
        mRedoSteps.swap(kept.redoSteps);
        mHero = kept.hero;
        mAct = kept.act;
        kept.file.clear();
    }
    IssueLoad();
    return true;
}

// Shows the version of the story that somebody else has written. The undo steps are lost, because they would remove that version.
void QuenorWritersToolDataHandler::ReadAgain() {
    auto [act, hero] = std::pair(mAct, mHero);
    if (LoadSeries(mSeries->UniqueID)) {
        mAct = std::min(act, ActCount() - 1);
        if (mSeries->ContainHero(hero)) mHero = hero;
        if (mProblem.empty()) mProblem = "somebody else has changed this story. Here is the new version: make your change again";
    } else if (mProblem.empty()) mProblem = "somebody else has changed the story's number. Open the story again";
    IssueSave();
}

bool QuenorWritersToolDataHandler::IsUntitled(const std::string& title) { return isBlank(title) || title == DefaultTitle; }

void QuenorWritersToolDataHandler::ReadStories() { Try([] { publish({}); }); }

void QuenorWritersToolDataHandler::AddSeries(pugi::xml_document& story, const std::string& title) {
    int number = 0;
    bool isWritten = TryToWrite([&] {
        number = freeStoryNumber();
        setSetting(story.child("story"), "number", std::to_string(number));
        setSetting(story.child("story"), "isDraft", "true");
        publishNew(story, title);
    });
    if (!isWritten) return;
    if (LoadSeries(*Guid::of(storyGuid(number, 0)))) IssueCreated();
}

// The first act of the new story takes place where the story's main hero, the lead, is at home.
void QuenorWritersToolDataHandler::CreateNewSeries(const std::string& title) {
    auto story = readXml(contentOf("Makers/NewStory"));
    auto homes = HomesOf(settingIn(story.child("story"), "lead"));
    if (auto act = actIn(story.child("story"), 0); !homes.empty() && homes[0] != settingIn(act, "place")) {
        std::vector<std::string> events;
        for (auto& event : GetEventsForIssue(homes[0])) events.push_back(event->ID);
        setSetting(act, "place", homes[0]);
        setSetting(act, "events", listed(events));
    }
    AddSeries(story, title);
}

// Makes a copy of the story. The copy has the same rooms, but only refers to them: their texts stay in the file of the original.
void QuenorWritersToolDataHandler::SaveCurrentSeriesAsNew() {
    auto copy = readXml(mText);
    replaceRoomsWithReferences(copy.child("story"));
    AddSeries(copy, mSeries->Title);
}

void QuenorWritersToolDataHandler::DeleteCurrentSeries() {
    TryToWrite([&] {
        if (auto other = storyWithRoomsOf(mFile); !other.empty())
            throw std::runtime_error(
                "\"" + other + "\" uses rooms of this story. Delete that story first, or move the rooms into its file");
        auto text = contentOf(mFile);
        auto copy = host().dataFile("Deleted stories")
            / (mFile.substr(mFile.rfind('/') + 1) + " " + storySetting(text, "number") + ".xml");
        replaceFile(copy, text);
        try {
            publish({{mFile, ""}});
        } catch (...) {
            if (hasResource(mFile, ".xml")) fs::remove(copy);
            throw;
        }
    });
    if (hasResource(mFile, ".xml")) return;
    mSeries = nullptr;
    IssueDelete();
}

std::string QuenorWritersToolDataHandler::DeletedTitle() const {
    auto files = deletedStories();
    return files.empty() ? "" : storySetting(readFile(files.back()), "title");
}

void QuenorWritersToolDataHandler::RestoreSeries() {
    TryToWrite([&] {
        auto files = deletedStories();
        if (files.empty()) return;
        auto story = readXml(readFile(files.back()));
        publishNew(story, settingIn(story.child("story"), "title"));
        fs::remove(files.back());
    });
    IssueDelete();
}

void QuenorWritersToolDataHandler::GiveSeries(const Guid& uniqueID) {
    Try([&] {
        auto given = giveStory(fileOf(uniqueID));
        mNews = "Give this file to the other person, who copies it to resources/Stories/ and starts the writers' tool: " + given.string();
    });
}

void QuenorWritersToolDataHandler::TakeGivenSeries() {
    for (auto& path : resourcesIn("Stories", givenStory)) {
        bool isTaken = TryToWrite([&] {
            std::string text;
            readResource(path, givenStory, text);
            auto title = takeGivenStory(text);
            removeResource(path, givenStory);
            mNews = "\"" + title + "\" is new. If it has rooms of its own, start the tool again: then they are built.";
        });
        if (!isTaken) mProblem = path + givenStory + " can't be added: " + mProblem;
    }
}

bool QuenorWritersToolDataHandler::Try(const std::function<void()>& what) {
    mProblem.clear();
    mNews.clear();
    try {
        what();
    } catch (std::exception& e) {
        mProblem = e.what();
        logError("The story isn't saved: " + mProblem);
        // Keeps only the first line of the error, because the page has space for one line.
        mProblem.resize(std::min(mProblem.size(), mProblem.find('\n')));
    }
    return mProblem.empty();
}

static constexpr auto tryoutProblem = "it is only tried out here";

bool QuenorWritersToolDataHandler::TryToWrite(const std::function<void()>& what) {
    return Try([&] {
        if (SequenceEditOnly) throw std::runtime_error(tryoutProblem);
        what();
    });
}

void QuenorWritersToolDataHandler::SwitchAct(int act) {
    mAct = act;
    ActChanged();
}

void QuenorWritersToolDataHandler::SwitchHero(const std::string& heroId) {
    mHero = heroId;
    ActChanged();
}

std::vector<std::shared_ptr<const Hero>> QuenorWritersToolDataHandler::Players() const {
    auto heroes = QuenorWritersToolActorLibrary::GetHeroes();
    std::erase_if(heroes, [this](auto& hero) { return !mSeries->ContainHero(hero->UniqueID); });
    return heroes;
}

// ---- changing the story

bool QuenorWritersToolDataHandler::IsFileUnchanged() const {
    std::string text;
    return !readResource(mFile, ".xml", text) || text == mFileText;    // if somebody has deleted the file, it is written again
}

bool QuenorWritersToolDataHandler::Show(const State& state) {
    Texts generated;
    bool isValid = Try([&] {
        generated = generatedFrom({{mFile, state.text}});
        Read(mSeries->UniqueID, generated);
    });
    if (!isValid) return IssueSave(), false;
    mText = state.text;
    mAct = std::min(state.act, ActCount() - 1);
    Save(generated);
    return true;
}

// True if somebody else has changed the file, and the tool can show the new version without losing any changes of the writer.
bool QuenorWritersToolDataHandler::HasNewVersion() const { return IsSaved() && !IsFileUnchanged(); }

// If the file can't be written, the writer's changes stay in the tool, which tries again later.
void QuenorWritersToolDataHandler::Save(const Texts& generated) {
    if (SequenceEditOnly) mProblem = tryoutProblem;
    else mIsSaved = Try([&] {
        if (!IsFileUnchanged())
            throw std::runtime_error("somebody else has changed this story. To see the new version, leave without your changes");
        writeStories({{mFile, mText}});
        mFileText = mText;
        writeGenerated(generated);
    });
    IssueSave();
}

void QuenorWritersToolDataHandler::SaveCurrentSeries() {
    if (HasNewVersion()) return ReadAgain();
    Texts generated;
    if (Try([&] { generated = generatedFrom({{mFile, mText}}); })) Save(generated);
    else IssueSave();
}

void QuenorWritersToolDataHandler::Change(const std::function<void(pugi::xml_node)>& how) {
    if (HasNewVersion()) return ReadAgain();
    State before{mText, mAct}, after = before;
    bool isDone = Try([&] {
        auto file = readXml(mText);
        how(file.child("story"));
        after.text = toText(file);
    });
    if (!isDone) return IssueSave();
    if (after.text == mText || !Show(after)) return;
    mUndoSteps.push_back(before);
    mRedoSteps.clear();
}

void QuenorWritersToolDataHandler::GoBack(std::vector<State>& from, std::vector<State>& to) {
    if (from.empty()) return;
    if (HasNewVersion()) return ReadAgain();
    State now{mText, mAct}, step = from.back();
    if (!Show(step)) return;                   // the step stays in the list, because it may be possible later
    from.pop_back();
    to.push_back(now);
}

void QuenorWritersToolDataHandler::ChangeAct(int act, const std::function<void(pugi::xml_node)>& how) {
    Change([&](pugi::xml_node story) { how(actIn(story, act)); });
}

void QuenorWritersToolDataHandler::UpdateCurrentIssueTitle(const std::string& newTitle) {
    Change([&](pugi::xml_node story) { setSetting(story, "title", newTitle); });
}

void QuenorWritersToolDataHandler::UpdateCurrentIssueSynopsis(const std::string& newSynopsis) {
    Change([&](pugi::xml_node story) { setSetting(story, "about", newSynopsis); });
}

// ---- comics

const WritersToolScene& QuenorWritersToolDataHandler::Scene(WritersToolSceneType type) const {
    auto* own = ownScene(*mSeries, type, mHero);
    return own ? *own : *mSeries->Scenes.find(type);
}

void QuenorWritersToolDataHandler::ChangeComic(WritersToolSceneType type, const std::function<void(pugi::xml_node)>& how) {
    Change([&](pugi::xml_node story) {
        auto comics = comicsOf(*mSeries);
        auto& comic = *std::ranges::find(comics, type, &ActComic::scene);
        std::string hero = ownScene(*mSeries, type, mHero) ? mHero : "";
        auto element = findComic(story, comic, hero);
        if (!element) element = addComic(story, comic, hero);
        how(element);
        if (!element.child("panel")) removeElement(element);
    });
}

void QuenorWritersToolDataHandler::ChangePanel(
    WritersToolSceneType type, int number, const std::function<void(WritersToolScenePanel&)>& how) {
    auto* panel = Scene(type).ScenePanels.find(number);
    if (!panel) return;                        // the panel may just have been deleted
    auto before = *panel, after = before;
    how(after);
    ChangeComic(type, [&](pugi::xml_node comic) { writePanel(panelsIn(comic).at(std::size_t(number)), &before, after); });
}

// ---- acts

namespace {

const MapLocation* findPlace(const std::string& id) {
    for (auto& region : MapData::All()) for (auto& place : region->MapLocations) if (place.LocationID == id) return &place;
    return nullptr;
}

using Tarnwick::NAS::EventData;

std::vector<std::shared_ptr<const EventData>> GetAllEvents(const std::function<bool(const EventData&)>& isWanted) {
    std::vector<std::shared_ptr<const EventData>> events;
    std::set<std::string> laterVisits;         // events that replace a won event in the same room; the game starts them by itself
    for (auto& path : resourcesIn(mEventsPath, ".xml")) {
        auto event = ResourceContainer::GetEvent(path.substr(path.rfind('/') + 1));
        if (event && !event->NextVisitID.empty()) laterVisits.insert(event->NextVisitID);
        if (event && isWanted(*event)) events.push_back(event);
    }
    std::erase_if(events, [&](auto& event) { return laterVisits.contains(event->ID); });
    return events;
}

}

std::vector<std::string> QuenorWritersToolDataHandler::OwnEvents(int number) const {
    auto& act = mSeries->Issues.at(std::size_t(number));
    std::vector<std::string> ids;
    for (auto& id : act.OnBoardingEvents) ids.push_back(id);
    for (auto& each : act.SubStoryEvents) ids.push_back(each.SubStoryEvent);
    for (auto& [id, isOn] : act.ThemedEvents) ids.push_back(id);
    for (auto& each : act.AlterEgoEvents) if (!std::ranges::count(ids, each.AlterEgoEvent.str())) ids.push_back(each.AlterEgoEvent);
    return ids;
}

static std::set<EventLocation> spotsIn(const std::string& placeId) {
    auto* place = findPlace(placeId);
    auto spots = place ? loadTemplate("Prefabs/EventGroup/" + place->MarkerGroup.str()) : nullptr;
    std::set<EventLocation> kinds;
    if (spots)
        for (auto& spot : spots->findAllBelow<Tarnwick::MissionSystem::EventObjectiveMarker>(Find::All)) kinds.insert(spot->Location());
    return kinds;
}

static bool IsValidEvent(const std::set<EventLocation>& spots, const Tarnwick::NAS::EventData& event) {
    return std::ranges::any_of(event.EventSpawnLocations, [&](auto kind) { return spots.contains(kind); });
}

std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> QuenorWritersToolDataHandler::GetEventsForIssue(
    const std::string& place, QuenorWritersToolEventType type) {
    return GetAllEvents([type, spots = spotsIn(place)](auto& event) {
        bool isMeant = type == QuenorWritersToolEventType::Themed ? event.MissionEventType == MissionEventType::Themed
                                                                  : event.ID.str().starts_with("G_");
        return isMeant && !event.IsNewEvent && IsValidEvent(spots, event);         // IsNewEvent: happens in the street, not in a room
    });
}

std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> QuenorWritersToolDataHandler::Endings(int act) const {
    auto file = readXml(mText);
    auto element = actIn(file.child("story"), act);
    auto own = ownEndsOf(element);
    return GetAllEvents([&](auto& event) {
        auto written = element.find_child_by_attribute("event", event.ID.str().c_str());
        bool isFollower = written.attribute("name") && !std::ranges::count(own, event.ID.str());
        return event.MissionEventType == MissionEventType::StoryBeat && !isFollower;
    });
}

std::vector<std::string> QuenorWritersToolDataHandler::HomesOf(const std::string& who) {
    auto actor = QuenorWritersToolActorLibrary::GetActor(who);
    auto homes = actor ? actor->GetRelatedActors(QuenorWritersToolTag::Location) : List<Text>();
    return {homes.begin(), homes.end()};
}

void QuenorWritersToolDataHandler::UpdateCurrentIssue(const StoryRole& role, const std::string& who) {
    Change([&](pugi::xml_node story) {
        if (role.HasOwnActor(*mSeries, mHero))
            return setCast(story, mHero, role.castSetting, who == role.UsualActor(*mSeries, mHero) ? "" : who);
        // A <cast> can name the same person as the story. Without removing this setting, its hero would keep the old person.
        for (auto& [hero, cast] : mSeries->Actors) if (!role.HasOwnActor(*mSeries, hero)) setCast(story, hero, role.castSetting, "");
        QuenorWritersToolIssueWrangler::UpdateIssue(story, role, who);
    });
}

void QuenorWritersToolDataHandler::MoveAct(int number, const std::string& place, const std::string& time) {
    ChangeAct(number, [&](pugi::xml_node act) {
        forgetUsualPlaces(act);
        auto before = settingIn(act, "place"), events = settingIn(act, "events");
        setSetting(act, "place", place);
        setSetting(act, "time", time, "place");
        if (before == place) return;
        // Events that were also possible in the old place stay as they were, on or off. All others are switched on.
        std::set<std::string> possibleBefore;
        for (auto& event : GetEventsForIssue(before)) possibleBefore.insert(event->ID);
        std::vector<std::string> all, chosen;
        for (auto& event : GetEventsForIssue(place)) {
            all.push_back(event->ID);
            if (!possibleBefore.contains(event->ID) || std::ranges::count(split(events, ','), event->ID.str())) chosen.push_back(event->ID);
        }
        setSetting(act, "events", listed(chosen.empty() ? all : chosen));      // without any events, the act would never end
    });
}

void QuenorWritersToolDataHandler::AddAct() {
    Change([&](pugi::xml_node story) {
        auto draft = readXml(contentOf("Makers/NewStory"));
        addElement(story, actIn(draft.child("story"), ActCount()), actIn(story, ActCount() - 1));
    });
}

void QuenorWritersToolDataHandler::RemoveAct(int act) { ChangeAct(act, removeElement); }

static void replaceAct(pugi::xml_node act, pugi::xml_node by) {
    addElement(act.parent(), by, act);
    removeElement(act);
}

void QuenorWritersToolDataHandler::TakeAct(int act, const Record& from, int number) {
    ChangeAct(act, [&](pugi::xml_node element) {
        auto other = readXml(contentOf(fileOf(from->UniqueID)));
        replaceRoomsWithReferences(other.child("story"));
        replaceAct(element, actIn(other.child("story"), number));
    });
}

void QuenorWritersToolDataHandler::SwapActs(int act, int other) {
    Change([&](pugi::xml_node story) {
        auto first = actIn(story, std::min(act, other)), second = actIn(story, std::max(act, other));
        addElement(story, second, first);
        replaceAct(second, first);
        removeElement(first);
    });
}

std::vector<std::string> QuenorWritersToolDataHandler::OwnEnds(int act) const {
    return ownEndsOf(actIn(readXml(mText).child("story"), act));
}
bool QuenorWritersToolDataHandler::HasSharedEnd(int act) const { return bool(sharedEndOf(actIn(readXml(mText).child("story"), act))); }

std::string QuenorWritersToolDataHandler::AddRoom(int act, NewEvent kind) {
    struct Design { const char *event, *file, *name, *star; };
    static constexpr Design designs[] = {{"N_", "NewRoom", "NewRoom", "NEW_"}, {"G_", "NewEvent", "NewEvent", "NEW_"},
        {"S_", "NewRoom", "NewEnd", "NEW_END_"}};
    auto& design = designs[int(kind)];
    static const std::map<std::string, std::string> usualPlaces{{"Park", "Park"}, {"Docks", "Dockside"}};
    auto place = usualPlaces.find(mSeries->Issues.at(std::size_t(act)).MapRegionID);
    auto event = freeEventId(design.event + storySetting(mText, "number") + std::to_string(act + 1)), number = event.substr(2);
    auto room = contentOf(std::string("Makers/") + design.file);
    std::map<std::string, std::string> words{{"$event", event}, {"$name", design.name + number}, {"$star", design.star + number},
        {"\n", "\n    "}, {"$place", place == usualPlaces.end() ? "Street" : place->second}};
    for (auto& [what, by] : words)
        for (std::size_t at = 0; (at = room.find(what, at)) != room.npos; at += by.size()) room.replace(at, what.size(), by);
    ChangeAct(act, [&](pugi::xml_node element) { addEvent(element, readXml(room).first_child()); });
    return event;
}
