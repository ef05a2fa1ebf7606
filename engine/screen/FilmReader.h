// The pictures of one film, one after the other. It stands in a library of its own, which Film loads.
#pragma once
#include "engine/screen/Pixels.h"

namespace engine {

class FilmReader {
public:
    virtual ~FilmReader() = default;
    virtual bool goTo(double seconds) = 0;     // on to the picture of that moment; false when the film is over
    virtual const Pixels& pixels() const = 0;  // none before the first
    virtual int number() const = 0;            // of that picture, from 1
};

}

extern "C" engine::FilmReader* openFilm(const char* file);     // throws when it can't be read
