// The heroes. Save files and tables name them, so new ones go to the end.
#pragma once
#include "engine/core/Type.h"

ENUM(QuenorHeroID, tovira, quarrix, belvane, dorrant, kestro, lumira, sarnel, garrowin, pellucis, fennix, ombrak, raskel, ilvena,
    jorrun, nimbrel, ezmerak, hovrin, cadrel, vantor, NewHero)
