// Makes the strips that the comic theater plays: of what designers wrote, of a writers' scene, or of a round of the card game.
//
// Whoever has no rig plays as somebody in the shade; a thing without a template leaves its slot empty.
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

    // forceAdd: the player's story remembers it.
    static std::shared_ptr<ComicPanelSequence> GetSequence(const TheaterPanelSequence& designed, bool forceAdd);
    static void AddBridgingSequence(const TheaterPanelSequence& designed);     // remembered, but not shown
    static void ForceAddSequenceToStory(std::shared_ptr<ComicPanelSequence> strip);            // not in tutorials
    static ComicPanelSequence GetSequenceFromTheaterPanelSequence(const TheaterPanelSequence& designed);
    static ComicPanelSequence GetSequence(const Series& series, WritersToolSceneType type);    // without panels when there is no such scene
    // The comics at both ends of an issue: the hero's own, or everybody's.
    static ComicPanelSequence GetIntro(const Series& series, int issueNumber, std::string_view heroId);
    static ComicPanelSequence GetOutro(const Series& series, int issueNumber, std::string_view heroId);
    static ComicPanelSequence GetStoryOutro(const Series& series, std::string_view heroId);    // after its last act
    // Before its last event
    static ComicPanelSequence GetStoryEventIntro(const Series& series, int issueNumber, std::string_view heroId);
    static Tarnwick::MissionSystem::ComicPanel GetComicPanel(const WritersToolScenePanel& panel);
    static PACPanelSequence GetPACSequence(const std::vector<Tarnwick::NASPickACard::GamePlay::EventRoundResultPanel>& panels);

    // "Villains" becomes whoever that is in this story; an actor stays what it is.
    static std::string GetCharacterFromTag(const std::string& tag);
    static std::string GetCharacterFromTag(QuenorWritersToolTag tag) { return GetCharacterFromTag(std::string(nameOf(tag))); }
    static List<Text> AddCharacters(const List<Text>& characters);             // rigs, one for each
    static std::string FigureOf(const std::string& who);       // what this role or somebody of the cast looks like; empty: there is nobody
    static List<Text> AddProps(const List<Text>& props);                       // props, one for each; empty where there is none
};
