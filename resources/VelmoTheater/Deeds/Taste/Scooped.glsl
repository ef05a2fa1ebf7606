// Cuts a small round piece out of a picture, at its left edge, as a spoon does. The edge has an ink line.
const vec4 ink = vec4(0.141, 0.086, 0.204, 1.0);

vec4 effect(vec4 colour, vec2 at) {
    vec2 size = vec2(textureSize(picture, 0));
    float side = min(min(size.x, size.y), max(size.x, size.y) * 0.6);
    vec2 scoop = vec2(0.0, 0.5);
    for (int i = 0; i < 40 && drawn(scoop).a < 0.5; i++) scoop.x += 0.02;
    float far = length((at - scoop) * size / side) - 0.17, soft = 2.0 / side;
    return mix(ink * colour.a, colour, smoothstep(0.035, 0.035 + soft, far)) * smoothstep(0.0, soft, far);
}
