// How far the device leans to the right: 0 is straight, 1 on its edge. On a desktop, how far the mouse is from the middle.
#pragma once
namespace engine { float tilt(); }
