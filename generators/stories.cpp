// Writes the game's records of its stories when the game is built: stories RESOURCES TO
#include "generators/Storybook.h"
#include "generators/Writing.h"

namespace fs = std::filesystem;

int main(int count, char** arguments) {
    return generate("stories", count, arguments, [](const fs::path& resources, const fs::path& to) {
        auto read = [&](const std::string& path) { return wholeText(resources / (path + ".xml")); };
        auto all = [&](const std::string& folder) {
            std::vector<std::string> paths;
            for (auto& root : {resources, to}) if (fs::exists(root / folder))
                for (auto* extension : {".xml", ".svg"})
                    for (auto& name : filesIn(root / folder, extension)) paths.push_back(folder + "/" + name);
            return paths;
        };
        auto write = [&](const std::string& path, const std::string& text) { ::write(to / (path + ".xml"), text); };
        auto isThere = [&](const std::string& path) {
            return fs::exists(resources / (path + ".xml")) || fs::exists(resources / (path + ".svg")) || fs::exists(to / (path + ".xml"));
        };
        try {
            generateStories({read, all, write, isThere});
        } catch (std::exception& e) {
            std::string mistakes;
            for (auto& each : split(e.what(), '\n')) mistakes += (mistakes.empty() ? "" : "\n") + (resources / each).string();
            throw std::runtime_error(mistakes);
        }
    });
}
