// Tests all published stories, from their records to their comics: nothing may be missing or look wrong. Drafts are only
// checked if TARNWICK_STORY selects them (see below).
#include "engine/core/Describe.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/MapData.h"
#include "game/MissionsEngine/Series.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/world/events/EventMarkers.h"
#include "tests/VelmoTheater/ContactPrint.h"
#include "tests/VelmoTheater/PanelFaults.h"
#include "tests/nas/StoryInPlay.h"
#include <set>

using Tarnwick::MissionSystem::EventObjectiveMarker;

namespace {

// Provides the story and the hero of the comics that are checked.
struct ReadStory : Component, StoryInPlay {
    static inline std::shared_ptr<const Series> series;
    static inline std::string hero;
    std::shared_ptr<const Series> ActiveSeries() const override { return series; }
    std::string ActiveHeroId() const override { return hero; }
    std::string MacGuffinId() const override { return series->MacGuffin; }
    bool IsSandboxModeOn() const override { return false; }
    bool IsPlayingEvent() const override { return false; }
    DESCRIBED(ReadStory);
};
DESCRIBE(ReadStory)

std::set<std::string> eventsOf(const SeriesIssue& act) {
    std::set<std::string> ids;                 // a set, because several heroes have the same events
    for (auto& [id, isOn] : act.GeneralEvents) if (isOn) ids.insert(id);
    for (auto& own : act.AlterEgoEvents) ids.insert(own.AlterEgoEvent);
    for (auto* some : {&act.StoryEvents, &act.OnBoardingEvents}) for (auto& id : *some) ids.insert(id);
    if (!act.StoryIntroEvent.empty()) ids.insert(act.StoryIntroEvent);
    for (auto& [id, isOn] : act.ThemedEvents) ids.insert(id);
    for (auto& beside : act.SubStoryEvents) ids.insert(beside.SubStoryEvent);
    for (std::size_t before = 0; before != ids.size();) {      // adds follow-up events, until there are no more
        before = ids.size();
        for (auto& id : std::set(ids)) {
            auto event = ResourceContainer::GetEvent(id);
            if (event)
                for (auto* next : {&event->ConnectedEventIDs, &event->ConnectedEventsBySuccess, &event->ConnectedEventsByFail})
                    for (auto& each : *next) ids.insert(each);
        }
    }
    return ids;
}

struct Storybook : ::testing::Test {
    TestScreen world;
    Storybook() {
        useResources(world);
        world.add("<object><ReadStory/></object>");
    }
    ~Storybook() override { ReadStory::series = nullptr; }
};

TEST_F(Storybook, AllResourcesAndPlacesThatItsActsNeedExist) {
    ASSERT_GE(SeriesCollection::Library()->Series.size(), 2u);
    for (auto& [_, series] : SeriesCollection::Library()->Series) {
        if (series->Availability != Availability::Available) continue;
        SCOPED_TRACE(series->Title.str());
        bool isWalk = series->IsFreeRoam;      // a walk without a story has no object that it is about, and no end
        EXPECT_TRUE(isWalk || hasResource("VelmoTheater/Props/" + series->MacGuffin.str(), ".xml"))
            << "there is no prop for its object " << series->MacGuffin.str();
        EXPECT_TRUE(isWalk || series->IssuesList().size() == 3);
        auto pictures = sharedRecord<SeriesPictures>("Data/Stories/" + series->GetResourceId().str());
        ASSERT_TRUE(pictures);
        auto covers = pictures->Issues;
        covers.push_back(pictures->Series);
        for (auto& cover : covers)
            for (auto& drawing : {cover.Scene, cover.Thing}) EXPECT_TRUE(drawing.empty() || hasResource(drawing, ".drawing")) << drawing;
        for (auto& act : series->IssuesList()) {
            SCOPED_TRACE("act " + std::to_string(act->IssueNumber + 1));
            TimeOfDay time;
            ASSERT_TRUE(valueOf(act->MapTime.str(), time));
            auto region = MapData::Find(act->MapRegionID.str());
            ASSERT_TRUE(region);
            auto place = std::ranges::find(region->MapLocations, act->MapLocationID, &MapLocation::LocationID);
            ASSERT_NE(place, region->MapLocations.end());
            EXPECT_TRUE(hasResource("scenes/" + place->GetSceneName(time), ".xml")) << place->GetSceneName(time);

            // There must be places for all events that can be on the map at once, and one more while a finished event disappears.
            std::map<EventLocation, int> spots, needed;
            auto group = instantiate(loadTemplate("Prefabs/EventGroup/" + place->MarkerGroup.str()));
            for (auto& spot : group->findAllBelow<EventObjectiveMarker>(Find::All)) ++spots[spot->Location()];
            group->destroyNow();
            for (auto& id : eventsOf(*act)) {
                auto event = ResourceContainer::GetEvent(id);
                ASSERT_TRUE(event) << id;
                if (event->IsNewEvent) continue;               // played in the street itself, which has a spot for it
                EXPECT_NE(event->EventExpositionText, "") << id << " has no introduction";
                EXPECT_TRUE(event->EventVariation == EventVariation::Theater || hasResource("Events/" + event->SceneName.str(), ".xml"))
                    << id;
                ++needed[event->EventSpawnLocations.at(0)];
            }
            int room = 0;
            for (auto& [kind, count] : needed) {
                EXPECT_GE(spots[kind], 1) << nameOf(kind);
                if (kind != EventLocation::AlterEgo && kind != EventLocation::Story && kind != EventLocation::Universal01)
                    room += std::min(count, spots[kind]);
            }
            // IsNewNas: all events take place in the street itself, one after the other, so one place is enough.
            EXPECT_TRUE(act->IsNewNas || room > act->NumGeneralEvents) << room;
            for (auto& hero : series->Heroes)
                EXPECT_TRUE(isWalk || std::ranges::count(act->AlterEgoEvents, hero, &IssueAlterEgoEvent::HeroID))
                    << hero.str() << " has no alter ego event";
        }
    }
    EXPECT_THAT(world.errors(), ::testing::IsEmpty());
}

struct ReadComic { std::string name; DesignedSequence comic; std::string hero, room; };

// Returns intros, outros, and the comics before, in and after each event. The acts of a story are read with different
// heroes. Events in `seen` are left out.
std::vector<ReadComic> comicsOf(const Series& series, int number, std::set<std::string>& seen) {
    std::vector<ReadComic> comics;
    for (auto& act : series.IssuesList()) {
        auto& own = act->CharacterStorys.at(std::size_t(number * 5 + act->IssueNumber) % act->CharacterStorys.size());
        std::string hero = own.HeroID;
        comics.push_back({own.IntroEvent, ResourceContainer::LoadHeroOverride(own.IntroEvent.str()), hero, ""});
        for (auto& other : act->CharacterStorys)               // comics that only one hero has
            for (auto& name : {other.IntroEvent, other.OutroEvent})
                if (other.HeroID != hero && name.str().ends_with("_" + other.HeroID.str()))
                    comics.push_back({name, ResourceContainer::LoadHeroOverride(name.str()), other.HeroID, ""});
        for (auto& id : eventsOf(*act)) {
            if (!seen.insert(id).second) continue;
            auto event = ResourceContainer::GetEvent(id);
            std::string name = (event->IsNewEvent ? event->Name : event->SceneName).str();    // events in the street have no scene
            if (event->IntroBridgingSequence) comics.push_back({id, event->IntroBridgingSequence, hero, name});
            for (auto visit = event; visit;
                 visit = visit->NextVisitID.empty() ? nullptr : ResourceContainer::GetEvent(visit->NextVisitID.str()))
                if (visit->IntroComicPanelSequence) comics.push_back({visit->ID, visit->IntroComicPanelSequence, hero, visit->Name});
            if (event->EventVariation == EventVariation::Theater) continue;
            for (auto& path : resourcesIn("VelmoTheater/Sequences", ".xml"))
                if (path.starts_with("VelmoTheater/Sequences/" + name + "_") && !path.ends_with("_Intro") && !path.ends_with("_Before"))
                    comics.push_back({path.substr(path.rfind('/') + 1), sharedRecord<TheaterPanelSequence>(path), hero, name});
        }
        auto finale = own.IntroEvent.str().substr(0, own.IntroEvent.str().rfind("_Intro")) + "_Finale";
        if (act->StoryTriggerThreshhold == StoryEventTriggerThreshold::TriggerTheater && !series.IsFreeRoam)
            comics.push_back({finale, ResourceContainer::LoadHeroOverride(finale), hero, finale});
        if (!series.IsFreeRoam) comics.push_back({own.OutroEvent, ResourceContainer::LoadHeroOverride(own.OutroEvent.str()), hero, ""});
    }
    if (auto* end = series.HeroSequenceOverrides[0].Sequences.find(WritersToolSceneType::Outro); end && !end->empty())
        comics.push_back({*end, ResourceContainer::LoadHeroOverride(end->str()), series.HeroSequenceOverrides[0].HeroID, ""});
    return comics;
}

// Returns `hero` and all heroes who have a text of their own in this panel.
std::set<std::string> readersOf(const TheaterPanelOverride& panel, const std::string& hero) {
    std::set<std::string> heroes{hero};
    for (auto& line : panel.Dialogue) for (auto& own : line.overriderTexts) heroes.emplace(nameOf(own.heroID));
    return heroes;
}

// In each comic, all characters, props and backgrounds must exist, and no face or text may be covered or cut off. TARNWICK_STORY=1 saves
// pictures of the first story's comics (build/pictures/story-1-...png), and TARNWICK_STORY=Chimney those of the comics in the room Chimney.
TEST_F(Storybook, ComicsAreCompleteAndNothingInThemIsCoveredOrCutOff) {
    std::string selection = std::getenv("TARNWICK_STORY") ? std::getenv("TARNWICK_STORY") : "";
    int number = 0;
    bool isAnyRead = false;
    std::set<std::string> seen;
    for (auto& [_, series] : SeriesCollection::Library()->Series) {
        bool isRoom = !selection.empty() && std::isalpha(static_cast<unsigned char>(selection[0]));
        if (++number; selection.empty() ? series->Availability != Availability::Available : !isRoom && selection != std::to_string(number))
            continue;
        ReadStory::series = series;
        ContactPrint prints(world, "story-" + (isRoom ? selection : std::to_string(number)));
        for (auto& [name, comic, usualHero, room] : comicsOf(*series, number, seen)) {
            ASSERT_TRUE(comic && !comic->Panels.empty()) << name;
            if (isRoom && room != selection) continue;
            isAnyRead = true;
            for (std::size_t i = 0; i < comic->Panels.size(); ++i) {
                auto& designed = comic->Panels[i];
                auto& place = designed.Background.str();
                EXPECT_TRUE(ResourceContainer::CheckBackgroundExists(place)) << name << " has an unknown background " << place;
                for (auto& hero : readersOf(designed, usualHero)) {
                    SCOPED_TRACE(name + ", panel " + std::to_string(i + 1) + ", with " + hero);
                    ReadStory::hero = hero;
                    auto told = SequenceCreator::GetSequenceFromTheaterPanelSequence(*comic).ComicPanels[i];
                    for (auto& character : told.Characters)
                        EXPECT_EQ(character.str().find("Dummy"), std::string::npos) << "a character isn't in the cast";
                    for (std::size_t p = 0; p < told.Props.size(); ++p)
                        EXPECT_EQ(told.Props[p].empty(), designed.Props[p].empty()) << designed.Props[p].str() << " is missing";
                    if (selection.empty()) setReadingFont(i % 2 ? "OpenDyslexic" : "Andika");
                    auto panel = showAtRest(world, told);
                    for (auto& fault : faultsOf(*panel)) ADD_FAILURE() << fault;
                    if (!selection.empty()) prints.Add(*panel);
                    panel->object().destroyNow();
                }
            }
        }
    }
    EXPECT_TRUE(isAnyRead) << "TARNWICK_STORY is '" << selection << "', but no story has this number, and no event of a story this name";
    EXPECT_THAT(world.errors(), ::testing::IsEmpty());
}

}
