// Cuts out one paper figure when the game is built: figures CAST.xml PARTS ID TO.figure
#include "generators/PaperFigure.h"
#include <fstream>
#include <iostream>
#include <stdexcept>

int main(int count, char** words) {
    if (count != 5) return std::cerr << "figures CAST.xml PARTS ID TO.figure\n", 2;
    try {
        pugi::xml_document cast;
        if (auto result = cast.load_file(words[1]); !result) throw std::runtime_error(std::string(words[1]) + ": " + result.description());
        auto row = cast.document_element().first_child().find_child(
            [&](pugi::xml_node n) { return std::string(n.attribute("id").value()) == words[3]; });
        if (!row) throw std::runtime_error(std::string(words[1]) + " has no " + words[3]);
        std::filesystem::path to = words[4];
        std::filesystem::create_directories(to.parent_path());
        std::ofstream out(to, std::ios::binary);
        if (!(out << paperFigure(row, words[2])).flush()) throw std::runtime_error(to.string() + " can't be written");
    } catch (std::exception& e) {
        std::cerr << words[3] << ": " << e.what() << "\n";
        return 1;
    }
}
