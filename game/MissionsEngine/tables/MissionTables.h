// The rows of the writers' tables for planning stories: people, places and events. Each table is a file in resources/MissionsEngine/, with
// its rows by key. Only the developers' tools read these tables; the game's stories don't use them.
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"

namespace Tarnwick::MissionSystem {

struct HeroOld {
    Text UniqueId = "", UniqueName;
    bool HaveAlterEgo = false;
    Text AlterEgoName = "";
    List<Text> Masterminds, Locations;

    explicit HeroOld(Text id) : UniqueId(id), UniqueName(std::move(id)) {}
    HeroOld() = default;
    DESCRIBED(HeroOld);
};

struct VillainOld {
    Text UniqueName;
    List<Text> BadiePoolTags;

    explicit VillainOld(Text id) : UniqueName(std::move(id)) {}
    VillainOld() = default;
    DESCRIBED(VillainOld);
};

struct HenchmanOld {
    Text UniqueName;
    List<Text> BadiePoolTags;

    explicit HenchmanOld(Text id) : UniqueName(std::move(id)) {}
    HenchmanOld() = default;
    DESCRIBED(HenchmanOld);
};

struct MasterMindOld {
    Text UniqueId, MasterMindName;
    List<Text> BadiePoolTags;
    // Tags or ids of the villains and the henchmen who help this mastermind.
    List<Text> BaddiePoolTagsForAssociatedVillains, BaddiePoolTagsForAssociatedHenchmens;
    List<Text> AssociatedTheamedEventsId;

    explicit MasterMindOld(Text id) : UniqueId(id), MasterMindName(std::move(id)) {}
    MasterMindOld() = default;
    DESCRIBED(MasterMindOld);
};

struct ByStander {
    Text UniqueName;
    List<Text> BystanderPoolTags;

    explicit ByStander(Text name) : UniqueName(std::move(name)) {}
    ByStander() = default;
    DESCRIBED(ByStander);
};

struct MissionLocation {
    Text LocationId;

    explicit MissionLocation(Text id) : LocationId(std::move(id)) {}
    MissionLocation() = default;
    DESCRIBED(MissionLocation);
};

struct EvilScheme {
    Text SchemeId;
    List<Text> MasterMindsCanParticipate = NONE, AvailableQuestIds = NONE, AvailableThemedEvents = NONE;

    explicit EvilScheme(Text id) : SchemeId(std::move(id)) {}
    EvilScheme() = default;
    DESCRIBED(EvilScheme);
};

struct PlotEvent {
    Text PlotEventId, Title, Description;
    List<Text> ValidByStanderPoolTags = NONE;

    PlotEvent(Text id, Text title, Text description)
        : PlotEventId(std::move(id)), Title(std::move(title)), Description(std::move(description)), ValidByStanderPoolTags() {}
    PlotEvent() = default;
    virtual ~PlotEvent() = default;
    DESCRIBED(PlotEvent);
};

struct GeneralEvent : PlotEvent {
    using PlotEvent::PlotEvent;
    DESCRIBED(GeneralEvent);
};

struct ThemedEvent : PlotEvent {
    Text Theme;
    List<Text> ThemePoolTags = NONE;

    ThemedEvent(Text id, Text title, Text theme, Text description)
        : PlotEvent(std::move(id), std::move(title), std::move(description)), Theme(std::move(theme)), ThemePoolTags() {}
    ThemedEvent() = default;
    DESCRIBED(ThemedEvent);
};

struct MissionPlotEvent {                  // a plot event that the mission editor has chosen at random
    Own<MissionSystem::PlotEvent> PlotEvent;
    DESCRIBED(MissionPlotEvent);
};

struct StoryBeat {
    Text StoryBeatUniqueId;
    Own<ComicPanelSequence> StoryBeatIntro, StoryBeatOutro;
    DESCRIBED(StoryBeat);
};

struct IssueAct {
    Text UniqueActId, Title, Description;
    WeatherEffect Weather{};
    PartOfTheDay TimeOfDay{};
    int ActIndex = 0;
    int StoryBeatThreshold = 0;            // story points that the player needs for the story beat, the act's last event
    Own<StoryBeat> ActStoryBeat;
    DESCRIBED(IssueAct);
};

struct CommicBookIssueNew {
    Text UniqueIssueId, Title, Description;
    Text HeroId, MasterMindId, Location;
    List<Text> FixedVillains, FixedHenchmens;                 // characters who are always in the issue
    List<Text> BaddiePoolTagsForRandomVillains, BaddiePoolTagsForRandomHenchmens;                 // tags for choosing more people at random
    List<Text> ByStanderPoolTags;
    List<Text> CharismaMinigamePriorityWords;
    Own<ComicPanelSequence> IssueIntro;
    List<IssueAct> Acts;

    explicit CommicBookIssueNew(Text id) : UniqueIssueId(std::move(id)) {}
    CommicBookIssueNew() = default;
    DESCRIBED(CommicBookIssueNew);
};

}
