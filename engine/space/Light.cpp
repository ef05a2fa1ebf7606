#include "engine/space/Light.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Batches.h"
#include "engine/screen/Camera.h"
#include "engine/screen/DrawOrder.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "engine/screen/ShadersAhead.h"
#include "engine/space/Solid.h"
#include "engine/space/Space.h"
#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

struct Light::Sky {
    float hour;
    Vector3 sun;                               // direction towards the sun
    Colour light, shade;                       // colour of white paper in the sun and in the shade
    Colour low, high, hills, disc;
    float lamps;
};

namespace {

// Features of the shader that a solid needs. All others are left out, because in software rendering they would take time even if they had
// no effect.
struct SolidNeeds { bool isShadow, hasPicture, isDark, isWinter; };

// The shader for solids. Shade is tinted violet. Windows shine when the lamps are on.
struct SolidShader : gpu::Shader {
    explicit SolidShader(const SolidNeeds& needs)
        : Shader(R"(
        layout(location = 0) in vec3 at;
        layout(location = 1) in vec3 normal;
        layout(location = 2) in vec2 from;
        layout(location = 3) in vec4 colour;
        uniform mat4 toClip, toWorld, toSun;
        uniform vec3 sun, eye;
        out vec3 away;
        out vec2 uv;
        flat out vec4 tone;
        flat out vec3 ofFace;                      // x: how much the face points up; y: how much sun it gets; z: shadow bias
        out vec4 inSun;
        void main() {
            vec4 world = toWorld * vec4(at, 1);
            vec3 facing = normalize(mat3(toWorld) * normal);
            float slope = dot(facing, sun);
            // The shadow bias prevents a face from casting shadows on itself. It has to be larger if the light falls at a flatter angle.
            ofFace = vec3(facing.y, slope, .0002 + .0014 * min(sqrt(max(0., 1. - slope * slope)) / max(slope, .001), 3.));
            away = world.xyz - eye;
            uv = from;
            tone = colour;
            inSun = toSun * vec4(world.xyz + facing * .04, 1);
            gl_Position = toClip * world;
        })",
            gpu::constant("isSoftware", gpu::isSoftware()) + gpu::constant("isShadow", needs.isShadow)
                + gpu::constant("hasPicture", needs.hasPicture) + gpu::constant("isDark", needs.isDark)
                + gpu::constant("isWinter", needs.isWinter) + R"(
        in vec3 away;
        in vec2 uv;
        flat in vec4 tone;
        flat in vec3 ofFace;
        in vec4 inSun;
        uniform sampler2D picture;
        uniform sampler2DShadow shadows;
        uniform vec4 light, shade, hazeColour;
        // The haze. x: distance from the camera where it begins; y: length over which it gets thicker; z: its highest opacity.
        uniform vec3 haze;
        uniform float lamps;
        out vec4 colour;

        float around(vec3 q, vec2 way) { return texture(shadows, vec3(q.xy + way * .003, q.z)); }

        float sunAt(vec3 q) {
            if (any(greaterThan(abs(q - .5), vec3(.5)))) return 1.;
            q.z -= ofFace.z;
            if (isSoftware) return (around(q, vec2(.62, .1)) + around(q, vec2(-.4, .5)) + around(q, vec2(-.22, -.6))) / 3.;
            float sum = 0.;
            for (float i = 0.; i < 16.; ++i) sum += around(q, vec2(cos(i * 2.39996), sin(i * 2.39996)) * sqrt((i + .5) / 16.));
            return sum / 16.;
        }

        void main() {
            vec4 paint = vec4(tone.rgb, 1);
            if (hasPicture && uv.x > -.5) {
                paint = texture(picture, uv);
                float soft = max(fwidth(paint.a), .001);
                float cover = clamp((paint.a - .5) / soft + .5, 0., 1.);
                if (cover < .02 || (isShadow && paint.a < .5)) discard;
                paint = vec4(tone.a < .5 ? tone.rgb : paint.rgb / paint.a, cover);
            }
            if (isShadow) { colour = vec4(1); return; }
            // Snow lies on faces that point up. It covers green areas completely, and streets only partly.
            if (isWinter && tone.a > .5) {
                float green = clamp((paint.g - max(paint.r, paint.b)) * 9., 0., 1.);
                float lies = uv.x > -.5 ? green * step(.9, ofFace.x) : ofFace.x > .9 ? mix(.62, 1., green) : smoothstep(.2, .35, ofFace.x) * .92;
                paint.rgb = mix(paint.rgb, vec3(.9, .94, 1.), lies);
                // Blue areas of drawings on the ground are water, which is frozen in winter.
                if (uv.x > -.5 && ofFace.x > .9) paint.rgb = mix(paint.rgb, vec3(.74, .89, .97), smoothstep(.2, .4, paint.b - paint.r));
            }
            float slope = ofFace.y, lit = smoothstep(0., .25, slope);
            if (lit > 0.) lit *= sunAt(inSun.xyz / inSun.w * .5 + .5);
            vec3 dark = paint.rgb * mix(paint.rgb, vec3(1), .62) * shade.rgb;
            vec3 seen = mix(dark, paint.rgb * light.rgb * (1. + .05 * slope), lit);
            // Light blue areas are windows, which shine when the lamps are on. On the ground, such areas are water, which doesn't shine.
            float glass = isDark && ofFace.x < .9 ? smoothstep(.08, .26, paint.b - paint.r) * smoothstep(.72, .82, paint.g) : 0.;
            if (isDark) seen = mix(seen, vec3(1., .86, .5) * (.75 + .25 * paint.r), glass * lamps);
            float far = clamp((length(away) - haze.x) / haze.y, 0., 1.) * haze.z;
            colour = vec4(mix(seen, hazeColour.rgb, far), paint.a);
        })") {}
};

struct SolidShaders {
    std::unique_ptr<SolidShader> shaders[16];
    const SolidShader& of(SolidNeeds needs) {
        if (needs.isShadow) needs.isDark = needs.isWinter = false;
        auto& shader = shaders[needs.isShadow + 2 * needs.hasPicture + 4 * needs.isDark + 8 * needs.isWinter];
        if (!shader) shader = std::make_unique<SolidShader>(needs);
        return *shader;
    }
};

// The sky looks like layers of cut paper: bands of air, the sun or the moon, and two rows of hills that hide the horizon. The edges of the
// bands and hills are computed per vertex, because computing them per pixel takes too long.
struct SkyShader : gpu::Shader {
    explicit SkyShader(bool hasStars)
        : Shader(R"(
        layout(location = 0) in vec2 at;
        uniform vec3 ahead, right, up;
        out vec3 look;
        out vec4 bands;
        out vec2 rows;
        out float aside;
        void main() {
            gl_Position = vec4(at, 1, 1);
            look = ahead + right * at.x + up * at.y;
            float turn = atan(look.x, look.z);
            vec4 n = vec4(0, 1, 2, 3);
            bands = .13 + n * .06 + .008 * sin(turn * (5. + n * 2.) + n * 2.);
            rows = vec2(.075 + .022 * sin(turn * 4. + 1.) + .012 * sin(turn * 9.), .035 + .015 * sin(turn * 6. + 4.) + .008 * sin(turn * 13.));
            aside = atan(look.x * ahead.z - look.z * ahead.x, dot(look.xz, ahead.xz));
        })",
            gpu::constant("hasStars", hasStars) + R"(
        in vec3 look;
        in vec4 bands;
        in vec2 rows;
        in float aside;
        uniform vec4 low, high, hills, disc, hazeColour;
        uniform vec3 sunPlace, ahead;
        uniform float fog, night;
        out vec4 colour;
        float below(float edge, float height) { return clamp((edge - height) / fwidth(height) + .5, 0., 1.); }
        void main() {
            float height = look.y * inversesqrt(dot(look.xz, look.xz)), fine = 1. / fwidth(height);
            vec4 isBand = clamp((bands - height) * fine + .5, 0., 1.);
            vec3 c = high.rgb;
            for (int i = 3; i >= 0; --i) c = mix(c, mix(low.rgb, high.rgb, float(i) / 4.), isBand[i]);
            if (hasStars) {
                float turn = aside + atan(ahead.x, ahead.z);
                turn -= 6.2831853 * floor(turn / 6.2831853 + .5);
                vec2 spot = floor(vec2(turn, height) * 26.), in_ = fract(vec2(turn, height) * 26.) - .5;
                float chance = fract(sin(dot(spot, vec2(12.9898, 78.233))) * 43758.5453);
                c = mix(c, vec3(1., .96, .8), step(.86, chance) * night * below(.05 + .05 * fract(chance * 50.), length(in_)));
            }
            float away = distance(look * inversesqrt(dot(look, look)), sunPlace);
            c = mix(c, mix(disc.rgb, vec3(1), .45), below(.07, away));
            c = mix(c, disc.rgb, below(.052, away));
            vec2 isHill = clamp((rows - height) * fine + .5, 0., 1.);
            c = mix(c, mix(hills.rgb, low.rgb, .45), isHill.x);
            c = mix(c, hills.rgb, isHill.y);
            colour = vec4(mix(c, hazeColour.rgb, fog * clamp(1.3 - height * 1.6, 0., 1.)), 1);
        })") {
        constexpr std::uint32_t columns = 80, lines = 4;
        std::vector<Vector2> corners;
        std::vector<std::uint32_t> indices;
        for (std::uint32_t y = 0; y <= lines; ++y) for (std::uint32_t x = 0; x <= columns; ++x) {
            corners.push_back({float(x) * 2 / columns - 1, float(y) * 2 / lines - 1});
            if (x == columns || y == lines) continue;
            auto first = y * (columns + 1) + x, above = first + columns + 1;
            indices.insert(indices.end(), {first, first + 1, above + 1, first, above + 1, above});
        }
        all.fill(std::span<const Vector2>(corners), indices);
    }
    gpu::TriangleBuffer all{{{2}}};
};
struct SkyShaders {
    SkyShader day{false}, night{true};
};

constexpr gpu::State solidState(bool isShadow) {
    return {.blends = false, .testsDepth = true, .writesDepth = true, .smoothsByAlpha = !isShadow};
}
constexpr gpu::State skyState{.blends = false, .testsDepth = true};

const gpu::ShadersAhead shadersOfSpace([](gpu::ShadersAhead::List& list) {
    using gpu::ShaderUse;
    using When = gpu::ShadersAhead::Entry::When;
    auto add = [&](const SolidNeeds& needs) {
        ShaderUse use{.into = needs.isShadow ? ShaderUse::Shadows : ShaderUse::Screen, .state = solidState(needs.isShadow)}, wide = use;
        wide.powerOfTwo = ShaderUse::Width;
        list.push_back({[needs] { return std::make_unique<SolidShader>(needs); }, Solid::attributes(),
            needs.hasPicture ? std::vector{use, wide} : std::vector{use}, needs.isDark || needs.isWinter ? When::Later : When::Street});
    };
    for (bool isDark : {false, true}) {
        for (bool isShadow : {true, false})
            for (bool hasPicture : {true, false})
                if (!isShadow || !isDark) add({.isShadow = isShadow, .hasPicture = hasPicture, .isDark = isDark, .isWinter = false});
        list.push_back(
            {[isDark] { return std::make_unique<SkyShader>(isDark); }, {{2}}, {{.state = skyState}}, isDark ? When::Later : When::Street});
    }
    for (bool isDark : {false, true})
        for (bool hasPicture : {true, false}) add({.isShadow = false, .hasPicture = hasPicture, .isDark = isDark, .isWinter = true});
});

template<class T> T& perWindow() {
    static gpu::PerWindow<T> instance;
    return instance();
}

bool isInSight(const Matrix& toClip, const Bounds& bounds) {
    int left = 0, right = 0, below = 0, above = 0, behind = 0;
    for (auto c : bounds.corners()) {
        auto& m = toClip.m;
        auto row = [&](int i) { return m[i] * c.x + m[4 + i] * c.y + m[8 + i] * c.z + m[12 + i]; };
        float x = row(0), y = row(1), w = row(3);
        left += x < -w;
        right += x > w;
        below += y < -w;
        above += y > w;
        behind += w <= 0;
    }
    return std::max({left, right, below, above, behind}) < 8;
}

Colour rgb(unsigned hex) { return {float(hex >> 16 & 255) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, 1}; }

}

// ---- sun and colours at each hour

Light::Sky Light::sky() const {
    static const Sky day[] = {
        // Columns: hour; direction towards the sun; colours of light, shade, lower sky, upper sky, hills, and sun or moon; brightness of
        // the lamps.
        {0, {0.35f, 0.9f, -0.6f}, rgb(0x7d86d6), rgb(0x5a5aa6), rgb(0x5b68b8), rgb(0x262b62), rgb(0x343f7c), rgb(0xf4eecf), 1},
        {5, {0.35f, 0.9f, -0.6f}, rgb(0x7d86d6), rgb(0x5a5aa6), rgb(0x5b68b8), rgb(0x262b62), rgb(0x343f7c), rgb(0xf4eecf), 1},
        {8, {-0.85f, 0.75f, -0.6f}, {1.04f, 0.97f, 0.88f, 1}, rgb(0xbdb2f0), rgb(0xffeccb), rgb(0xa4dcec), rgb(0xb4d69a), rgb(0xffdc70), 0},
        {13, {-0.62f, 0.95f, -0.62f}, {1.02f, 1.01f, 0.99f, 1}, rgb(0xbdb2eb), rgb(0xd3f1ee), rgb(0x86d2e6), rgb(0x9fd694), rgb(0xffe27a),
            0},
        {17, {0.5f, 0.8f, -0.62f}, {1.04f, 0.98f, 0.9f, 1}, rgb(0xb9a9e8), rgb(0xfbe8c6), rgb(0x8fcfe6), rgb(0xa9cf8e), rgb(0xffd970), 0},
        {19, {0.85f, 0.62f, -0.6f}, {1.06f, 0.82f, 0.66f, 1}, rgb(0x9a78cc), rgb(0xffcf8e), rgb(0xe07fa6), rgb(0xa878b4), rgb(0xfff0a8),
            0.85f},
        {21, {0.5f, 0.8f, -0.6f}, rgb(0x8f8ad8), rgb(0x6a5fae), rgb(0x8f78c6), rgb(0x38357a), rgb(0x4b4688), rgb(0xf4eecf), 1},
        {24, {0.35f, 0.9f, -0.6f}, rgb(0x7d86d6), rgb(0x5a5aa6), rgb(0x5b68b8), rgb(0x262b62), rgb(0x343f7c), rgb(0xf4eecf), 1},
    };
    float now = std::fmod(std::fmod(hour, 24.f) + 24, 24.f);
    auto* b = std::find_if(std::begin(day) + 1, std::end(day) - 1, [&](auto& row) { return now <= row.hour; });
    auto* a = b - 1;
    float part = (now - a->hour) / (b->hour - a->hour);
    auto between = [&](auto member) { return mix(a->*member, b->*member, part); };
    auto own = [](const Colour& wanted, const Colour& usual) { return wanted.a > 0 ? wanted : usual; };
    return {now, between(&Sky::sun).normalized(), own(sunlight, between(&Sky::light)), own(shade, between(&Sky::shade)),
        own(haze, between(&Sky::low)), own(upperSky, between(&Sky::high)), own(haze, between(&Sky::hills)), between(&Sky::disc),
        between(&Sky::lamps)};
}

float Light::lamps() const { return sky().lamps; }

// ---- the sun's camera, which draws the shadow map from very far away

void Light::Created() {
    mSun = object().get<Camera>();             // a copied Light already has its camera
    if (!mSun) mSun = object().add<Camera>();
    mSun->setEnabled(false);                   // disabled cameras draw only when drawNow() is called
}

void Light::placeSun(const Camera& watching) {
    // Without shadows, the sun's camera sees only the Light's own object, which casts none.
    mSun->stage = hasShadows ? watching.stage : Ref<Object>(&object());
    constexpr float distance = 300;
    auto& eye = watching.transform();
    Vector3 ahead = eye.worldRotation() * Vector3(0, 0, 1), sun = sky().sun;
    Vector3 middle = eye.worldPosition() + Vector3(ahead.x, 0, ahead.z).normalized() * (shadowReach * 0.75f);
    // The sun's camera moves in steps of 4 units: otherwise the edges of shadows would flicker while the watching camera moves.
    auto step = [](float x) { return std::round(x / 4) * 4; };
    constexpr float eyeHeight = 4;             // approximate height of the watching camera above the ground
    middle = {step(middle.x), step(middle.y - eyeHeight), step(middle.z)};
    mSun->view = {1000, 1000};
    mSun->fieldOfView = 2 * std::atan(shadowReach / distance) * 57.29578f;
    mSun->nearest = distance - 60;
    mSun->farthest = distance + 60;
    transform().setWorldPosition(middle + sun * distance);
    transform().setWorldRotation(Quaternion::look(-sun));
}

// Finds the solids and the puppets that cast shadows, and computes hashes to detect changes of the picture and of the shadows.
void Light::updateHashes() {
    if (mFoundVersion != world().hierarchyVersion()) {
        mFoundVersion = world().hierarchyVersion();
        mSolids.clear();
        mPeople.clear();
        for (auto& solid : world().findAll<Solid>()) if (solid->isActive()) mSolids.push_back(solid.get());
        // False for objects on a screen canvas, which have no camera.
        auto isInSpace = [](const Object& object) { return screen().cameraOf(object) != nullptr; };
        for (auto& person : world().findAll<Puppet>())
            if (person->isActive() && !person->isSimplified() && isInSpace(person->object())) mPeople.push_back(person.get());
    }
    auto hash = hashWith(hasShadows, mSun->toClip());
    for (auto* solid : mSolids) hash = hashWith(hashWith(hash, solid->toWorld()), solid->uniqueId());
    mSolidsHash = hash;
    hash = hashWith(hash, Vector3(hour, float(isFoggy), float(isWinter)));
    for (auto& colour : {sunlight, shade, haze, upperSky}) hash = hashWith(hash, colour);
    for (auto* person : mPeople) hash = hashWith(hash, person->transform().toWorld());
    mStreetHash = hash;
    mPosesHash = 0;
    for (auto* person : mPeople) mPosesHash = hashWith(mPosesHash, std::span<const char>(person->currentPose()));
}

void Light::prepare(const Camera& camera) {
    if (!mShadows) {
        int size = std::array{768, 1280, 2048}[std::size_t(gpu::quality())];
        mShadows = mSun->drawDepthInto(size, size);
    }
    placeSun(camera);
    constexpr double poseSeconds = 0.4;        // time after which a puppet has usually reached a new pose
    constexpr double restSeconds = 1;
    double now = clock().now();
    auto lastStreet = mStreetHash, lastPoses = mPosesHash;
    updateHashes();
    if (mStreetHash != lastStreet) mMovedAt = now;
    if (mPosesHash != lastPoses) mPoseDue = now + restSeconds;
    // In software rendering, the picture of the street is reused while nobody moves. Meanwhile, the shadows of new poses are drawn only when
    // no puppet has changed its pose for a second: in a crowd, the street would otherwise be redrawn again and again.
    bool isPoseReached = mPoseDue && now >= mPoseDue;
    if (gpu::isSoftware() && !isPoseReached && now > mMovedAt + poseSeconds) return;
    if (isPoseReached) mPoseDue = 0;
    mSun->drawNow();
    static long versions = 0;
    mVersion = ++versions;
}

// ---- drawing the sky, the solids and their shadows

void Light::draw(const Camera& camera) const {
    if (camera.seesOnlyDepth()) return drawShadows(camera);
    auto sky = this->sky();
    gpu::clear(sky.low);
    drawSolids(camera, sky);
    drawSky(camera, sky);
}

// Shadows of solids are cached until a solid or the sun's view changes.
void Light::drawShadows(const Camera& sun) const {
    auto& into = *sun.surface();
    if (!mSolidShadows) mSolidShadows = std::make_unique<gpu::Surface>(into.width(), into.height(), gpu::Format::Depth);
    if (mDrawnSolidsHash == mSolidsHash) return into.copyFrom(*mSolidShadows);
    drawSolids(sun, sky());
    mSolidShadows->copyFrom(into);
    gpu::drawInto(&into);
    mDrawnSolidsHash = mSolidsHash;
}

void Light::drawSolids(const Camera& camera, const Sky& sky) const {
    Matrix toClip = camera.toClip();
    Vector3 eye = camera.transform().worldPosition();
    struct Seen { const Solid* solid; Matrix toWorld; float distance; };
    std::vector<Seen> seen;
    for (auto* solid : mSolids) {
        Matrix toWorld = solid->toWorld();
        if (!isBelow(solid->object(), camera.stage.get()) || !isInSight(toClip * toWorld, solid->bounds())) continue;
        seen.push_back({solid, toWorld, (toWorld.point(solid->bounds().centre()) - eye).length()});
    }
    // Draws the nearest solids first, so that the hidden parts of the others needn't be painted.
    std::sort(seen.begin(), seen.end(), [](auto& a, auto& b) { return a.distance < b.distance; });

    bool isShadow = camera.seesOnlyDepth();
    if (mShadows && !isShadow) mShadows->use(1);
    gpu::use(solidState(isShadow));
    const SolidShader* ready[2] = {};          // shaders that are ready for use: for solids without a picture, and with one
    auto shaderFor = [&](bool hasPicture) -> const SolidShader& {
        auto*& shader = ready[hasPicture];
        bool isNew = !shader;
        if (isNew)
            shader = &perWindow<SolidShaders>().of(
                {.isShadow = isShadow, .hasPicture = hasPicture, .isDark = sky.lamps > 0, .isWinter = isWinter});
        shader->use();
        if (!isNew) return *shader;
        shader->set("toClip", toClip);
        shader->set("sun", sky.sun);
        shader->set("eye", eye);
        shader->set("light", sky.light);
        shader->set("shade", sky.shade);
        shader->set("hazeColour", sky.low);
        shader->set("haze", isFoggy ? Vector3(8, 40, 0.94f) : Vector3(24, 80, 0.7f));
        shader->set("lamps", sky.lamps);
        shader->set("picture", 0);
        shader->set("shadows", 1);
        if (mShadows && !isShadow) shader->set("toSun", mSun->toClip());
        return *shader;
    };
    for (auto& [solid, toWorld, distance] : seen) {
        auto picture = solid->picture();
        shaderFor(picture != nullptr).set("toWorld", toWorld);
        if (picture) picture->texture().use(0);
        solid->triangles().draw();
    }
}

void Light::drawSky(const Camera& camera, const Sky& sky) const {
    float night = std::clamp(sky.lamps * 10 - 9, 0.f, 1.f);
    auto& shader = night > 0 ? perWindow<SkyShaders>().night : perWindow<SkyShaders>().day;
    shader.use();
    auto rotation = camera.transform().worldRotation();
    Vector2 half = camera.canvasSize() * camera.unitAt(1) * 0.5f;
    shader.set("ahead", rotation * Vector3(0, 0, 1));
    shader.set("right", rotation * Vector3(half.x, 0, 0));
    shader.set("up", rotation * Vector3(0, half.y, 0));
    auto cold = [&](const Colour& c, const Colour& white) { return isWinter ? mix(c, sky.light * white, 0.8f) : c; };
    shader.set("low", cold(sky.low, rgb(0xd9e2fa)));
    shader.set("high", cold(sky.high, rgb(0xa3b9ea)));
    shader.set("hills", cold(sky.hills, rgb(0xeaf0ff)));
    shader.set("disc", sky.disc);
    shader.set("hazeColour", sky.low);
    shader.set("sunPlace", Vector3(0.3f + sky.sun.x * 0.35f, 0.135f, 1).normalized());
    shader.set("fog", isFoggy ? 1.f : 0.f);
    shader.set("night", night);
    gpu::use(skyState);
    shader.all.draw();
}

// ---- light and haze on people, trees and other elements that aren't solids

float Light::hazeOpacity(Vector3 point, const Camera& camera) const {
    float distance = (point - camera.transform().worldPosition()).length();
    return isFoggy ? std::clamp((distance - 8) / 40, 0.f, 1.f) * 0.94f : std::clamp((distance - 24) / 80, 0.f, 1.f) * 0.7f;
}

Tint Light::tintAt(Vector3 point, const Camera& camera) const {
    if (camera.seesOnlyDepth()) return {};
    auto sky = this->sky();
    // Checks whether a solid with a Collider, such as a house, hides the sun from a point of the element. The more of its three points are
    // hidden, the darker the element.
    auto isHidden = [&](Vector3 from) {
        if (!hasShadows) return false;
        auto hits = space().hits(from, sky.sun, 20);
        return std::any_of(hits.begin(), hits.end(), [](auto& hit) {
            auto solid = hit.collider->object().template get<Solid>();
            return solid && solid->hidesSun();
        });
    };
    float lit = 0;
    for (float aside : {-0.6f, 0.f, 0.6f}) lit += isHidden(point + Vector3(aside, 0.9f, 0)) ? 0.f : 1 / 3.f;
    Colour light = mix(mix(sky.shade, sky.light, 0.25f), sky.light, lit);
    constexpr float fromLamps = 0.4f;          // brightness that lamps add: otherwise the hero would be too dark to find at night
    return {mix(light, {}, fromLamps * sky.lamps), sky.low.withAlpha(hazeOpacity(point, camera)), sky.lamps, isWinter ? 1.f : 0.f};
}

DESCRIBE(Light, MEMBER(hour), MEMBER(isFoggy), MEMBER(isWinter), MEMBER(hasShadows), MEMBER(sunlight), MEMBER(shade), MEMBER(haze),
    MEMBER(upperSky), MEMBER(shadowReach))
}
