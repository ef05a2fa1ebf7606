// Places in a panel's template for plain words, and for subtitles with their speaker's name. The game's own comics speak in bubbles
// (DialogLocation.h), and fill none of these; the theater's demo shows one.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/ComicPanelSequence.h"

namespace engine { class Label; }
class TheaterActiveComicPanel;

class TheaterComicPanelDialogBase : public Component {
public:
    using Record = Tarnwick::MissionSystem::ComicPanelDialogBase;
    using PanelDialogType = Tarnwick::MissionSystem::PanelDialogType;

    virtual void SetupTheaterDialog(const Record& record, TheaterActiveComicPanel& panel) = 0;            // one of another kind is an error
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

// It slides in, and a sign shows who speaks.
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
