// The parts of a paper figure, baked into one texture when the game was built.
#pragma once
#include "engine/core/Vector.h"
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

namespace gpu { class Texture; }

class FigureAtlas {
public:
    // Of somebody in the cast; none when there is nobody of this name, or a damaged figure, which is logged.
    static std::shared_ptr<const FigureAtlas> load(std::string_view id);

    struct Part { float x, y, width, height, left, top; };     // in the texture, and from its joint; y down
    const Part* find(std::string_view name) const;

    std::string build;                         // slim, strong, tall, round, small
    bool isPlain = false;                      // wears ordinary clothes
    const gpu::Texture& texture() const;
    Vector2 size() const { return mSize; }

    FigureAtlas();
    ~FigureAtlas();
    static std::shared_ptr<FigureAtlas> read(std::string_view file);          // throws when it is damaged

private:
    std::map<std::string, Part, std::less<>> mParts;
    std::vector<std::uint8_t> mFile;           // the baked picture
    Vector2 mSize;
    struct Picture;
    std::unique_ptr<Picture> mPicture;
};

}
