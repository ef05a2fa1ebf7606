#include "game/audio/SimpleAudioController.h"
#include "engine/core/Describe.h"

DESCRIBE(SimpleAudioController, MEMBER(ZoomedInSource_), MEMBER(ZoomedOutSource_))
