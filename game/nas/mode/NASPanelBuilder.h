// Tells a sentence event as a comic: the intro, what each sentence says, what comes of it, and the end.
//
// Each sentence of a turn has a strip of its own. "Let's go" plays the first one; whatever is added while it plays goes to its end.
// Designed comics name things by what they stand for, and get those that are in the room; they play where the event does.
//
// A sentence that no panel was designed for has an empty one, and the event goes on.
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
    void PlayIntroTheatre() override;          // finishes by itself when there is none
    // The first one for an id counts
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

    // "Guard{Scared}" becomes "Thug_02_Scared" when it stands for Thug_02. In stories backgrounds stay as designed.
    static TheaterPanelSequence GetSequenceWithReplacements(const TheaterPanelSequence&, const Replacements&, bool isStoryEvent);
    static std::string GetBackground(const std::string& defaultBackground);    // the one of this place and time of day, if there is one
    static ComicPanel BuildPanel(ActionPanelVariables);

private:
    static bool CheckIsBackground(const std::string& defaultBackground, const std::string& newBackground);
    ComicPanel BuildPanelHere(const ActionPanelVariables&) const;
    void PlaceHere(ComicPanel&) const;         // where the event's intro began
    bool IsStoryEvent() const { return mActiveEvent && mActiveEvent->MissionEventType == MissionEventType::StoryBeat; }
    void PlayOverrideSequence(const DesignedSequence&);
    static void ShowTheaterInFront();

    std::shared_ptr<const EventData> mActiveEvent;
    std::string mActiveHero;                   // the figure that plays the player's hero
    struct Told {
        std::shared_ptr<ComicPanelSequence> strip;
        ActionPanelVariables said;             // in its first panel
    };
    std::vector<Told> mActiveSequences;        // by sentence; the theater plays the first
    std::shared_ptr<ComicPanelSequence> mComicPanelSequence = std::make_shared<ComicPanelSequence>();          // that is being filled
    bool mIsHerosOwnTurn = false;              // to say what no other hero would
    Replacements mReplacementDictionary = EMPTY;
    DESCRIBED(NASPanelBuilder);
};

}
