// The order of the folders in game/. A file includes only files from its own folder and from folders listed before it. If it needs
// something from a later folder, it declares an interface or an event, which the later folder uses (docs/code.md).
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <string>
#include <vector>

namespace {

// Each entry also stands for its subfolders, unless they have an entry of their own. A/*/ stands for all folders in A. Files from
// folders in the same line may include each other.
const std::vector<std::vector<std::string>> folderOrder = {
    {"game/Game.h"},
    {"game/kernel/"},
    {"game/persistence/"},
    {"game/VelmoTheater/"},                    // data records of comics
    {"game/MissionsEngine/"},
    {"game/nas/", "game/nas_1_5/"},            // data records of sentences
    {"game/onboarding/", "game/onboarding/flags/", "game/onboarding/Guide/"},
    {"game/NAS_PickACard/Model/"},             // three folders: cards as designed, cards in play, and their managers
    {"game/NAS_PickACard/ModelRuntime/"},
    {"game/NAS_PickACard/Controller/"},
    {"game/audio/"},
    {"game/Localisation/"},
    {"game/ui/"},
    {"game/content/"},
    {"game/services/"},
    {"game/NAS_PickACard/GamePlay/"},          // rules of the card game
    {"game/nas/data/", "game/nas/room/", "game/nas/controller/"},              // rules of sentences
    {"game/world/"},                           // from here on: mostly what players see
    {"game/NAS_PickACard/View/"},
    {"game/VelmoTheater/*/"},
    {"game/minigames/"},
    {"game/nas/*/", "game/MissionsEngine/*/"},
    {"game/nas_1_5/*/"},
    {"game/minigames/words/"},                 // plays example sentences as comics, so it needs the folders of comics and of sentences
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
    for (std::size_t i = 0; i < folderOrder.size(); ++i)
        for (auto& folder : folderOrder[i]) if (isIn(file, folder) && folder.size() > longest) place = i, longest = folder.size();
    return place;
}

TEST(House, IncludesOfGameFilesNeverNameALaterFolder) {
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
            EXPECT_LE(placeOf(other), placeOf(file)) << file << " includes " << other << ", whose folder comes later in the list";
        }
    }
    EXPECT_GT(includes, 100);
}

// True if the line may have any length: whole lines of comment, and lines with a raw string. `end` is the end mark of a raw string that is
// still open.
bool isLengthUnlimited(const std::string& line, std::string& end) {
    bool isUnlimited = !end.empty() || line.find("//") == line.find_first_not_of(' ');
    for (std::size_t at = 0;;) {
        if (end.empty()) {
            auto begin = line.find("R\"", at), open = begin == line.npos ? begin : line.find('(', begin);
            if (open == line.npos || open - begin > 4) return isUnlimited;
            isUnlimited = true;
            end = ")" + line.substr(begin + 2, open - begin - 2) + "\"";
            at = open + 1;
        } else {
            at = line.find(end, at);
            if (at == line.npos) return isUnlimited;
            at += end.size();
            end.clear();
        }
    }
}

// Long lines are hard to read, and often cause merge conflicts.
TEST(House, SourceLinesAreNotLongerThanTheLimit) {
    namespace fs = std::filesystem;
    struct Limit {
        std::vector<std::string> folders;
        std::set<std::string> extensions;
        std::size_t letters;
        std::string advice;
    };
    const std::vector<Limit> limits = {
        {{"engine", "game", "generators", "tests", "benchmarks"}, {".cpp", ".h"}, 140, "clang-format -i --lines=N:N FILE breaks it"},
        {{"resources/Prefabs", "resources/scenes", "makers"}, {".xml"}, 320, "put its parts on lines of their own, or use a template"},
    };
    for (auto& limit : limits)
        for (auto& folder : limit.folders)
            for (auto& entry : fs::recursive_directory_iterator(fs::path(SOURCE_FOLDER) / folder)) {
                if (!limit.extensions.contains(entry.path().extension().string())) continue;
                std::ifstream file(entry.path());
                int number = 0;
                std::string end;
                for (std::string line; std::getline(file, line);) {
                    ++number;
                    EXPECT_TRUE(isLengthUnlimited(line, end) || line.size() <= limit.letters)
                        << entry.path().string() << ":" << number << " has " << line.size() << " letters: " << limit.advice;
                }
            }
}

std::string textOf(const std::filesystem::path& file) {
    std::ifstream stream(file);
    return {std::istreambuf_iterator(stream), {}};
}

// Returns what follows after each occurrence of `mark`, up to one of the characters in `ends`.
std::vector<std::string> partsAfter(std::string_view mark, std::string_view ends, const std::string& text) {
    std::vector<std::string> parts;
    for (std::size_t at = 0; (at = text.find(mark, at)) != text.npos;) {
        at += mark.size();
        parts.push_back(text.substr(at, text.find_first_of(ends, at) - at));
    }
    return parts;
}

// Released games contain neither the components in game/tools/ nor the templates in makers/.
TEST(House, ScenesAndTemplatesOfTheGameWorkWithoutTheToolsOfDevelopers) {
    namespace fs = std::filesystem;
    const fs::path root = SOURCE_FOLDER;
    std::set<std::string> tools;
    for (auto& entry : fs::recursive_directory_iterator(root / "game/tools"))
        if (entry.path().extension() == ".cpp") for (auto& name : partsAfter("\nDESCRIBE(", ",)", textOf(entry.path()))) tools.insert(name);
    EXPECT_TRUE(tools.contains("Cheats"));
    for (auto& entry : fs::recursive_directory_iterator(root / "resources")) {
        if (entry.path().extension() != ".xml") continue;
        for (auto& element : partsAfter("<", ">", textOf(entry.path()))) {
            EXPECT_FALSE(tools.contains(element.substr(0, element.find_first_of(" /\n")))) << entry.path() << " has <" << element << ">";
            bool isOptional = element.find("optional=\"true\"") != element.npos;
            for (auto mark : {"from=\"", "@"})
                for (auto& path : partsAfter(mark, "\",", element)) {
                    bool isTool = fs::exists(root / "makers" / (path + ".xml")) && !fs::exists(root / "resources" / (path + ".xml"));
                    EXPECT_EQ(isOptional, isTool)
                        << entry.path() << ": optional=\"true\" is for templates that are only in makers/. Is " << path << " one of them?";
                }
        }
    }
}

}
