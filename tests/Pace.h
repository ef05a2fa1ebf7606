// Lets game time pass for simulated players. By default, a frame is 1/60 of a second of game time. Frames run as fast as possible, and
// aren't drawn.
//
//   cmake --build --preset play --target journey
//   LAPTOP=3 build/play/journey tests/journeys/3-run.txt
//
// LAPTOP=3 simulates an old laptop without a graphics chip, whose two cores are three times slower than those of this computer. Each frame
// is drawn, and takes as long as on that laptop. Other programs on this computer don't affect the result, and neither does the time that a
// virtual machine needs to provide memory. Frames that take 150 ms or more are printed. Together with LAPTOP, you can also set:
//   STOPS=80                          prints frames of 80 ms or more
//   FILM=FOLDER                       saves each frame as a picture of half the size, to check movements
//   MESA_SHADER_CACHE_DISABLE=true    simulates the very first start of the game on the laptop
//
// FRAMES=5 runs 5 frames per second without drawing them, to test movements at a low frame rate.
#pragma once

namespace engine { class World; }

constexpr float usualFrame = 1.f / 60;

void passTime(engine::World&, double seconds, float frame = usualFrame);
