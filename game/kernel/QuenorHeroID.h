// The ids of the heroes. Save files and tables contain these names, so don't rename them. Add new heroes at the end.
#pragma once
#include "engine/core/Type.h"

ENUM(QuenorHeroID, tovira, quarrix, belvane, dorrant, kestro, lumira, sarnel, garrowin, pellucis, fennix, ombrak, raskel, ilvena,
    jorrun, nimbrel, ezmerak, hovrin, cadrel, vantor, NewHero)
