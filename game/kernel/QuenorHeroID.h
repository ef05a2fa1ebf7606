// The ids of the heroes. Add new heroes at the end, because save files and tables contain the numbers of these values.
#pragma once
#include "engine/core/Type.h"

ENUM(QuenorHeroID, tovira, quarrix, belvane, dorrant, kestro, lumira, sarnel, garrowin, pellucis, fennix, ombrak, raskel, ilvena,
    jorrun, nimbrel, ezmerak, hovrin, cadrel, vantor, NewHero)
