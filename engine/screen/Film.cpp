#include "engine/screen/Film.h"
#include "engine/core/Describe.h"
#include "engine/core/Transform.h"
#include "engine/resources/Resources.h"
#include "engine/screen/FilmReader.h"
#include "engine/screen/Painter.h"
#include <dlfcn.h>
#include <filesystem>
#include <stdexcept>
#include <utility>

namespace engine {

// The libraries for films are large, and seldom needed. So libfilm.so, which uses them, is loaded with the first film. It is in the
// program's folder.
static std::unique_ptr<FilmReader> openReader(const std::string& file) {
    static void* library = dlopen((std::filesystem::read_symlink("/proc/self/exe").parent_path() / "libfilm.so").c_str(), RTLD_NOW);
    auto* open = library ? reinterpret_cast<decltype(&openFilm)>(dlsym(library, "openFilm")) : nullptr;
    if (!open) throw std::runtime_error("can't be read without libfilm.so");
    return std::unique_ptr<FilmReader>(open(file.c_str()));
}

Film::Film() = default;
Film::~Film() = default;

void Film::Started() { if (playsAtStart) play(); }

void Film::play() {
    mIsPlaying = true;
    mPosition = 0;
    mReader.reset();
    guarded("the film " + film, [&] {
        std::string file;
        for (auto* extension : {".webm", ".mp4"}) if (file.empty()) file = findResource(film, extension);
        if (file.empty()) throw std::runtime_error("is missing");
        mReader = openReader(file);
    });
}

void Film::stop() { mIsPlaying = false; }

void Film::Step(float seconds) {
    if (!mIsPlaying) return;
    bool goesOn = mReader && mReader->goTo(mPosition);
    mPosition += double(seconds);
    if (goesOn) return;
    mIsPlaying = false;
    OnEnd();
}

void Film::draw(Painter& painter) const {
    if (!mReader || mReader->pixels().bytes.empty()) return;
    auto& pixels = mReader->pixels();
    auto& texture = mTexture([&] {
        mShown = 0;
        return std::make_unique<gpu::Texture>(pixels.width, pixels.height);
    });
    if (std::exchange(mShown, mReader->number()) != mReader->number()) texture.write(pixels);
    painter.picture(texture, transform().rectangle(), {0, 0}, {1, 1}, colour);
}

DESCRIBE(Film, BASE(Graphic), MEMBER(film), MEMBER(playsAtStart), MEMBER(OnEnd), OPERATION(play), OPERATION(stop))

}
