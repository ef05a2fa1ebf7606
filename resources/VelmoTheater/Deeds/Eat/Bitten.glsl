// Cuts a bite with the marks of teeth out of a picture, at its left edge. The bite has an ink line.
const vec4 ink = vec4(0.141, 0.086, 0.204, 1.0);

vec4 effect(vec4 colour, vec2 at) {
    vec2 size = vec2(textureSize(picture, 0));
    float side = min(min(size.x, size.y), max(size.x, size.y) * 0.6);
    vec2 bite = vec2(0.0, 0.5);
    for (int i = 0; i < 40 && drawn(bite).a < 0.5; i++) bite.x += 0.02;
    vec2 from = (at - bite) * size / side;
    float teeth = abs(sin(atan(from.y, from.x) * 3.5)), far = length(from) - 0.31 - 0.045 * teeth, soft = 2.0 / side;
    return mix(ink * colour.a, colour, smoothstep(0.035, 0.035 + soft, far)) * smoothstep(0.0, soft, far);
}
