// Builds the comics of an event in a room: the intro, each sentence, its effects, and the end.
//
// Each sentence of a turn has its own strip of panels. StartTheatre plays the first strip; panels that are added while it plays are
// appended to it. The intro and the end were written by designers. Their placeholder ids are replaced by the props and characters in the
// room. Except in story events, they also get the backgrounds of the event's place.
//
// If no panel was designed for a sentence, an empty panel is shown, and the event goes on.
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/EventData.h"
#include "game/nas/EventDialogue.h"
#include "game/nas/controller/EventStage.h"

namespace Tarnwick::NAS {

class NASPanelBuilder : public VelmoSingleton<NASPanelBuilder>, public IPanelBuilder {
public:
    using ComicPanel = MissionSystem::ComicPanel;
    using ComicPanelSequence = MissionSystem::ComicPanelSequence;
    using Replacements = Map<std::string, std::string>;
    static constexpr auto BLANK_PANEL_ID = "ComicPanel_Blank_Panel";

    void Initialise() override;
    void PlayIntroTheatre() override;          // if the event has no intro, the comic ends in the next frame
    // If this is called again with the same `overrideId`, the first replacement stays.
    void AddToReplacementDictionary(const std::string& overrideId, const std::string& replacementId) override;
    void StartNewSequence() override;
    void ResetSequenceList() override { mActiveSequences.clear(); }
    void StartTheatre() override;
    void AddActionToTheatre(const ActionPanelVariables&, const DefaultDialogueData* ownLines = nullptr) override;
    void AddPanelToActiveTheatre(const ActionPanelVariables&, const DefaultDialogueData* ownLines = nullptr) override;
    void AddEnvironmentChangePanel(const std::string& dialogue, CharacterBlendShape, const std::string& adverbCategory) override;
    void AddSequenceToTheater(int index, const std::string& objectState) override;
    void AddMeanwhilePanel(int meanwhilePoint) override;
    void AddOutroPanels(bool addInRuntime, DesignedSequence) override;
    void AddPanels(const TheaterPanelSequence&) override;
    void AddToComicBook(const TheaterPanelSequence&) override;

    // Replaces placeholder ids. If `replacements` has "Thug_02" for the id "Guard{Scared}", the id becomes "Thug_02_Scared". For story
    // events, backgrounds stay as designed.
    static TheaterPanelSequence GetSequenceWithReplacements(const TheaterPanelSequence&, const Replacements&, bool isStoryEvent);
    // Returns the background for the current place and time of day. If there is none, returns `defaultBackground`, in its variant for the
    // time of day if it has one.
    static std::string GetBackground(const std::string& defaultBackground);
    static ComicPanel BuildPanel(ActionPanelVariables);

private:
    static bool CheckIsBackground(const std::string& defaultBackground, const std::string& newBackground);
    ComicPanel BuildPanelWithBackground(const ActionPanelVariables&) const;
    void SetEventBackground(ComicPanel&) const;                // gives the panel the background of the event's intro
    bool IsStoryEvent() const { return mActiveEvent && mActiveEvent->MissionEventType == MissionEventType::StoryBeat; }
    TheaterPanelSequence InActiveEvent(const TheaterPanelSequence&) const;     // calls GetSequenceWithReplacements for the active event
    void PlayOverrideSequence(const DesignedSequence&);
    static void ShowTheaterInFront();

    std::shared_ptr<const EventData> mActiveEvent;
    std::string mActiveHero;                   // rig of the player's hero (the hero's figure in comics)
    struct SentenceStrip {
        std::shared_ptr<ComicPanelSequence> strip;
        ActionPanelVariables sentence;         // the sentence that the strip's first panel shows
    };
    std::vector<SentenceStrip> mActiveSequences;               // one strip for each sentence; the theater plays the first one
    // The newest strip, which was begun by the last call of StartNewSequence().
    std::shared_ptr<ComicPanelSequence> mComicPanelSequence = std::make_shared<ComicPanelSequence>();
    Replacements mReplacementDictionary;
    DESCRIBED(NASPanelBuilder);
};

}
