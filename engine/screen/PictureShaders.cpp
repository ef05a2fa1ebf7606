#include "engine/screen/PictureShaders.h"
#include "engine/screen/Gpu.h"

namespace engine {

// White areas get the element's colour, and dark lines keep their own colour. Colours in between are tinted accordingly: the fragment
// shader multiplies them by `scale` and adds `shift`. Batches::Vertex explains the attribute `letter`, which is called `edge` in the
// fragment shader.
const std::string& pictureVertexShader() {
    static const std::string text = R"(
layout(location = 0) in vec3 at;
layout(location = 1) in vec2 cornerUv;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec2 letter;
uniform mat4 toClip;
uniform vec4 light, haze;
out vec2 uv, edge;
out vec3 scale, shift;
out float alpha;
const vec3 ink = vec3(0.141, 0.086, 0.204);
void main() {
    gl_Position = toClip * vec4(at, 1.0);
    uv = cornerUv;
    edge = letter;
    vec3 lit = light.rgb * (1.0 - haze.a);
    scale = (colour.rgb - ink) / (1.0 - ink) * lit;
    shift = ink * (1.0 - colour.rgb) / (1.0 - ink) * lit + haze.rgb * haze.a;
    alpha = colour.a;
}
)";
    return text;
}

const std::vector<gpu::VertexAttribute>& pictureVertexAttributes() {
    static const std::vector<gpu::VertexAttribute> attributes{{3}, {2}, {4, gpu::VertexAttribute::Bytes}, {2}};
    return attributes;
}

namespace {

const char* const start = R"(
in vec2 uv, edge;
in vec3 scale, shift;
in float alpha;
uniform sampler2D picture;
uniform float minAlpha;
out vec4 result;
void finish(vec4 colour) {
    if (hasSnow) {
        float green = clamp((colour.g - max(colour.r, colour.b)) * 9.0, 0.0, 1.0);
        // Snow is white on the ground and bluish on trees, which would otherwise look grey.
        vec3 snow = mix(vec3(0.74, 0.81, 1.0), vec3(0.93, 0.96, 1.0), smoothstep(0.74, 0.88, colour.g / max(colour.a, 0.01)));
        colour.rgb = mix(colour.rgb, snow * (0.45 * colour.a + 0.7 * colour.g), green);
    }
    result = vec4(colour.rgb * scale + colour.a * shift, colour.a) * alpha;
    if (testsAlpha && result.a < minAlpha) discard;
}
)";

// The fragment shader without an effect. The picture of a letter doesn't contain colours, but the distance to the letter's edge.
const char* const plain = R"(
void main() {
    vec4 colour = isPlain ? vec4(1.0) : texture(picture, uv);
    if (hasLetters && edge.y > 0.0) colour = vec4(clamp(colour.a * edge.y + edge.x, 0.0, 1.0));
    finish(colour);
}
)";

const char* const beforeEffect = R"(
uniform vec2 drawingFrom, drawingSize;
uniform float seconds;
vec4 drawn(vec2 at) { return texture(picture, drawingFrom + at * drawingSize); }
#line 1
)";
const char* const afterEffect = R"(
void main() { finish(effect(texture(picture, uv), edge)); }
)";

}

std::string pictureFragmentShader(const PictureNeeds& needs, const std::string& effect) {
    return gpu::constant("testsAlpha", needs.testsAlpha) + gpu::constant("hasLetters", needs.hasLetters)
        + gpu::constant("hasSnow", needs.hasSnow) + gpu::constant("isPlain", needs.isPlain) + start
        + (effect.empty() ? std::string(plain) : beforeEffect + effect + afterEffect);
}

}
