// Who wrote the line that a LogListener hears just now: an address of the program. Only the listener may ask.
#pragma once

namespace engine { const void* logCaller(); }
