// Text boxes in a panel's template: plain text, and subtitles with the speaker's name. The game's comics don't use these text boxes, but
// speech bubbles (DialogLocation.h). Only the theater's demo shows a subtitle.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/ComicPanelSequence.h"

namespace engine { class Label; }
class TheaterActiveComicPanel;

class TheaterComicPanelDialogBase : public Component {
public:
    using Record = Tarnwick::MissionSystem::ComicPanelDialogBase;
    using PanelDialogType = Tarnwick::MissionSystem::PanelDialogType;

    // Fills the text box; logs an error if `record` is for another type of text box
    virtual void SetupTheaterDialog(const Record& record, TheaterActiveComicPanel& panel) = 0;
    virtual PanelDialogType GetDialogType() const = 0;
    virtual void ShowDialog() { object().setActive(true); }
    void Hide() { object().setActive(false); }

    int UniqueDialogId_ = 0;
    DESCRIBED(TheaterComicPanelDialogBase);
};

class TheaterComicPanelTextDialog : public TheaterComicPanelDialogBase {
public:
    void SetupTheaterDialog(const Record& record, TheaterActiveComicPanel& panel) override;
    PanelDialogType GetDialogType() const override { return PanelDialogType::SpeechBubble; }

private:
    Ref<Label> TextFild_;
    DESCRIBED(TheaterComicPanelTextDialog);
};

// A subtitle. It slides in, while a sign beside the character shows who speaks.
class TheaterComicPanelConversationSubtitleDialog : public TheaterComicPanelDialogBase {
public:
    void SetupTheaterDialog(const Record& record, TheaterActiveComicPanel& panel) override;
    PanelDialogType GetDialogType() const override { return PanelDialogType::ConversationSubtitle; }
    void ShowDialog() override;

private:
    Ref<Label> SpeakerName_, ConversationTextFild_;
    Ref<TheaterActiveComicPanel> mActiveComicPanel;
    std::string mSpeakerModelName;
    DESCRIBED(TheaterComicPanelConversationSubtitleDialog);
};
