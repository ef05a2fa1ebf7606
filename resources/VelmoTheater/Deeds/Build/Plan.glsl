// Shows only the dashed outline of a picture, as on a plan.
const vec4 paper = vec4(0.93, 0.97, 0.99, 1.0), ink = vec4(0.141, 0.086, 0.204, 1.0);

vec4 effect(vec4 colour, vec2 at) {
    vec2 size = vec2(textureSize(picture, 0)), next = vec2(length(size) * 0.016) / size;
    float inside = 1.0;
    for (int i = 0; i < 12; i++) {
        float angle = float(i) * 0.5236;
        inside = min(inside, drawn(at + vec2(cos(angle), sin(angle)) * next).a);
    }
    float dash = step(0.4, fract((at.x * size.x + at.y * size.y) / (length(size) * 0.045)));
    return mix(ink * dash, paper, smoothstep(0.3, 0.6, inside)) * colour.a;
}
