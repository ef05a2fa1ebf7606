// True once something that players would miss couldn't be saved. SaveNotice then tells the player.
#pragma once

namespace engine { class World; }

struct SaveTrouble {
    explicit SaveTrouble(engine::World&) {}
    bool hasHappened = false;
};
