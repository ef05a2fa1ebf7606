// Makes the paper figure of one character when the game is built: figures CAST.xml PARTS ID TO.figure
#include "generators/PaperFigure.h"
#include "generators/Writing.h"

int main(int count, char** arguments) {
    return run("figures CAST.xml PARTS ID TO.figure", count, [&] {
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
    });
}
