#include "game/minigames/skill/QTEAudio.h"
#include "engine/core/Describe.h"
#include "engine/sound/Sound.h"

DESCRIBE(QTEAudio, MEMBER(RapidButtons_), OPERATION(FireButton), OPERATION(ResetRapidButtons))

void QTEAudio::FireButton() {
    auto sound = object().get<Sound>();
    if (!sound) return;
    if (mNext < RapidButtons_.size()) sound->clip = RapidButtons_[mNext++];
    sound->play();
}
