// The mouse's pointer, where there is one. It is seen from the start.
#pragma once

namespace engine {

void showMouse(bool);
bool isMouseShown();

}
