// Draws a figure that was assembled by PuppetBody.h: part by part, or as a cached picture.
#pragma once
#include "engine/screen/Painter.h"
#include "engine/screen/PuppetBody.h"
#include <memory>
#include <vector>

namespace engine {

struct PuppetLook {                            // how a figure looks, without its position
    std::shared_ptr<const FigureAtlas> atlas;
    std::shared_ptr<const std::vector<PuppetVertex>> vertices;
    Colour ink, colour;
    float inkWidth, rimWidth;
};

// Draws a figure. `toWorld` transforms the figure's units to world coordinates.
void paint(const PuppetLook&, const Matrix& toWorld, float pixelsInUnit, const Painter::Context&);

// In software rendering, drawing all parts of a figure takes long. But figures that walk repeat the same few poses. So pictures of small
// figures are cached, as long as there is enough memory.
struct PuppetPicture {
    std::shared_ptr<gpu::Texture> texture;
    Rectangle bounds;                          // the area that the picture shows, in the figure's units
    float pixelsInUnit;                        // resolution for which the picture was made; 0: the picture is also drawn in other sizes
};
enum class PuppetSize { Changes, Stays };      // Stays: a sharper picture, for a figure over the screen that keeps its size
std::shared_ptr<const PuppetPicture> pictureOf(
    const PuppetLook&, std::size_t verticesHash, const Rectangle& bounds, float pixelsInUnit, PuppetSize = PuppetSize::Changes);
// Returns a picture that isn't cached. `origin` is the place of the figure's origin on the screen, in pixels. There, the picture looks
// exactly like the figure; elsewhere, it is moved by up to half a pixel.
std::shared_ptr<PuppetPicture> photograph(const PuppetLook&, const Rectangle& bounds, float pixelsInUnit, Vector2 origin = {});
void forgetOldPictures();                      // evicts pictures that haven't been drawn for 20 seconds; called after each frame
void forgetPicturesOf(const FigureAtlas&);     // called when the atlas is destroyed, because another one may get the same address
void paint(const PuppetPicture&, const Matrix& toWorld, float alpha, const Painter::Context&);

}
