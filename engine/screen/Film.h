// Plays a film from the resources. Its sound, if it has one, is a sound of its own that starts with it.
#pragma once
#include "engine/core/Event.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Graphic.h"
#include <memory>
#include <string>

namespace engine {

class FilmReader;

class Film : public Graphic {
public:
    Film();
    ~Film() override;

    std::string film;                          // its path; a .webm or .mp4 file
    bool playsAtStart = false;
    Event<> OnEnd;                             // also when there is no such film, or it can't be read: nobody waits for ever

    void play();                               // from its beginning; the end is told in a later frame at the earliest
    void stop();
    bool isPlaying() const { return mIsPlaying; }

    void draw(Painter&) const override;

private:
    void Started() override;
    void Step(float seconds) override;
    std::unique_ptr<FilmReader> mReader;
    mutable gpu::Kept<gpu::Texture> mTexture;
    mutable int mShown = 0;                    // number of the picture in it
    bool mIsPlaying = false;
    double mPosition = 0;                      // in seconds
    DESCRIBED(Film);
};

}
