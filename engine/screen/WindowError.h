// The exception that Window throws if the display or its graphics driver can't show the game.
#pragma once
#include <stdexcept>

namespace engine {

struct WindowError : std::runtime_error { using std::runtime_error::runtime_error; };

}
