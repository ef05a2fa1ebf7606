#include "engine/screen/PuppetAim.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/screen/Batches.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/PuppetPaint.h"
#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

DESCRIBE(PuppetAim)
DESCRIBE(PuppetCopy, BASE(Graphic), MEMBER(original), MEMBER(part))

const Puppet* PuppetAim::figure() const { return object().get<Puppet>().get(); }

PuppetAim::Standing PuppetAim::standing() const {
    constexpr float figureHeight = 1000;
    auto room = transform().rectangle();
    return {{room.centre().x, room.min.y}, room.size.y > 0 ? room.size.y / figureHeight : 1};
}

Vector2 PuppetAim::toFigure(Vector3 worldPoint) const {
    auto [feet, unit] = standing();
    return (transform().toLocal(worldPoint).xy() - feet) * (1 / unit);
}

void PuppetAim::reach(PuppetArm arm, Vector3 worldPoint, float part) {
    auto& reached = mReaches[int(arm)];
    reached.at = worldPoint;
    // Ignores tiny movements, so that the figure needn't be drawn again in each frame while it is at rest, or moves together with the point.
    constexpr float tolerance = 0.5f;
    bool isSamePart = std::abs(part - reached.part) < 0.001f;
    if (isSamePart && (part <= 0 || (toFigure(worldPoint) - reached.shown).length() < tolerance)) return;
    reached.part = part;
    mHasChanged = true;
}

void PuppetAim::lookAt(Vector3 worldPoint) {
    constexpr float tolerance = 8;
    if (mLookedAt && (worldPoint - *mLookedAt).length() < tolerance) return;
    mLookedAt = worldPoint;
    mHasChanged = true;
}

PuppetPosture PuppetAim::postureFrom(const PuppetPose& pose) const {
    mPosture = pose;
    auto* puppet = figure();
    auto atlas = puppet ? FigureAtlas::load(puppet->figure) : nullptr;
    if (atlas)
        for (auto arm : {PuppetArm::Near, PuppetArm::Far})
            if (auto& reached = mReaches[int(arm)]; reached.part > 0) {
                reached.shown = toFigure(reached.at);
                engine::reach(*atlas, mPosture, arm, reached.shown, reached.part, puppet->isMirrored);
            }
    return mPosture;
}

bool PuppetAim::isHandLeftBehind() const {
    constexpr float visible = 6;               // in the figure's units; a hand is ten times as wide
    return std::any_of(std::begin(mReaches), std::end(mReaches), [&](auto& reached) {
        return reached.part > 0 && (toFigure(reached.at) - reached.shown).length() * reached.part > visible;
    });
}

PuppetFace PuppetAim::faceFrom(const PuppetFace& face) const {
    mFace = face;
    auto* puppet = figure();
    auto atlas = puppet && mLookedAt ? FigureAtlas::load(puppet->figure) : nullptr;
    if (!atlas) return mFace;
    constexpr float farAway = 160, maxX = 11, maxY = 10;       // the pupils reach the edge of the eyes for points that are so far away
    Vector2 way = toFigure(*mLookedAt) - placesOf(*atlas, mPosture, puppet->isMirrored).head;
    way = way * (1 / std::max(way.length(), farAway));
    mFace.lookX = way.x * (puppet->isMirrored ? -maxX : maxX);
    mFace.lookY = -way.y * maxY;
    return mFace;
}

std::vector<Vector2> PuppetAim::outline() const {
    auto* puppet = figure();
    auto atlas = puppet ? FigureAtlas::load(puppet->figure) : nullptr;
    if (!atlas) return {};
    auto [feet, unit] = standing();
    auto points = outlineOf(*atlas, mPosture, puppet->isMirrored);
    for (auto& point : points) point = feet + point * unit;
    return points;
}

// The vertices are in the original's units, so its transform is used, not that of this object.
void PuppetCopy::draw(Painter& painter) const {
    auto* puppet = original && original->isActive() ? original->figure() : nullptr;
    auto atlas = puppet ? FigureAtlas::load(puppet->figure) : nullptr;
    if (!atlas || painter.context().isShadow) return;
    auto [feet, unit] = original->standing();
    auto& context = painter.context();
    float pixels = context.pixelsInUnit * unit * original->transform().worldScale().y / std::max(0.001f, transform().worldScale().y);
    if (pixels <= 0) return;
    auto& pose = original->mPosture;
    auto vertices = std::make_shared<std::vector<PuppetVertex>>(part == PuppetPart::Everything
            ? assemble(*atlas, pose, original->mFace, puppet->isMirrored, puppet->isFromBehind)
            : assembleHands(*atlas, pose, puppet->isMirrored, part != PuppetPart::FarHand, part != PuppetPart::NearHand));
    Matrix toHere = transform().toWorld().inverse() * original->transform().toWorld() * Matrix::compose(feet, {}, {unit, unit, 1});
    Matrix figureToWorld = context.toWorld * toHere;
    PuppetLook look{atlas, vertices, puppet->ink, puppet->colour * colour, puppet->inkWidth, puppet->rimWidth};
    std::size_t hash = 1;
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (auto& v : *vertices) {
        auto at = toHere.point(v.at).xy();
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        hash = hashWith(hash, std::array{std::floor(at.x * 4), std::floor(at.y * 4), v.uv.x, v.uv.y});
    }
    hash = hashWith(hashWith(hash, atlas->texture(pixels).version()), look.colour);
    painter.callback([=](const Painter::Context& now) { paint(look, figureToWorld, pixels, now); }, hash, {low, high - low});
}

}
