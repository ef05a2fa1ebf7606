// Makes the paper figure of one character when the game is built: figures CAST.xml PARTS ID TO.figure
#include "generators/PaperFigure.h"
#include "generators/Writing.h"
#include <iostream>

int main(int count, char** arguments) {
    if (count != 5) return std::cerr << "figures CAST.xml PARTS ID TO.figure\n", 2;
    try {
        std::filesystem::path file = arguments[1];
        auto cast = read(file);
        auto row = cast.document_element().first_child().find_child_by_attribute("id", arguments[3]);
        if (!row) throw std::runtime_error(file.string() + " has no " + arguments[3]);
        std::string figure;
        withLocation(file, row, [&](pugi::xml_node person) {
            figure = paperFigure(person, arguments[2]);
            for (auto* others : {"id", "name", "about"}) text(person, others);
            needKnownSettings(person);
        });
        write(arguments[4], figure);
    } catch (std::exception& e) {
        std::cerr << e.what() << "\n";
        return 1;
    }
}
