// How many frames a second the window draws at most. As a display shows no more of them than it can, there may be fewer.
#pragma once

namespace engine {

class World;

struct FrameRate {
    explicit FrameRate(World&) {}
    int most = 0;                              // 0: as many as the display shows
};

}
