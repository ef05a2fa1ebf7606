// Creates the strips for the comic theater, from designed sequences, from scenes of the writers tool, or from a round of the card game.
//
// A character without a rig (a template for comics) is shown as a dark dummy figure. A thing without a template leaves its slot empty.
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/NAS_PickACard/GamePlay/RoundResult.h"
#include "game/VelmoTheater/Assembly/PACPanelSequence.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"

struct SequenceCreator {
    using ComicPanelSequence = Tarnwick::MissionSystem::ComicPanelSequence;
    using PACPanelSequence = Tarnwick::MissionSystem::PACPanelSequence;

    static constexpr auto MacGuffinString = "macGuffin";

    // If `forceAdd` is true, also calls ForceAddSequenceToStory.
    static std::shared_ptr<ComicPanelSequence> GetSequence(const TheaterPanelSequence& designed, bool forceAdd);
    static void AddBridgingSequence(const TheaterPanelSequence& designed); // adds a comic to the player's comic book without playing it
    // Records the strip for the player's comic book, except in tutorials.
    static void ForceAddSequenceToStory(std::shared_ptr<ComicPanelSequence> strip);
    static ComicPanelSequence GetSequenceFromTheaterPanelSequence(const TheaterPanelSequence& designed);
    // The result has no panels if the series lacks this scene
    static ComicPanelSequence GetSequence(const Series& series, WritersToolSceneType type);
    // These two functions return the hero's own comic for the start or the end of an issue, or else the one for all heroes.
    static ComicPanelSequence GetIntro(const Series& series, int issueNumber, std::string_view heroId);
    static ComicPanelSequence GetOutro(const Series& series, int issueNumber, std::string_view heroId);
    static ComicPanelSequence GetStoryOutro(const Series& series, std::string_view heroId);    // the comic after the last issue
    // Returns the comic before the last event of an issue.
    static ComicPanelSequence GetStoryEventIntro(const Series& series, int issueNumber, std::string_view heroId);
    static Tarnwick::MissionSystem::ComicPanel GetComicPanel(const WritersToolScenePanel& panel);
    static PACPanelSequence GetPACSequence(const std::vector<Tarnwick::NASPickACard::GamePlay::EventRoundResultPanel>& panels);

    // Returns the id of the actor who plays a role in the current story, such as "Villains". If `tag` is the id of an actor, returns it
    // unchanged.
    static std::string GetCharacterFromTag(const std::string& tag);
    static std::string GetCharacterFromTag(QuenorWritersToolTag tag) { return GetCharacterFromTag(std::string(nameOf(tag))); }
    static List<Text> AddCharacters(const List<Text>& characters);             // returns the name of one rig (template) for each character
    static std::string FigureOf(const std::string& id);        // returns the name of the figure for a role or an actor; empty if unknown
    static List<Text> AddProps(const List<Text>& props); // returns a prop (template) for each thing, or an empty text if it has none
};
