// The front of one of the player's comics: who played which story. A series may have drawn covers of its own; all others look like
// Prefabs/UI/Comics/Cover.
#pragma once
#include "game/VelmoTheater/Comic.h"

// In a parent, in its middle. It is as large as its template says.
Ref<Object> makeComicCover(const Comic& comic, Ref<Object> parent);
void dressComicCover(Object& cover, const Comic& comic);       // one that stands there already, and was never shown

std::string heroName(const std::string& heroId);               // "Tovira"; an unknown one keeps its id
