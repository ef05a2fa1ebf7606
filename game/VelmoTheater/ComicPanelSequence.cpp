#include "game/VelmoTheater/ComicPanelSequence.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"

namespace Tarnwick::MissionSystem {

DESCRIBE(SpeechBubblePanelDialog, BASE(ComicPanelDialogBase), MEMBER(Text), MEMBER(TypeOfSpeechPanel))
DESCRIBE(
    ConversationSubtitlePanelDialog, BASE(ComicPanelDialogBase), MEMBER(Speaker), MEMBER(ConversationText), MEMBER(SpeakerCharacterModel))
DESCRIBE(ParticalEffectPanelDialog, BASE(ComicPanelDialogBase), MEMBER(ParticalEffectResoucePath))
DESCRIBE(ComicPanelDialogBase, MEMBER(DialogUniqueId), DERIVED(SpeechBubblePanelDialog), DERIVED(ConversationSubtitlePanelDialog),
    DERIVED(ParticalEffectPanelDialog))
DESCRIBE(ComicPanelDialog, MEMBER(SetId), MEMBER(RowId), MEMBER(Text), MEMBER(Type), MEMBER(Tail))
DESCRIBE(ComicPanelTransition, MEMBER(CameraTransition), MEMBER(TransitionDirection))
DESCRIBE(ComicPanel, MEMBER(StartingWeather), MEMBER(TimeOfDay), MEMBER(TypeOfPanel), MEMBER(AudioClip), MEMBER(ComicPanelDialogs),
    MEMBER(ComicPanelDialogCollection), MEMBER(EnterTransition), MEMBER(ExitTransition), MEMBER(OverriddenBackgroundId), MEMBER(Background),
    MEMBER(Decal), MEMBER(ActorAnimationPoseEvents), MEMBER(Characters), MEMBER(Props), MEMBER(FacialExpressions),
    MEMBER(UseReadyToCloseTrigger))
DESCRIBE(ComicPanelSequence, MEMBER(ComicPanels))

void ComicPanel::InitializePropsSlots(int count) {
    Props = {};
    for (int slot = 0; slot < count; ++slot) Props.push_back("");
}

bool ComicPanel::TryAssignPropAt(int slot, Text propId) {
    if (slot < 0 || slot >= int(Props.size())) return false;
    Props[slot] = std::move(propId);
    return true;
}

}
