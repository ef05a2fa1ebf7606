#include "engine/screen/BringForward.h"
#include <SDL.h>
#include <SDL_syswm.h>

namespace engine {

// SDL_RaiseWindow() names the time of the player's last input to the game. GNOME and KDE then don't show the window if the player has used
// another program since. They do if the request comes from a taskbar or a similar tool.
void bringForward(SDL_Window* window) {
    SDL_RaiseWindow(window);
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version)
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    constexpr long isTool = 2;
    auto* display = info.info.x11.display;
    XEvent request{};
    request.xclient.type = ClientMessage;
    request.xclient.window = info.info.x11.window;
    request.xclient.message_type = XInternAtom(display, "_NET_ACTIVE_WINDOW", False);
    request.xclient.format = 32;
    request.xclient.data.l[0] = isTool;
    XSendEvent(display, DefaultRootWindow(display), False, SubstructureNotifyMask | SubstructureRedirectMask, &request);
    XFlush(display);
}

}
