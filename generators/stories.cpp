// Writes the game's records of its stories when the game is built: stories RESOURCES TO
#include "generators/Storybook.h"
#include "generators/Writing.h"
#include <iostream>
#include <iterator>

namespace fs = std::filesystem;

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "usage: stories RESOURCES TO\n";
        return 2;
    }
    fs::path resources = arguments[1], to = arguments[2];
    auto read = [&](const std::string& path) {
        std::ifstream file(resources / (path + ".xml"), std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    auto all = [&](const std::string& folder) {
        std::vector<std::string> paths;
        for (auto& root : {resources, to}) if (fs::exists(root / folder))
            for (auto& file : fs::directory_iterator(root / folder))
                if (file.path().extension() == ".xml" || file.path().extension() == ".svg")
                    paths.push_back(folder + "/" + file.path().stem().string());
        return paths;
    };
    auto write = [&](const std::string& path, const std::string& text) { ::write(to / (path + ".xml"), text); };
    auto isThere = [&](const std::string& path) {
        return fs::exists(resources / (path + ".xml")) || fs::exists(resources / (path + ".svg")) || fs::exists(to / (path + ".xml"));
    };
    try {
        generateStories({read, all, write, isThere});
        removeStaleFiles(to.parent_path() / "stories.files");
    } catch (std::exception& e) {
        std::istringstream mistakes(e.what());
        for (std::string each; std::getline(mistakes, each);) std::cerr << resources.string() << '/' << each << '\n';
        return 1;
    }
}
