// Returns true if there was no input for a minute. Decorations pause then, so that nothing has to be drawn, which saves power.
#pragma once

namespace engine {

bool isPlayerAway();

}
