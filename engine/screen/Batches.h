// The Painter that draws on the screen and into the pictures of cameras. It collects triangles in one list, and draws them with few draw
// calls.
#pragma once
#include "engine/screen/Atlas.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Painter.h"
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// Adds values to a hash of how something looks, which is used to detect changes. The values must have no padding between their members,
// because their bytes are hashed.
template<class T> std::size_t hashWith(std::size_t hash, std::span<const T> values) {
    return hash * 31 + std::hash<std::string_view>{}({reinterpret_cast<const char*>(values.data()), values.size_bytes()});
}
template<class T> std::size_t hashWith(std::size_t hash, const T& value) { return hashWith(hash, std::span(&value, 1)); }

using Parts = std::vector<Rectangle>;          // regions of a picture; the whole picture reaches from (-1, -1) to (1, 1)
inline constexpr Rectangle everywhere{{-1, -1}, {2, 2}};       // the whole picture

// Data from the last frames, so that only what has changed is drawn again. In software rendering, most time would otherwise be spent on
// things that never move.
struct FrameCache {
    struct Element { std::size_t hash; Rectangle bounds; };
    std::vector<Element> elements;             // elements of the last frame, in drawing order
    // Hashes of the background and of the pieces (draw calls), up to the first piece that may look different in every frame.
    std::vector<std::size_t> hashes;
    int frames = 0;                            // number of frames over which `steadyCount` was counted
    // steadyCount: how many values at the start of `hashes` stayed the same in all these frames. cachedCount: what `picture` contains; 0:
    // nothing, 1: the background, 2: the background and the first piece, and so on.
    std::size_t steadyCount = 0, cachedCount = 0;
    // What `picture` will contain when this frame has been drawn, in the same numbers as `cachedCount`. 0: `picture` stays as it is.
    std::size_t dueCount = 0;
    long changes = 0;                          // grows whenever anything looks different
    std::unique_ptr<gpu::Surface> picture;
    int movingFrames = 0;                      // number of frames in a row in which the background has been moving
    std::unique_ptr<gpu::Surface> layer;       // contains only the elements; used while the background is moving
    std::vector<Parts> recentChanges;          // regions that changed in the last frames, newest frame first
};

Parts around(const Rectangle& hole);           // returns the regions around this one, which together with it fill the picture

// Merges regions if one larger region is faster to draw than two. The results don't overlap.
Parts merged(const Parts&, int width, int height);

class Batches final : public Painter {
public:
    // ---- drawing the view of a camera, or the elements over the screen
    void begin(const Matrix& toClip, const Camera*, bool testsDepth = false);              // testsDepth: nearer solid things hide elements
    void element(const Matrix& toWorld, float alpha, const Tint& tint = {}, bool isFacingCamera = false);
    void beginShape();                         // what is drawn next defines a shape, to which later elements are clipped
    void endShape();                           // what is drawn next is clipped to this shape
    void leaveShape();                         // ends clipping to the innermost shape
    void finish(const Parts& = {everywhere});  // draws everything that was collected since begin(), but only in these regions

    // A background fills the whole picture behind the elements. In software rendering, background and elements are drawn only in the
    // regions that have changed. If the background hasn't changed for some frames, it can be cached. The cached picture can also contain
    // the first elements, if they haven't changed either.
    struct Background {
        std::function<void(gpu::Surface&)> draw;
        std::size_t hash;                      // changes when the background looks different
        // True if the background is drawn quickly, and has no depth buffer. It is then only cached together with elements.
        bool isCheap;
    };
    Parts changes(const Background&, FrameCache&);             // returns where elements differ from the last frame; call it before draw()
    void fillCache(const Background&, int width, int height, FrameCache&);     // caches what is due, without drawing it on the screen
    void draw(const Background&, gpu::Surface& into, FrameCache&, const Parts&);
    void drawAll() const;                      // draws the whole picture, not only the changed regions; first call changes()
    Parts notHidden(const Parts&) const;       // returns the regions where the background behind these elements may be visible
    // Draws the elements into FrameCache::layer, without a background, and only in the changed regions. Elsewhere, the layer still contains
    // the last frame. showLayer() then draws the layer over the background.
    void drawLayer(const Parts& changes, FrameCache&, int width, int height);
    void showLayer(const FrameCache&);

    void picture(const gpu::Texture&, const Rectangle& place, Vector2 from, Vector2 to, const Colour&) override;
    void triangles(const gpu::Texture&, std::span<const Corner>, std::span<const std::uint32_t> indices, const Colour&) override;
    void letter(const Glyph&, Vector2 start, float size, float outlineWidth, const Colour&) override;
    void effect(const Material*, const Rectangle& area, const Drawing::Patch&) override;
    void callback(std::function<void(const Context&)>, std::size_t hash, const Rectangle& bounds) override;
    const Context& context() const override { return mContext; }
    const Drawing::Patch& whitePixel() const override { return mWhitePixel; }

private:
    struct Vertex {
        Vector3 at;
        Vector2 uv;
        std::uint8_t colour[4];
        // For letters: offset and factor that convert the distance to the letter's edge into opacity. For pictures: 0. If there is an
        // effect: the position within mEffectArea, from (0, 0) to (1, 1).
        Vector2 letter;
    };
    struct Piece {                             // triangles that are drawn with one draw call
        const gpu::Texture* texture = nullptr;
        std::size_t first = 0, count = 0;      // range in mIndices
        std::size_t firstVertex = 0, endVertex = 0;
        int clipDepth = 0;
        bool hasLetters = false;
        int level = gpu::Texture::autoLevel;   // mipmap level of the texture, if the whole piece needs the same level
        enum Kind { Visible, AddShape, RemoveShape } kind = Visible;
        const Material* material = nullptr;
        Drawing::Patch drawing{};              // the drawing that the material is applied to
        Tint tint{};
        std::function<void(const Context&)> callback{};
        Context context{};
        std::size_t callbackHash = 0;
        Rectangle bounds{{-1, -1}, {2, 2}};    // the region where the piece is visible
        Rectangle clipBounds{{-1, -1}, {2, 2}};                // the region of the shapes that clip the piece
    };
    struct Start { std::size_t vertex, piece; };               // number of vertices and pieces before an element
    // An opaque rectangle of one colour. It hides the pieces before `endPiece`.
    struct Cover { std::size_t vertex, endPiece; Colour colour; Rectangle bounds; };
    struct RoundedVertex {                     // a vertex with a rounded position, because invisibly small movements don't matter
        std::int32_t x, y;
        Vector2 uv, letter;
        std::uint8_t colour[4];
        std::uint32_t writes;                  // how often this place in the atlas was written, which changes if the drawing there changes
    };
    float pixelsInUnit() const;
    Vector2 pixelsPerAxis() const;
    static constexpr int noTexture = -2;       // used instead of a mipmap level: the piece has plain colours and needs no texture
    Piece& piece(const gpu::Texture&, int level);
    int levelFor(const gpu::Texture&, const Rectangle& place, Vector2 from, Vector2 to) const;
    int levelFor(const gpu::Texture&, std::span<const Corner>, std::span<const std::uint32_t> indices) const;
    // Returns what a rectangle of a drawing contains, if the rectangle is so large that the answer saves time. Otherwise, returns Mixed.
    Atlas::Content contentOf(const gpu::Texture&, std::span<const Corner>, std::span<const std::uint32_t> indices) const;
    bool isWhitePixel(const gpu::Texture& texture, Vector2 from) const {
        return mIsSoftware && &texture == mWhitePixel.texture && from == mWhitePixel.from && !mMaterial;
    }
    bool tint(const Colour&, Vertex&) const;
    void quad(const gpu::Texture&, const Rectangle& place, Vector2 from, Vector2 to, const Colour&, Vector2 letter);
    Vector2 effectPosition(Vector2 at) const;
    void prepare();
    RoundedVertex rounded(const Vertex&) const;
    static Rectangle boundsOf(std::span<const RoundedVertex>);
    std::span<const RoundedVertex> roundedVertices(std::size_t first, std::size_t end) const {
        return std::span(mRoundedVertices).subspan(first, end - first);
    }
    void draw(const Piece&) const;
    void draw(std::size_t firstPiece, std::size_t end, const Parts&) const;
    const Cover* coverOf(const Rectangle& part, std::size_t firstPiece, std::size_t end) const;          // null if no cover hides `part`
    Rectangle coverBounds(std::size_t vertex) const;
    std::size_t stateHash(const Piece&) const;
    std::size_t hashOf(const Piece&) const;
    std::vector<FrameCache::Element> elements() const;
    std::size_t outsideShapes(std::size_t piece) const;

    Context mContext;
    bool mTestsDepth = false, mIsSoftware = false;
    Vector2 mPixelsPerAxis;                    // pixels per unit in x and y; 0: varies in the element, or not needed with a graphics chip
    Drawing::Patch mWhitePixel;
    const Material* mMaterial = nullptr;
    Drawing::Patch mDrawing;                   // the drawing that mMaterial is applied to; mEffectArea is its rectangle
    Rectangle mEffectArea;
    std::vector<Vertex> mVertices;
    std::vector<RoundedVertex> mRoundedVertices;               // mVertices with rounded positions, filled by prepare()
    std::vector<std::uint32_t> mIndices;
    std::vector<Piece> mPieces;
    std::vector<Start> mStarts;
    std::vector<Cover> mCovers;
    gpu::PerWindow<gpu::TriangleBuffer> mTriangles;
    struct Shape { std::size_t firstPiece, endPiece; };
    std::vector<Shape> mShapes;
    Piece::Kind mKind = Piece::Visible;
};

}
