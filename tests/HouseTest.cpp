// The order of the folders in game/: each includes only itself and what stands above it here. Who needs something from below declares
// an interface, or an event, and lets the other one come (docs/code.md).
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <string>
#include <vector>

namespace {

// A folder counts with all that it holds, unless that has a place of its own; A/*/ are all folders in A. Those in one line belong
// together.
const std::vector<std::vector<std::string>> house = {
    {"game/Game.h"},
    {"game/kernel/"},
    {"game/persistence/"},
    {"game/VelmoTheater/"},                    // comics as data
    {"game/MissionsEngine/"},
    {"game/nas/", "game/nas_1_5/"},            // sentences as data
    {"game/onboarding/", "game/onboarding/flags/", "game/onboarding/Guide/"},
    {"game/NAS_PickACard/Model/"},             // cards: as designed, in play, their managers
    {"game/NAS_PickACard/ModelRuntime/"},
    {"game/NAS_PickACard/Controller/"},
    {"game/audio/"},
    {"game/Localisation/"},
    {"game/ui/"},
    {"game/content/"},
    {"game/services/"},
    {"game/NAS_PickACard/GamePlay/"},          // their rules
    {"game/nas/data/", "game/nas/room/", "game/nas/controller/"},              // and those of sentences
    {"game/world/"},                           // from here on, what players see
    {"game/NAS_PickACard/View/"},
    {"game/VelmoTheater/*/"},
    {"game/minigames/"},
    {"game/nas/*/", "game/MissionsEngine/*/"},
    {"game/nas_1_5/*/"},
    {"game/minigames/words/"},                 // shows words in the sentences' own comics
    {"game/minigames/crafting/"},
    {"game/frontend/"},
    {"game/onboarding/*/"},
    {"game/tools/"},
    {"game/"},
};

bool isIn(const std::string& file, const std::string& folder) {
    auto star = folder.find('*');
    return file.starts_with(folder.substr(0, star)) && (star == folder.npos || file.find('/', star) != file.npos);
}

std::size_t placeOf(const std::string& file) {
    std::size_t place = 0, longest = 0;
    for (std::size_t i = 0; i < house.size(); ++i)
        for (auto& folder : house[i]) if (isIn(file, folder) && folder.size() > longest) place = i, longest = folder.size();
    return place;
}

TEST(House, ArrowsPointDown) {
    namespace fs = std::filesystem;
    const fs::path root = SOURCE_FOLDER;
    int includes = 0;
    for (auto& entry : fs::recursive_directory_iterator(root / "game")) {
        if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
        auto file = fs::relative(entry.path(), root).string();
        std::ifstream source(entry.path());
        for (std::string line; std::getline(source, line);) {
            constexpr std::string_view start = "#include \"game/";
            if (!line.starts_with(start)) continue;
            auto other = line.substr(10, line.rfind('"') - 10);
            ++includes;
            EXPECT_LE(placeOf(other), placeOf(file)) << file << " includes " << other << ", which stands higher";
        }
    }
    EXPECT_GT(includes, 100);
}

// Whether a line of C++ may be as long as it likes: comments, and markup in a text that begins with R"( and goes on until `end`.
bool isLineFree(const std::string& line, std::string& end) {
    bool isFree = !end.empty() || line.find("//") == line.find_first_not_of(' ');
    for (std::size_t at = 0;;) {
        if (end.empty()) {
            auto begin = line.find("R\"", at), open = begin == line.npos ? begin : line.find('(', begin);
            if (open == line.npos || open - begin > 4) return isFree;
            isFree = true;
            end = ")" + line.substr(begin + 2, open - begin - 2) + "\"";
            at = open + 1;
        } else {
            at = line.find(end, at);
            if (at == line.npos) return isFree;
            at += end.size();
            end.clear();
        }
    }
}

// Two people who change one long line can't merge it.
TEST(House, LinesFit) {
    namespace fs = std::filesystem;
    struct Limit {
        std::vector<std::string> folders;
        std::set<std::string> kinds;
        std::size_t letters;
        std::string mend;
    };
    const std::vector<Limit> limits = {
        {{"engine", "game", "generators", "tests", "benchmarks"}, {".cpp", ".h"}, 140, "clang-format -i --lines=N:N FILE breaks it"},
        {{"resources/Prefabs", "resources/scenes", "makers"}, {".xml"}, 320, "give what stands in it a line of its own, or a template"},
    };
    for (auto& limit : limits)
        for (auto& folder : limit.folders)
            for (auto& entry : fs::recursive_directory_iterator(fs::path(SOURCE_FOLDER) / folder)) {
                if (!limit.kinds.contains(entry.path().extension().string())) continue;
                std::ifstream file(entry.path());
                int number = 0;
                std::string end;
                for (std::string line; std::getline(file, line);) {
                    ++number;
                    EXPECT_TRUE(isLineFree(line, end) || line.size() <= limit.letters)
                        << entry.path().string() << ":" << number << " has " << line.size() << " letters: " << limit.mend;
                }
            }
}

}
