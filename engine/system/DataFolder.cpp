#include "engine/system/DataFolder.h"
#include "engine/core/Log.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include <cstdlib>
#include <fstream>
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

// Older versions of the game moved to another folder if they couldn't write to the wanted one. The file StandsInFor in the other folder
// names the wanted one. Players whose files were moved continue in the other folder.
static fs::path folderInUse(const fs::path& wanted) {
    for (auto& other : {home() / ".tarnwick", home() / (".tarnwick-" + md5(wanted.string()))}) {
        std::ifstream list(other / "StandsInFor");
        std::string name, firstFile;
        std::getline(list, name);
        // If an older version was killed while it copied the files for the first time, its list of files is still empty, and the wanted folder
        // has everything.
        if (name == wanted.string() && (std::getline(list, firstFile) || !fs::exists(other / "IsBeingCopied"))) return other;
    }
    return wanted;
}

fs::path privateDataFolder() {
    auto folder = folderInUse(wantedFolder());
    guarded("the data folder", [&] { makeFolder(folder); });
    return folder;
}

}
