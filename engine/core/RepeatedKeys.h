// Thrown by fromXml when a map that was written by hand has a key twice, for example after a careless merge. Unlike after other errors, the
// record is complete: it has the first value of each key. So a caller can catch this error, report it, and use the record.
#pragma once
#include <stdexcept>

namespace engine {

struct RepeatedKeys : std::runtime_error { using runtime_error::runtime_error; };      // the message names the lines

}
