// Whether children can read and touch what is on the screen now.
//
//   for (auto& [object, fault] : illegible(*screen)) ADD_FAILURE() << "MapScreen: " << object << " " << fault;
//
// Letters have at least 36 units, none is cut off or leaves its place, words stand out from what is behind them by at least
// 4.5 to 1, and what can be touched is as large as a thumb and not too close to the next. Each fault says what to do.
#pragma once
#include "engine/core/Object.h"
#include <map>
#include <string>

namespace engine { class World; }

constexpr float smallestLetters = 36, thumb = 110, gap = 10, leastContrast = 4.5f;

using Faults = std::map<std::string, std::string>;         // by the object's path below what is shown

Faults illegible(const engine::Object& shown);             // sizes and places
Faults faint(const engine::Object& shown);                 // colours: takes a picture
// Both, in both kinds of letters and on three shapes of screens
Faults hardToUse(engine::World&, const engine::Object& shown);

// Empty labels get the longest text that the game puts into them, by the end of their path.
void fillWithLongestTexts(const engine::Object& shown);
