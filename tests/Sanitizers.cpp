// What the leak check would stumble over in other libraries.
#include <cstdlib>

extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }

// It guesses where libraries that are loaded late keep what each thread has of its own, and now and then reads somewhere else.
extern "C" const char* __asan_default_options();
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

// The threads that draw without a graphics chip may end while it looks at them. A laptop (tests/Pace.h) has two.
static const bool isLaptop = std::getenv("LAPTOP");
static const int alone = setenv("LP_NUM_THREADS", isLaptop ? "2" : "0", 0)
    | setenv("MESA_SHADER_CACHE_DISABLE", isLaptop ? "false" : "true", 0);
