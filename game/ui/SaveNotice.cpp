#include "game/ui/SaveNotice.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/kernel/LoadingScreen.h"
#include "game/persistence/SaveTrouble.h"

DESCRIBE(SaveNotice, REQUIRED(Root_))

void SaveNotice::Step(float seconds) {
    if (LoadingScreen::IsCovering() || !World::current().part<SaveTrouble>().hasHappened) return;
    Root_->setActive(mSecondsLeft > 0);
    mSecondsLeft -= seconds;
}
