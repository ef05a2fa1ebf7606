// Returns how far the device is tilted to the side: 0: not at all, 1: it stands on its left edge, -1: on its right edge. Without a sensor,
// as on most desktops, the position of the mouse counts instead: 1: at the right edge of the screen, -1: at the left edge.
#pragma once
namespace engine { float tilt(); }
