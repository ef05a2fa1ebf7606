// Reads the pictures of a film one after the other. It is built as a separate library, which Film loads.
#pragma once
#include "engine/screen/Pixels.h"

namespace engine {

class FilmReader {
public:
    virtual ~FilmReader() = default;
    virtual bool goTo(double seconds) = 0;     // moves forwards to the picture at this time; returns false at the end of the film
    virtual const Pixels& pixels() const = 0;  // the current picture; empty until the first one has been read
    virtual int number() const = 0;            // number of the current picture, from 1
};

}

extern "C" engine::FilmReader* openFilm(const char* file);     // throws if the file can't be read
