// Cuts a round piece out of a picture, at its left edge: a bite, or what a spoon takes. The edge of the hole has an ink line. Sizes are
// shares of the picture's shorter side.
uniform float _Radius;
uniform float _Teeth;      // how deep the marks of teeth are; 0: none
const vec4 ink = vec4(0.141, 0.086, 0.204, 1.0);

vec4 effect(vec4 colour, vec2 at) {
    vec2 size = vec2(textureSize(picture, 0));
    float side = min(min(size.x, size.y), max(size.x, size.y) * 0.6);
    vec2 bite = vec2(0.0, 0.5);
    for (int i = 0; i < 40 && drawn(bite).a < 0.5; i++) bite.x += 0.02;
    vec2 from = (at - bite) * size / side;
    float teeth = abs(sin(atan(from.y, from.x) * 3.5)), far = length(from) - _Radius - _Teeth * teeth, soft = 2.0 / side;
    return mix(ink * colour.a, colour, smoothstep(0.035, 0.035 + soft, far)) * smoothstep(0.0, soft, far);
}
