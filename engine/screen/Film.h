// Plays a film from the resources, without sound. A sound track needs a Sound component that starts at the same time.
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

    std::string film;                          // resource path of a .webm or .mp4 file, without the extension
    bool playsAtStart = false;
    Event<> OnEnd;                             // called at the end of the film, or soon after play() if the film can't be read

    void play();                               // starts the film at its beginning; never calls OnEnd itself, even if the film can't be read
    void stop();
    bool isPlaying() const { return mIsPlaying; }

    void draw(Painter&) const override;

private:
    void Started() override;
    void Step(float seconds) override;
    std::unique_ptr<FilmReader> mReader;
    mutable gpu::PerWindow<gpu::Texture> mTexture;
    mutable int mShown = 0;                    // number of the film's picture that mTexture contains
    bool mIsPlaying = false;
    double mPosition = 0;                      // current time in the film in seconds
    DESCRIBED(Film);
};

}
