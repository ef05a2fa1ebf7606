// The painter that draws: it gathers everything in one list of triangles, in as few pieces as their textures allow.
#pragma once
#include "engine/screen/Gpu.h"
#include "engine/screen/Painter.h"
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// A number for what something looks like, to see whether it is still the same. The values must have no gaps between their members.
template<class T> std::size_t lookWith(std::size_t look, std::span<const T> values) {
    return look * 31 + std::hash<std::string_view>{}({reinterpret_cast<const char*>(values.data()), values.size_bytes()});
}
template<class T> std::size_t lookWith(std::size_t look, const T& value) { return lookWith(look, std::span(&value, 1)); }

// What is remembered of the last frame: where the processor draws, most time would go into things that never move.
using Parts = std::vector<Rectangle>;          // of a picture, from (-1, -1) to (1, 1)
struct Still {
    struct Element { std::size_t look; Rectangle room; };
    std::vector<Element> elements;             // as they were
    std::vector<std::size_t> looks;            // of the background and of each piece
    int frames = 0;                            // for so many, so many of them were the same
    std::size_t steady = 0, kept = 0;          // and so many are in the picture
    std::size_t due = 0;                       // so many are to be, as soon as this frame is drawn
    long changes = 0;                          // grows whenever anything looks different
    std::unique_ptr<gpu::Surface> picture;
    bool hasDepth = false;                     // the picture
    int moving = 0;                            // for so many frames, all that is behind has been moving
    std::unique_ptr<gpu::Surface> layer;       // then the elements are drawn by themselves
    std::vector<Parts> changed;                // in the last frames, the newest first
};

// As few parts of the picture as are worth their own turn. No pixel is in two of them.
Parts joined(const Parts&, int width, int height);

class Batches final : public Painter {
public:
    // ---- for each camera, and for what lies over the screen
    void begin(const Matrix& toClip, const Camera*, bool isAmongSolids = false);           // which hide what is farther
    void element(const Matrix& toWorld, float alpha, const Tint& tint = {}, bool isTurned = false);
    void beginShape();                         // what comes now is the outline of a shape
    void endShape();                           // what comes now is seen only within it
    void leaveShape();                         // the last one no longer holds
    void finish();                             // draws all of it

    // Likewise, over a background that fills the picture, and only in parts of it. Both are kept as far as they haven't changed for some
    // frames, up to the first element that does.
    struct Background {
        std::function<void()> draw;
        std::size_t look;                      // another one when it looks different
        bool isPlain;                          // it takes no time, so it isn't kept by itself; and it has no depth
    };
    Parts changes(const Background&, Still&);                  // where elements look different from the last frame; to be asked first
    void draw(const Background&, gpu::Surface& into, Still&, const Parts&);
    void drawAll() const;                      // after changes, which made it ready
    Parts notHidden(const Parts&) const;       // those where what is behind these elements may be seen
    // Or without a background, into the layer, which holds the last frame but for the changes; to be put over what is behind.
    void drawLayer(const Parts& changes, Still&, int width, int height);
    void putOver(const Still&);

    void picture(const gpu::Texture&, const Rectangle& place, Vector2 from, Vector2 to, const Colour&) override;
    void triangles(const gpu::Texture&, std::span<const Corner>, std::span<const std::uint32_t> indices, const Colour&) override;
    void letter(const Glyph&, Vector2 start, float size, float grown, const Colour&) override;
    void effect(const Material*, const Rectangle& place, const Drawing::Patch&) override;
    void special(std::function<void(const Moment&)>, std::size_t look, const Rectangle& place) override;
    const Moment& moment() const override { return mMoment; }
    const Drawing::Patch& plain() const override { return mPlain; }

private:
    struct Vertex {
        Vector3 at;
        Vector2 from;
        std::uint8_t colour[4];
        Vector2 letter;                        // what makes its edge from the distances to it; 0 for a picture, or, with an effect,
                                               // where in the whole this is
    };
    struct Piece {                             // one call to the chip
        const gpu::Texture* texture = nullptr;
        std::size_t first = 0, count = 0;      // indices
        std::size_t firstVertex = 0, endVertex = 0;
        int within = 0;
        bool hasLetters = false;
        int level = gpu::Texture::fitting;     // of the texture, where all of the piece needs the same
        enum Kind { Seen, AddShape, RemoveShape } kind = Seen;
        const Material* material = nullptr;
        Drawing::Patch drawing{};              // that the material is used on
        Tint tint{};
        std::function<void(const Moment&)> special{};
        Moment moment{};
        std::size_t specialLook = 0;
        Rectangle room{{-1, -1}, {2, 2}};      // where it is seen
        Rectangle around{{-1, -1}, {2, 2}};    // and the shapes that it is within
    };
    struct Start { std::size_t vertex, piece; };               // of an element
    struct Cover { std::size_t vertex, endPiece; Colour colour; Rectangle room; };         // a plain colour that hides these pieces
    struct Seen {                              // a vertex as an eye tells it from others: what creeps a tenth of a pixel looks the same
        std::int32_t x, y;
        Vector2 from, letter;
        std::uint8_t colour[4];
    };
    float pixelsInUnit() const;
    Vector2 pixelsBothWays() const;
    static constexpr int plainColour = -2;     // in place of a level: nothing of the texture is needed
    Piece& piece(const gpu::Texture&, int level);
    int levelFor(const gpu::Texture&, const Rectangle& place, Vector2 from, Vector2 to) const;
    int levelFor(const gpu::Texture&, std::span<const Corner>, std::span<const std::uint32_t> indices) const;
    bool isLargeAndWhite(const gpu::Texture&, std::span<const Corner>, std::span<const std::uint32_t> indices) const;
    bool isPlain(const gpu::Texture& texture, Vector2 from) const {
        return mIsSoftware && &texture == mPlain.texture && from == mPlain.from && !mMaterial;
    }
    bool tint(const Colour&, Vertex&) const;
    void quad(const gpu::Texture&, const Rectangle& place, Vector2 from, Vector2 to, const Colour&, Vector2 letter);
    Vector2 inPlace(Vector2 at) const;
    void prepare();
    Seen seen(const Vertex&) const;
    static Rectangle roomOf(std::span<const Seen>);
    std::span<const Seen> seen(std::size_t first, std::size_t end) const { return std::span(mSeen).subspan(first, end - first); }
    void draw(const Piece&) const;
    void draw(std::size_t firstPiece, std::size_t end, const Parts&) const;
    const Cover* coverOf(const Rectangle& part, std::size_t firstPiece, std::size_t end) const;          // the last one, or none
    Rectangle roomOfCover(std::size_t vertex) const;
    std::size_t stateOf(const Piece&) const;
    std::size_t lookOf(const Piece&) const;
    std::vector<Still::Element> elements() const;
    std::size_t outsideShapes(std::size_t piece) const;

    Moment mMoment;
    bool mIsAmongSolids = false, mIsSoftware = false;
    Vector2 mPixels;                           // that a unit of the element takes both ways; 0 where that isn't the same everywhere
    Drawing::Patch mPlain;
    const Material* mMaterial = nullptr;
    Drawing::Patch mDrawing;                   // that it is used on, and where
    Rectangle mPlace;
    std::vector<Vertex> mVertices;
    std::vector<Seen> mSeen;                   // these, once all are there
    std::vector<std::uint32_t> mIndices;
    std::vector<Piece> mPieces;
    std::vector<Start> mStarts;
    std::vector<Cover> mCovers;
    gpu::Kept<gpu::Shape> mTriangles;
    struct Shape { std::size_t firstPiece, endPiece; };
    std::vector<Shape> mShapes;
    Piece::Kind mKind = Piece::Seen;
};

}
