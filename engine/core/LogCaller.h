// Returns the address in the program's code from which the current log line was written. Only valid within a LogListener's function.
#pragma once

namespace engine { const void* logCaller(); }
