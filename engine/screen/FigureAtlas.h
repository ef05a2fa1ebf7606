// The parts of a paper figure, baked into one texture when the game was built.
#pragma once
#include "engine/core/Vector.h"
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class ChipPicture;
namespace gpu { class Texture; }

class FigureAtlas {
public:
    // Of somebody in the cast; none when there is nobody of this name, or a damaged figure, which is logged.
    static std::shared_ptr<const FigureAtlas> load(std::string_view id);

    struct Part { float x, y, width, height, left, top; };     // in the texture, and from its joint; y down
    const Part* find(std::string_view name) const;

    std::string build;                         // slim, strong, tall, round, small
    bool isPlain = false;                      // wears ordinary clothes
    // Parts are measured in pixels of the baked picture; it is as fine as is needed where one of them takes so many of the screen.
    const gpu::Texture& texture(float screenPixels) const;
    Vector2 size() const { return mSize; }

    FigureAtlas();
    ~FigureAtlas();
    static std::shared_ptr<FigureAtlas> read(std::string_view file);          // throws when it is damaged

private:
    std::map<std::string, Part, std::less<>> mParts;
    std::size_t mStart = 0;                    // of the baked picture, in the file
    Vector2 mSize;
    std::unique_ptr<ChipPicture> mPicture;     // none when it was read from no file
};

}
