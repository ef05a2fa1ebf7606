#include "engine/screen/Batches.h"
#include "engine/core/Log.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Glyphs.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Material.h"
#include "engine/screen/PictureShaders.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <cmath>

namespace engine {
namespace {

struct Tools {
    const gpu::Shader& shaderFor(const PictureNeeds& needs) {
        auto& made = shaders[needs.cuts + 2 * needs.hasLetters + 4 * needs.hasSnow];
        if (!made) made = std::make_unique<gpu::Shader>(pictureVertexShader(), pictureFragmentShader(needs));
        return *made;
    }
    std::unique_ptr<gpu::Shader> shaders[8];
    gpu::Shape shape{{{3}, {2}, {4, gpu::Part::Bytes}, {2}}};
};
Tools& tools() {
    static gpu::Kept<Tools> kept;
    return kept();
}

std::uint8_t byte(float part) { return std::uint8_t(part <= 0 ? 0 : part >= 1 ? 255 : part * 255 + 0.5f); }

}

void Batches::begin(const Matrix& toClip, const Camera* camera) {
    mMoment = {.toClip = toClip, .camera = camera, .isShadow = camera && camera->seesOnlyShapes()};
    auto& white = atlas().white();
    mPlain = {white.texture.get(), white.from, white.to};
    mVertices.clear();
    mIndices.clear();
    mPieces.clear();
    mShapes.clear();
    mKind = Piece::Seen;
}

void Batches::element(const Matrix& toWorld, float alpha, const Tint& tint, bool isTurned) {
    mMoment.toWorld = toWorld;
    mMoment.alpha = alpha;
    mMoment.tint = tint;
    mMoment.isTurned = isTurned;
    mMoment.pixelsInUnit = pixelsInUnit();
}

float Batches::pixelsInUnit() const {
    auto* camera = mMoment.camera;
    auto& m = mMoment.toWorld.m;
    float unit = std::sqrt(std::max(m[0] * m[0] + m[1] * m[1] + m[2] * m[2], m[4] * m[4] + m[5] * m[5] + m[6] * m[6]));
    if (!camera) return unit * screen().pixelsInUnit();
    Vector3 middle(m[12], m[13], m[14]), eye = camera->transform().worldPosition();
    float distance = std::max(camera->nearest, dot(middle - eye, camera->transform().worldRotation() * Vector3(0, 0, 1)));
    float pixels = camera->pictureSize().y / camera->canvasSize().y;            // a canvas unit takes
    return unit / camera->unitAt(distance) * pixels * (camera->surface() ? 1 : screen().pixelsInUnit());
}

Batches::Piece& Batches::piece(const gpu::Texture& texture) {
    int within = int(mShapes.size());
    if (!mPieces.empty()) {
        auto& last = mPieces.back();
        if (last.texture == &texture && last.within == within && last.kind == mKind && last.material == mMaterial && !mMaterial && last.tint == mMoment.tint)
            return last;
    }
    return mPieces.emplace_back(
        Piece{.texture = &texture, .first = mIndices.size(), .firstVertex = mVertices.size(), .within = within, .kind = mKind, .material = mMaterial,
            .drawing = mDrawing, .tint = mMoment.tint});
}

// False when there is nothing to see. The outline of a shape counts whatever its colour.
bool Batches::tint(const Colour& c, Vertex& v) const {
    for (int i = 0; i < 3; ++i) v.colour[i] = byte((&c.r)[i]);
    v.colour[3] = mKind == Piece::Seen ? byte(c.a * mMoment.alpha) : 255;
    return v.colour[3] > 0;
}

void Batches::quad(const gpu::Texture& texture, const Rectangle& place, Vector2 from, Vector2 to, const Colour& colour, Vector2 letter) {
    Vertex v;
    if (!tint(colour, v)) return;
    auto& m = mMoment.toWorld.m;
    Vector3 right(m[0], m[1], m[2]), up(m[4], m[5], m[6]);
    Vector3 corner = Vector3(m[12], m[13], m[14]) + right * place.min.x + up * place.min.y;
    right = right * place.size.x;
    up = up * place.size.y;
    auto& piece = this->piece(texture);
    piece.hasLetters |= letter.y > 0;
    auto first = std::uint32_t(mVertices.size());
    auto add = [&](Vector3 at, Vector2 from, Vector2 corner) {
        v.at = at;
        v.from = from;
        v.letter = mMaterial ? inPlace(corner) : letter;
        mVertices.push_back(v);
    };
    add(corner, {from.x, to.y}, place.min);
    add(corner + right, to, {place.max().x, place.min.y});
    add(corner + right + up, {to.x, from.y}, place.max());
    add(corner + up, from, {place.min.x, place.max().y});
    for (std::uint32_t i : {0, 1, 2, 0, 2, 3}) mIndices.push_back(first + i);
    piece.count += 6;
}

void Batches::picture(const gpu::Texture& texture, const Rectangle& place, Vector2 from, Vector2 to, const Colour& colour) {
    quad(texture, place, from, to, colour, {});
}

// What the distances in its picture are multiplied with and moved by, so that the edge is one pixel soft.
void Batches::letter(const Glyph& g, Vector2 start, float size, float grown, const Colour& colour) {
    if (!g.place.texture) return;
    float reach = 2 * size * glyphReach, soft = std::max(1 / (reach * mMoment.pixelsInUnit), 0.001f);
    float edge = std::max(0.5f - grown / reach, soft / 2);
    quad(*g.place.texture, {start + g.around.min * size, g.around.size * size}, g.place.from, g.place.to, colour, {0.5f - edge / soft, 1 / soft});
}

void Batches::triangles(const gpu::Texture& texture, std::span<const Corner> corners, std::span<const std::uint32_t> indices, const Colour& colour) {
    Vertex v;
    if (!tint(colour, v)) return;
    auto& piece = this->piece(texture);
    auto first = std::uint32_t(mVertices.size());
    for (auto& corner : corners) {
        v.at = mMoment.toWorld.point(corner.at);
        v.from = corner.from;
        v.letter = mMaterial ? inPlace(corner.at) : Vector2{};
        mVertices.push_back(v);
    }
    for (auto i : indices) mIndices.push_back(first + i);
    piece.count += indices.size();
}

void Batches::effect(const Material* material, const Rectangle& place, const Drawing::Patch& drawing) {
    mMaterial = material;
    mPlace = place;
    mDrawing = drawing;
}

// From (0, 0) at the upper left to (1, 1).
Vector2 Batches::inPlace(Vector2 at) const { return {(at.x - mPlace.min.x) / mPlace.size.x, 1 - (at.y - mPlace.min.y) / mPlace.size.y}; }

void Batches::special(std::function<void(const Moment&)> draw) {
    if (mKind != Piece::Seen) return;          // it has no outline
    mPieces.push_back({.first = mIndices.size(), .firstVertex = mVertices.size(), .within = int(mShapes.size()), .special = std::move(draw), .moment = mMoment});
}

// ---- shapes

void Batches::beginShape() {
    mShapes.push_back({mPieces.size(), 0});
    mKind = Piece::AddShape;
}

void Batches::endShape() {
    mShapes.back().endPiece = mPieces.size();
    mKind = Piece::Seen;
}

void Batches::leaveShape() {
    auto shape = mShapes.back();
    for (auto i = shape.firstPiece; i < shape.endPiece; ++i) {
        auto again = mPieces[i];
        again.kind = Piece::RemoveShape;
        mPieces.push_back(again);
    }
    mShapes.pop_back();
}

// ---- the chip

void Batches::draw(const Piece& p) const {
    // A shape's own outline is drawn within the ones around it.
    gpu::keepWithin(p.kind == Piece::AddShape ? p.within - 1 : p.within);
    gpu::State state{.testsDepth = mMoment.camera != nullptr, .writesDepth = mMoment.isShadow};
    if (p.special) {
        gpu::drawOutlines(gpu::Outline::None);
        gpu::use(state);
        guarded("drawing", [&] { p.special(p.moment); });
        return;
    }
    auto& t = tools();
    bool cuts = p.kind != Piece::Seen || mMoment.isShadow;
    const gpu::Shader* shader = p.material ? p.material->shader() : nullptr;
    if (shader) {
        shader->set("drawingFrom", p.drawing.from);
        shader->set("drawingSize", p.drawing.to - p.drawing.from);
    } else {
        shader = &t.shaderFor({.cuts = cuts, .hasLetters = p.hasLetters, .hasSnow = p.tint.snow > 0});
        shader->use();
    }
    shader->set("toClip", mMoment.toClip);
    shader->set("light", p.tint.light);
    shader->set("haze", p.tint.haze);
    shader->set("least", cuts ? 0.5f : 0.f);
    gpu::use(state);
    gpu::drawOutlines(p.kind == Piece::Seen ? gpu::Outline::None : p.kind == Piece::AddShape ? gpu::Outline::Add : gpu::Outline::Remove);
    p.texture->use(0);
    t.shape.draw(p.first, p.count);
}

void Batches::draw(std::size_t first, std::size_t end) const {
    for (auto i = first; i < end; ++i) draw(mPieces[i]);
    gpu::drawOutlines(gpu::Outline::None);
    gpu::keepWithin(0);
}

void Batches::finish() {
    tools().shape.fill(std::span<const Vertex>(mVertices), mIndices);
    draw(0, mPieces.size());
}

// ---- what stands still

// 0 for what may look different in every frame.
std::size_t Batches::lookOf(const Piece& p) const {
    if (p.special || p.material || p.within > 0 || p.kind != Piece::Seen) return 0;
    auto end = &p == &mPieces.back() ? mVertices.size() : (&p + 1)->firstVertex;
    auto look = lookWith(p.count, std::span<const Vertex>(mVertices).subspan(p.firstVertex, end - p.firstVertex));
    return lookWith(lookWith(lookWith(look, p.texture), p.texture->version()), p.tint);
}

void Batches::finish(const Background& background, gpu::Surface& into, Still& still) {
    tools().shape.fill(std::span<const Vertex>(mVertices), mIndices);
    std::vector<std::size_t> looks{background.look};
    for (auto& p : mPieces) if (auto look = lookOf(p)) looks.push_back(look); else break;
    auto same = std::size_t(std::mismatch(looks.begin(), looks.end(), still.looks.begin(), still.looks.end()).first - looks.begin());
    if (same < still.looks.size() || same < mPieces.size() + 1) ++still.changes;
    still.looks = std::move(looks);
    if (same < still.kept) still.kept = 0;
    still.steady = still.frames++ == 0 ? same : std::min(still.steady, same);

    if (still.kept) into.copyFrom(*still.picture); else background.draw();
    auto drawn = still.kept ? still.kept - 1 : 0;              // pieces
    constexpr int patience = 4;
    if (still.frames == patience) {
        still.frames = 0;
        if (still.steady > std::max(still.kept, std::size_t(background.isPlain))) {
            draw(drawn, still.steady - 1);
            drawn = still.steady - 1;
            if (!still.picture || still.picture->width() != into.width() || still.picture->height() != into.height())
                still.picture = std::make_unique<gpu::Surface>(into.width(), into.height(), gpu::Format::Colour, 1, !background.isPlain);
            still.picture->copyFrom(into);
            gpu::drawInto(&into);
            still.kept = still.steady;
        }
    }
    draw(drawn, mPieces.size());
}

}
