// A tune for quick fingers, beside a Sound: each press plays the next of its clips, and when all have been heard the last one again.
#pragma once
#include "engine/sound/Clip.h"
#include "game/Game.h"

class QTEAudio : public Component {
public:
    void FireButton();
    void ResetRapidButtons() { mNext = 0; }    // from the first one again

private:
    List<std::shared_ptr<const Clip>> RapidButtons_ = EMPTY;
    std::size_t mNext = 0;
    DESCRIBED(QTEAudio);
};
