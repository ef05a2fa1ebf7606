// Covers a picture with striped cloth, up to its outline.
const vec4 blue = vec4(0.227, 0.561, 0.816, 1.0), cream = vec4(1.0, 0.953, 0.839, 1.0), ink = vec4(0.141, 0.086, 0.204, 1.0);

vec4 effect(vec4 colour, vec2 at) {
    vec2 size = vec2(textureSize(picture, 0));
    float unit = length(size) * 0.01, inside = 1.0;
    for (int i = 0; i < 12; i++) {
        float angle = float(i) * 0.5236;
        inside = min(inside, drawn(at + vec2(cos(angle), sin(angle)) * unit * 1.5 / size).a);
    }
    float bend = (at.x - 0.5) * (at.x - 0.5) * 12.0 + at.x * 8.0, row = (at.y * size.y / unit + bend) / 8.0, part = fract(row);
    vec4 cloth = mod(floor(row), 2.0) < 1.0 ? blue : cream;
    cloth = mix(ink, cloth, smoothstep(0.05, 0.09, part) * smoothstep(0.05, 0.09, 1.0 - part));
    return mix(ink, cloth, smoothstep(0.3, 0.6, inside)) * colour.a;
}
