// Brings a figure that was put together (PuppetBody.h) to the chip: part by part, or as a picture that is kept.
#pragma once
#include "engine/screen/Painter.h"
#include "engine/screen/PuppetBody.h"
#include <memory>
#include <vector>

namespace engine {

struct PuppetLook {                            // all of it but where it stands
    std::shared_ptr<const FigureAtlas> atlas;
    std::shared_ptr<const std::vector<PuppetVertex>> parts;
    Colour ink, colour;
    float inkWidth, rimWidth;
};

// The matrix leads from the figure's units to the world.
void paint(const PuppetLook&, const Matrix& toWorld, float pixelsInUnit, const Painter::Moment&);

// Drawing all its parts takes long where the processor does it. But who walks takes the same few poses again and again: so pictures of
// small figures are kept, as long as there is room. `parts` is a number for what its parts look like.
struct PuppetPicture {
    std::shared_ptr<gpu::Texture> texture;
    Rectangle room;                            // that it takes, in the figure's units
    float pixelsInUnit;                        // 0: it is shown in other sizes, too
};
enum class PuppetSize { Changes, Stays };      // what stays as large, seen from the front, is as sharp as if it were drawn part by part
std::shared_ptr<const PuppetPicture> pictureOf(
    const PuppetLook&, std::size_t parts, const Rectangle& room, float pixelsInUnit, PuppetSize = PuppetSize::Changes);
void forgetOldPictures();                      // that nobody has seen for a while; after each frame
void forgetPicturesOf(const FigureAtlas&);     // when it goes: the next one may have its address
void paint(const PuppetPicture&, const Matrix& toWorld, float alpha, const Painter::Moment&);

}
