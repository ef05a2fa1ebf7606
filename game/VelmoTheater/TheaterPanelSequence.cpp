#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "engine/core/Describe.h"
#include "engine/resources/Records.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/kernel/QuenorHeroID.h"

DESCRIBE(TheaterPanelSequenceDialogueOverrideText, MEMBER(heroID), MEMBER(overriderText))
DESCRIBE(TheaterPanelSequenceDialogue, MEMBER(Column), MEMBER(Row), MEMBER(Text), MEMBER(overriderTexts), MEMBER(Type), MEMBER(Tail))
DESCRIBE(TheaterPanelOverride, MEMBER(PanelID), MEMBER(Characters), MEMBER(Props), MEMBER(Background), MEMBER(Decal),
    MEMBER(Dialogue), MEMBER(FacialExp))
DESCRIBE(TheaterPanelSequence, MEMBER(SequenceID), MEMBER(Panels))
SHARED_RECORD(TheaterPanelSequence)
