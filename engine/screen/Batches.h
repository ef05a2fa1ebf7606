// The painter that draws: it gathers everything in one list of triangles, in as few pieces as their textures allow.
#pragma once
#include "engine/screen/Painter.h"
#include <vector>

namespace engine {

class Batches final : public Painter {
public:
    // ---- for each camera, and for what lies over the screen
    void begin(const Matrix& toClip, const Camera*);
    void element(const Matrix& toWorld, float alpha) { mMoment.toWorld = toWorld; mMoment.alpha = alpha; }
    void beginShape();                         // what comes now is the outline of a shape
    void endShape();                           // what comes now is seen only within it
    void leaveShape();                         // the last one no longer holds
    void finish();                             // draws all of it

    void picture(const gpu::Texture&, const Rectangle& place, Vector2 from, Vector2 to, const Colour&) override;
    void triangles(const gpu::Texture&, std::span<const Corner>, std::span<const std::uint32_t> indices, const Colour&) override;
    void letter(const Glyph&, Vector2 start, float size, float grown, const Colour&) override;
    void effect(const Material*, const Rectangle& place, const Drawing::Patch&) override;
    void special(std::function<void(const Moment&)>) override;
    const Moment& moment() const override { return mMoment; }
    const Drawing::Patch& plain() const override { return mPlain; }

private:
    struct Vertex {
        Vector3 at;
        Vector2 from;
        std::uint8_t colour[4];
        Vector2 letter;                        // at which distance its edge is, and how much it grows with each pixel; 0 for a
                                               // picture, or, with an effect, where in the whole this is
    };
    struct Piece {                             // one call to the chip
        const gpu::Texture* texture = nullptr;
        std::size_t first = 0, count = 0;      // indices
        int within = 0;
        enum Kind { Seen, AddShape, RemoveShape } kind = Seen;
        const Material* material = nullptr;
        Drawing::Patch drawing{};              // that the material is used on
        std::function<void(const Moment&)> special{};
        Moment moment{};
    };
    Piece& piece(const gpu::Texture&);
    bool tint(const Colour&, Vertex&) const;
    void quad(const gpu::Texture&, const Rectangle& place, Vector2 from, Vector2 to, const Colour&, Vector2 letter);
    Vector2 inPlace(Vector2 at) const;
    void draw(const Piece&) const;

    Moment mMoment;
    Drawing::Patch mPlain;
    const Material* mMaterial = nullptr;
    Drawing::Patch mDrawing;                   // that it is used on, and where
    Rectangle mPlace;
    std::vector<Vertex> mVertices;
    std::vector<std::uint32_t> mIndices;
    std::vector<Piece> mPieces;
    struct Shape { std::size_t firstPiece, endPiece; };
    std::vector<Shape> mShapes;
    Piece::Kind mKind = Piece::Seen;
};

}
