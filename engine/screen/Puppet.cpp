#include "engine/screen/Puppet.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/resources/Records.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Painter.h"
#include "engine/screen/PuppetBody.h"
#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

DESCRIBE(PuppetPose, MEMBER(name), MEMBER(lean), MEMBER(hips), MEMBER(head), MEMBER(turn), MEMBER(nearArm), MEMBER(nearElbow), MEMBER(nearHand), MEMBER(farArm),
    MEMBER(farElbow), MEMBER(farHand), MEMBER(nearLeg), MEMBER(nearKnee), MEMBER(nearFoot), MEMBER(farLeg), MEMBER(farKnee), MEMBER(farFoot), MEMBER(drop),
    MEMBER(cape), MEMBER(capeBend), MEMBER(nearGrip), MEMBER(farGrip), MEMBER(farArmInFront))
DESCRIBE(PuppetFace, MEMBER(name), MEMBER(lids), MEMBER(brow), MEMBER(browHeight), MEMBER(browSkew), MEMBER(pupil), MEMBER(lookX), MEMBER(lookY), MEMBER(mouth), MEMBER(eyes))
DESCRIBE(PuppetClip, MEMBER(name), MEMBER(loops), MEMBER(face), MEMBER(steps))
DESCRIBE(PuppetBook, MEMBER(poses), MEMBER(faces), MEMBER(clips))
DESCRIBE(Puppet, BASE(Graphic), MEMBER(figure), MEMBER(pose), MEMBER(face), MEMBER(isMirrored), MEMBER(isFromBehind), MEMBER(ink), MEMBER(inkWidth), MEMBER(rimWidth), MEMBER(pace),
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

struct FigureShader {
    gpu::Shader shader{R"(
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
        })", R"(
        in vec2 uv, joint;
        flat in float layer;
        in float gap;
        out vec4 colour;
        uniform sampler2D atlas;
        uniform vec4 ink, tint;
        uniform float inkWidth, rimWidth, reach;

        float depthAt(vec2 p) { return (texture(atlas, p).a * 255. - 128.) / 127. * reach; }

        void main() {
            vec4 paint = texture(atlas, uv);
            float depth = (paint.a * 255. - 128.) / 127. * reach;              // units inside the edge
            vec2 dx = dFdx(joint), dy = dFdy(joint);
            float pixels = 1. / max(1e-4, sqrt(.5 * (dot(dx, dx) + dot(dy, dy))));     // in a unit
            vec2 lowerRight = dFdx(uv) * 6.5 * pixels - dFdy(uv) * 11. * pixels;
            float fromJoint = length(joint);

            if (layer == 0.) {
                if (rimWidth <= 0.) discard;
                colour = vec4(1., .99, .96, 1.) * clamp((depth + inkWidth + rimWidth) * pixels + .5, 0., 1.) * tint.a;
                return;
            }
            if (layer == 1.) {
                float width = max(inkWidth, 1.2 / pixels);                      // never thinner than a pixel
                if (gap > 0.) width *= smoothstep(gap - 14., gap + 16., fromJoint);
                float cover = clamp((depth + width) * pixels + .5, 0., 1.);
                if (gap > 0.) cover *= step(gap - 14., fromJoint);
                colour = vec4(ink.rgb, 1.) * cover * tint.a;
                return;
            }
            vec3 flat_ = paint.rgb;
            if (layer == 2.) {
                float shade = 1. - clamp(depthAt(uv + lowerRight) * pixels + .5, 0., 1.);
                if (gap > 0.) shade *= smoothstep(gap * .5, gap, fromJoint);
                flat_ = mix(flat_, flat_ * mix(flat_, vec3(1.), .58) * vec3(.9, .84, .98), shade);
            }
            colour = vec4(flat_ * tint.rgb, 1.) * clamp(depth * pixels + .5, 0., 1.) * tint.a;
        })"};
    gpu::Shape shape{{{2}, {2}, {2}, {2}}};
    std::vector<std::uint32_t> indices;

    void draw(const std::vector<PuppetVertex>& vertices) {
        while (indices.size() < vertices.size() / 4 * 6) {
            auto first = std::uint32_t(indices.size() / 6 * 4);
            for (std::uint32_t i : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(first + i);
        }
        shape.fill(std::span(vertices), std::span(indices).first(vertices.size() / 4 * 6));
        shape.draw();
    }
};

// In space: upright, facing whoever looks.
Matrix towards(const Camera& camera, const Matrix& toWorld, Vector3 scale) {
    Vector3 ahead = camera.transform().worldRotation() * Vector3(0, 0, 1);
    Vector3 level = Vector3(ahead.x, 0, ahead.z).normalized();
    return Matrix::place(toWorld.point({}), Quaternion::look(level == Vector3() ? Vector3(0, 0, 1) : level), scale);
}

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
    mAge = float(place() % 97) * 0.37f;        // not everybody breathes in step
}

void Puppet::take(const std::string& name, float seconds) {
    mWanted = name;
    auto* poses = book();
    if (!poses) return;
    mClip = find(poses->clips, name);
    auto* next = find(poses->poses, name);
    if (mClip && !mClip->steps.empty()) {
        mStep = 0;
        mStepLeft = mClip->steps[0].seconds;
        next = find(poses->poses, mClip->steps[0].pose);
        seconds = std::min(seconds, mStepLeft);
        if (!mClip->face.empty()) takeFace(mClip->face);
    }
    if (!next) return;
    mFrom = nowPose();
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
    float breath = std::sin(mAge * 2.1f);
    now.drop += 1.6f - 1.6f * breath;
    now.lean += 0.5f * breath;
    now.nearArm += 1.2f * breath;
    now.farArm -= 1.2f * breath;
    now.cape += 1.5f * std::sin(mAge * 1.3f);
    return now;
}

PuppetFace Puppet::nowFace() const {
    auto now = between(mFromFace, mFace, std::clamp(mFaceTime / 0.15f, 0.f, 1.f), 0.4f);
    if (mBlink > 0 && now.eyes.empty()) now.eyes = "shut";
    return now;
}

void Puppet::LateStep(float seconds) {
    if (pose != mWanted) take(pose, 0.25f);
    if (face != mWantedFace) takeFace(face);
    mAge += seconds;
    mPoseTime += seconds;
    mFaceTime += seconds;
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
                mFrom = nowPose();
                mPose = *next;
                mPoseTime = 0;
                mPoseSeconds = step.seconds / std::max(pace, 0.01f);
            }
        } else {
            mClip = nullptr;
        }
    }
    mIsStale = true;
    carry();
}

// What is called NearHand, FarHand or Head goes with them.
void Puppet::carry() const {
    if (object().childCount() == 0 || !mAtlas) return;
    auto places = placesOf(*mAtlas, nowPose(), isMirrored);
    auto room = transform().rectangle();
    float unit = room.size.y / figureHeight;
    Vector2 feet{room.centre().x, room.min.y};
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

void Puppet::draw(Painter& painter) const {
    if (mAtlasId != figure) {
        mAtlasId = figure;
        mAtlas = FigureAtlas::load(figure);
        mIsStale = true;
    }
    if (!mAtlas) return;

    auto room = transform().rectangle();
    float unit = room.size.y > 0 ? room.size.y / figureHeight : 1;
    Vector2 feet{room.centre().x, room.min.y};
    auto& moment = painter.moment();
    bool isInSpace = moment.camera && !moment.camera->isFlat, mirrored = isMirrored, fromBehind = isFromBehind;
    Matrix place = moment.toWorld * Matrix::place(feet, {}, {unit, unit, 1});
    if (isInSpace) {
        Vector3 heading = transform().worldRotation() * Vector3(0, 0, 1), look = moment.camera->transform().worldRotation() * Vector3(0, 0, 1);
        Vector3 right = moment.camera->transform().worldRotation() * Vector3(1, 0, 0);
        mirrored = mirrored != (dot(heading, right) < -0.05f);
        fromBehind = fromBehind || dot(heading, look) > 0.6f;
        Vector3 scale = transform().worldScale() * unit;
        place = towards(*moment.camera, moment.toWorld * Matrix::place(feet, {}, {1, 1, 1}), scale);
    }
    if (mIsStale || !mVertices || mirrored != mWasMirrored || fromBehind != mWasFromBehind) {
        mVertices = std::make_shared<std::vector<PuppetVertex>>(assemble(*mAtlas, nowPose(), nowFace(), mirrored, fromBehind));
        mIsStale = false;
        mWasMirrored = mirrored;
        mWasFromBehind = fromBehind;
    }
    auto draw = [vertices = mVertices, atlas = mAtlas, place, ink = ink, tint = colour, inkWidth = inkWidth, rimWidth = rimWidth](const Painter::Moment& now) {
        static gpu::Kept<FigureShader> kept;
        auto& figure = kept();
        figure.shader.use();
        figure.shader.set("place", now.toClip * place);
        figure.shader.set("ink", ink);
        figure.shader.set("tint", tint.withAlpha(tint.a * now.alpha));
        figure.shader.set("inkWidth", inkWidth);
        figure.shader.set("rimWidth", rimWidth);
        figure.shader.set("reach", 24.f);
        figure.shader.set("atlas", 0);
        atlas->texture().use(0);
        figure.draw(*vertices);
    };
    painter.special(draw);
}

}
