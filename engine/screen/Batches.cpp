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

struct Tools {
    const gpu::Shader& shaderFor(const PictureNeeds& needs) {
        auto& made = shaders[needs.cuts + 2 * needs.hasLetters + 4 * needs.hasSnow + 8 * needs.isPlain];
        if (!made) made = std::make_unique<gpu::Shader>(pictureVertexShader(), pictureFragmentShader(needs));
        return *made;
    }
    std::unique_ptr<gpu::Shader> shaders[16];
};
Tools& tools() {
    static gpu::Kept<Tools> kept;
    return kept();
}

const gpu::Ahead ahead([](gpu::Ahead::List& list) {
    using gpu::Way;
    using enum gpu::Ahead::Uses::When;
    auto add = [&](gpu::Ahead::Uses::When when, const PictureNeeds& needs, std::vector<Way> ways) {
        list.push_back({[needs] { return std::make_unique<gpu::Shader>(pictureVertexShader(), pictureFragmentShader(needs)); },
            pictureVertexParts(), std::move(ways), when});
    };
    constexpr gpu::State inSpace{.testsDepth = true}, inShadow{.testsDepth = true, .writesDepth = true};
    std::vector<Way> first, pictures, letters, outlines, shadows, snow;
    for (auto sides : {Way::Even, Way::Odd, Way::Wide}) for (int level : {0, 1, gpu::Texture::fitting}) {
        (level == gpu::Texture::fitting ? pictures : first).push_back({.sides = sides, .level = level});
        pictures.push_back({.state = inSpace, .sides = sides, .level = level});
        if (sides == Way::Wide) continue;
        pictures.push_back({.bounds = Way::Within, .sides = sides, .level = level});
        outlines.push_back({.bounds = Way::Adds, .sides = sides, .level = level});
        snow.push_back({.state = inSpace, .sides = sides, .level = level});
    }
    for (int level : {0, 1}) pictures.push_back({.level = level, .levels = 1});          // a layer
    for (int level : {0, 1}) for (auto& way : {Way{}, Way{.bounds = Way::Within}, Way{.state = inSpace}}) {
        letters.push_back(way);
        letters.back().sides = Way::Even;
        letters.back().level = level;
    }
    for (auto sides : {Way::Even, Way::Odd, Way::Wide}) shadows.push_back({.into = Way::Shadows, .state = inShadow, .sides = sides});
    add(Title, {.isPlain = true}, {{}, {.state = inSpace}, {.bounds = Way::Within}, {.bounds = Way::Removes}});
    add(Title, {.hasLetters = true}, letters);
    add(Title, {}, first);
    add(Street, {}, pictures);
    add(Street, {.cuts = true}, shadows);
    add(Street, {.cuts = true, .isPlain = true}, {{.into = Way::Shadows, .state = inShadow}});
    add(Later, {.cuts = true}, outlines);
    add(Later, {.hasSnow = true}, snow);
});

constexpr Rectangle everywhere{{-1, -1}, {2, 2}};

float area(const Rectangle& r) { return r.size.x * r.size.y; }
bool isEmpty(const Rectangle& r) { return r.size.x <= 0 || r.size.y <= 0; }
Rectangle shared(const Rectangle& a, const Rectangle& b) {
    Vector2 low{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)},
        high{std::min(a.max().x, b.max().x), std::min(a.max().y, b.max().y)};
    return {low, high - low};
}
Rectangle around(const Rectangle& a, const Rectangle& b) {
    if (isEmpty(a) || isEmpty(b)) return isEmpty(a) ? b : a;
    Vector2 low{std::min(a.min.x, b.min.x), std::min(a.min.y, b.min.y)},
        high{std::max(a.max().x, b.max().x), std::max(a.max().y, b.max().y)};
    return {low, high - low};
}

std::uint8_t byte(float part) { return std::uint8_t(part <= 0 ? 0 : part >= 1 ? 255 : part * 255 + 0.5f); }

}

void Batches::begin(const Matrix& toClip, const Camera* camera, bool isAmongSolids) {
    mMoment = {.toClip = toClip, .camera = camera, .isShadow = camera && camera->seesOnlyShapes()};
    mIsAmongSolids = isAmongSolids || mMoment.isShadow;
    auto& white = atlas().white();
    mIsSoftware = gpu::isSoftware();
    mPlain = {white.texture.get(), white.from, white.to};
    mVertices.clear();
    mIndices.clear();
    mPieces.clear();
    mShapes.clear();
    mStarts.clear();
    mCovers.clear();
    mKind = Piece::Seen;
}

void Batches::element(const Matrix& toWorld, float alpha, const Tint& tint, bool isTurned) {
    mStarts.push_back({mVertices.size(), mPieces.size()});
    mMoment.toWorld = toWorld;
    mMoment.alpha = alpha;
    mMoment.tint = tint;
    mMoment.isTurned = isTurned;
    mMoment.pixelsInUnit = pixelsInUnit();
    mPixels = mIsSoftware ? pixelsBothWays() : Vector2{};
}

// Where it is seen from the front, and as large everywhere.
Vector2 Batches::pixelsBothWays() const {
    auto& m = mMoment.toWorld.m;
    Vector3 right(m[0], m[1], m[2]), up(m[4], m[5], m[6]);
    float wide = right.length(), high = up.length(), more = std::max(wide, high);
    if (auto* camera = mMoment.camera; camera && !camera->isFlat) {
        Vector3 ahead = camera->transform().worldRotation() * Vector3(0, 0, 1);
        constexpr float turned = 0.3f;
        if (std::abs(dot(right, ahead)) > turned * wide || std::abs(dot(up, ahead)) > turned * high) return {};
    }
    return more > 0 ? Vector2{wide, high} * (mMoment.pixelsInUnit / more) : Vector2{};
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

namespace {
// As textures find it for each pixel; of two that will do, the sharper one.
int levelFor(float texelsInPixel) { return std::max(0, int(std::lround(std::log2(std::max(texelsInPixel, 1.f) * 0.94f)))); }
}

int Batches::levelFor(const gpu::Texture& texture, const Rectangle& place, Vector2 from, Vector2 to) const {
    if (isPlain(texture, from)) return plainColour;
    float wide = std::abs(place.size.x) * mPixels.x, high = std::abs(place.size.y) * mPixels.y;
    if (mMaterial || wide <= 0 || high <= 0) return gpu::Texture::fitting;
    float pixels = std::max(
        std::abs(to.x - from.x) * float(texture.width()) / wide, std::abs(to.y - from.y) * float(texture.height()) / high);
    return engine::levelFor(pixels);
}

int Batches::levelFor(const gpu::Texture& texture, std::span<const Corner> corners, std::span<const std::uint32_t> indices) const {
    if (isPlain(texture, corners[indices[0]].from)) return plainColour;
    if (mMaterial || mPixels.x <= 0 || mPixels.y <= 0) return gpu::Texture::fitting;
    auto ofTriangle = [&](std::size_t first) {
        float most = 1;                        // of its pixels to one of the screen's
        for (std::size_t i = 0; i < 3; ++i) {
            auto &a = corners[indices[first + i]], &b = corners[indices[first + (i + 1) % 3]];
            Vector2 way = (b.at - a.at) * mPixels, from = (b.from - a.from) * Vector2{float(texture.width()), float(texture.height())};
            if (float pixels = way.length(); pixels > 0) most = std::max(most, from.length() / pixels);
        }
        return engine::levelFor(most);
    };
    int level = ofTriangle(0);
    // Large and small specks, or a frame with little in it
    for (std::size_t i = 3; i + 2 < indices.size(); i += 3) if (ofTriangle(i) != level) return gpu::Texture::fitting;
    return level;
}

Batches::Piece& Batches::piece(const gpu::Texture& texture, int level) {
    int within = int(mShapes.size());
    if (!mPieces.empty() && (mCovers.empty() || mCovers.back().endPiece < mPieces.size())) {
        auto& last = mPieces.back();
        if (last.texture == &texture && last.within == within && last.kind == mKind && last.material == mMaterial && !mMaterial
            && last.level == level && last.tint == mMoment.tint)
            return last;
    }
    return mPieces.emplace_back(Piece{.texture = &texture,
        .first = mIndices.size(),
        .firstVertex = mVertices.size(),
        .within = within,
        .level = level,
        .kind = mKind,
        .material = mMaterial,
        .drawing = mDrawing,
        .tint = mMoment.tint});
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
    auto& piece = this->piece(texture, levelFor(texture, place, from, to));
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
    piece.endVertex = mVertices.size();
    bool isOpaque = piece.level == plainColour && v.colour[3] == 255 && mKind == Piece::Seen && mShapes.empty();
    if (!isOpaque || mIsAmongSolids || mMoment.tint != Tint{}) return;
    constexpr float large = 0.25f;             // of the screen, from which on it is worth a piece
    Vector2 all = screen().size() * screen().pixelsInUnit(), here = place.size * mPixels;
    if (here.x * here.y > large * all.x * all.y) mCovers.push_back({first, mPieces.size(), colour, {}});
}

void Batches::picture(const gpu::Texture& texture, const Rectangle& place, Vector2 from, Vector2 to, const Colour& colour) {
    quad(texture, place, from, to, colour, {});
}

// What the distances in its picture are multiplied with and moved by, so that the edge is one pixel soft.
void Batches::letter(const Glyph& g, Vector2 start, float size, float grown, const Colour& colour) {
    if (!g.place.texture) return;
    float reach = 2 * size * glyphReach, soft = std::max(1 / (reach * mMoment.pixelsInUnit), 0.001f);
    float edge = std::max(0.5f - grown / reach, soft / 2);
    quad(*g.place.texture, {start + g.around.min * size, g.around.size * size}, g.place.from, g.place.to, colour,
        {0.5f - edge / soft, 1 / soft});
}

void Batches::triangles(
    const gpu::Texture& texture, std::span<const Corner> corners, std::span<const std::uint32_t> indices, const Colour& colour) {
    Vertex v;
    if (indices.empty() || !tint(colour, v)) return;
    auto rectangle = [&](std::size_t i) { return indices.subspan(i, std::min<std::size_t>(6, indices.size() - i)); };
    auto isWhite = [&](std::size_t i) { return i + 6 <= indices.size() && isLargeAndWhite(texture, corners, rectangle(i)); };
    std::vector<std::size_t> whites;           // as the middle of a stretched drawing, which is most of it
    for (std::size_t i = 0; i < indices.size(); i += 6) if (isWhite(i)) whites.push_back(i);
    if (whites.size() * 6 >= indices.size()) whites.clear();   // no piece may be empty
    auto& piece = this->piece(texture, levelFor(texture, corners, indices));
    auto first = std::uint32_t(mVertices.size());
    for (auto& corner : corners) {
        v.at = mMoment.toWorld.point(corner.at);
        v.from = corner.from;
        v.letter = mMaterial ? inPlace(corner.at) : Vector2{};
        mVertices.push_back(v);
    }
    auto add = [&](Piece& to, std::size_t start) {
        for (auto i : rectangle(start)) mIndices.push_back(first + i);
        to.count += rectangle(start).size();
        to.endVertex = mVertices.size();
    };
    for (std::size_t i = 0; i < indices.size(); i += 6) if (std::ranges::find(whites, i) == whites.end()) add(piece, i);
    if (whites.empty()) return;
    auto& plain = this->piece(*mPlain.texture, plainColour);
    if (!plain.count) plain.firstVertex = first;
    for (auto i : whites) add(plain, i);
}

bool Batches::isLargeAndWhite(const gpu::Texture& texture, std::span<const Corner> corners, std::span<const std::uint32_t> indices) const {
    constexpr float large = 3000;              // pixels, from which on it is worth a piece
    if (!mIsSoftware || mMaterial || isPlain(texture, corners[indices[0]].from)) return false;
    Corner low = corners[indices[0]], high = low;
    for (auto i : indices) {
        auto& c = corners[i];
        low = {{std::min(low.at.x, c.at.x), std::min(low.at.y, c.at.y)}, {std::min(low.from.x, c.from.x), std::min(low.from.y, c.from.y)}};
        high = {
            {std::max(high.at.x, c.at.x), std::max(high.at.y, c.at.y)}, {std::max(high.from.x, c.from.x), std::max(high.from.y, c.from.y)}};
    }
    Vector2 size = (high.at - low.at) * mPixels;
    return size.x * size.y > large && atlas().isWhite(texture, low.from, high.from);
}

void Batches::effect(const Material* material, const Rectangle& place, const Drawing::Patch& drawing) {
    mMaterial = material;
    mPlace = place;
    mDrawing = drawing;
}

// From (0, 0) at the upper left to (1, 1).
Vector2 Batches::inPlace(Vector2 at) const { return {(at.x - mPlace.min.x) / mPlace.size.x, 1 - (at.y - mPlace.min.y) / mPlace.size.y}; }

void Batches::special(std::function<void(const Moment&)> draw, std::size_t look, const Rectangle& place) {
    if (mKind != Piece::Seen) return;          // it has no outline
    auto& piece = mPieces.emplace_back(Piece{.first = mIndices.size(),
        .firstVertex = mVertices.size(),
        .endVertex = mVertices.size(),
        .within = int(mShapes.size()),
        .special = std::move(draw),
        .moment = mMoment});
    if (!look || isEmpty(place)) return;
    std::array<Seen, 4> corners{};
    for (std::size_t i = 0; i < 4; ++i)
        corners[i] = seen({.at = mMoment.toWorld.point(Vector3(place.min + place.size * Vector2{float(i & 1), float(i / 2)}))});
    piece.specialLook = lookWith(lookWith(lookWith(look, corners), mMoment.alpha), mMoment.tint);
    piece.room = roomOf(corners);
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
        again.kind = Piece::RemoveShape;       // all of what was drawn: it leaves alone what it didn't add
        again.material = nullptr;
        again.hasLetters = false;
        again.level = plainColour;
        mPieces.push_back(again);
    }
    mShapes.pop_back();
}

// ---- the chip

namespace {
constexpr float steps = 8192;                  // from the picture's middle to its edge
constexpr std::int32_t behindCamera = std::numeric_limits<std::int32_t>::min();
}

Batches::Seen Batches::seen(const Vertex& v) const {
    auto& m = mMoment.toClip.m;
    auto row = [&](int i) { return m[i] * v.at.x + m[4 + i] * v.at.y + m[8 + i] * v.at.z + m[12 + i]; };
    auto step = [depth = row(3)](float at) { return std::int32_t(std::floor(std::clamp(at / depth, -1e4f, 1e4f) * steps)); };
    Seen seen{behindCamera, std::int32_t(lookWith(0, v.at)), v.from, v.letter, {}};
    if (row(3) > 0) { seen.x = step(row(0)); seen.y = step(row(1)); }
    std::copy_n(v.colour, 4, seen.colour);
    return seen;
}

// All of the picture, when some of it lies behind the camera.
Rectangle Batches::roomOf(std::span<const Seen> all) {
    if (all.empty()) return {};
    Seen low = all[0], high = all[0];
    for (auto& v : all) {
        if (v.x == behindCamera) return everywhere;
        low.x = std::min(low.x, v.x); low.y = std::min(low.y, v.y);
        high.x = std::max(high.x, v.x); high.y = std::max(high.y, v.y);
    }
    Vector2 from{float(low.x), float(low.y)}, to{float(high.x + 1), float(high.y + 1)};
    return shared({from * (1 / steps), (to - from) * (1 / steps)}, everywhere);
}

// Finds out where each piece is, and takes all to the chip.
void Batches::prepare() {
    mSeen.clear();
    for (auto& v : mVertices) mSeen.push_back(seen(v));
    std::vector<Rectangle> shapes{everywhere};                 // that hold, one within another; one without an outline shows nothing
    auto shape = [&](std::size_t number) { return number < shapes.size() ? shapes[number] : Rectangle{}; };
    const Piece* last = nullptr;
    for (auto& p : mPieces) {
        auto within = std::size_t(p.within);
        if (!p.special) p.room = roomOf(seen(p.firstVertex, p.endVertex));
        p.around = shape(p.kind == Piece::Seen ? within : within - 1);
        p.room = shared(p.room, p.around);
        if (p.kind == Piece::AddShape) {
            bool isSameShape = last && last->kind == Piece::AddShape && last->within == p.within;
            shapes.resize(within + 1);
            shapes[within] = isSameShape ? engine::around(shapes[within], p.room) : p.room;
        }
        last = &p;
    }
    for (auto& cover : mCovers) cover.room = roomOfCover(cover.vertex);
    mTriangles([] { return std::make_unique<gpu::Shape>(pictureVertexParts()); }).fill(std::span<const Vertex>(mVertices), mIndices);
}

void Batches::draw(const Piece& p) const {
    // A shape's own outline is drawn within the ones around it.
    gpu::keepWithin(p.kind == Piece::AddShape ? p.within - 1 : p.within);
    gpu::State state{.testsDepth = mIsAmongSolids, .writesDepth = mMoment.isShadow};
    if (p.special) {
        gpu::drawOutlines(gpu::Outline::None);
        gpu::use(state);
        guarded("drawing", [&] { p.special(p.moment); });
        return;
    }
    bool cuts = mMoment.isShadow || (p.kind != Piece::Seen && p.level != plainColour);
    const gpu::Shader* shader = p.material ? p.material->shader() : nullptr;
    if (shader) {
        shader->set("drawingFrom", p.drawing.from);
        shader->set("drawingSize", p.drawing.to - p.drawing.from);
    } else {
        shader = &tools().shaderFor(
            {.cuts = cuts, .hasLetters = p.hasLetters, .hasSnow = p.tint.snow > 0, .isPlain = p.level == plainColour});
        shader->use();
    }
    shader->set("toClip", mMoment.toClip);
    shader->set("light", p.tint.light);
    shader->set("haze", p.tint.haze);
    shader->set("least", cuts ? 0.5f : 0.f);
    gpu::use(state);
    gpu::drawOutlines(p.kind == Piece::Seen ? gpu::Outline::None : p.kind == Piece::AddShape ? gpu::Outline::Add : gpu::Outline::Remove);
    if (p.level != plainColour) p.texture->use(0, p.level);
    mTriangles.made().draw(p.first, p.count);
}

// Nothing, when it is turned.
Rectangle Batches::roomOfCover(std::size_t vertex) const {
    auto corner = seen(vertex, vertex + 4);
    auto &low = corner[0], &high = corner[2];
    bool isUpright = low.x == corner[3].x && low.y == corner[1].y && high.x == corner[1].x && high.y == corner[3].y;
    if (!isUpright || low.x == behindCamera || high.x == behindCamera) return {};
    return {Vector2{float(low.x), float(low.y)} * (1 / steps), Vector2{float(high.x - low.x), float(high.y - low.y)} * (1 / steps)};
}

const Batches::Cover* Batches::coverOf(const Rectangle& part, std::size_t first, std::size_t end) const {
    constexpr float seam = 1.5f / steps;       // far less than a pixel
    auto hides = [&](const Cover& c) {
        return c.endPiece > first && c.endPiece <= end && c.room.min.x <= part.min.x + seam && c.room.min.y <= part.min.y + seam
            && c.room.max().x >= part.max().x - seam && c.room.max().y >= part.max().y - seam;
    };
    auto last = std::find_if(mCovers.rbegin(), mCovers.rend(), hides);
    return last == mCovers.rend() ? nullptr : &*last;
}

Parts Batches::notHidden(const Parts& parts) const {
    Parts seen;
    for (auto& part : parts) if (!coverOf(part, 0, mPieces.size())) seen.push_back(part);
    return seen;
}

void Batches::draw(std::size_t first, std::size_t end, const Parts& parts) const {
    std::vector<std::size_t> starts;           // what a plain colour hides needs no drawing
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
            if (i < starts[std::size_t(&part - parts.data())] || isEmpty(shared(p.room, part))) continue;
            gpu::drawOnlyIn(shared(p.around, part));
            if (isReady) mTriangles.made().draw(p.first, p.count); else draw(p);
            isReady = !p.special;
        }
    }
    gpu::drawOnlyIn(everywhere);
    gpu::drawOutlines(gpu::Outline::None);
    gpu::keepWithin(0);
}

void Batches::finish() {
    prepare();
    drawAll();
}

void Batches::drawAll() const { draw(0, mPieces.size(), {everywhere}); }

// ---- what changes

// 0 for what may look different in every frame.
std::size_t Batches::stateOf(const Piece& p) const {
    if (p.special) return p.specialLook;
    std::size_t effect = p.material ? p.material->look() : 1;
    return effect ? lookWith(lookWith(lookWith(effect, p.texture->version()), p.tint), p.within * 4 + p.kind) : 0;
}

std::size_t Batches::lookOf(const Piece& p) const {
    auto state = stateOf(p);
    return state ? lookWith(state, seen(p.firstVertex, p.endVertex)) : 0;
}

std::vector<Still::Element> Batches::elements() const {
    std::vector<Still::Element> all;
    for (std::size_t i = 0; i < mStarts.size(); ++i) {
        auto start = mStarts[i], end = i + 1 < mStarts.size() ? mStarts[i + 1] : Start{mVertices.size(), mPieces.size()};
        bool goesOn = start.piece > 0 && mPieces[start.piece - 1].endVertex > start.vertex;    // in the piece of the one before
        auto vertices = seen(start.vertex, end.vertex);
        Still::Element element{lookWith(1, vertices), {}};
        if (!vertices.empty()) element.room = shared(roomOf(vertices), mPieces[goesOn ? start.piece - 1 : start.piece].around);
        for (auto piece = start.piece - goesOn; piece < end.piece; ++piece) {
            auto& p = mPieces[piece];
            if (p.kind == Piece::RemoveShape) continue;
            auto state = stateOf(p);
            element.look = state && element.look ? lookWith(element.look, state) : 0;
            if (p.special) element.room = around(element.room, p.room);
        }
        if (!isEmpty(element.room)) all.push_back(element);
    }
    return all;
}

// So many pieces, or fewer: no shape may be left open.
std::size_t Batches::outsideShapes(std::size_t piece) const {
    auto isOutside = [&](std::size_t i) {
        if (i == 0 || i >= mPieces.size() || mPieces[i].within == 0) return true;
        auto &p = mPieces[i], &last = mPieces[i - 1];
        return p.kind == Piece::AddShape && p.within == 1 && last.kind != Piece::AddShape;
    };
    while (!isOutside(piece)) --piece;
    return piece;
}

Parts Batches::changes(const Background& background, Still& still) {
    prepare();
    std::vector<std::size_t> looks{background.look};
    for (auto& p : mPieces) if (auto look = lookOf(p)) looks.push_back(look); else break;
    auto same = std::size_t(std::mismatch(looks.begin(), looks.end(), still.looks.begin(), still.looks.end()).first - looks.begin());
    if (same < still.looks.size() || same < mPieces.size() + 1) ++still.changes;
    still.looks = std::move(looks);
    if (same < still.kept) still.kept = 0;
    still.steady = still.frames++ == 0 ? same : std::min(still.steady, same);

    // A background that takes time is kept as soon as it stands still; the rest once it is likely to stay.
    bool isFirst = !still.kept && !background.isPlain;
    int patience = isFirst ? 4 : 30;
    still.due = 0;
    if (still.frames >= patience) {
        still.frames = 0;
        auto steady = isFirst ? std::min<std::size_t>(still.steady, 1) : still.steady ? outsideShapes(still.steady - 1) + 1 : 0;
        // All of it is lost with the first piece that changes: so a few more aren't worth a background that takes time.
        std::size_t worth = isFirst || background.isPlain ? 1 : std::max<std::size_t>(1, mPieces.size() / 4);
        if (steady >= std::max(still.kept, std::size_t(background.isPlain)) + worth) still.due = steady;
    }

    // Elements that come or go move those after them: what is the same at both ends stays.
    auto now = elements();
    auto& before = still.elements;
    auto isSame = [](const Still::Element& a, const Still::Element& b) { return a.look && a.look == b.look; };
    Parts parts;
    if (now.size() == before.size()) {
        for (std::size_t i = 0; i < now.size(); ++i)
            if (!isSame(now[i], before[i])) parts.insert(parts.end(), {now[i].room, before[i].room});
    } else {
        std::size_t most = std::min(now.size(), before.size()), first = 0, last = 0;
        while (first < most && isSame(now[first], before[first])) ++first;
        while (last < most - first && isSame(now[now.size() - 1 - last], before[before.size() - 1 - last])) ++last;
        for (auto* all : {&now, &before}) for (auto i = first; i + last < all->size(); ++i) parts.push_back((*all)[i].room);
    }
    before = std::move(now);
    return parts;
}

namespace {

struct Box { int left, bottom, right, top; };  // pixels
bool isEmpty(const Box& b) { return b.left >= b.right || b.bottom >= b.top; }

// What is left of one beside the other.
std::vector<Box> without(const Box& b, const Box& gone) {
    Box both{std::max(b.left, gone.left), std::max(b.bottom, gone.bottom), std::min(b.right, gone.right), std::min(b.top, gone.top)};
    if (isEmpty(both)) return {b};
    std::vector<Box> rest{{b.left, both.top, b.right, b.top}, {b.left, b.bottom, b.right, both.bottom},
        {b.left, both.bottom, both.left, both.top}, {both.right, both.bottom, b.right, both.top}};
    std::erase_if(rest, [](auto& r) { return isEmpty(r); });
    return rest;
}

Parts apart(const Parts& parts, int width, int height) {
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
    Parts back;
    for (auto& b : all) {
        Vector2 pixel{2 / float(width), 2 / float(height)};
        back.push_back({Vector2{float(b.left), float(b.bottom)} * pixel - Vector2{1, 1},
            Vector2{float(b.right - b.left), float(b.top - b.bottom)} * pixel});
    }
    return back;
}

}

Parts joined(const Parts& parts, int width, int height) {
    constexpr std::size_t most = 12;
    constexpr float turn = 0.01f;              // one takes as long as so much more to draw
    Parts all;
    for (auto next : parts) {
        for (bool isAlone = false; !isAlone && !isEmpty(next);) {
            auto growth = [&](const Rectangle& r) { return area(around(r, next)) - area(r) - area(next); };
            auto nearest = std::ranges::min_element(all, {}, growth);
            isAlone = nearest == all.end() || (growth(*nearest) > turn && all.size() < most);
            if (isAlone) { all.push_back(next); break; }
            next = around(*nearest, next);
            all.erase(nearest);
        }
    }
    return apart(all, width, height);
}

void Batches::drawLayer(const Parts& changes, Still& still, int width, int height) {
    auto& layer = still.layer;
    bool isNew = !layer || layer->width() != width || layer->height() != height;
    if (isNew) layer = std::make_unique<gpu::Surface>(width, height, gpu::Format::Colour, 1);
    gpu::drawInto(layer.get());
    gpu::viewport(0, 0, width, height);
    auto parts = isNew ? Parts{everywhere} : joined(changes, width, height);
    for (auto& part : parts) {
        gpu::drawOnlyIn(part);
        gpu::clear({0, 0, 0, 0});
    }
    draw(0, mPieces.size(), parts);
}

// In bands, and of each only where there is something to see.
void Batches::putOver(const Still& still) {
    constexpr int bands = 16;
    constexpr float gap = 0.05f;               // a wider one is worth leaving out
    begin({}, nullptr);
    element({}, 1);
    auto show = [&](const Rectangle& r) {
        auto in = [](Vector2 at) { return (at + Vector2{1, 1}) * 0.5f; };
        Vector2 low = in(r.min), high = in(r.max());
        picture(*still.layer->texture(), r, {low.x, high.y}, {high.x, low.y}, {1, 1, 1, 1});
    };
    for (int i = 0; i < bands; ++i) {
        Rectangle band{{-1, float(i) * 2 / bands - 1}, {2, 2.f / bands}};
        Parts seen;
        for (auto& e : still.elements)
            if (auto part = shared(e.room, band); !isEmpty(part)) seen.push_back({{part.min.x, band.min.y}, {part.size.x, band.size.y}});
        std::ranges::sort(seen, {}, [](auto& part) { return part.min.x; });
        Rectangle joined;
        for (auto& part : seen) {
            if (!isEmpty(joined) && part.min.x > joined.max().x + gap) show(std::exchange(joined, {}));
            joined = around(joined, part);
        }
        if (!isEmpty(joined)) show(joined);
    }
    finish();
}

void Batches::draw(const Background& background, gpu::Surface& into, Still& still, const Parts& parts) {
    auto drawn = still.kept ? still.kept - 1 : 0;              // pieces
    for (auto& part : parts) {                 // all of them first: who copies waits for whatever is being drawn
        if (coverOf(part, drawn, still.due ? still.due - 1 : mPieces.size())) continue;
        gpu::drawOnlyIn(part);
        if (still.kept) into.copyFrom(*still.picture); else background.draw();
    }
    if (still.due) {
        draw(drawn, still.due - 1, parts);
        drawn = still.due - 1;
        bool needsDepth = !background.isPlain;
        if (!still.picture || still.picture->width() != into.width() || still.picture->height() != into.height()
            || (needsDepth && !still.hasDepth))
            still.picture = std::make_unique<gpu::Surface>(
                into.width(), into.height(), gpu::Format::Colour, 1, still.hasDepth = needsDepth);
        still.picture->copyFrom(into);
        gpu::drawInto(&into);
        still.kept = std::exchange(still.due, 0);
    }
    draw(drawn, mPieces.size(), parts);
}

}
