// What the leak check would stumble over in other libraries.
#include <cstdlib>

extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }

// The threads that draw without a graphics chip may end while it looks at them.
static const int alone = setenv("LP_NUM_THREADS", "0", 0) | setenv("MESA_SHADER_CACHE_DISABLE", "true", 0);
