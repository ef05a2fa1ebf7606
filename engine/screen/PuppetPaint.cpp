#include "engine/screen/PuppetPaint.h"
#include "engine/core/Host.h"
#include "engine/screen/Atlas.h"
#include "engine/screen/Batches.h"
#include "engine/screen/CachedPicture.h"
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

// The shaders that draw the parts of figures. Rims, the white borders around figures, have a plain colour, and only some other parts have a
// shaded edge. One shader for everything would be slow, so each Kind has its own. But switching between shaders also takes time. So small
// figures use only two of them: one for rims, and one for everything else. With `testsAlpha`, which is for shadows, pixels that are covered
// by less than half are left out.
struct FigureShader {
    enum Kind { Rims, Plain, Shaded, Both };
    explicit FigureShader(bool testsAlpha = false) : testsAlpha(testsAlpha) {}
    const gpu::Shader& shaderFor(Kind kind) {
        auto& shader = shaders[kind];
        if (!shader) shader = make(kind, testsAlpha);
        return *shader;
    }
    static std::unique_ptr<gpu::Shader> make(Kind kind, bool testsAlpha) {
        return std::make_unique<gpu::Shader>(vertices,
            gpu::constant("testsAlpha", testsAlpha) + gpu::constant("hasRims", kind == Rims)
                + gpu::constant("hasShaded", kind == Shaded || kind == Both) + gpu::constant("hasPlain", kind == Plain || kind == Both)
                + pixels);
    }
    static constexpr auto vertices = R"(
        layout(location = 0) in vec2 at;
        layout(location = 1) in vec2 cornerUv;
        layout(location = 2) in vec2 local;
        layout(location = 3) in vec3 layerGapScale;
        uniform mat4 toClip;
        uniform float pixelsInUnit;
        out vec2 uv, joint;
        flat out float layer, pixels;                                                            // pixels: screen pixels per unit of the part
        out float gap;
        void main() {
            gl_Position = toClip * vec4(at, 0, 1);
            uv = cornerUv;
            joint = local;
            layer = layerGapScale.x;
            gap = layerGapScale.y;
            pixels = max(pixelsInUnit * layerGapScale.z, 1e-4);
        })";
    static constexpr auto pixels = R"(
        in vec2 uv, joint;
        flat in float layer, pixels;
        in float gap;
        out vec4 colour;
        uniform sampler2D atlas;
        uniform vec4 ink, tint, light, haze;
        uniform float inkWidth, rimWidth, reach;

        float inside(float distance) { return (distance * 255. - 128.) / 127. * reach; }         // units from the edge; negative outside

        // Avoids branches that depend on the pixel, because they are slow in software rendering.
        void main() {
            vec4 paint = texture(atlas, uv);
            float hasGap = float(gap > 0.), fromJoint = length(joint), cover = inside(paint.a);
            vec3 seen = paint.rgb, shadedSeen = seen;
            float shadedCover = cover;
            if (hasRims) {
                seen = vec3(1., .99, .96);
                cover = clamp((cover + inkWidth + rimWidth) * pixels + .5, 0., 1.);
            }
            if (hasShaded) {
                // A pixel is in the shade if the point to its lower right is outside the part. In a small figure, that point is so near
                // that its distance to the edge is estimated from the slope, without reading the texture again.
                vec2 lowerRight = vec2(6.5, -11.) * pixels;
                float neighbour = hasPlain ? paint.a + dot(vec2(dFdx(paint.a), dFdy(paint.a)), lowerRight)
                    : texture(atlas, uv + dFdx(uv) * lowerRight.x + dFdy(uv) * lowerRight.y).a;
                float shade = 1. - clamp(inside(neighbour) * pixels + .5, 0., 1.);
                shade *= mix(1., smoothstep(gap * .5, gap, fromJoint), hasGap);
                shadedSeen = mix(seen, seen * mix(seen, vec3(1.), .58) * vec3(.9, .84, .98), shade) * tint.rgb;
                shadedCover = clamp(cover * pixels + .5, 0., 1.);
            }
            if (hasPlain) {
                // Ink lines are never thinner than a pixel.
                float isInk = float(layer == 1.);
                float line = max(inkWidth, 1.2 / pixels) * mix(1., smoothstep(gap - 14., gap + 16., fromJoint), hasGap);
                cover = clamp((cover + isInk * line) * pixels + .5, 0., 1.) * mix(1., step(gap - 14., fromJoint), isInk * hasGap);
                seen = isInk > 0. ? ink.rgb : seen * tint.rgb;
            }
            if (hasShaded && (!hasPlain || layer == 2.)) {
                seen = shadedSeen;
                cover = shadedCover;
            }
            if (testsAlpha && cover < .5) discard;
            colour = vec4(mix(seen * light.rgb, haze.rgb, haze.a), 1.) * cover * tint.a;
        })";
    bool testsAlpha;
    std::unique_ptr<gpu::Shader> shaders[4];
    static std::vector<gpu::VertexAttribute> attributes() { return {{2}, {2}, {2}, {3}}; }
    gpu::TriangleBuffer triangles{attributes()};
    std::vector<std::uint32_t> indices;

    // Returns how many rectangles belong to the white border (the rims). They come first, because they are drawn behind everything else.
    static std::size_t rimCount(const std::vector<PuppetVertex>& vertices) {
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
        triangles.fill(std::span(vertices), std::span(indices).first(count * 6));
        auto kindOf = [&](std::size_t i) {
            auto layer = PuppetLayer(int(vertices[i * 4].layer));
            if (layer == PuppetLayer::Rim) return Rims;
            return testsAlpha ? Plain : !isLarge ? Both : layer == PuppetLayer::Flat ? Shaded : Plain;
        };
        bool isReady[4] = {};                  // for each Kind of shader: true if it already has this figure's values
        for (std::size_t first = hasRim ? 0 : rimCount(vertices), end; first < count; first = end) {
            auto kind = kindOf(first);
            for (end = first + 1; end < count && kindOf(end) == kind;) ++end;
            auto& shader = shaderFor(kind);
            shader.use();
            if (!std::exchange(isReady[kind], true)) set(shader);
            triangles.draw(first * 6, (end - first) * 6);
        }
    }
};

}

void paint(const PuppetLook& look, const Matrix& toWorld, float pixelsInUnit, const Painter::Context& context) {
    static gpu::PerWindow<FigureShader> instance, shadowInstance;
    auto& figure = context.isShadow ? shadowInstance([] { return std::make_unique<FigureShader>(true); }) : instance();
    auto& texture = look.atlas->texture(pixelsInUnit);
    float texels = float(texture.width()) / look.atlas->size().x;              // width of a unit in the texture's pixels
    bool choosesLevel = gpu::isSoftware() && !context.isShadow;                // a graphics chip blends levels, so that none is noticed
    int level = !choosesLevel ? gpu::Texture::autoLevel : std::max(0, int(std::lround(std::log2(texels / pixelsInUnit))));
    texture.use(0, level);
    figure.draw(*look.vertices, pixelsInUnit > 0.25f, look.rimWidth > 0, [&](const gpu::Shader& shader) {
        shader.set("toClip", context.toClip * toWorld);
        shader.set("ink", look.ink);
        shader.set("tint", look.colour.withAlpha(look.colour.a * context.alpha));
        shader.set("pixelsInUnit", pixelsInUnit);
        shader.set("inkWidth", look.inkWidth);
        shader.set("rimWidth", look.rimWidth);
        shader.set("reach", 24.f);
        shader.set("light", context.tint.light);
        shader.set("haze", context.tint.haze);
        shader.set("atlas", 0);
    });
}

// ---- cached pictures

namespace {

struct PictureShader : gpu::Shader {
    PictureShader() : Shader(R"(
        layout(location = 0) in vec2 at;
        uniform mat4 toClip;
        uniform vec2 start, size;
        out vec2 uv;
        void main() {
            gl_Position = toClip * vec4(start + at * size, 0, 1);
            uv = at;
        })", R"(
        in vec2 uv;
        uniform sampler2D picture;
        uniform vec4 light, haze;
        uniform float alpha;
        out vec4 colour;
        void main() {
            vec4 c = texture(picture, uv);
            colour = vec4(mix(c.rgb * light.rgb, haze.rgb * c.a, haze.a), c.a) * alpha;
        })") {
        constexpr Vector2 corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
        constexpr std::uint32_t indices[] = {0, 1, 2, 0, 2, 3};
        square.fill(std::span<const Vector2>(corners), indices);
    }
    gpu::TriangleBuffer square{{{2}}};
};

const gpu::ShadersAhead shadersOfPuppets([](gpu::ShadersAhead::List& list) {
    using gpu::ShaderUse;
    using enum FigureShader::Kind;
    constexpr gpu::State inSpace{.testsDepth = true}, inShadow{.testsDepth = true, .writesDepth = true};
    using enum gpu::ShadersAhead::Entry::When;
    auto add = [&](gpu::ShadersAhead::Entry::When when, FigureShader::Kind kind, bool testsAlpha, const std::vector<ShaderUse>& uses) {
        list.push_back({[=] { return FigureShader::make(kind, testsAlpha); }, FigureShader::attributes(), uses, when});
    };
    for (auto kind : {Rims, Plain, Shaded, Both}) for (int level : {0, 1}) {
        add(Title, kind, false, {{.powerOfTwo = ShaderUse::Width, .level = level}});
        add(Street, kind, false, {{.state = inSpace, .powerOfTwo = ShaderUse::Width, .level = level}});
        add(Later, kind, false, {{.clipping = ShaderUse::Within, .powerOfTwo = ShaderUse::Width, .level = level},
            {.into = ShaderUse::Picture, .powerOfTwo = ShaderUse::Width, .level = level}});
    }
    for (auto kind : {Rims, Plain})
        add(Street, kind, true, {{.into = ShaderUse::Shadows, .state = inShadow, .powerOfTwo = ShaderUse::Width}});
    list.push_back({[] { return std::make_unique<PictureShader>(); }, {{2}},
        {{.levels = 1}, {.state = inSpace, .levels = 1}, {.clipping = ShaderUse::Within, .levels = 1}}});
});

constexpr double forgetAfterSeconds = 20;

struct PuppetPictures {
    struct Entry { std::shared_ptr<const PuppetPicture> picture; const FigureAtlas* figure; double seenAt; };      // seenAt: last drawn
    std::unordered_map<std::size_t, Entry> all;
    std::size_t bytes = 0;

    static std::size_t bytesOf(const PuppetPicture& p) { return std::size_t(p.texture->width() * p.texture->height()) * 4; }
    // If the pictures take too much memory, evicts those that haven't been drawn for the longest time. The limit must be high enough for
    // the steps of a whole crowd. Otherwise each picture would be evicted just before it is needed again.
    void makeRoomFor(const PuppetPicture& next) {
        Vector2 pixels = screen().size() * screen().pixelsInUnit();
        auto maxBytes = std::size_t(pixels.x * pixels.y) * 4 * 12;             // enough for 12 pictures of the screen's size
        for (bytes += bytesOf(next); bytes > maxBytes && !all.empty();) {
            auto oldest = std::ranges::min_element(all, {}, [](auto& entry) { return entry.second.seenAt; });
            bytes -= bytesOf(*oldest->second.picture);
            all.erase(oldest);
        }
    }
    template<class F> void forget(const F& isGone) {
        std::erase_if(all, [&](auto& entry) {
            if (!isGone(entry.second)) return false;
            bytes -= bytesOf(*entry.second.picture);
            return true;
        });
    }
};
PuppetPictures& pictures() {
    static auto* instance = new gpu::PerWindow<PuppetPictures>; // never deleted, because figures may be destroyed after all other objects
    return (*instance)();
}

}

std::shared_ptr<PuppetPicture> photograph(const PuppetLook& look, const Rectangle& bounds, float pixelsInUnit, Vector2 origin) {
    constexpr float margin = 1.5f;             // empty border around the figure, in pixels, so that its edges are smooth
    // The corners are at whole pixels of the screen. Otherwise the feet would shake when only an arm moves.
    auto low = [=](float at, float start) { return std::floor(start + at * pixelsInUnit - margin) - start; };
    auto high = [=](float at, float start) { return std::ceil(start + at * pixelsInUnit + margin) - start; };
    Vector2 from{low(bounds.min.x, origin.x), low(bounds.min.y, origin.y)};
    Vector2 to{high(bounds.max().x, origin.x), high(bounds.max().y, origin.y)};
    int width = int(std::lround(to.x - from.x)), height = int(std::lround(to.y - from.y));
    Rectangle whole{from * (1 / pixelsInUnit), (to - from) * (1 / pixelsInUnit)};
    gpu::Surface surface(width, height, gpu::Format::Colour, 1, false);
    gpu::drawInto(&surface);
    gpu::viewport(0, 0, width, height);
    gpu::clear({0, 0, 0, 0});
    gpu::use({});
    Painter::Context alone;
    alone.toClip.m[0] = 2 / whole.size.x;
    alone.toClip.m[5] = 2 / whole.size.y;
    alone.toClip.m[12] = -1 - whole.min.x * alone.toClip.m[0];
    alone.toClip.m[13] = -1 - whole.min.y * alone.toClip.m[5];
    paint(look, {}, pixelsInUnit, alone);
    surface.finish();
    return std::make_shared<PuppetPicture>(PuppetPicture{surface.texture(), whole, pixelsInUnit});
}

std::shared_ptr<const PuppetPicture> pictureOf(
    const PuppetLook& look, std::size_t verticesHash, const Rectangle& bounds, float pixelsInUnit, PuppetSize sizeIs) {
    auto& pictures = engine::pictures();
    bool isExact = sizeIs == PuppetSize::Stays;
    // If the figure's size changes, pictures are only made in sizes that differ by the factor `step`, so that they can be used again. They
    // are at least `finer` times as large as needed, because a picture stays sharp if it is drawn smaller.
    constexpr float step = 1.25f, finer = 1.12f;
    float size = isExact ? pixelsInUnit : std::pow(step, std::ceil(std::log(pixelsInUnit * finer) / std::log(step)));
    auto key = hashWith(hashWith(hashWith(hashWith(hashWith(verticesHash, look.atlas.get()), look.ink), look.colour),
                            Vector3(look.inkWidth, look.rimWidth, size)),
        isExact);
    auto found = pictures.all.find(key);
    if (found == pictures.all.end()) {
        look.atlas->texture(size);             // requests the texture, which may be loaded in a later frame
        if (!CachedPicture::hasLoadingTime()) return std::make_shared<PuppetPicture>(PuppetPicture{atlas().white().texture, bounds, 0});
        auto picture = photograph(look, bounds, size);
        if (!isExact) picture->pixelsInUnit = 0;
        if (!look.atlas->isSharp(size)) return picture;        // isn't kept, because one of the next frames can draw a sharper one
        pictures.makeRoomFor(*picture);
        found = pictures.all.emplace(key, PuppetPictures::Entry{std::move(picture), look.atlas.get(), 0}).first;
    }
    found->second.seenAt = host().clock.realNow();
    return found->second.picture;
}

void forgetPicturesOf(const FigureAtlas& figure) {
    if (gpu::isReady()) pictures().forget([&](auto& entry) { return entry.figure == &figure; });
}
void forgetOldPictures() {
    double now = host().clock.realNow();
    // The current time can also be earlier than `seenAt`, because each test has its own clock.
    pictures().forget([now](auto& entry) { return std::abs(now - entry.seenAt) > forgetAfterSeconds; });
}

// Moves a picture by less than a pixel, so that each of its pixels covers exactly one pixel of the screen. Pictures that are also drawn in
// other sizes aren't moved.
static Matrix alignedToPixels(Matrix place, const PuppetPicture& picture) {
    Vector2 scale{place.m[0], place.m[5]}, start = picture.bounds.min * scale + Vector2{place.m[12], place.m[13]};
    bool isUpright = std::abs(place.m[1]) + std::abs(place.m[4]) < 1e-4f * scale.x;
    if (!isUpright || picture.pixelsInUnit <= 0) return place;
    Vector2 half{picture.pixelsInUnit / scale.x, picture.pixelsInUnit / scale.y};              // half the size of the screen in pixels
    auto move = [](float start, float half) { return (std::round((start + 1) * half) - (start + 1) * half) / half; };
    place.m[12] += move(start.x, half.x);
    place.m[13] += move(start.y, half.y);
    return place;
}

void paint(const PuppetPicture& picture, const Matrix& toWorld, float alpha, const Painter::Context& context) {
    static gpu::PerWindow<PictureShader> instance;
    auto& shader = instance();
    shader.use();
    shader.set("toClip", alignedToPixels(context.toClip * toWorld, picture));
    shader.set("start", picture.bounds.min);
    shader.set("size", picture.bounds.size);
    shader.set("light", context.tint.light);
    shader.set("haze", context.tint.haze);
    shader.set("alpha", alpha * context.alpha);
    shader.set("picture", 0);
    picture.texture->use(0);
    shader.square.draw();
}

}
