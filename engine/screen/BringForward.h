// Brings a window to the front, although the player has used another program since.
#pragma once

struct SDL_Window;

namespace engine {

void bringForward(SDL_Window*);

}
