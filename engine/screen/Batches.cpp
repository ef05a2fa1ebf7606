#include "engine/screen/Batches.h"
#include "engine/core/Log.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Glyphs.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Material.h"
#include "engine/screen/PictureShaders.h"
#include "engine/screen/Screen.h"
#include "engine/screen/ShadersAhead.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <utility>

namespace engine {
namespace {

struct PictureShaders {
    const gpu::Shader& shaderFor(const PictureNeeds& needs) {
        auto& shader = all[needs.testsAlpha + 2 * needs.hasLetters + 4 * needs.hasSnow + 8 * needs.isPlain];
        if (!shader) shader = std::make_unique<gpu::Shader>(pictureVertexShader(), pictureFragmentShader(needs));
        return *shader;
    }
    std::unique_ptr<gpu::Shader> all[16];
};
PictureShaders& pictureShaders() {
    static gpu::PerWindow<PictureShaders> instance;
    return instance();
}

const gpu::ShadersAhead shadersOfBatches([](gpu::ShadersAhead::List& list) {
    using gpu::ShaderUse;
    using enum gpu::ShadersAhead::Entry::When;
    auto add = [&](gpu::ShadersAhead::Entry::When when, const PictureNeeds& needs, std::vector<ShaderUse> uses) {
        list.push_back({[needs] { return std::make_unique<gpu::Shader>(pictureVertexShader(), pictureFragmentShader(needs)); },
            pictureVertexAttributes(), std::move(uses), when});
    };
    constexpr gpu::State inSpace{.testsDepth = true}, inShadow{.testsDepth = true, .writesDepth = true};
    std::vector<ShaderUse> first, pictures, letters, outlines, shadows, snow;
    for (auto powerOfTwo : {ShaderUse::Both, ShaderUse::Neither, ShaderUse::Width}) for (int level : {0, 1, gpu::Texture::autoLevel}) {
        (level == gpu::Texture::autoLevel ? pictures : first).push_back({.powerOfTwo = powerOfTwo, .level = level});
        pictures.push_back({.state = inSpace, .powerOfTwo = powerOfTwo, .level = level});
        if (powerOfTwo == ShaderUse::Width) continue;
        pictures.push_back({.clipping = ShaderUse::Within, .powerOfTwo = powerOfTwo, .level = level});
        outlines.push_back({.clipping = ShaderUse::Adds, .powerOfTwo = powerOfTwo, .level = level});
        snow.push_back({.state = inSpace, .powerOfTwo = powerOfTwo, .level = level});
    }
    for (int level : {0, 1}) pictures.push_back({.level = level, .levels = 1});          // to draw FrameCache::layer, which has no mipmaps
    for (int level : {0, 1}) for (auto& use : {ShaderUse{}, ShaderUse{.clipping = ShaderUse::Within}, ShaderUse{.state = inSpace}}) {
        letters.push_back(use);
        letters.back().powerOfTwo = ShaderUse::Both;
        letters.back().level = level;
    }
    for (auto powerOfTwo : {ShaderUse::Both, ShaderUse::Neither, ShaderUse::Width})
        shadows.push_back({.into = ShaderUse::Shadows, .state = inShadow, .powerOfTwo = powerOfTwo});
    add(Title, {.isPlain = true}, {{}, {.state = inSpace}, {.clipping = ShaderUse::Within}, {.clipping = ShaderUse::Removes}});
    add(Title, {.hasLetters = true}, letters);
    add(Title, {}, first);
    add(Street, {}, pictures);
    add(Street, {.testsAlpha = true}, shadows);
    add(Street, {.testsAlpha = true, .isPlain = true}, {{.into = ShaderUse::Shadows, .state = inShadow}});
    add(Later, {.testsAlpha = true}, outlines);
    add(Later, {.hasSnow = true}, snow);
});

float area(const Rectangle& r) { return r.size.x * r.size.y; }
bool isEmpty(const Rectangle& r) { return r.size.x <= 0 || r.size.y <= 0; }
Rectangle intersection(const Rectangle& a, const Rectangle& b) {
    Vector2 low{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)},
        high{std::min(a.max().x, b.max().x), std::min(a.max().y, b.max().y)};
    return {low, high - low};
}
Rectangle boundingBox(const Rectangle& a, const Rectangle& b) {
    if (isEmpty(a) || isEmpty(b)) return isEmpty(a) ? b : a;
    Vector2 low{std::min(a.min.x, b.min.x), std::min(a.min.y, b.min.y)},
        high{std::max(a.max().x, b.max().x), std::max(a.max().y, b.max().y)};
    return {low, high - low};
}

std::uint8_t byte(float part) { return std::uint8_t(part <= 0 ? 0 : part >= 1 ? 255 : part * 255 + 0.5f); }

}

void Batches::begin(const Matrix& toClip, const Camera* camera, bool testsDepth) {
    mContext = {.toClip = toClip, .camera = camera, .isShadow = camera && camera->seesOnlyDepth()};
    mTestsDepth = testsDepth || mContext.isShadow;
    auto& white = atlas().white();
    mIsSoftware = gpu::isSoftware();
    mWhitePixel = {white.texture.get(), white.from, white.to};
    mVertices.clear();
    mIndices.clear();
    mPieces.clear();
    mShapes.clear();
    mStarts.clear();
    mCovers.clear();
    mKind = Piece::Visible;
}

void Batches::element(const Matrix& toWorld, float alpha, const Tint& tint, bool isFacingCamera) {
    mStarts.push_back({mVertices.size(), mPieces.size()});
    mContext.toWorld = toWorld;
    mContext.alpha = alpha;
    mContext.tint = tint;
    mContext.isFacingCamera = isFacingCamera;
    mContext.pixelsInUnit = pixelsInUnit();
    mPixelsPerAxis = mIsSoftware ? pixelsPerAxis() : Vector2{};
}

// Returns how many pixels a unit of the element has in x and y. Returns 0 if the element isn't seen from the front, because these numbers
// then vary within the element.
Vector2 Batches::pixelsPerAxis() const {
    auto& m = mContext.toWorld.m;
    Vector3 right(m[0], m[1], m[2]), up(m[4], m[5], m[6]);
    float wide = right.length(), high = up.length(), more = std::max(wide, high);
    if (auto* camera = mContext.camera; camera && !camera->isFlat) {
        Vector3 ahead = camera->transform().worldRotation() * Vector3(0, 0, 1);
        constexpr float turned = 0.3f;
        if (std::abs(dot(right, ahead)) > turned * wide || std::abs(dot(up, ahead)) > turned * high) return {};
    }
    return more > 0 ? Vector2{wide, high} * (mContext.pixelsInUnit / more) : Vector2{};
}

float Batches::pixelsInUnit() const {
    auto* camera = mContext.camera;
    auto& m = mContext.toWorld.m;
    float unit = std::sqrt(std::max(m[0] * m[0] + m[1] * m[1] + m[2] * m[2], m[4] * m[4] + m[5] * m[5] + m[6] * m[6]));
    if (!camera) return unit * screen().pixelsInUnit();
    Vector3 middle(m[12], m[13], m[14]), eye = camera->transform().worldPosition();
    float distance = std::max(camera->nearest, dot(middle - eye, camera->transform().worldRotation() * Vector3(0, 0, 1)));
    float pixels = camera->pictureSize().y / camera->canvasSize().y;            // size of a canvas unit in the picture, in pixels
    return unit / camera->unitAt(distance) * pixels * (camera->surface() ? 1 : screen().pixelsInUnit());
}

namespace {
// Returns the mipmap level that the graphics library would choose for a pixel. If two levels are suitable, returns the sharper one.
int levelFor(float texelsInPixel) { return std::max(0, int(std::lround(std::log2(std::max(texelsInPixel, 1.f) * 0.94f)))); }
}

int Batches::levelFor(const gpu::Texture& texture, const Rectangle& place, Vector2 from, Vector2 to) const {
    if (isWhitePixel(texture, from)) return noTexture;
    float wide = std::abs(place.size.x) * mPixelsPerAxis.x, high = std::abs(place.size.y) * mPixelsPerAxis.y;
    if (mMaterial || wide <= 0 || high <= 0) return gpu::Texture::autoLevel;
    float pixels = std::max(
        std::abs(to.x - from.x) * float(texture.width()) / wide, std::abs(to.y - from.y) * float(texture.height()) / high);
    return engine::levelFor(pixels);
}

int Batches::levelFor(const gpu::Texture& texture, std::span<const Corner> corners, std::span<const std::uint32_t> indices) const {
    if (isWhitePixel(texture, corners[indices[0]].uv)) return noTexture;
    if (mMaterial || mPixelsPerAxis.x <= 0 || mPixelsPerAxis.y <= 0) return gpu::Texture::autoLevel;
    auto ofTriangle = [&](std::size_t first) {
        float texelsInPixel = 1;
        for (std::size_t i = 0; i < 3; ++i) {
            auto &a = corners[indices[first + i]], &b = corners[indices[first + (i + 1) % 3]];
            Vector2 side = (b.at - a.at) * mPixelsPerAxis,
                texels = (b.uv - a.uv) * Vector2{float(texture.width()), float(texture.height())};
            if (float pixels = side.length(); pixels > 0) texelsInPixel = std::max(texelsInPixel, texels.length() / pixels);
        }
        return engine::levelFor(texelsInPixel);
    };
    int level = ofTriangle(0);
    // Lets the texture choose a level for each pixel if the triangles need different ones, for example because specks have different sizes,
    // or because a drawing is partly stretched.
    for (std::size_t i = 3; i + 2 < indices.size(); i += 3) if (ofTriangle(i) != level) return gpu::Texture::autoLevel;
    return level;
}

Batches::Piece& Batches::piece(const gpu::Texture& texture, int level) {
    int clipDepth = int(mShapes.size());
    if (!mPieces.empty() && (mCovers.empty() || mCovers.back().endPiece < mPieces.size())) {
        auto& last = mPieces.back();
        if (last.texture == &texture && last.clipDepth == clipDepth && last.kind == mKind && last.material == mMaterial && !mMaterial
            && last.level == level && last.tint == mContext.tint)
            return last;
    }
    return mPieces.emplace_back(Piece{.texture = &texture,
        .first = mIndices.size(),
        .firstVertex = mVertices.size(),
        .clipDepth = clipDepth,
        .level = level,
        .kind = mKind,
        .material = mMaterial,
        .drawing = mDrawing,
        .tint = mContext.tint});
}

// Sets the colour of a vertex. Returns false if the vertex is invisible. The vertices of a clipping shape are opaque, because only its
// outline counts.
bool Batches::tint(const Colour& c, Vertex& v) const {
    for (int i = 0; i < 3; ++i) v.colour[i] = byte((&c.r)[i]);
    v.colour[3] = mKind == Piece::Visible ? byte(c.a * mContext.alpha) : 255;
    return v.colour[3] > 0;
}

void Batches::quad(const gpu::Texture& texture, const Rectangle& place, Vector2 from, Vector2 to, const Colour& colour, Vector2 letter) {
    Vertex v;
    if (!tint(colour, v)) return;
    auto& m = mContext.toWorld.m;
    Vector3 right(m[0], m[1], m[2]), up(m[4], m[5], m[6]);
    Vector3 corner = Vector3(m[12], m[13], m[14]) + right * place.min.x + up * place.min.y;
    right = right * place.size.x;
    up = up * place.size.y;
    auto& piece = this->piece(texture, levelFor(texture, place, from, to));
    piece.hasLetters |= letter.y > 0;
    auto first = std::uint32_t(mVertices.size());
    auto add = [&](Vector3 at, Vector2 uv, Vector2 corner) {
        v.at = at;
        v.uv = uv;
        v.letter = mMaterial ? effectPosition(corner) : letter;
        mVertices.push_back(v);
    };
    add(corner, {from.x, to.y}, place.min);
    add(corner + right, to, {place.max().x, place.min.y});
    add(corner + right + up, {to.x, from.y}, place.max());
    add(corner + up, from, {place.min.x, place.max().y});
    for (std::uint32_t i : {0, 1, 2, 0, 2, 3}) mIndices.push_back(first + i);
    piece.count += 6;
    piece.endVertex = mVertices.size();
    bool isOpaque = piece.level == noTexture && v.colour[3] == 255 && mKind == Piece::Visible && mShapes.empty();
    if (!isOpaque || mTestsDepth || mContext.tint != Tint{}) return;
    constexpr float large = 0.25f;             // fraction of the screen; hiding less than this isn't worth an extra draw call
    Vector2 screenPixels = screen().size() * screen().pixelsInUnit(), coveredPixels = place.size * mPixelsPerAxis;
    if (coveredPixels.x * coveredPixels.y > large * screenPixels.x * screenPixels.y) mCovers.push_back({first, mPieces.size(), colour, {}});
}

void Batches::picture(const gpu::Texture& texture, const Rectangle& place, Vector2 from, Vector2 to, const Colour& colour) {
    quad(texture, place, from, to, colour, {});
}

// Computes how the distances in the letter's picture must be scaled and shifted, so that its edge is one pixel soft.
void Batches::letter(const Glyph& g, Vector2 start, float size, float outlineWidth, const Colour& colour) {
    if (!g.patch.texture) return;
    float reach = 2 * size * glyphReach, soft = std::max(1 / (reach * mContext.pixelsInUnit), 0.001f);
    float edge = std::max(0.5f - outlineWidth / reach, soft / 2);
    quad(*g.patch.texture, {start + g.bounds.min * size, g.bounds.size * size}, g.patch.from, g.patch.to, colour,
        {0.5f - edge / soft, 1 / soft});
}

void Batches::triangles(
    const gpu::Texture& texture, std::span<const Corner> corners, std::span<const std::uint32_t> indices, const Colour& colour) {
    Vertex v;
    if (indices.empty() || !tint(colour, v)) return;
    auto rectangle = [&](std::size_t i) { return indices.subspan(i, std::min<std::size_t>(6, indices.size() - i)); };
    // The middle of a stretched drawing is often white, so that it needs no texture, or invisible, as in a frame.
    std::vector<std::size_t> whites, others;
    for (std::size_t i = 0; i < indices.size(); i += 6) {
        auto content = i + 6 <= indices.size() ? contentOf(texture, corners, rectangle(i)) : Atlas::Content::Mixed;
        if (content != Atlas::Content::Invisible) (content == Atlas::Content::White ? whites : others).push_back(i);
    }
    if (others.empty()) std::swap(whites, others);             // draws white rectangles with the texture, so that its piece isn't empty
    if (others.empty()) return;
    auto& piece = this->piece(texture, levelFor(texture, corners, indices));
    auto first = std::uint32_t(mVertices.size());
    for (auto& corner : corners) {
        v.at = mContext.toWorld.point(corner.at);
        v.uv = corner.uv;
        v.letter = mMaterial ? effectPosition(corner.at) : Vector2{};
        mVertices.push_back(v);
    }
    auto add = [&](Piece& to, std::size_t start) {
        for (auto i : rectangle(start)) mIndices.push_back(first + i);
        to.count += rectangle(start).size();
        to.endVertex = mVertices.size();
    };
    for (auto i : others) add(piece, i);
    if (whites.empty()) return;
    auto& plain = this->piece(*mWhitePixel.texture, noTexture);
    if (!plain.count) plain.firstVertex = first;
    for (auto i : whites) add(plain, i);
}

Atlas::Content Batches::contentOf(
    const gpu::Texture& texture, std::span<const Corner> corners, std::span<const std::uint32_t> indices) const {
    constexpr float large = 3000;              // area in pixels above which a rectangle is worth an extra draw call
    if (!mIsSoftware || mMaterial || isWhitePixel(texture, corners[indices[0]].uv)) return Atlas::Content::Mixed;
    Corner low = corners[indices[0]], high = low;
    for (auto i : indices) {
        auto& c = corners[i];
        low = {{std::min(low.at.x, c.at.x), std::min(low.at.y, c.at.y)}, {std::min(low.uv.x, c.uv.x), std::min(low.uv.y, c.uv.y)}};
        high = {
            {std::max(high.at.x, c.at.x), std::max(high.at.y, c.at.y)}, {std::max(high.uv.x, c.uv.x), std::max(high.uv.y, c.uv.y)}};
    }
    Vector2 size = (high.at - low.at) * mPixelsPerAxis;
    return size.x * size.y > large ? atlas().contentOf(texture, low.uv, high.uv) : Atlas::Content::Mixed;
}

void Batches::effect(const Material* material, const Rectangle& area, const Drawing::Patch& drawing) {
    mMaterial = material;
    mEffectArea = area;
    mDrawing = drawing;
}

// Returns the position within mEffectArea, from (0, 0) at the upper left to (1, 1) at the lower right.
Vector2 Batches::effectPosition(Vector2 at) const {
    return {(at.x - mEffectArea.min.x) / mEffectArea.size.x, 1 - (at.y - mEffectArea.min.y) / mEffectArea.size.y};
}

void Batches::callback(std::function<void(const Context&)> draw, std::size_t hash, const Rectangle& bounds) {
    if (mKind != Piece::Visible) return;       // while a shape is being defined, callbacks are ignored: they can't be a part of it
    auto& piece = mPieces.emplace_back(Piece{.first = mIndices.size(),
        .firstVertex = mVertices.size(),
        .endVertex = mVertices.size(),
        .clipDepth = int(mShapes.size()),
        .callback = std::move(draw),
        .context = mContext});
    if (!hash || isEmpty(bounds)) return;
    std::array<RoundedVertex, 4> corners{};
    for (std::size_t i = 0; i < 4; ++i)
        corners[i] = rounded({.at = mContext.toWorld.point(Vector3(bounds.min + bounds.size * Vector2{float(i & 1), float(i / 2)}))});
    piece.callbackHash = hashWith(hashWith(hashWith(hash, corners), mContext.alpha), mContext.tint);
    piece.bounds = boundsOf(corners);
}

// ---- clipping elements to shapes

void Batches::beginShape() {
    mShapes.push_back({mPieces.size(), 0});
    mKind = Piece::AddShape;
}

void Batches::endShape() {
    mShapes.back().endPiece = mPieces.size();
    mKind = Piece::Visible;
}

void Batches::leaveShape() {
    auto shape = mShapes.back();
    for (auto i = shape.firstPiece; i < shape.endPiece; ++i) {
        auto again = mPieces[i];
        again.kind = Piece::RemoveShape;
        // Draws the clipping shape again, this time to remove it. Without its texture, it covers more pixels than before, but only the
        // pixels inside the shape change.
        again.material = nullptr;
        again.hasLetters = false;
        again.level = noTexture;
        mPieces.push_back(again);
    }
    mShapes.pop_back();
}

// ---- drawing on the graphics chip

namespace {
constexpr float steps = 8192;                  // number of steps from the picture's centre to its edge; positions are rounded to a step
constexpr std::int32_t behindCamera = std::numeric_limits<std::int32_t>::min();
}

Batches::RoundedVertex Batches::rounded(const Vertex& v) const {
    auto& m = mContext.toClip.m;
    auto row = [&](int i) { return m[i] * v.at.x + m[4 + i] * v.at.y + m[8 + i] * v.at.z + m[12 + i]; };
    auto step = [depth = row(3)](float at) { return std::int32_t(std::floor(std::clamp(at / depth, -1e4f, 1e4f) * steps)); };
    RoundedVertex result{behindCamera, std::int32_t(hashWith(0, v.at)), v.uv, v.letter, {}, 0};
    if (row(3) > 0) { result.x = step(row(0)); result.y = step(row(1)); }
    std::copy_n(v.colour, 4, result.colour);
    return result;
}

// Returns the bounding box of the vertices, or the whole picture if one of them is behind the camera.
Rectangle Batches::boundsOf(std::span<const RoundedVertex> all) {
    if (all.empty()) return {};
    RoundedVertex low = all[0], high = all[0];
    for (auto& v : all) {
        if (v.x == behindCamera) return everywhere;
        low.x = std::min(low.x, v.x); low.y = std::min(low.y, v.y);
        high.x = std::max(high.x, v.x); high.y = std::max(high.y, v.y);
    }
    Vector2 from{float(low.x), float(low.y)}, to{float(high.x + 1), float(high.y + 1)};
    return intersection({from * (1 / steps), (to - from) * (1 / steps)}, everywhere);
}

// Computes where in the picture each piece (draw call) is visible, and copies all triangles to the graphics chip.
void Batches::prepare() {
    mRoundedVertices.clear();
    for (auto& v : mVertices) mRoundedVertices.push_back(rounded(v));
    for (auto& p : mPieces) {
        if (!mIsSoftware || !p.texture || p.level == noTexture) continue;
        auto writes = atlas().writesOf(*p.texture);
        if (writes.empty()) continue;
        for (auto i = p.firstVertex; i < p.endVertex; ++i) mRoundedVertices[i].writes = writes[Atlas::squareAt(mVertices[i].uv)];
    }
    std::vector<Rectangle> shapes{everywhere};                 // regions of the whole picture, and of the nested clipping shapes
    auto shape = [&](std::size_t number) { return number < shapes.size() ? shapes[number] : Rectangle{}; };
    const Piece* last = nullptr;
    for (auto& p : mPieces) {
        auto clipDepth = std::size_t(p.clipDepth);
        if (!p.callback) p.bounds = boundsOf(roundedVertices(p.firstVertex, p.endVertex));
        p.clipBounds = shape(p.kind == Piece::Visible ? clipDepth : clipDepth - 1);
        p.bounds = intersection(p.bounds, p.clipBounds);
        if (p.kind == Piece::AddShape) {
            bool isSameShape = last && last->kind == Piece::AddShape && last->clipDepth == p.clipDepth;
            shapes.resize(clipDepth + 1);
            shapes[clipDepth] = isSameShape ? engine::boundingBox(shapes[clipDepth], p.bounds) : p.bounds;
        }
        last = &p;
    }
    for (auto& cover : mCovers) cover.bounds = coverBounds(cover.vertex);
    auto& triangles = mTriangles([] { return std::make_unique<gpu::TriangleBuffer>(pictureVertexAttributes()); });
    triangles.fill(std::span<const Vertex>(mVertices), mIndices);
}

void Batches::draw(const Piece& p) const {
    // A clipping shape is itself clipped to the shapes around it.
    gpu::clipToShapes(p.kind == Piece::AddShape ? p.clipDepth - 1 : p.clipDepth);
    gpu::State state{.testsDepth = mTestsDepth, .writesDepth = mContext.isShadow};
    if (p.callback) {
        gpu::drawOutlines(gpu::Outline::None);
        gpu::use(state);
        guarded("drawing", [&] { p.callback(p.context); });
        return;
    }
    bool testsAlpha = mContext.isShadow || (p.kind != Piece::Visible && p.level != noTexture);
    const gpu::Shader* shader = p.material ? p.material->shader() : nullptr;
    if (shader) {
        shader->set("drawingFrom", p.drawing.from);
        shader->set("drawingSize", p.drawing.to - p.drawing.from);
    } else {
        shader = &pictureShaders().shaderFor(
            {.testsAlpha = testsAlpha, .hasLetters = p.hasLetters, .hasSnow = p.tint.snow > 0, .isPlain = p.level == noTexture});
        shader->use();
    }
    shader->set("toClip", mContext.toClip);
    shader->set("light", p.tint.light);
    shader->set("haze", p.tint.haze);
    shader->set("minAlpha", testsAlpha ? 0.5f : 0.f);
    gpu::use(state);
    gpu::drawOutlines(p.kind == Piece::Visible ? gpu::Outline::None : p.kind == Piece::AddShape ? gpu::Outline::Add : gpu::Outline::Remove);
    if (p.level != noTexture) p.texture->use(0, p.level);
    mTriangles.existing().draw(p.first, p.count);
}

// Returns the region that an opaque rectangle hides. Empty if the rectangle is rotated or behind the camera.
Rectangle Batches::coverBounds(std::size_t vertex) const {
    auto corner = roundedVertices(vertex, vertex + 4);
    auto &low = corner[0], &high = corner[2];
    bool isUpright = low.x == corner[3].x && low.y == corner[1].y && high.x == corner[1].x && high.y == corner[3].y;
    if (!isUpright || low.x == behindCamera || high.x == behindCamera) return {};
    return {Vector2{float(low.x), float(low.y)} * (1 / steps), Vector2{float(high.x - low.x), float(high.y - low.y)} * (1 / steps)};
}

const Batches::Cover* Batches::coverOf(const Rectangle& part, std::size_t first, std::size_t end) const {
    constexpr float seam = 1.5f / steps;       // tolerance at the edges, a fraction of a pixel
    auto hides = [&](const Cover& c) {
        return c.endPiece > first && c.endPiece <= end && c.bounds.min.x <= part.min.x + seam && c.bounds.min.y <= part.min.y + seam
            && c.bounds.max().x >= part.max().x - seam && c.bounds.max().y >= part.max().y - seam;
    };
    auto last = std::find_if(mCovers.rbegin(), mCovers.rend(), hides);
    return last == mCovers.rend() ? nullptr : &*last;
}

Parts Batches::notHidden(const Parts& parts) const {
    Parts visible;
    for (auto& part : parts) if (!coverOf(part, 0, mPieces.size())) visible.push_back(part);
    return visible;
}

void Batches::draw(std::size_t first, std::size_t end, const Parts& parts) const {
    std::vector<std::size_t> starts;           // first piece to draw in each part; pieces that a cover hides are skipped
    for (auto& part : parts) {
        auto* cover = coverOf(part, first, end);
        starts.push_back(cover ? cover->endPiece : first);
        if (!cover) continue;
        gpu::drawOnlyIn(part);
        gpu::clear(cover->colour);
    }
    for (auto i = first; i < end; ++i) {
        auto& p = mPieces[i];
        bool isReady = false;
        for (auto& part : parts) {
            if (i < starts[std::size_t(&part - parts.data())] || isEmpty(intersection(p.bounds, part))) continue;
            gpu::drawOnlyIn(intersection(p.clipBounds, part));
            if (isReady) mTriangles.existing().draw(p.first, p.count); else draw(p);
            isReady = !p.callback;
        }
    }
    gpu::drawOnlyIn(everywhere);
    gpu::drawOutlines(gpu::Outline::None);
    gpu::clipToShapes(0);
}

void Batches::finish(const Parts& parts) {
    prepare();
    draw(0, mPieces.size(), parts);
}

void Batches::drawAll() const { draw(0, mPieces.size(), {everywhere}); }

// ---- detecting changes

// Returns a hash of how the piece looks, without its vertices. 0 if it may look different in every frame.
std::size_t Batches::stateHash(const Piece& p) const {
    if (p.callback) return p.callbackHash;
    std::size_t effect = p.material ? p.material->hash() : 1;
    return effect ? hashWith(hashWith(hashWith(effect, p.texture->version()), p.tint), p.clipDepth * 4 + p.kind) : 0;
}

std::size_t Batches::hashOf(const Piece& p) const {
    auto state = stateHash(p);
    return state ? hashWith(state, roundedVertices(p.firstVertex, p.endVertex)) : 0;
}

std::vector<FrameCache::Element> Batches::elements() const {
    std::vector<FrameCache::Element> all;
    for (std::size_t i = 0; i < mStarts.size(); ++i) {
        auto start = mStarts[i], end = i + 1 < mStarts.size() ? mStarts[i + 1] : Start{mVertices.size(), mPieces.size()};
        // True if the last piece of the previous element also contains the start of this element.
        bool sharesPiece = start.piece > 0 && mPieces[start.piece - 1].endVertex > start.vertex;
        auto vertices = roundedVertices(start.vertex, end.vertex);
        FrameCache::Element element{hashWith(1, vertices), {}};
        if (!vertices.empty())
            element.bounds = intersection(boundsOf(vertices), mPieces[sharesPiece ? start.piece - 1 : start.piece].clipBounds);
        for (auto piece = start.piece - sharesPiece; piece < end.piece; ++piece) {
            auto& p = mPieces[piece];
            if (p.kind == Piece::RemoveShape) continue;
            auto state = stateHash(p);
            element.hash = state && element.hash ? hashWith(element.hash, state) : 0;
            if (p.callback) element.bounds = boundingBox(element.bounds, p.bounds);
        }
        if (!isEmpty(element.bounds)) all.push_back(element);
    }
    return all;
}

// Drawing can be interrupted before a piece if no clipping shape is in use there. Returns the index of this piece, or of the nearest one
// before it, for which this is true.
std::size_t Batches::outsideShapes(std::size_t piece) const {
    auto isOutside = [&](std::size_t i) {
        if (i == 0 || i >= mPieces.size() || mPieces[i].clipDepth == 0) return true;
        auto &p = mPieces[i], &last = mPieces[i - 1];
        return p.kind == Piece::AddShape && p.clipDepth == 1 && last.kind != Piece::AddShape;
    };
    while (!isOutside(piece)) --piece;
    return piece;
}

Parts Batches::changes(const Background& background, FrameCache& cache) {
    prepare();
    std::vector<std::size_t> hashes{background.hash};
    for (auto& p : mPieces) if (auto hash = hashOf(p)) hashes.push_back(hash); else break;
    auto same = std::size_t(std::mismatch(hashes.begin(), hashes.end(), cache.hashes.begin(), cache.hashes.end()).first - hashes.begin());
    if (same < cache.hashes.size() || same < mPieces.size() + 1) ++cache.changes;
    cache.hashes = std::move(hashes);
    if (same < cache.cachedCount) cache.cachedCount = 0;
    // The count starts again as long as nothing is steady, for example while pictures are loaded.
    bool isStarting = cache.frames == 0 || cache.steadyCount <= std::size_t(background.isCheap);
    cache.steadyCount = isStarting ? same : std::min(cache.steadyCount, same);
    cache.frames = isStarting ? 1 : cache.frames + 1;

    // A background that takes long to draw is cached after a few unchanged frames. Without one, the first pieces are cached soon, too: they
    // are usually the background of a comic panel, where people move. More pieces are added only after many unchanged frames, because then
    // they will probably stay the same.
    bool isFirst = !cache.cachedCount && !background.isCheap;
    int steadyFrames = isFirst ? 4 : cache.cachedCount ? 30 : 8;               // unchanged frames before something is cached
    cache.dueCount = 0;
    if (cache.frames >= steadyFrames) {
        cache.frames = 0;
        auto count = isFirst ? std::min<std::size_t>(cache.steadyCount, 1)
            : cache.steadyCount ? outsideShapes(cache.steadyCount - 1) + 1 : 0;
        // The whole cache is lost as soon as one of its pieces changes. So if the background takes long to draw, caching only a few more
        // pieces isn't worth the risk.
        std::size_t leastGain = isFirst || background.isCheap ? 1 : std::max<std::size_t>(1, mPieces.size() / 4);
        if (count >= std::max(cache.cachedCount, std::size_t(background.isCheap)) + leastGain) cache.dueCount = count;
    }

    // Collects the regions of changed elements. Elements that were added or removed shift the ones after them. So the elements that are the
    // same at the start and at the end of both lists are skipped, and all others count as changed.
    auto now = elements();
    auto& before = cache.elements;
    auto isSame = [](const FrameCache::Element& a, const FrameCache::Element& b) { return a.hash && a.hash == b.hash; };
    Parts parts;
    if (now.size() == before.size()) {
        for (std::size_t i = 0; i < now.size(); ++i)
            if (!isSame(now[i], before[i])) parts.insert(parts.end(), {now[i].bounds, before[i].bounds});
    } else {
        std::size_t shorter = std::min(now.size(), before.size()), first = 0, last = 0;
        while (first < shorter && isSame(now[first], before[first])) ++first;
        while (last < shorter - first && isSame(now[now.size() - 1 - last], before[before.size() - 1 - last])) ++last;
        for (auto* all : {&now, &before}) for (auto i = first; i + last < all->size(); ++i) parts.push_back((*all)[i].bounds);
    }
    before = std::move(now);
    return parts;
}

namespace {

struct Box { int left, bottom, right, top; };  // a rectangle in pixels
bool isEmpty(const Box& b) { return b.left >= b.right || b.bottom >= b.top; }

// Cuts the rectangle `hole` out of the rectangle `b`, and returns what is left as several rectangles.
std::vector<Box> without(const Box& b, const Box& hole) {
    Box cut{std::max(b.left, hole.left), std::max(b.bottom, hole.bottom), std::min(b.right, hole.right), std::min(b.top, hole.top)};
    if (isEmpty(cut)) return {b};
    std::vector<Box> rest{{b.left, cut.top, b.right, b.top}, {b.left, b.bottom, b.right, cut.bottom},
        {b.left, cut.bottom, cut.left, cut.top}, {cut.right, cut.bottom, b.right, cut.top}};
    std::erase_if(rest, [](auto& r) { return isEmpty(r); });
    return rest;
}

Parts withoutOverlaps(const Parts& parts, int width, int height) {
    std::vector<Box> all;
    for (auto& part : parts) {
        auto pixel = [](float at, int whole) { return (at + 1) / 2 * float(whole); };
        Box box{int(std::floor(pixel(part.min.x, width))), int(std::floor(pixel(part.min.y, height))),
            int(std::ceil(pixel(part.max().x, width))), int(std::ceil(pixel(part.max().y, height)))};
        std::vector<Box> rest{box};
        for (auto& other : all) {
            std::vector<Box> next;
            for (auto& r : rest) for (auto& piece : without(r, other)) next.push_back(piece);
            rest = std::move(next);
        }
        all.insert(all.end(), rest.begin(), rest.end());
    }
    Parts result;
    for (auto& b : all) {
        Vector2 pixel{2 / float(width), 2 / float(height)};
        result.push_back({Vector2{float(b.left), float(b.bottom)} * pixel - Vector2{1, 1},
            Vector2{float(b.right - b.left), float(b.top - b.bottom)} * pixel});
    }
    return result;
}

}

Parts around(const Rectangle& hole) {
    Vector2 low = hole.min, high = hole.max();
    Parts all{{{-1, -1}, {2, low.y + 1}}, {{-1, high.y}, {2, 1 - high.y}}, {{-1, low.y}, {low.x + 1, hole.size.y}},
        {{high.x, low.y}, {1 - high.x, hole.size.y}}};
    std::erase_if(all, [](auto& part) { return isEmpty(part); });
    return all;
}

Parts merged(const Parts& parts, int width, int height) {
    constexpr std::size_t maxParts = 12;
    constexpr float drawCost = 0.01f;          // drawing a separate region takes as long as this much additional area
    Parts all;
    for (auto next : parts) {
        while (!isEmpty(next)) {
            auto growth = [&](const Rectangle& r) { return area(boundingBox(r, next)) - area(r) - area(next); };
            auto nearest = std::ranges::min_element(all, {}, growth);
            if (nearest == all.end() || (growth(*nearest) > drawCost && all.size() < maxParts)) {
                all.push_back(next);
                break;
            }
            next = boundingBox(*nearest, next);
            all.erase(nearest);
        }
    }
    return withoutOverlaps(all, width, height);
}

void Batches::drawLayer(const Parts& changes, FrameCache& cache, int width, int height) {
    auto& layer = cache.layer;
    bool isNew = !layer || layer->width() != width || layer->height() != height;
    if (isNew) layer = std::make_unique<gpu::Surface>(width, height, gpu::Format::Colour, 1);
    gpu::drawInto(layer.get());
    gpu::viewport(0, 0, width, height);
    auto parts = isNew ? Parts{everywhere} : merged(changes, width, height);
    for (auto& part : parts) {
        gpu::drawOnlyIn(part);
        gpu::clear({0, 0, 0, 0});
    }
    draw(0, mPieces.size(), parts);
}

// Draws the layer in horizontal bands, and in each band only the parts that contain elements.
void Batches::showLayer(const FrameCache& cache) {
    constexpr int bands = 16;
    constexpr float gap = 0.05f;               // if a gap between elements is wider than this, it isn't drawn
    begin({}, nullptr);
    element({}, 1);
    auto show = [&](const Rectangle& r) {
        auto uv = [](Vector2 at) { return (at + Vector2{1, 1}) * 0.5f; };
        Vector2 low = uv(r.min), high = uv(r.max());
        picture(*cache.layer->texture(), r, {low.x, high.y}, {high.x, low.y}, {1, 1, 1, 1});
    };
    for (int i = 0; i < bands; ++i) {
        Rectangle band{{-1, float(i) * 2 / bands - 1}, {2, 2.f / bands}};
        Parts visible;
        for (auto& e : cache.elements)
            if (auto part = intersection(e.bounds, band); !isEmpty(part))
                visible.push_back({{part.min.x, band.min.y}, {part.size.x, band.size.y}});
        std::ranges::sort(visible, {}, [](auto& part) { return part.min.x; });
        Rectangle joined;
        for (auto& part : visible) {
            if (!isEmpty(joined) && part.min.x > joined.max().x + gap) show(std::exchange(joined, {}));
            joined = boundingBox(joined, part);
        }
        if (!isEmpty(joined)) show(joined);
    }
    finish();
}

void Batches::fillCache(const Background& background, int width, int height, FrameCache& cache) {
    if (!cache.dueCount) return;
    auto end = std::exchange(cache.dueCount, 0) - 1;
    if (!cache.picture || cache.picture->width() != width || cache.picture->height() != height) {
        cache.picture = std::make_unique<gpu::Surface>(width, height, gpu::Format::Colour, 1);
        cache.cachedCount = 0;
    }
    gpu::drawInto(cache.picture.get());
    gpu::viewport(0, 0, width, height);
    if (!cache.cachedCount) background.draw(*cache.picture);
    draw(cache.cachedCount ? cache.cachedCount - 1 : 0, end, {everywhere});
    cache.cachedCount = end + 1;
}

void Batches::draw(const Background& background, gpu::Surface& into, FrameCache& cache, const Parts& parts) {
    auto drawnCount = cache.cachedCount ? cache.cachedCount - 1 : 0;           // number of pieces that the cached picture contains
    for (auto& part : parts) { // draws all backgrounds first, because copying has to wait until earlier drawing has finished
        if (coverOf(part, drawnCount, cache.dueCount ? cache.dueCount - 1 : mPieces.size())) continue;
        gpu::drawOnlyIn(part);
        if (cache.cachedCount) into.copyFrom(*cache.picture); else background.draw(into);
    }
    if (cache.dueCount) {
        draw(drawnCount, cache.dueCount - 1, parts);
        drawnCount = cache.dueCount - 1;
        if (!cache.picture || cache.picture->width() != into.width() || cache.picture->height() != into.height())
            cache.picture = std::make_unique<gpu::Surface>(into.width(), into.height(), gpu::Format::Colour, 1, false);
        cache.picture->copyFrom(into);
        gpu::drawInto(&into);
        cache.cachedCount = std::exchange(cache.dueCount, 0);
    }
    draw(drawnCount, mPieces.size(), parts);
}

}
