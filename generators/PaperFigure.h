// A paper figure, cut out of what the cast tells about somebody: their row chooses its parts and colours. All parts go into one atlas: flat
// colours, grown beyond the edge, and in alpha the distance to the edge, from which the game draws ink, rim and shade at any size.
//
// The build makes everybody's (generators/figures.cpp), and so does the table editor when somebody changes.
#pragma once
#include <filesystem>
#include <pugixml.hpp>
#include <string>

// The bytes of a .figure; throws when a part is missing
std::string paperFigure(pugi::xml_node person, const std::filesystem::path& parts);
