// Returns how far the device is tilted to the side: 0: not at all, 1: on its right edge, -1: on its left edge. On a desktop, returns how
// far the mouse is from the centre of the screen.
#pragma once
namespace engine { float tilt(); }
