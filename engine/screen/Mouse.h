// Shows or hides the mouse pointer. At the start it is visible.
#pragma once

namespace engine {

void showMouse(bool);
bool isMouseShown();

}
