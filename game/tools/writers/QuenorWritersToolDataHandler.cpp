#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "engine/core/Describe.h"
#include "engine/core/Parts.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Input.h"
#include "engine/system/Files.h"
#include "game/MissionsEngine/MapData.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/writers/CastAndThings.h"
#include "game/tools/writers/QuenorWritersToolIssueWrangler.h"
#include "game/world/events/EventMarkers.h"
#include "generators/Backdrops.h"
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
    panel.Picture = from.Picture;
    for (auto& line : from.Dialogue)
        panel.SpeechBubbles.push_back({line.Column, line.Row, line.Text, line.Type, line.Tail, line.overriderTexts});
    for (auto& id : from.Props) panel.Props.emplace_back(own<WritersToolProp>())->UniqueObjectID = id;
    return panel;
}

std::string QuenorWritersToolDataHandler::ThingIn(const WritersToolScenePanel& panel) {
    for (auto& prop : panel.Props) if (prop && !prop->UniqueObjectID.empty()) return prop->UniqueObjectID;
    return "";
}

// In panels with two people, the second person takes the first slot for things, so the thing goes into the next slot. "Give" and "Ahead"
// panels are an exception: there, the thing that is given or seen has the first slot.
void QuenorWritersToolDataHandler::PutThing(WritersToolScenePanel& panel, const std::string& id) {
    panel.Props = EMPTY;
    if (id.empty()) return;
    bool isThingFirst = panel.Kind() == "ComicPanel_Give" || panel.Kind().starts_with("ComicPanel_Ahead");
    if (panel.Characters.size() > 1 && !isThingFirst) panel.Props.emplace_back(own<WritersToolProp>());
    panel.Props.emplace_back(own<WritersToolProp>())->UniqueObjectID = id;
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

// Switches to another state of the story, and saves it. If this state would make the stories invalid, keeps the old one, and returns false.
// Also returns false if somebody else has added or removed panels: then the switch can't be undone.
bool QuenorWritersToolDataHandler::GoTo(const State& step) {
    auto before = CurrentState();
    mSeries = step.series;
    mCovers = step.covers;
    mAct = step.act;
    SaveCurrentSeries(step.text);
    if (!mIsRefused) return !mHasMergedPanels;
    mSeries = before.series;
    mCovers = before.covers;
    mAct = before.act;
    return false;
}

// If the story couldn't be saved, tries again every few seconds, because a full disk may have free space later.
void QuenorWritersToolDataHandler::Step(float seconds) {
    constexpr float pause = 3;
    if (IsSaved() || input().focused() || (mSecondsSinceSave += seconds) < pause) return;
    mSecondsSinceSave = 0;
    SaveCurrentSeries();
}

bool QuenorWritersToolDataHandler::Leave() {
    if (IsSaved()) return true;
    SaveCurrentSeries();
    return IsSaved() || (mHasUnsavedCopy = Try([&] { replaceFile(unsavedCopy(mFile), TextWithChanges()); }));
}

void QuenorWritersToolDataHandler::ForgetChanges() {
    mSeries = mSaved;
    mCovers = mSavedCovers;
    RemoveUnsavedCopy();
}

void QuenorWritersToolDataHandler::RemoveUnsavedCopy() {
    std::error_code none;
    if (std::exchange(mHasUnsavedCopy, false)) fs::remove(unsavedCopy(mFile), none);
}

void QuenorWritersToolDataHandler::Read(const Guid& uniqueID) {
    auto played = ResourceContainer::GetISeries(uniqueID);
    auto file = fileOf(uniqueID);
    auto series = std::make_shared<Series>(*played);
    series->Issues = EMPTY;
    for (auto& act : played->IssuesList()) series->Issues.push_back(*act);
    auto read = [](const std::string& name, WritersToolScene& scene) {
        auto comic = name.empty() ? nullptr : ResourceContainer::LoadHeroOverride(name);
        if (comic) for (auto& panel : comic->Panels) scene.ScenePanels[int(scene.ScenePanels.size())] = ConvertToScenePanel(panel);
    };
    for (auto& comic : comicsOf(*series)) {
        read(comic.generatedName(*series), series->Scenes[comic.scene]);
        for (auto& own : series->HeroSequenceOverrides)
            if (auto name = comic.generatedName(*series, own.HeroID.str()); !name.empty()) read(name, own.Scenes[comic.scene]);
    }
    mFile = file;
    mHasUnsavedCopy = false;
    mText = contentOf(file);
    mSeries = mSaved = series;
    mCovers = mSavedCovers = sharedRecord<SeriesPictures>("Data/Stories/" + series->GetResourceId().str());
}

bool QuenorWritersToolDataHandler::LoadSeries(Guid uniqueID) {
    if (!Leave()) return false;
    ReadStories();
    auto played = ResourceContainer::GetISeries(uniqueID);
    if (!played || played->IsFreeRoam) return false;
    Read(uniqueID);
    mHero = mSeries->Hero;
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

void QuenorWritersToolDataHandler::ReadAgain() {
    auto [act, hero] = std::pair(mAct, mHero);
    LoadSeries(mSeries->UniqueID);
    mAct = std::min(act, ActCount() - 1);
    mHero = hero;
}

// Returns the file name for a new story. If a name began with a dot, the file would be hidden from the writers.
static std::string fileFor(const std::string& title) {
    auto name = StringExtensions::ToResourceName(title).str();
    return name.starts_with('.') ? "Story" + name : name;
}

// Writes a new story. If another story has the same title, adds a number to the title, because the names of the story's file and comics are
// made from it.
static void publishNew(StoryText text, const std::string& title) {
    std::set<std::string> names;
    for (auto& path : resourcesIn("Stories", ".xml")) {
        names.insert(StringExtensions::ToResourceName(storySetting(contentOf(path), "title")));
        names.insert(path.substr(path.rfind('/') + 1));
    }
    auto freeTitle = title;
    auto isTaken = [&] { return names.contains(StringExtensions::ToResourceName(freeTitle)) || names.contains(fileFor(freeTitle)); };
    for (int i = 2; isTaken(); ++i) freeTitle = title + " " + std::to_string(i);
    text.Set(0, "title", freeTitle);
    auto file = "Stories/" + fileFor(freeTitle);
    try {
        publish({{file, text.str()}});
    } catch (...) {
        removeResource(file, ".xml");
        throw;
    }
}

// Writes a new draft, and returns its number. Saved games identify a story by its number, so no number is used twice, not even that of a
// deleted story.
static int publishDraft(StoryText text, const std::string& title) {
    int number = 0;
    auto count = [&](const std::string& story) { number = std::max(number, std::atoi(storySetting(story, "number").c_str())); };
    for (auto& path : resourcesIn("Stories", ".xml")) count(contentOf(path));
    for (auto& file : deletedStories()) count(readFile(file));
    text.Set(0, "number", std::to_string(++number));
    text.Set(0, "isDraft", "true");
    publishNew(text, title);
    return number;
}

bool QuenorWritersToolDataHandler::IsUntitled(const std::string& title) { return isBlank(title) || title == DefaultTitle; }

// Changes that couldn't be saved are kept in copies of the stories. First writes these copies into the files of their stories; if somebody
// else has changed a file since, the copy becomes a new draft. Then reads all stories, and updates what is generated from them.
void QuenorWritersToolDataHandler::ReadStories() {
    std::error_code none;
    for (auto& path : resourcesIn("Stories", ".xml")) {
        auto copy = unsavedCopy(path);
        if (fs::exists(copy, none)) Try([&] {
            StoryText story(readFile(copy));
            if (fs::last_write_time(copy) > fs::last_write_time(findResource(path, ".xml"))) publish({{path, story.str()}});
            else if (story.str() != contentOf(path)) {
                story.ReplaceRoomsWithReferences();
                publishDraft(story, story.Get(0, "title"));
            }
            fs::remove(copy);
        });
    }
    Try([] { publish({}); });
}

void QuenorWritersToolDataHandler::AddSeries(const StoryText& text, const std::string& title) {
    int number = 0;
    if (!TryToWrite([&] { number = publishDraft(text, title); })) return;
    if (LoadSeries(*Guid::of(storyGuid(number, 0)))) IssueCreated();
}

// The first act of the new story takes place where the story's main hero, the lead, is at home.
void QuenorWritersToolDataHandler::CreateNewSeries(const std::string& title) {
    StoryText story(contentOf("Makers/NewStory"));
    auto homes = HomesOf(story.Get(0, "lead"));
    if (!homes.empty() && homes[0] != story.Get(1, "place")) {
        std::vector<std::string> events;
        for (auto& event : GetEventsForIssue(homes[0])) events.push_back(event->ID);
        story.Set(1, "place", homes[0]);
        story.Set(1, "events", listed(events));
    }
    AddSeries(story, title);
}

// Makes a copy of the story. The copy has the same rooms, but only refers to them: their texts stay in the file of the original.
void QuenorWritersToolDataHandler::SaveCurrentSeriesAsNew() {
    StoryText copy(contentOf(mFile));
    copy.ReplaceRoomsWithReferences();
    AddSeries(copy, mSeries->Title);
}

void QuenorWritersToolDataHandler::DeleteCurrentSeries() {
    TryToWrite([&] {
        auto text = contentOf(mFile);
        auto copy = host().dataFile("Deleted stories")
            / (mFile.substr(mFile.rfind('/') + 1) + " " + StoryText(text).Get(0, "number") + ".xml");
        replaceFile(copy, text);
        try {
            publish({{mFile, ""}});
        } catch (...) {
            if (hasResource(mFile, ".xml")) fs::remove(copy);
            throw;
        }
    });
    if (hasResource(mFile, ".xml")) return;
    mSeries = mSaved = nullptr;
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
        StoryText text(readFile(files.back()));
        publishNew(text, text.Get(0, "title"));
        fs::remove(files.back());
    });
    IssueDelete();
}

bool QuenorWritersToolDataHandler::Try(const std::function<void()>& what) {
    mProblem.clear();
    mIsRefused = false;
    try {
        what();
    } catch (std::exception& e) {
        mIsRefused = dynamic_cast<InvalidChange*>(&e);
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

void QuenorWritersToolDataHandler::Change(const std::function<void(Series&, SeriesPictures&)>& how) {
    auto changed = std::make_shared<Series>(*mSeries);
    auto covers = std::make_shared<SeriesPictures>(*mCovers);
    how(*changed, *covers);
    updateHeroCasts(*mSeries, *changed);
    numberPictures(*changed);
    bool isSame = toXml(*changed) == toXml(*mSeries), isSameCover = toXml(*covers) == toXml(*mCovers);
    if (isSame && isSameCover) return;
    auto before = CurrentState();
    if (!GoTo({isSame ? mSeries : changed, isSameCover ? mCovers : covers, mAct, ""})) return;
    mUndoSteps.push_back(before);
    mRedoSteps.clear();
}

void QuenorWritersToolDataHandler::GoBack(std::vector<State>& from, std::vector<State>& to) {
    if (from.empty()) return;
    auto before = CurrentState(), step = from.back();
    from.pop_back();
    // If somebody else has changed the file, whole acts can't be restored.
    if (!IsFileUnchanged() && step.changesWholeActs) return from.clear();
    before.changesWholeActs = step.changesWholeActs;
    if (GoTo(step)) to.push_back(before);
    else if (mIsRefused) from.push_back(step); // the step stays in the list, because undoing or redoing it may be possible later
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
    if (!act.AlterEgoEvents.empty()) ids.push_back(act.AlterEgoEvents[0].AlterEgoEvent);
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

std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> QuenorWritersToolDataHandler::Endings() {
    return GetAllEvents([](auto& event) { return event.MissionEventType == MissionEventType::StoryBeat; });
}

std::vector<std::string> QuenorWritersToolDataHandler::HomesOf(const std::string& who) {
    auto actor = QuenorWritersToolActorLibrary::GetActor(who);
    auto homes = actor ? actor->GetRelatedActors(QuenorWritersToolTag::Location) : List<Text>();
    return {homes.begin(), homes.end()};
}

void QuenorWritersToolDataHandler::UpdateCurrentIssue(const StoryRole& role, const std::string& who) {
    Change([&](Series& series) {
        if (role.HasOwnActor(series, mHero)) role.SetActor(series, mHero, who);
        else QuenorWritersToolIssueWrangler::UpdateIssue(series, role, who);
    });
}

// Chooses the act's general events after a change of its place. Events that were also possible in the old place stay as they were, on or
// off. All other events are switched on.
static void UpdateEvents(SeriesIssue& issue, const std::string& place) {
    using Events = QuenorWritersToolDataHandler;
    std::set<std::string> possibleBefore;
    for (auto& event : Events::GetEventsForIssue(issue.MapLocationID)) possibleBefore.insert(event->ID);
    auto before = std::exchange(issue.GeneralEvents, EMPTY);
    auto now = Events::GetEventsForIssue(place);
    auto isOn = [&](auto& event) {
        auto* was = before.find(event->ID.str());
        return was ? *was : !possibleBefore.contains(event->ID);
    };
    bool happensAnything = std::ranges::any_of(now, isOn); // false: all events are switched on, because an act without events never ends
    for (auto& event : now) issue.GeneralEvents[event->ID.str()] = !happensAnything || isOn(event);
}

void QuenorWritersToolDataHandler::MoveAct(int act, const std::string& place, const std::string& time) {
    Change([&](Series& series) {
        auto& issue = series.Issues.at(std::size_t(act));
        auto before = backdropFor(issue.MapLocationID, issue.MapTime), after = backdropFor(place, time);
        for (auto& comic : comicsOf(series)) {
            if (comic.act != act) continue;
            auto move = [&](WritersToolScene& scene) {
                for (auto& [number, panel] : scene.ScenePanels)
                    if (panel.Background == before) panel.Background = after;
            };
            move(series.Scenes[comic.scene]);
            for (auto& own : series.HeroSequenceOverrides) if (auto* scene = own.Scenes.find(comic.scene)) move(*scene);
        }
        if (issue.MapLocationID != place) UpdateEvents(issue, place);
        issue.MapLocationID = place;
        issue.MapTime = time;
    });
}

void QuenorWritersToolDataHandler::TakeAct(int act, const Record& from, int number) {
    StoryText other(contentOf(fileOf(from->UniqueID)));
    other.ReplaceRoomsWithReferences();
    SetAct(act, other.Act(number + 1));
}

std::string QuenorWritersToolDataHandler::AddRoom(int act, NewEvent kind) {
    struct Design { const char *event, *file, *name, *star; };
    static constexpr Design designs[] = {{"N_", "NewRoom", "NewRoom", "NEW_"}, {"G_", "NewEvent", "NewEvent", "NEW_"},
        {"S_", "NewRoom", "NewEnd", "NEW_END_"}};
    auto& design = designs[int(kind)];
    static const std::map<std::string, std::string> usualPlaces{{"Park", "Park"}, {"Docks", "Dockside"}};
    auto place = usualPlaces.find(mSeries->Issues.at(std::size_t(act)).MapRegionID);
    if (!IsSavedInFile()) SaveCurrentSeries(); // saves first, because the room is added to the text of the file
    if (!IsSavedInFile()) return "";
    StoryText story(contentOf(mFile));
    auto event = freeEventId(design.event + story.Get(0, "number") + std::to_string(act + 1)), number = event.substr(2);
    auto room = contentOf(std::string("Makers/") + design.file);
    std::map<std::string, std::string> words{{"$event", event}, {"$name", design.name + number}, {"$star", design.star + number}};
    words["$place"] = place == usualPlaces.end() ? "Street" : place->second;
    for (auto& [what, by] : words) if (auto at = room.find(what); at != room.npos) room.replace(at, what.size(), by);
    story.AddRoom(act + 1, room);
    SetAct(act, story.Act(act + 1));
    return event;
}

void QuenorWritersToolDataHandler::SetAct(int act, const std::string& text) {
    ChangeText([&](StoryText& story) { story.SetAct(act + 1, text); });
}

void QuenorWritersToolDataHandler::SwapActs(int act, int other) {
    ChangeText([&](StoryText& story) {
        auto first = story.Act(act + 1), second = story.Act(other + 1);
        story.SetAct(act + 1, second);
        story.SetAct(other + 1, first);
    });
}

// Changes the text of the file, and reads the story again. Undo restores the old text.
void QuenorWritersToolDataHandler::ChangeText(const std::function<void(StoryText&)>& how) {
    if (!IsSavedInFile()) SaveCurrentSeries();
    if (!IsSavedInFile()) return;
    if (contentOf(mFile) != mText) ReadAgain();
    auto before = CurrentState();
    before.changesWholeActs = true;
    bool isDone = Try([&] {
        StoryFilesLock lock;
        if (contentOf(mFile) != mText) throw std::runtime_error("somebody else is writing into it: try again");
        StoryText changed(mText);
        how(changed);
        publish({{mFile, changed.str()}});
        Read(mSeries->UniqueID);
    });
    mAct = std::clamp(mAct, 0, ActCount() - 1);
    if (isDone) {
        mUndoSteps.push_back(before);
        mRedoSteps.clear();
    }
    IssueSave();
}

// ---- saving the story in its file

namespace {

// Writes settings of an act, or of the story itself, into the text of the file. Only writes settings that have changed since the last save.
struct Differences {
    StoryText& text;
    int act;                                   // one-based; 0: the story itself

    void Set(const char* name, const std::string& before, const std::string& now, const char* part = "", const char* after = "") const {
        if (before != now) text.Set(act, name, now, part, after);
    }
    void SetCover(const CoverPicture& before, const CoverPicture& now) const {
        auto fileName = [](const std::string& drawing) { return drawing.substr(drawing.rfind('/') + 1); };
        Set("scene", fileName(before.Scene), fileName(now.Scene), "cover");
        Set("thing", fileName(before.Thing), fileName(now.Thing), "cover");
        Set("pose", before.Pose, now.Pose, "cover");
        Set("face", before.Face, now.Face, "cover");
    }
};

std::string playersOf(const Series& series) {                  // returns the ids of the heroes who can play the story; empty if all can
    return series.Heroes.size() == QuenorWritersToolActorLibrary::GetHeroes().size() ? "" : listed(series.Heroes);
}

template<class All, class Name = std::identity> std::string listEnabled(const All& all, Name name = {}) {
    std::string text;
    // The number says how often the name is listed: a mood can be listed several times.
    for (auto& [key, isOn] : all) for (int n = isOn; n > 0; --n) addTo(text, name(key));
    return text;
}

}

void QuenorWritersToolDataHandler::WriteStorySettings(StoryText& text) const {
    auto &before = *mSaved, &now = *mSeries;
    Differences story{text, 0};
    story.Set("title", before.Title, now.Title);
    story.Set("about", before.Synopsis, now.Synopsis);
    for (auto& role : storyRoles()) {
        story.Set(role.setting, before.*role.seriesMember, now.*role.seriesMember, "", "mastermind");
        for (auto& [hero, cast] : now.Actors) {
            auto own = [&, who = hero](const Series& series) { return role.HasOwnActor(series, who) ? role.ActorFor(series, who) : ""; };
            if (own(before) != own(now)) text.SetCast(hero, role.castSetting, own(now));
        }
    }
    story.Set("object", before.MacGuffin, now.MacGuffin);
    story.Set("heroes", playersOf(before), playersOf(now));
    auto isDraft = [](const Series& series) { return series.Availability == Availability::Available ? "" : "true"; };
    story.Set("isDraft", isDraft(before), isDraft(now));
    story.SetCover(mSavedCovers->Series, mCovers->Series);
}

void QuenorWritersToolDataHandler::WriteActSettings(StoryText& text, int number) const {
    auto at = std::size_t(number);
    auto &before = mSaved->Issues.at(at), &now = mSeries->Issues.at(at);
    auto &oldCover = mSavedCovers->Issues.at(at), &cover = mCovers->Issues.at(at);
    Differences act{text, number + 1};
    act.Set("title", oldCover.Title, cover.Title);
    act.Set("about", before.IssueSynopsis, now.IssueSynopsis);
    act.Set("place", before.MapLocationID, now.MapLocationID);
    act.Set("time", before.MapTime, now.MapTime);
    act.Set("events", listEnabled(before.GeneralEvents), listEnabled(now.GeneralEvents));
    act.Set("moods", listEnabled(before.PedestrianMoodData, nameOf<Mood>), listEnabled(now.PedestrianMoodData, nameOf<Mood>));
    act.Set("guests", listed(guestsOf(*mSaved, number)), listed(guestsOf(*mSeries, number)), "", "moods");
    act.SetCover(oldCover, cover);
    for (auto& [event, isOn] : now.ThemedEvents)
        if (auto* was = before.ThemedEvents.find(event); was ? *was != isOn : isOn) text.SetEvent(act.act, event, isOn);
    if (before.StoryEvents != now.StoryEvents && !now.StoryEvents.empty()) text.SetLastRoom(act.act, now.StoryEvents[0]);
}

std::string QuenorWritersToolDataHandler::TextWithChanges() {
    std::string file;
    StoryText text(readResource(mFile, ".xml", file) ? file : mText); // if somebody has deleted the file, it is made again from mText
    WriteStorySettings(text);
    for (int act = 0; act < int(mSeries->Issues.size()); ++act) WriteActSettings(text, act);
    for (auto& comic : comicsOf(*mSeries)) {
        auto writeComic = [&](const std::string& hero) {
            auto before = panelsOf(*mSaved, comic, hero), now = panelsOf(*mSeries, comic, hero);
            mHasMergedPanels |= text.SetPanels(comic.act + 1, {comic.name, hero}, before, now, mText);
        };
        writeComic("");
        for (auto& own : mSeries->HeroSequenceOverrides) writeComic(own.HeroID);
    }
    return text.str();
}

bool QuenorWritersToolDataHandler::IsSavedInFile() const { return !SequenceEditOnly && IsSaved() && hasResource(mFile, ".xml"); }

bool QuenorWritersToolDataHandler::IsFileUnchanged() const {
    std::string fileText;
    return readResource(mFile, ".xml", fileText) && fileText == mText;
}

// If the story's file can't be written, the writer's changes stay in the tool, which tries again later.
void QuenorWritersToolDataHandler::SaveCurrentSeries(const std::string& newText) {
    mHasMergedPanels = false;
    if (SequenceEditOnly) {
        mSaved = mSeries;
        mSavedCovers = mCovers;
        mProblem = tryoutProblem;
        return IssueSave();
    }
    Try([&] {
        StoryFilesLock lock;
        bool isFileUnchanged = IsFileUnchanged();
        auto text = newText.empty() || !isFileUnchanged ? TextWithChanges() : newText;
        publish({{mFile, text}}, [&] {
            mSaved = mSeries;
            mSavedCovers = mCovers;
            mText = text;
            RemoveUnsavedCopy();
            if (isFileUnchanged) return;
            mUndoSteps.clear();                // no more undo, because it would remove what somebody else has written
            mRedoSteps.clear();
        });
        // Updates the story with the data that `publish` has generated from its file: the cast for each hero, the regions of the places.
        auto now = std::make_shared<Series>(*mSeries);
        if (auto generatedSeries = ResourceContainer::GetISeries(now->UniqueID)) {
            now->Actors = generatedSeries->Actors;
            now->EventIssues = generatedSeries->EventIssues;
            now->SelectedAlly = generatedSeries->SelectedAlly;
            now->SelectedMasterminds = generatedSeries->SelectedMasterminds;
            now->SelectedVillains = generatedSeries->SelectedVillains;
            auto own = std::exchange(now->HeroSequenceOverrides, generatedSeries->HeroSequenceOverrides);
            for (auto& each : now->HeroSequenceOverrides)
                if (auto old = std::ranges::find(own, each.HeroID, &HeroSequenceOverride::HeroID); old != own.end())
                    each.Scenes = old->Scenes;
            for (auto& act : generatedSeries->IssuesList()) now->Issues.at(std::size_t(act->IssueNumber)) = *act;
        }
        mSeries = mSaved = now;
    });
    // Shows panels that somebody else has added. Earlier steps can't be undone then, because that would remove these panels.
    if (mHasMergedPanels && mProblem.empty()) ReadAgain();
    IssueSave();
}
