#include "engine/system/DataFolder.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include <cstdlib>
#include <pwd.h>
#include <stdexcept>
#include <string>
#include <unistd.h>

namespace engine {

namespace fs = std::filesystem;

static std::string environment(const char* name) {
    auto* value = std::getenv(name);
    return value ? value : "";
}

static fs::path home() {
    if (auto home = environment("HOME"); !home.empty()) return home;
    auto* user = getpwuid(geteuid());
    return user && user->pw_dir ? user->pw_dir : "";
}

static fs::path wantedFolder() {
    if (auto own = environment("TARNWICK_DATA"); !own.empty()) return fs::absolute(own);
    if (auto data = environment("XDG_DATA_HOME"); !data.empty()) return fs::absolute(data) / "tarnwick";
    if (!home().empty()) return fs::absolute(home() / ".local/share/tarnwick");
    throw std::runtime_error("there is no place for saved games: set HOME or TARNWICK_DATA");
}

fs::path privateDataFolder() {
    auto folder = wantedFolder();
    guarded("the data folder", [&] { makeFolder(folder); });
    return folder;
}

}
