#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "engine/core/Describe.h"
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
#include "game/world/events/EventMarkers.h"
#include "tools/Backdrops.h"
#include "tools/PictureNumber.h"
#include "tools/Storybook.h"
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <set>

DESCRIBE(QuenorWritersToolDataHandler)

namespace {

constexpr std::string_view panelPrefix = "ComicPanel_";
constexpr auto library = "WritersTool/SeriesData/SeriesLibrary";

// The comics around each act, and what they are called in its file.
struct ActComic {
    WritersToolSceneType scene;
    int act;
    const char *name, *part;                   // in the story's file, and in what the game makes of it
    std::string designed(const Series& series) const {
        auto& heroes = series.Issues.at(std::size_t(act)).CharacterStorys;
        if (name == std::string("intro")) return heroes.empty() ? "" : heroes[0].IntroEvent.str();
        if (name == std::string("outro")) return heroes.empty() ? "" : heroes[0].OutroEvent.str();
        auto* finale = series.HeroSequenceOverrides.empty() ? nullptr : series.HeroSequenceOverrides[0].Sequences.find(scene);
        return finale ? finale->str() : "";
    }
};
const std::vector<ActComic>& actComics() {
    using enum WritersToolSceneType;
    static const std::vector<ActComic> all{{Issue1Intro, 0, "intro", "Intro"}, {Issue1StoryEventIntro, 0, "finale", "Finale"}, {Issue1Outro, 0, "outro", "Outro"},
        {Issue2Intro, 1, "intro", "Intro"}, {Issue2StoryEventIntro, 1, "finale", "Finale"}, {Issue2Outro, 1, "outro", "Outro"},
        {Issue3Intro, 2, "intro", "Intro"}, {Issue3StoryEventIntro, 2, "finale", "Finale"}, {Issue3Outro, 2, "outro", "Outro"}};
    return all;
}

// ---- a panel as its file tells it

std::string joined(const List<engine::Text>& all) {
    std::string text;
    for (auto& one : all) if (!one.empty()) text += (text.empty() ? "" : ", ") + one.str();
    return text;
}

bool isCaption(const WritersToolSpeechBubble* bubble) { return bubble && nameOf(bubble->BubbleType).starts_with("Caption"); }

// What a place for words is called: a caption has the left one while nobody speaks there.
std::string lineAt(WritersToolScenePanel& panel, const WritersToolSpeechBubble& bubble) {
    auto said = [&](int row) {
        auto* there = panel.GetSpeechBubbleAtPosition(0, row);
        return there && !there->BubbleText.empty() ? there : nullptr;
    };
    if (bubble.ColumnID > 0) return "right";
    if (bubble.RowID > 0) return said(0) && !isCaption(said(0)) ? "tells" : "under";
    return isCaption(&bubble) ? "tells" : "left";
}

std::string facesOf(const WritersToolScenePanel& panel) {
    std::string faces;
    int last = -1;
    for (auto& [slot, face] : panel.FacialExp) if (!face.empty()) last = std::max(last, slot);
    for (int slot = 0; slot <= last; ++slot) {
        auto* face = panel.FacialExp.find(slot);
        faces += (slot ? ", " : "") + (face && !face->empty() ? std::string(nameOf(face->back().CharacterBlendShape)) : "");
    }
    return faces;
}

std::string rounded(Vector2 point) { return std::to_string(std::lround(point.x)) + " " + std::to_string(std::lround(point.y)); }

StoryPanel written(WritersToolScenePanel panel, const std::string& usualPlace) {
    auto who = joined(panel.Characters), as = panel.Kind().substr(panelPrefix.size());
    std::map<std::string, std::string> says;
    StoryPanel made;
    for (auto& bubble : panel.SpeechBubbles) {
        if (bubble.BubbleText.empty()) continue;
        auto line = lineAt(panel, bubble);
        auto usual = line == "left" || line == "right" ? QuenorSpeechBubbleType::Default : QuenorSpeechBubbleType::Caption;
        says[line] = bubble.BubbleText;
        if (bubble.BubbleType != usual) says[line + "As"] = nameOf(bubble.BubbleType);
        if (bubble.Tail.HasMoved) made.tails.push_back({{"of", line}, {"from", rounded(bubble.Tail.Position)}, {"to", rounded(bubble.Tail.Tip())}});
        for (auto& words : bubble.overriderTexts) {
            std::pair<std::string, std::string> hero("hero", nameOf(words.heroID));
            auto own = std::ranges::find(made.own, hero, [](auto& each) { return each.front(); });
            if (own == made.own.end()) own = made.own.insert(own, {hero});
            own->emplace_back(line, words.overriderText);
        }
    }
    auto add = [&](const char* name, const std::string& value) { if (!value.empty()) made.settings.emplace_back(name, value); };
    add("who", who);
    add("thing", QuenorWritersToolDataHandler::ThingIn(panel));
    add("as", as == (who.empty() ? "StarMiddle" : "Talk") ? "" : as);
    add("camera", panel.Camera());
    add("faces", facesOf(panel));
    add("place", panel.Background == usualPlace ? "" : panel.Background.str());
    for (std::string line : {"left", "right", "tells", "under"}) {
        add(line.c_str(), says[line]);
        add((line + "As").c_str(), says[line + "As"]);
    }
    return made;
}

std::string lookOf(const Series& series, const ActComic& comic) {
    return series.Issues.at(std::size_t(comic.act)).UniqueID.str() + comic.part;
}

std::vector<StoryPanel> written(const Series& series, const ActComic& comic) {
    std::vector<StoryPanel> panels;
    auto look = lookOf(series, comic);
    int picture = 0;
    auto& act = series.Issues.at(std::size_t(comic.act));
    auto place = backdropFor(act.MapLocationID, act.MapTime);
    if (auto* scene = series.Scenes.find(comic.scene)) for (auto& [number, panel] : scene->ScenePanels) {
        panels.push_back(written(panel, place));
        int usual = picture + 1;
        picture = placeOfPicture(look, panel.Picture);
        if (picture != usual) panels.back().settings.emplace_back("picture", std::to_string(picture));
    }
    return panels;
}

// New panels get the picture that the game gives them.
void numberPictures(Series& series) {
    for (auto& comic : actComics()) {
        auto look = lookOf(series, comic);
        int picture = 0;
        if (series.Scenes.find(comic.scene)) for (auto& [number, panel] : series.Scenes[comic.scene].ScenePanels) {
            int known = placeOfPicture(look, panel.Picture);
            picture = known ? known : picture + 1;
            panel.Picture = pictureNumber(look, picture);
        }
    }
}

std::string contentOf(const std::string& path) {
    std::string text;
    if (!readResource(path, ".xml", text)) throw std::runtime_error("there is no " + path);
    return text;
}

using Texts = std::map<std::string, std::string>;              // by path. An empty one goes

struct Untellable : std::runtime_error { using runtime_error::runtime_error; };            // these stories, though without the change they could be told

// What the game makes of all stories, with these files in place of those that are there.
Texts toldWith(const Texts& files) {
    Texts made;
    auto read = [&](const std::string& path) {
        auto own = files.find(path);
        return own == files.end() ? contentOf(path) : own->second;
    };
    auto all = [&](const std::string& folder) {
        auto paths = resourcesIn(folder, ".xml");
        for (auto& [path, text] : files) {
            std::erase(paths, path);
            if (!text.empty() && path.starts_with(folder + "/")) paths.push_back(path);
        }
        return paths;
    };
    tellStories({read, all, [&](const std::string& path, const std::string& words) { made[path] = words; }});
    return made;
}

std::string faultWith(const Texts& files, Texts& made) {
    try {
        made = toldWith(files);
        return "";
    } catch (std::exception& e) {
        return e.what();
    }
}

void write(const Texts& files, const char* likeThis) {
    for (auto& [path, text] : files) {
        std::string old;
        if (text.empty()) removeResource(path, ".xml");
        else if (!readResource(path, ".xml", old) || old != text) writeResource(path, ".xml", text, likeThis);
    }
}

// Files that can't be told aren't written. Where another story is in the way already, only what the game makes of them waits until it is
// mended. The truth comes first: once it `isWritten`, nothing is lost, whatever happens then.
void publish(const Texts& files, const std::function<void()>& isWritten = [] {}) {
    Texts made, none;
    auto fault = faultWith(files, made);
    if (!fault.empty() && faultWith({}, none).empty()) throw Untellable(fault);
    write(files, "");
    isWritten();
    if (!fault.empty()) throw std::runtime_error(fault);
    write(made, library);
    SeriesCollection::Refresh();
    IssueCollection::Refresh();
}

std::string told(const std::string& story, const char* setting) {              // nothing when somebody has broken it
    try {
        return StoryText(story).Get(0, setting);
    } catch (std::exception&) {
        return "";
    }
}

std::string fileOf(const Guid& series) {
    for (auto& path : resourcesIn("Stories", ".xml"))
        if (storyGuid(std::atoi(told(contentOf(path), "number").c_str()), 0) == series.str()) return path;
    throw std::runtime_error("no file in Stories/ tells the story " + series.str());
}

// ---- what waits in the data folder: stories that were deleted, and words that found no room where they belong

namespace fs = std::filesystem;

std::vector<fs::path> deletedStories() {       // the last one at the end
    std::vector<std::pair<fs::file_time_type, fs::path>> found;
    std::error_code none;
    for (auto& entry : fs::directory_iterator(host().dataFile("Deleted stories"), none)) if (entry.path().extension() == ".xml") found.emplace_back(entry.last_write_time(none), entry.path());
    std::ranges::sort(found);
    std::vector<fs::path> files;
    for (auto& [time, file] : found) files.push_back(file);
    return files;
}

fs::path unsavedCopy(const std::string& path) { return host().dataFile("Unsaved stories") / (path.substr(path.rfind('/') + 1) + ".xml"); }

}

// ---- panels

WritersToolScenePanel QuenorWritersToolDataHandler::ConvertToScenePanel(const TheaterPanelOverride& from) {
    WritersToolScenePanel panel;
    panel.TheatrePanelID = from.PanelID;
    panel.Characters = from.Characters;
    panel.Background = from.Background;
    panel.FacialExp = from.FacialExp;
    panel.Picture = from.Picture;
    for (auto& line : from.Dialogue) panel.SpeechBubbles.push_back({line.Column, line.Row, line.Text, line.Type, line.Tail, line.overriderTexts});
    for (auto& id : from.Props) panel.Props.emplace_back(own<WritersToolProp>())->UniqueObjectID = id;
    return panel;
}

std::string QuenorWritersToolDataHandler::ThingIn(const WritersToolScenePanel& panel) {
    for (auto& prop : panel.Props) if (prop && !prop->UniqueObjectID.empty()) return prop->UniqueObjectID;
    return "";
}

// Where two people stand, the first place is taken by the second of them, unless it is given.
void QuenorWritersToolDataHandler::PutThing(WritersToolScenePanel& panel, const std::string& id) {
    panel.Props = EMPTY;
    if (id.empty()) return;
    if (panel.Characters.size() > 1 && panel.Kind() != "ComicPanel_Give") panel.Props.emplace_back(own<WritersToolProp>());
    panel.Props.emplace_back(own<WritersToolProp>())->UniqueObjectID = id;
}

// ---- the story

struct QuenorWritersToolDataHandler::Kept {
    explicit Kept(World&) {}
    struct { std::string file, text, hero; int act = 0; std::vector<State> done, undone; } last;
};

void QuenorWritersToolDataHandler::Destroyed() {
    VelmoSingleton::Destroyed();
    Leave();
    if (mSeries) World::current().part<Kept>().last = {mFile, mText, mHero, mAct, mDone, mUndone};
}

// Unless the stories can't be told with it.
bool QuenorWritersToolDataHandler::GoTo(const State& step) {
    auto before = Now();
    mSeries = step.series;
    mCovers = step.covers;
    mAct = step.act;
    SaveCurrentSeries(step.text);
    if (!mIsRefused) return !mHasMore;
    mSeries = before.series;
    mCovers = before.covers;
    mAct = before.act;
    return false;
}

// The disk may have room again.
void QuenorWritersToolDataHandler::Step(float seconds) {
    constexpr float pause = 3;
    if (IsSaved() || input().focused() || (mWaited += seconds) < pause) return;
    mWaited = 0;
    SaveCurrentSeries();
}

bool QuenorWritersToolDataHandler::Leave() {
    if (IsSaved()) return true;
    SaveCurrentSeries();
    return IsSaved() || Try([&] { replaceFile(unsavedCopy(mFile), Told()); });
}

void QuenorWritersToolDataHandler::ReadStories() {
    std::error_code none;
    for (auto& path : resourcesIn("Stories", ".xml")) {
        auto copy = unsavedCopy(path);
        if (fs::exists(copy, none) && fs::last_write_time(copy, none) > fs::last_write_time(findResource(path, ".xml"), none)) Try([&] {
            publish({{path, readFile(copy)}});
            fs::remove(copy);
        });
    }
    Try([] { publish({}); });
}

bool QuenorWritersToolDataHandler::LoadSeries(Guid uniqueID) {
    if (!Leave()) return false;
    ReadStories();
    auto played = ResourceContainer::GetISeries(uniqueID);
    if (!played || played->IsFreeRoam) return false;
    auto file = fileOf(uniqueID);
    auto series = std::make_shared<Series>(*played);
    for (auto& act : played->IssuesList()) series->Issues.at(std::size_t(act->IssueNumber)) = *act;
    for (auto& comic : actComics()) {
        auto name = comic.designed(*series);
        auto designed = name.empty() ? nullptr : ResourceContainer::LoadHeroOverride(name);
        if (designed) for (auto& panel : designed->Panels) {
            auto& panels = series->Scenes[comic.scene].ScenePanels;
            panels[int(panels.size())] = ConvertToScenePanel(panel);
        }
    }
    mFile = file;
    mText = contentOf(file);
    mSeries = mSaved = series;
    mCovers = mSavedCovers = sharedRecord<SeriesPictures>("Data/Stories/" + series->GetResourceId().str());
    mHero = series->Hero;
    mAct = 0;
    mDone.clear();
    mUndone.clear();
    if (auto& kept = World::current().part<Kept>().last; kept.file == mFile && kept.text == mText) {
        mDone.swap(kept.done);
        mUndone.swap(kept.undone);
        mHero = kept.hero;
        mAct = kept.act;
        kept.file.clear();
    }
    IssueLoad();
    return true;
}

// Its file and its comics are named after its title, so that isn't somebody else's.
static void publishNew(StoryText text, const std::string& title) {
    std::set<std::string> names;
    for (auto& path : resourcesIn("Stories", ".xml")) {
        names.insert(StringExtensions::ToResourceName(told(contentOf(path), "title")));
        names.insert(path.substr(path.rfind('/') + 1));
    }
    auto free = title;
    for (int i = 2; names.contains(StringExtensions::ToResourceName(free)); ++i) free = title + " " + std::to_string(i);
    text.Set(0, "title", free);
    auto file = "Stories/" + StringExtensions::ToResourceName(free);
    try {
        publish({{file, text.str()}});
    } catch (...) {
        removeResource(file, ".xml");
        throw;
    }
}

// Saved games know a story by its number: it isn't given twice, not even when the first one is deleted.
void QuenorWritersToolDataHandler::AddSeries(StoryText text, const std::string& title) {
    int number = 0;
    auto count = [&](const std::string& story) { number = std::max(number, std::atoi(told(story, "number").c_str())); };
    for (auto& path : resourcesIn("Stories", ".xml")) count(contentOf(path));
    for (auto& file : deletedStories()) count(readFile(file));
    text.Set(0, "number", std::to_string(++number));
    text.Set(0, "isDraft", "true");
    if (!Try([&] { publishNew(text, title); })) return;
    if (LoadSeries(*Guid::of(storyGuid(number, 0)))) IssueCreated();
}

void QuenorWritersToolDataHandler::CreateNewSeries(const std::string& title) { AddSeries(StoryText(contentOf("Makers/NewStory")), title); }

// It has the same rooms: they are named in it, and told where they were before.
void QuenorWritersToolDataHandler::SaveCurrentSeriesAsNew() {
    StoryText copy(contentOf(mFile));
    copy.NameRooms();
    AddSeries(copy, mSeries->Title);
}

void QuenorWritersToolDataHandler::DeleteCurrentSeries() {
    Try([&] {
        auto text = contentOf(mFile);
        auto copy = host().dataFile("Deleted stories") / (mFile.substr(mFile.rfind('/') + 1) + " " + StoryText(text).Get(0, "number") + ".xml");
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
    return files.empty() ? "" : told(readFile(files.back()), "title");
}

void QuenorWritersToolDataHandler::RestoreSeries() {
    Try([&] {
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
        mIsRefused = dynamic_cast<Untellable*>(&e);
        mProblem = e.what();
        logError("The story isn't saved: " + mProblem);
    }
    return mProblem.empty();
}

void QuenorWritersToolDataHandler::SwitchAct(int act) {
    mAct = act;
    ActChanged();
}

void QuenorWritersToolDataHandler::TryHero(const std::string& heroId) {
    mHero = heroId;
    ActChanged();
}

void QuenorWritersToolDataHandler::Change(const std::function<void(Series&, SeriesPictures&)>& how) {
    auto changed = std::make_shared<Series>(*mSeries);
    auto covers = std::make_shared<SeriesPictures>(*mCovers);
    how(*changed, *covers);
    numberPictures(*changed);
    bool isSame = toXml(*changed) == toXml(*mSeries), isSameCover = toXml(*covers) == toXml(*mCovers);
    if (isSame && isSameCover) return;
    auto before = Now();
    if (!GoTo({isSame ? mSeries : changed, isSameCover ? mCovers : covers, mAct, ""})) return;
    mDone.push_back(before);
    mUndone.clear();
}

void QuenorWritersToolDataHandler::GoBack(std::vector<State>& from, std::vector<State>& to) {
    if (from.empty()) return;
    auto before = Now(), step = from.back();
    from.pop_back();
    std::string text;
    if (!readResource(mFile, ".xml", text) || text != mText) step.text.clear();    // somebody else has written into it
    if (GoTo(step)) to.push_back(before);
}

// ---- acts

namespace {

const MapLocation* findPlace(const std::string& id) {
    for (auto& region : MapData::All()) for (auto& place : region->MapLocations) if (place.LocationID == id) return &place;
    return nullptr;
}

std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> eventsThat(const std::function<bool(const Tarnwick::NAS::EventData&)>& suit) {
    std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> events;
    std::set<std::string> again;               // later visits to a room come by themselves
    for (auto& path : resourcesIn("SerialisedData/EventData", ".xml")) {
        auto event = ResourceContainer::GetEvent(path.substr(path.rfind('/') + 1));
        if (event && !event->NextVisitID.empty()) again.insert(event->NextVisitID);
        if (event && suit(*event)) events.push_back(event);
    }
    std::erase_if(events, [&](auto& event) { return again.contains(event->ID); });
    return events;
}

}

std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> QuenorWritersToolDataHandler::EventsIn(const std::string& placeId) {
    auto* place = findPlace(placeId);
    auto spots = place ? loadTemplate("Prefabs/EventGroup/" + place->MarkerGroup.str()) : nullptr;
    std::set<EventLocation> kinds;
    if (spots) for (auto& spot : spots->findAllBelow<Tarnwick::MissionSystem::EventObjectiveMarker>(Find::All)) kinds.insert(spot->Location());
    return eventsThat([&](auto& event) {
        bool fits = std::ranges::any_of(event.EventSpawnLocations, [&](auto kind) { return kinds.contains(kind); });
        return fits && event.ID.str().starts_with("G_") && !event.IsNewEvent;      // the others belong to a story
    });
}

std::vector<std::shared_ptr<const Tarnwick::NAS::EventData>> QuenorWritersToolDataHandler::Endings() {
    return eventsThat([](auto& event) { return event.MissionEventType == MissionEventType::StoryBeat; });
}

void QuenorWritersToolDataHandler::MoveAct(int act, const std::string& place, const std::string& time) {
    Change([&](Series& series) {
        auto& issue = series.Issues.at(std::size_t(act));
        auto before = backdropFor(issue.MapLocationID, issue.MapTime), after = backdropFor(place, time);
        for (auto& comic : actComics()) {
            if (comic.act != act) continue;
            for (auto& [number, panel] : series.Scenes[comic.scene].ScenePanels) if (panel.Background == before) panel.Background = after;
        }
        if (issue.MapLocationID != place) {
            issue.GeneralEvents = EMPTY;
            for (auto& event : EventsIn(place)) issue.GeneralEvents[event->ID.str()] = true;
        }
        issue.MapLocationID = place;
        issue.MapTime = time;
    });
}

// ---- and its file

std::string QuenorWritersToolDataHandler::Told() {
    mHasMore = false;
    std::string file;
    StoryText text(readResource(mFile, ".xml", file) ? file : mText);              // it comes back when somebody has taken it away
    auto set = [&](int act, const char* name, const std::string& before, const std::string& after, const char* part = "") { if (before != after) text.Set(act, name, after, part); };
    auto setCover = [&](int act, const CoverPicture& before, const CoverPicture& after) {
        auto named = [](const std::string& drawing) { return drawing.substr(drawing.rfind('/') + 1); };
        set(act, "scene", named(before.Scene), named(after.Scene), "cover");
        set(act, "thing", named(before.Thing), named(after.Thing), "cover");
        set(act, "pose", before.Pose, after.Pose, "cover");
        set(act, "face", before.Face, after.Face, "cover");
    };
    auto keys = [](auto& all, auto name) {
        std::string text;
        for (auto& [key, value] : all) if (value) text += (text.empty() ? "" : ", ") + std::string(name(key));
        return text;
    };
    auto &saved = *mSaved, &now = *mSeries;
    set(0, "title", saved.Title, now.Title);
    set(0, "about", saved.Synopsis, now.Synopsis);
    set(0, "lead", saved.Hero, now.Hero);
    set(0, "mastermind", saved.SelectedMastermind, now.SelectedMastermind);
    set(0, "helper", saved.SelectedHenchmen, now.SelectedHenchmen);
    set(0, "object", saved.MacGuffin, now.MacGuffin);
    auto players = [](const Series& series) { return series.Heroes.size() == QuenorWritersToolActorLibrary::GetHeroes().size() ? "" : joined(series.Heroes); };
    set(0, "heroes", players(saved), players(now));
    auto isDraft = [](const Series& series) { return series.Availability == Availability::Available ? "" : "true"; };
    set(0, "isDraft", isDraft(saved), isDraft(now));
    setCover(0, mSavedCovers->Series, mCovers->Series);
    for (std::size_t i = 0; i < now.Issues.size(); ++i) {
        auto &before = saved.Issues.at(i), &after = now.Issues[i];
        int act = int(i) + 1;
        set(act, "title", mSavedCovers->Issues.at(i).Title, mCovers->Issues.at(i).Title);
        set(act, "about", before.IssueSynopsis, after.IssueSynopsis);
        set(act, "place", before.MapLocationID, after.MapLocationID);
        set(act, "time", before.MapTime, after.MapTime);
        auto id = [](const std::string& event) { return event; };
        auto mood = [](Mood each) { return nameOf(each); };
        set(act, "events", keys(before.GeneralEvents, id), keys(after.GeneralEvents, id));
        set(act, "moods", keys(before.PedestrianMoodData, mood), keys(after.PedestrianMoodData, mood));
        setCover(act, mSavedCovers->Issues[i], mCovers->Issues[i]);
        if (before.StoryEvents != after.StoryEvents && !after.StoryEvents.empty()) text.SetLastRoom(act, after.StoryEvents[0]);
    }
    for (auto& comic : actComics()) mHasMore |= text.SetPanels(comic.act + 1, comic.name, written(saved, comic), written(now, comic), mText);
    return text.str();
}

// What can't be written stays in the tool until it can.
void QuenorWritersToolDataHandler::SaveCurrentSeries(const std::string& known) {
    Try([&] {
        auto text = known.empty() ? Told() : known;
        publish({{mFile, text}}, [&] {
            mSaved = mSeries;
            mSavedCovers = mCovers;
            mText = text;
        });
        auto now = std::make_shared<Series>(*mSeries);         // with the cast of each hero, and the region of each place, as the game has them
        if (auto told = ResourceContainer::GetISeries(now->UniqueID)) {
            now->Actors = told->Actors;
            now->HeroSequenceOverrides = told->HeroSequenceOverrides;
            now->SelectedAlly = told->SelectedAlly;
            now->SelectedMasterminds = told->SelectedMasterminds;
            for (auto& act : told->IssuesList()) now->Issues.at(std::size_t(act->IssueNumber)) = *act;
        }
        mSeries = mSaved = now;
    });
    if (mHasMore && mProblem.empty()) {        // what others have added is shown from now on; a step back would take it away
        auto [act, hero] = std::pair(mAct, mHero);
        LoadSeries(mSeries->UniqueID);
        mAct = act;
        mHero = hero;
    }
    IssueSave();
}
