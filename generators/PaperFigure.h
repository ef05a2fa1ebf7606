// Makes the paper figure of a character. The character's row in the cast decides which parts and colours the figure has. All parts are
// packed into one texture, the atlas. The atlas has flat colours, which continue beyond each part's edge. Its alpha channel holds the
// signed distance to the edge, from which the game draws outline, rim and shading at any size.
//
// The build makes the figures of the whole cast (generators/figures.cpp). The table editor makes a figure again when the character is
// changed.
#pragma once
#include <filesystem>
#include <pugixml.hpp>
#include <string>

// Returns the content of a .figure file. Throws if a part has no drawing in the folder `parts`.
std::string paperFigure(pugi::xml_node person, const std::filesystem::path& parts);
