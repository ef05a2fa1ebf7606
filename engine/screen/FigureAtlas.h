// The parts of a paper figure, converted to one texture when the game was built.
#pragma once
#include "engine/core/Vector.h"
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class CachedPicture;
namespace gpu { class Texture; }

class FigureAtlas {
public:
    // Loads the figure of a character by the character's id. Null if the file is missing or damaged, which is logged.
    static std::shared_ptr<const FigureAtlas> load(std::string_view id);

    // A body part's area in the texture. `left` and `top` are the offset of this area from the part's joint. y points down.
    struct Part { float x, y, width, height, left, top; };
    const Part* find(std::string_view name) const;

    std::string build;                         // body type: slim, strong, tall, round or small
    bool hasPlainClothes = false;              // the figure wears ordinary clothes
    // Returns the factor by which pictures of a single character are enlarged: small characters wouldn't fill them.
    float enlargement() const { return build == "small" ? 1.3f : 1; }
    // Returns the texture in the resolution that is needed if a pixel of the baked picture is `screenPixels` wide on the screen. The sizes
    // of parts are measured in pixels of the baked picture.
    const gpu::Texture& texture(float screenPixels) const;
    bool isReady() const;                      // false if the texture should be loaded in one of the next frames
    bool isSharp(float screenPixels) const;    // false if texture() returns a lower resolution for now; a later frame loads the right one
    Vector2 size() const { return mSize; }

    FigureAtlas();
    ~FigureAtlas();
    static std::shared_ptr<FigureAtlas> read(std::string_view file);          // throws if the file is damaged

private:
    std::map<std::string, Part, std::less<>> mParts;
    std::size_t mPictureOffset = 0;            // offset of the baked picture in the file
    Vector2 mSize;
    std::unique_ptr<CachedPicture> mPicture;   // null if read() was used instead of load()
};

}
