// Ignores memory leaks in the library fontconfig, because they aren't in the game's code, and doesn't list them.
#include <cstdlib>

extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }
extern "C" const char* __lsan_default_options();
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

// The option intercept_tls_get_addr is off. With it, the address sanitizer would only guess where libraries that are loaded late keep their
// thread-local data, and sometimes read the wrong memory.
extern "C" const char* __asan_default_options();
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

// Software rendering gets no threads of its own, because they could end while the leak check inspects them. The simulated laptop
// (tests/Pace.h) has two.
static const bool isLaptop = std::getenv("LAPTOP");
static const int isEnvironmentSet = setenv("LP_NUM_THREADS", isLaptop ? "2" : "0", 0)
    | setenv("MESA_SHADER_CACHE_DISABLE", isLaptop ? "false" : "true", 0);
