// Shows a picture as an empty sheet of paper with the same outline.
const vec4 paper = vec4(1.0, 0.992, 0.961, 1.0), ink = vec4(0.141, 0.086, 0.204, 1.0);

vec4 effect(vec4 colour, vec2 at) {
    vec2 size = vec2(textureSize(picture, 0)), next = vec2(length(size) * 0.014) / size;
    float inside = 1.0;
    for (int i = 0; i < 12; i++) {
        float angle = float(i) * 0.5236;
        inside = min(inside, drawn(at + vec2(cos(angle), sin(angle)) * next).a);
    }
    return mix(ink, paper, smoothstep(0.3, 0.6, inside)) * colour.a;
}
