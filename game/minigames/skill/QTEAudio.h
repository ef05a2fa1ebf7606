// Plays a tune with the Sound component of the same object: each call of FireButton plays the next clip. After the last clip, further calls
// repeat the last clip.
#pragma once
#include "engine/sound/Clip.h"
#include "game/Game.h"

class QTEAudio : public Component {
public:
    void FireButton();
    void ResetRapidButtons() { mNext = 0; }    // the next call of FireButton plays the first clip again

private:
    List<std::shared_ptr<const Clip>> RapidButtons_;
    std::size_t mNext = 0;
    DESCRIBED(QTEAudio);
};
