// The two background sounds of the city: one for the street and one for the roofs. Both can play at the same time, but only one of them
// can be heard.
#pragma once
#include "engine/sound/Sound.h"
#include "game/kernel/VelmoSingleton.h"

class SimpleAudioController : public VelmoSingleton<SimpleAudioController> {
public:
    void SetZoomedIn() { SetLevels(1, 0); }
    void SetZoomedOut() { SetLevels(0, 1); }

private:
    void SetLevels(float zoomedIn, float zoomedOut) {
        if (ZoomedInSource_) ZoomedInSource_->volume = zoomedIn;
        if (ZoomedOutSource_) ZoomedOutSource_->volume = zoomedOut;
    }
    Ref<Sound> ZoomedInSource_, ZoomedOutSource_;
    DESCRIBED(SimpleAudioController);
};
