// For developers: builds a strip from single actions and plays it. Also prints a story letter by letter.
#pragma once
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/nas/EventDialogue.h"
#include <deque>
#include <optional>

namespace engine { class Label; }

class ComicBookBuilder : public VelmoSingleton<ComicBookBuilder> {
public:
    using ComicPanel = Tarnwick::MissionSystem::ComicPanel;
    using ComicPanelSequence = Tarnwick::MissionSystem::ComicPanelSequence;
    using Lines = List<Tarnwick::NAS::ActionPanelDialogue>;

    // Returns an empty text if no panel fits.
    std::string FindPanelID(const std::string& actionId, int propCount, int characterCount, const std::string& objectSize = "") const;
    static std::optional<ComicPanel> CreateTheaterPanelForNAS(
        const List<Text>& objects, const List<Text>& characters, const Lines& lines, const std::string& panelId);
    void AddActionToTheatre(const List<Text>& objects, const List<Text>& characters, const std::string& action, const Lines& lines = {},
        const std::string& objectSize = "");
    void AddPanelToActiveTheatre(const List<Text>& objects, const List<Text>& characters, const std::string& action,
        const Lines& lines = {}, const std::string& objectSize = "");
    void AddBlankPanel();
    void StartTheatre();                       // plays the strip; panels that are added later belong to a new strip
    void PlayTimerPanels(const TheaterPanelSequence& sequence);                // adds this sequence to the strip, and plays it
    void PlayOverrideSequence(const TheaterPanelSequence& sequence);
    static ComicPanelSequence ConvertOverrideSequence(const TheaterPanelSequence& sequence);

    // ---- words
    void PrintText(const std::string& text);   // prints the text letter by letter, after the texts of earlier calls
    void SkipPrintOut() { mSkipPrintOut = true; }
    void CancelSkipPrintOut() { mSkipPrintOut = false; }
    void Clear();
    void ClearElipsis();                       // removes the last three letters, which should be "..."

    // What the characters usually say in panels for each action
    Map<std::string, Tarnwick::NAS::DefaultDialogueData> mNASPanelDialogues;

private:
    std::optional<ComicPanel> PanelFor(const List<Text>& objects, const List<Text>& characters, const std::string& action,
        const Lines& lines, const std::string& size) const;
    Routine Print();
    Routine FadeIn(std::string before, std::string letter);

    float TimeBetweenLetters_ = 0.01f;
    Ref<Label> mText;
    TheaterManager::Strip mComicPanelSequence = std::make_shared<ComicPanelSequence>();
    std::deque<std::string> mStringQueue;
    bool mSkipPrintOut = false;
    DESCRIBED(ComicBookBuilder);
};
