#include "engine/screen/PuppetPaint.h"
#include "engine/core/Host.h"
#include "engine/screen/Atlas.h"
#include "engine/screen/Batches.h"
#include "engine/screen/ChipPicture.h"
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Screen.h"
#include "engine/screen/ShadersAhead.h"
#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <utility>

namespace engine {
namespace {

// For shadows, what is less than half there is cut away. Rims are plain, and only some parts are shaded at their edge: looking for what
// isn't there takes time. But so does going from one shader to the other, which is worth it only for large figures.
struct FigureShader {
    enum Kind { Rims, Plain, Shaded, Both };
    explicit FigureShader(bool cuts = false) : cuts(cuts) {}
    const gpu::Shader& of(Kind kind) {
        auto& shader = made[kind];
        if (!shader) shader = make(kind, cuts);
        return *shader;
    }
    static std::unique_ptr<gpu::Shader> make(Kind kind, bool cuts) {
        return std::make_unique<gpu::Shader>(vertices,
            gpu::constant("cuts", cuts) + gpu::constant("hasRims", kind == Rims)
                + gpu::constant("hasShaded", kind == Shaded || kind == Both) + gpu::constant("hasPlain", kind == Plain || kind == Both)
                + pixels);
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
    static std::vector<gpu::Part> parts() { return {{2}, {2}, {2}, {2}}; }
    gpu::Shape shape{parts()};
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

void paint(const PuppetLook& look, const Matrix& toWorld, float pixelsInUnit, const Painter::Moment& now) {
    static gpu::Kept<FigureShader> kept, keptForShadows;
    auto& figure = now.isShadow ? keptForShadows([] { return std::make_unique<FigureShader>(true); }) : kept();
    look.atlas->texture(pixelsInUnit).use(0);
    figure.draw(*look.parts, pixelsInUnit > 0.25f, look.rimWidth > 0, [&](const gpu::Shader& shader) {
        shader.set("place", now.toClip * toWorld);
        shader.set("ink", look.ink);
        shader.set("tint", look.colour.withAlpha(look.colour.a * now.alpha));
        shader.set("inkWidth", look.inkWidth);
        shader.set("rimWidth", look.rimWidth);
        shader.set("reach", 24.f);
        shader.set("light", now.tint.light);
        shader.set("haze", now.tint.haze);
        shader.set("atlas", 0);
    });
}

// ---- pictures

namespace {

struct PictureShader : gpu::Shader {
    PictureShader() : Shader(R"(
        layout(location = 0) in vec2 at;
        uniform mat4 place;
        uniform vec2 start, size;
        out vec2 from;
        void main() {
            gl_Position = place * vec4(start + at * size, 0, 1);
            from = at;
        })", R"(
        in vec2 from;
        uniform sampler2D picture;
        uniform vec4 light, haze;
        uniform float alpha;
        out vec4 colour;
        void main() {
            vec4 c = texture(picture, from);
            colour = vec4(mix(c.rgb * light.rgb, haze.rgb * c.a, haze.a), c.a) * alpha;
        })") {
        constexpr Vector2 corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
        constexpr std::uint32_t indices[] = {0, 1, 2, 0, 2, 3};
        square.fill(std::span<const Vector2>(corners), indices);
    }
    gpu::Shape square{{{2}}};
};

const gpu::Ahead ahead([](gpu::Ahead::List& list) {
    using gpu::Way;
    using enum FigureShader::Kind;
    constexpr gpu::State inSpace{.testsDepth = true}, inShadow{.testsDepth = true, .writesDepth = true};
    using enum gpu::Ahead::Uses::When;
    auto add = [&](gpu::Ahead::Uses::When when, FigureShader::Kind kind, bool cuts, const std::vector<Way>& ways) {
        list.push_back({[=] { return FigureShader::make(kind, cuts); }, FigureShader::parts(), ways, when});
    };
    for (auto kind : {Rims, Plain, Shaded, Both}) {
        add(Title, kind, false, {{.sides = Way::Wide}});
        add(Street, kind, false, {{.state = inSpace, .sides = Way::Wide}});
        add(Later, kind, false, {{.bounds = Way::Within, .sides = Way::Wide}, {.into = Way::Picture, .sides = Way::Wide}});
    }
    for (auto kind : {Rims, Plain}) add(Street, kind, true, {{.into = Way::Shadows, .state = inShadow, .sides = Way::Wide}});
    list.push_back({[] { return std::make_unique<PictureShader>(); }, {{2}},
        {{.levels = 1}, {.state = inSpace, .levels = 1}, {.bounds = Way::Within, .levels = 1}}});
});

struct PuppetPictures {
    struct Kept { std::shared_ptr<const PuppetPicture> picture; const FigureAtlas* figure; double seenAt; };
    std::unordered_map<std::size_t, Kept> all;
    std::size_t bytes = 0;

    static std::size_t bytesOf(const PuppetPicture& p) { return std::size_t(p.texture->width() * p.texture->height()) * 4; }
    // A crowd's steps must all find theirs: with less, each picture goes just before it is needed again.
    void makeRoomFor(const PuppetPicture& next) {
        Vector2 pixels = screen().size() * screen().pixelsInUnit();
        auto most = std::size_t(pixels.x * pixels.y) * 4 * 12;                 // as would fill the screen twelve times
        for (bytes += bytesOf(next); bytes > most && !all.empty();) {
            auto oldest = std::ranges::min_element(all, {}, [](auto& one) { return one.second.seenAt; });
            bytes -= bytesOf(*oldest->second.picture);
            all.erase(oldest);
        }
    }
    template<class F> void forget(const F& isGone) {
        std::erase_if(all, [&](auto& one) {
            if (!isGone(one.second)) return false;
            bytes -= bytesOf(*one.second.picture);
            return true;
        });
    }
};
PuppetPictures& pictures() {
    static auto* kept = new gpu::Kept<PuppetPictures>;         // figures may go later than anything else
    return (*kept)();
}

std::shared_ptr<PuppetPicture> photograph(const PuppetLook& look, const Rectangle& room, float pixelsInUnit) {
    float margin = 1.5f / pixelsInUnit;        // so that its edges are soft
    int width = int(std::ceil((room.size.x + 2 * margin) * pixelsInUnit)),
        height = int(std::ceil((room.size.y + 2 * margin) * pixelsInUnit));
    Rectangle whole{room.min - Vector2{margin, margin}, Vector2{float(width), float(height)} * (1 / pixelsInUnit)};
    gpu::Surface surface(width, height, gpu::Format::Colour, 1, false);
    gpu::drawInto(&surface);
    gpu::viewport(0, 0, width, height);
    gpu::clear({0, 0, 0, 0});
    gpu::use({});
    Painter::Moment alone;
    alone.toClip.m[0] = 2 / whole.size.x;
    alone.toClip.m[5] = 2 / whole.size.y;
    alone.toClip.m[12] = -1 - whole.min.x * alone.toClip.m[0];
    alone.toClip.m[13] = -1 - whole.min.y * alone.toClip.m[5];
    paint(look, {}, pixelsInUnit, alone);
    surface.finish();
    return std::make_shared<PuppetPicture>(PuppetPicture{surface.texture(), whole, 0});
}

}

std::shared_ptr<const PuppetPicture> pictureOf(
    const PuppetLook& look, std::size_t parts, const Rectangle& room, float pixelsInUnit, PuppetSize sizeIs) {
    auto& pictures = engine::pictures();
    bool isExact = sizeIs == PuppetSize::Stays;
    constexpr float step = 1.25f, finer = 1.12f;               // drawn smaller than it is, it stays sharp
    float size = isExact ? pixelsInUnit : std::pow(step, std::ceil(std::log(pixelsInUnit * finer) / std::log(step)));
    auto key = lookWith(
        lookWith(lookWith(lookWith(lookWith(parts, look.atlas.get()), look.ink), look.colour), Vector3(look.inkWidth, look.rimWidth, size)),
        isExact);
    auto found = pictures.all.find(key);
    if (found == pictures.all.end()) {
        look.atlas->texture(size);             // which may come later than this
        if (!ChipPicture::hasTime()) return std::make_shared<PuppetPicture>(PuppetPicture{atlas().white().texture, room, 0});
        auto picture = photograph(look, room, size);
        if (isExact) picture->pixelsInUnit = size;
        pictures.makeRoomFor(*picture);
        found = pictures.all.emplace(key, PuppetPictures::Kept{std::move(picture), look.atlas.get(), 0}).first;
    }
    found->second.seenAt = host().clock.realNow();
    return found->second.picture;
}

void forgetPicturesOf(const FigureAtlas& figure) {
    if (gpu::isReady()) pictures().forget([&](auto& one) { return one.figure == &figure; });
}
void forgetOldPictures() {
    double now = host().clock.realNow();
    pictures().forget([now](auto& one) { return std::abs(now - one.seenAt) > 20; });         // seconds; the time may be another world's
}

// Moved by less than a pixel, so that each of the picture's pixels is one of the screen's.
static Matrix onPixels(Matrix place, const PuppetPicture& picture) {
    Vector2 scale{place.m[0], place.m[5]}, start = picture.room.min * scale + Vector2{place.m[12], place.m[13]};
    bool isUpright = std::abs(place.m[1]) + std::abs(place.m[4]) < 1e-4f * scale.x;
    if (!isUpright || picture.pixelsInUnit <= 0) return place;
    Vector2 half{picture.pixelsInUnit / scale.x, picture.pixelsInUnit / scale.y};              // of the screen
    auto move = [](float start, float half) { return (std::round((start + 1) * half) - (start + 1) * half) / half; };
    place.m[12] += move(start.x, half.x);
    place.m[13] += move(start.y, half.y);
    return place;
}

void paint(const PuppetPicture& picture, const Matrix& toWorld, float alpha, const Painter::Moment& now) {
    static gpu::Kept<PictureShader> kept;
    auto& shader = kept();
    shader.use();
    shader.set("place", onPixels(now.toClip * toWorld, picture));
    shader.set("start", picture.room.min);
    shader.set("size", picture.room.size);
    shader.set("light", now.tint.light);
    shader.set("haze", now.tint.haze);
    shader.set("alpha", alpha * now.alpha);
    shader.set("picture", 0);
    picture.texture->use(0);
    shader.square.draw();
}

}
