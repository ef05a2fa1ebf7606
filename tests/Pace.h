// How time passes for who plays by a program. As a rule in sixtieths of a second, as fast as the machine can, and nothing is drawn.
//
//   cmake --build --preset play --target journey
//   LAPTOP=3 build/play/journey tests/journeys/3-run.txt
//
// plays as on an old laptop: each frame is drawn, and lasts as long as it would with two cores that are three times slower than these,
// and no graphics chip. What else this machine does meanwhile doesn't count. Frames of 150 ms and more are told; STOPS=80: of 80.
// FRAMES=10 is as many frames a second, undrawn: for tests of what moves.
// FILM=FOLDER keeps half of each frame's pixels there, for who looks at how something moves.
// MESA_SHADER_CACHE_DISABLE=true makes it the very first start there.
#pragma once

namespace engine { class World; }

constexpr float usualFrame = 1.f / 60;

void pass(engine::World&, double seconds, float frame = usualFrame);
