// Checks whether children can read and touch what the screen shows.
//
//   for (auto& [object, fault] : illegible(*screen)) ADD_FAILURE() << "MapScreen: " << object << " " << fault;
//
// Letters must have a size of at least 36 units (29 on cards) and stay within their label's rectangle, and their contrast to the background
// must be at least 4.5 to 1. Touchable objects must be at least 110 units wide and high. Gaps between neighbours must be at least 10 units
// wide.
#pragma once
#include "engine/core/Object.h"
#include <map>
#include <string>

namespace engine { class World; }

constexpr float smallestLetters = 36, thumb = 110, gap = 10, leastContrast = 4.5f;

using Faults = std::map<std::string, std::string>;         // fault texts; the key is the object's path below `shown`

Faults illegible(const engine::Object& shown);             // checks sizes and positions
Faults faint(const engine::Object& shown);                 // checks the contrast, in a screenshot
// Calls illegible() for both fonts and three aspect ratios, and faint() once.
Faults hardToUse(engine::World&, const engine::Object& shown);

// Fills empty labels with the longest text that the game puts into them. The texts are listed in Legibility.cpp.
void fillWithLongestTexts(const engine::Object& shown);
