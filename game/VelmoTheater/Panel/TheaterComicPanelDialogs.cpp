#include "game/VelmoTheater/Panel/TheaterComicPanelDialogs.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Label.h"
#include "game/Localisation/LocalizationManager.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/ui/UITweens.h"

using namespace Tarnwick::MissionSystem;

DESCRIBE(TheaterComicPanelDialogBase, MEMBER(UniqueDialogId_))
DESCRIBE(TheaterComicPanelTextDialog, BASE(TheaterComicPanelDialogBase), MEMBER(TextFild_))
DESCRIBE(
    TheaterComicPanelConversationSubtitleDialog, BASE(TheaterComicPanelDialogBase), MEMBER(SpeakerName_), MEMBER(ConversationTextFild_))

static std::string translated(const Text& text) {
    auto theater = TheaterManager::Get();
    auto texts = theater && theater->UseLocalizedText() ? LocalizationManager::Get() : nullptr;
    return texts ? texts->RequestText(text) : text.str();
}

void TheaterComicPanelTextDialog::SetupTheaterDialog(const Record& record, TheaterActiveComicPanel&) {
    auto* words = dynamic_cast<const SpeechBubblePanelDialog*>(&record);
    if (!words) return logError("Type mismatch");
    TextFild_->text = translated(words->Text);
}

void TheaterComicPanelConversationSubtitleDialog::SetupTheaterDialog(const Record& record, TheaterActiveComicPanel& panel) {
    auto* words = dynamic_cast<const ConversationSubtitlePanelDialog*>(&record);
    if (!words) return logError("Type mismatch");
    mActiveComicPanel = &panel;
    mSpeakerModelName = words->SpeakerCharacterModel;
    SpeakerName_->text = translated(words->Speaker);
    ConversationTextFild_->text = translated(words->ConversationText);
}

void TheaterComicPanelConversationSubtitleDialog::ShowDialog() {
    if (mActiveComicPanel && !mSpeakerModelName.empty()) mActiveComicPanel->ShowGenericTalkingSign(mSpeakerModelName);
    if (auto slide = object().get<UITween2DPositionFromTo>(); slide && !object().isSwitchedOn()) slide->AnimateForwardWithInspectorValues();
}
