#include "engine/screen/Puppet.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/resources/Records.h"
#include "engine/screen/Batches.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Painter.h"
#include "engine/screen/PuppetBody.h"
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <utility>

namespace engine {

DESCRIBE(PuppetPose, MEMBER(name), MEMBER(lean), MEMBER(hips), MEMBER(head), MEMBER(turn), MEMBER(nearArm), MEMBER(nearElbow), MEMBER(nearHand), MEMBER(farArm),
    MEMBER(farElbow), MEMBER(farHand), MEMBER(nearLeg), MEMBER(nearKnee), MEMBER(nearFoot), MEMBER(farLeg), MEMBER(farKnee), MEMBER(farFoot), MEMBER(roll), MEMBER(drop),
    MEMBER(cape), MEMBER(capeBend), MEMBER(nearGrip), MEMBER(farGrip), MEMBER(farArmInFront))
DESCRIBE(PuppetFace, MEMBER(name), MEMBER(lids), MEMBER(brow), MEMBER(browHeight), MEMBER(browSkew), MEMBER(pupil), MEMBER(lookX), MEMBER(lookY), MEMBER(mouth), MEMBER(eyes))
DESCRIBE(PuppetClip, MEMBER(name), MEMBER(loops), MEMBER(face), MEMBER(steps))
DESCRIBE(PuppetBook, MEMBER(poses), MEMBER(faces), MEMBER(clips))
DESCRIBE(Puppet, BASE(Graphic), MEMBER(figure), MEMBER(pose), MEMBER(face), MEMBER(isMirrored), MEMBER(isFromBehind), MEMBER(ink), MEMBER(inkWidth), MEMBER(rimWidth), MEMBER(pace), MEMBER(isPasserBy), MEMBER(closeUp),
    OPERATION_WITH(setPose, std::string), OPERATION_WITH(setFace, std::string))

const Type& describe(Tag<PuppetStep>) {
    static const Type type = record<PuppetStep>("PuppetStep", {}, [](void* to, std::string_view text) {
        auto& step = *static_cast<PuppetStep*>(to);
        auto colon = std::min(text.find(':'), text.size());
        step.pose = text.substr(0, colon);
        if (colon == text.size()) return !text.empty();
        return std::from_chars(text.data() + colon + 1, text.data() + text.size(), step.seconds).ec == std::errc{};
    });
    return type;
}

namespace {

template<class T> const T* find(const List<T>& all, std::string_view name) {
    auto at = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.name == name; });
    return at == all.end() ? nullptr : &*at;
}

// Every number of a record goes over; what can't, changes at `when`.
template<class T> T between(const T& a, const T& b, float part, float when) {
    T now = part >= when ? b : a;
    for (auto& row : type_of<T>().rows) {
        if (row.type().kind != Type::Float) continue;
        auto at = [&](const T& record) { return *reinterpret_cast<const float*>(reinterpret_cast<const char*>(&record) + row.offset); };
        *reinterpret_cast<float*>(reinterpret_cast<char*>(&now) + row.offset) = at(a) + (at(b) - at(a)) * part;
    }
    return now;
}

constexpr float figureHeight = 1000;           // units of a figure in the height of its rectangle

// For shadows, what is less than half there is cut away. Rims are plain, and only some parts are shaded at their edge: looking for what
// isn't there takes time. But so does going from one shader to the other, which is worth it only for large figures.
struct FigureShader {
    enum Kind { Rims, Plain, Shaded, Both };
    explicit FigureShader(bool cuts = false) : cuts(cuts) {}
    const gpu::Shader& of(Kind kind) {
        auto& shader = made[kind];
        if (!shader) shader = std::make_unique<gpu::Shader>(vertices, gpu::constant("cuts", cuts) + gpu::constant("hasRims", kind == Rims)
            + gpu::constant("hasShaded", kind == Shaded || kind == Both) + gpu::constant("hasPlain", kind == Plain || kind == Both) + pixels);
        return *shader;
    }
    static constexpr auto vertices = R"(
        layout(location = 0) in vec2 at;
        layout(location = 1) in vec2 from;
        layout(location = 2) in vec2 local;
        layout(location = 3) in vec2 how;
        uniform mat4 place;
        out vec2 uv, joint;
        flat out float layer;
        out float gap;
        void main() {
            gl_Position = place * vec4(at, 0, 1);
            uv = from;
            joint = local;
            layer = how.x;
            gap = how.y;
        })";
    static constexpr auto pixels = R"(
        in vec2 uv, joint;
        flat in float layer;
        in float gap;
        out vec4 colour;
        uniform sampler2D atlas;
        uniform vec4 ink, tint, light, haze;
        uniform float inkWidth, rimWidth, reach;

        float inside(float distance) { return (distance * 255. - 128.) / 127. * reach; }         // units from the edge

        // Without branches that depend on a pixel, which are slow where the processor draws.
        void main() {
            vec4 paint = texture(atlas, uv);
            vec2 dx = dFdx(joint), dy = dFdy(joint);
            float pixels = inversesqrt(max(1e-8, .5 * (dot(dx, dx) + dot(dy, dy))));              // in a unit
            float hasGap = float(gap > 0.), fromJoint = length(joint), cover = inside(paint.a);
            vec3 seen = paint.rgb, shadedSeen = seen;
            float shadedCover = cover;
            if (hasRims) {
                seen = vec3(1., .99, .96);
                cover = clamp((cover + inkWidth + rimWidth) * pixels + .5, 0., 1.);
            }
            if (hasShaded) {
                // In a small figure that is the next pixel, which its slope tells.
                vec2 lowerRight = vec2(6.5, -11.) * pixels;
                float there = hasPlain ? paint.a + dot(vec2(dFdx(paint.a), dFdy(paint.a)), lowerRight) : texture(atlas, uv + dFdx(uv) * lowerRight.x + dFdy(uv) * lowerRight.y).a;
                float shade = 1. - clamp(inside(there) * pixels + .5, 0., 1.);
                shade *= mix(1., smoothstep(gap * .5, gap, fromJoint), hasGap);
                shadedSeen = mix(seen, seen * mix(seen, vec3(1.), .58) * vec3(.9, .84, .98), shade) * tint.rgb;
                shadedCover = clamp(cover * pixels + .5, 0., 1.);
            }
            if (hasPlain) {
                // Ink is never thinner than a pixel.
                float isInk = float(layer == 1.);
                float line = max(inkWidth, 1.2 / pixels) * mix(1., smoothstep(gap - 14., gap + 16., fromJoint), hasGap);
                cover = clamp((cover + isInk * line) * pixels + .5, 0., 1.) * mix(1., step(gap - 14., fromJoint), isInk * hasGap);
                seen = isInk > 0. ? ink.rgb : seen * tint.rgb;
            }
            if (hasShaded && (!hasPlain || layer == 2.)) {
                seen = shadedSeen;
                cover = shadedCover;
            }
            if (cuts && cover < .5) discard;
            colour = vec4(mix(seen * light.rgb, haze.rgb, haze.a), 1.) * cover * tint.a;
        })";
    bool cuts;
    std::unique_ptr<gpu::Shader> made[4];
    gpu::Shape shape{{{2}, {2}, {2}, {2}}};
    std::vector<std::uint32_t> indices;

    // They lie below the rest.
    static std::size_t rimsEnd(const std::vector<PuppetVertex>& vertices) {
        std::size_t end = 0;
        while (end < vertices.size() && vertices[end].layer == float(PuppetLayer::Rim)) end += 4;
        return end / 4;
    }
    template<class F> void draw(const std::vector<PuppetVertex>& vertices, bool isLarge, bool hasRim, const F& set) {
        while (indices.size() < vertices.size() / 4 * 6) {
            auto first = std::uint32_t(indices.size() / 6 * 4);
            for (std::uint32_t i : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(first + i);
        }
        auto count = vertices.size() / 4;
        shape.fill(std::span(vertices), std::span(indices).first(count * 6));
        auto kindOf = [&](std::size_t i) {
            auto layer = PuppetLayer(int(vertices[i * 4].layer));
            if (layer == PuppetLayer::Rim) return Rims;
            return cuts ? Plain : !isLarge ? Both : layer == PuppetLayer::Flat ? Shaded : Plain;
        };
        bool isReady[4] = {};                  // with this figure's values
        for (std::size_t first = hasRim ? 0 : rimsEnd(vertices), end; first < count; first = end) {
            auto kind = kindOf(first);
            for (end = first + 1; end < count && kindOf(end) == kind;) ++end;
            auto& shader = of(kind);
            shader.use();
            if (!std::exchange(isReady[kind], true)) set(shader);
            shape.draw(first * 6, (end - first) * 6);
        }
    }
};

}

const PuppetBook* Puppet::book() const {
    if (!mBook) mBook = sharedRecord<PuppetBook>("Figures/Poses");
    return mBook.get();
}

void Puppet::Enabled() {
    if (!mWanted.empty()) return;
    take(pose, 0);
    takeFace(face);
    mFaceTime = 1;
    mAge = mBreath = float(place() % 97) * 0.37f;              // not everybody breathes in step
}

void Puppet::take(const std::string& name, float seconds) {
    mWanted = name;
    auto* poses = book();
    if (!poses) return;
    bool borrowedFace = mClip && !mClip->face.empty();
    mClip = find(poses->clips, name);
    auto* next = find(poses->poses, name);
    if (mClip && !mClip->steps.empty()) {
        mStep = 0;
        mStepLeft = mClip->steps[0].seconds;
        next = find(poses->poses, mClip->steps[0].pose);
        seconds = std::min(seconds, mStepLeft);
    }
    if (mClip && !mClip->face.empty()) takeFace(mClip->face);
    else if (borrowedFace) takeFace(face);
    if (!next) return;
    mFrom = nowPose();
    mFrom.roll = std::remainder(mFrom.roll, 360.f);            // who has gone all the way round is upright
    mPose = *next;
    mPoseTime = 0;
    mPoseSeconds = seconds;
}

void Puppet::takeFace(const std::string& name) {
    mWantedFace = face;
    auto* faces = book();
    auto* next = faces ? find(faces->faces, name) : nullptr;
    if (!next) return;
    mFromFace = nowFace();
    mFace = *next;
    mFaceTime = 0;
}

PuppetPose Puppet::nowPose() const {
    float part = mPoseSeconds > 0 ? std::clamp(mPoseTime / mPoseSeconds, 0.f, 1.f) : 1;
    auto now = between(mFrom, mPose, part * part * (3 - 2 * part), 0.4f);
    float breath = std::sin(mBreath * 2.1f);
    now.drop += 1.6f - 1.6f * breath;
    now.lean += 0.5f * breath;
    now.nearArm += 1.2f * breath;
    now.farArm -= 1.2f * breath;
    now.cape += 1.5f * std::sin(mBreath * 1.3f);
    return now;
}

PuppetFace Puppet::nowFace() const {
    auto now = between(mFromFace, mFace, std::clamp(mFaceTime / 0.15f, 0.f, 1.f), 0.4f);
    if (mBlink > 0 && now.eyes.empty()) now.eyes = "shut";
    return now;
}

void Puppet::settle() {
    if (pose != mWanted) take(pose, 0);
    if (face != mWantedFace) takeFace(face);
    mPoseTime = mPoseSeconds;
    mFaceTime = 1;
    mBlink = 0;
    mIsStale = true;
    carry();
}

// Where the processor draws, figures move in as many pictures a second as a film has; breathing, less than a pixel at a time, needs
// fewer. Between two pictures nothing of them changes.
void Puppet::LateStep(float seconds) {
    auto nextPicture = [&] {
        float since = mAge - mBreath;
        mPoseTime += since;
        mFaceTime += since;
        mBreath = mAge;
        mIsStale = true;
    };
    if (pose != mWanted || face != mWantedFace) nextPicture();
    if (pose != mWanted) take(pose, 0.25f);
    if (face != mWantedFace) takeFace(face);
    float last = mBreath;
    mAge += seconds;
    mBlink -= seconds;
    mBlinkIn -= seconds;
    if (mBlinkIn < 0) {
        mBlink = 0.12f;
        mBlinkIn = 2 + std::fmod(mAge * 7.3f, 3.5f);
    }
    if (mClip && (mStepLeft -= seconds * pace) <= 0) {
        if (mStep + 1 < mClip->steps.size() || mClip->loops) {
            mStep = (mStep + 1) % mClip->steps.size();
            auto& step = mClip->steps[mStep];
            mStepLeft += step.seconds;
            if (auto* next = find(book()->poses, step.pose)) {
                nextPicture();
                mFrom = nowPose();
                mPose = *next;
                mPoseTime = 0;
                mPoseSeconds = step.seconds / std::max(pace, 0.01f);
            }
        } else {
            mClip = nullptr;
        }
    }
    bool isMoving = mPoseTime < mPoseSeconds || mFaceTime < 0.15f || mBlink > -0.1f;
    float pictures = isMoving ? 24 : 10;
    if (gpu::quality() != gpu::Quality::Low || std::floor(mAge * pictures) != std::floor(last * pictures)) nextPicture();
    if (mIsStale) carry();
}

Puppet::Stand Puppet::stand() const {
    auto room = transform().rectangle();
    if (room.size.y <= 0) return {{room.centre().x, room.min.y}, 1};
    if (closeUp <= 0) return {{room.centre().x, room.min.y}, room.size.y / figureHeight};
    float unit = room.size.y / closeUp;
    return {room.centre() - placesOf(*mAtlas, nowPose(), isMirrored).head * unit, unit};
}

// What is called NearHand, FarHand or Head goes with them.
void Puppet::carry() const {
    auto* atlas = object().childCount() > 0 ? this->atlas() : nullptr;
    if (!atlas) return;
    auto places = placesOf(*atlas, nowPose(), isMirrored);
    auto [feet, unit] = stand();
    auto put = [&](const char* name, Vector2 at, float angle) {
        auto child = object().find(name);
        if (!child) return;
        child->transform.setLocalPosition(Vector3(feet + at * unit, child->transform.position().z));
        child->transform.setRotation(Quaternion::euler({0, 0, angle}));
    };
    put("NearHand", places.nearHand, places.nearHandAngle);
    put("FarHand", places.farHand, places.farHandAngle);
    put("Head", places.head, places.headAngle);
}

const FigureAtlas* Puppet::atlas() const {
    if (mAtlasId != figure) {
        mAtlasId = figure;
        mAtlas = FigureAtlas::load(figure);
        mIsStale = true;
    }
    return mAtlas.get();
}

bool Puppet::throwsShadow() const { return !isPasserBy || gpu::quality() != gpu::Quality::Low; }

void Puppet::draw(Painter& painter) const {
    if (!atlas() || (painter.moment().isShadow && !throwsShadow())) return;

    auto [feet, unit] = stand();
    auto& moment = painter.moment();
    bool mirrored = isMirrored, fromBehind = isFromBehind;
    Matrix place = moment.toWorld * Matrix::place(feet, {}, {unit, unit, 1});
    if (moment.isTurned) {
        Vector3 heading = transform().worldRotation() * Vector3(0, 0, 1), look = moment.camera->transform().worldRotation() * Vector3(0, 0, 1);
        Vector3 right = moment.camera->transform().worldRotation() * Vector3(1, 0, 0);
        mirrored = mirrored != (dot(heading, right) < -0.05f);
        fromBehind = fromBehind || dot(heading, look) > 0.6f;
    }
    if (mIsStale || !mVertices || mirrored != mWasMirrored || fromBehind != mWasFromBehind) {
        mVertices = std::make_shared<std::vector<PuppetVertex>>(assemble(*mAtlas, nowPose(), nowFace(), mirrored, fromBehind));
        mIsStale = false;
        mWasMirrored = mirrored;
        mWasFromBehind = fromBehind;
        float pixels = moment.pixelsInUnit * unit;
        mLook = 1;
        Vector2 low, high;
        for (auto& v : *mVertices) {
            auto step = [&](float at) { return std::floor(at * pixels * 8); };                    // less is no other picture
            mLook = lookWith(mLook, std::array{step(v.at.x), step(v.at.y), v.from.x, v.from.y, v.layer, v.gap});
            low = {std::min(low.x, v.at.x), std::min(low.y, v.at.y)};
            high = {std::max(high.x, v.at.x), std::max(high.y, v.at.y)};
        }
        mRoom = {low, high - low};
    }
    auto draw = [vertices = mVertices, atlas = mAtlas, place, pixels = moment.pixelsInUnit * unit, ink = ink, tint = colour, inkWidth = inkWidth, rimWidth = rimWidth](const Painter::Moment& now) {
        static gpu::Kept<FigureShader> kept, keptForShadows;
        auto& figure = now.isShadow ? keptForShadows([] { return std::make_unique<FigureShader>(true); }) : kept();
        atlas->texture(pixels).use(0);
        figure.draw(*vertices, pixels > 0.25f, rimWidth > 0, [&](const gpu::Shader& shader) {
            shader.set("place", now.toClip * place);
            shader.set("ink", ink);
            shader.set("tint", tint.withAlpha(tint.a * now.alpha));
            shader.set("inkWidth", inkWidth);
            shader.set("rimWidth", rimWidth);
            shader.set("reach", 24.f);
            shader.set("light", now.tint.light);
            shader.set("haze", now.tint.haze);
            shader.set("atlas", 0);
        });
    };
    auto& texture = mAtlas->texture(moment.pixelsInUnit * unit);               // stays on the chip, also while nothing is drawn anew
    auto look = lookWith(lookWith(lookWith(lookWith(mLook, texture.version()), ink), colour), Vector3(inkWidth, rimWidth, unit));
    painter.special(draw, lookWith(look, feet), {feet + mRoom.min * unit, mRoom.size * unit});
}

}
