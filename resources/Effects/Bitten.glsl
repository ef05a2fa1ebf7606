// Cuts a bite out of the drawing, at its upper right edge. The bite has a rim of paper and an ink line, as all drawings have.
const vec4 paper = vec4(1.0, 0.992, 0.961, 1.0), ink = vec4(0.141, 0.086, 0.204, 1.0);

vec4 effect(vec4 colour, vec2 at) {
    vec2 size = abs(drawingSize) * vec2(textureSize(picture, 0));
    float side = min(size.x, size.y);
    vec2 bite = vec2(0.98, 0.02), way = (vec2(0.4, 0.62) - bite) / 24.0;
    for (int i = 0; i < 24 && drawn(bite).a < 0.5; i++) bite += way;
    vec2 from = (at - bite) * size / side;
    float teeth = abs(sin(atan(from.y, from.x) * 4.0)), far = length(from) - 0.22 - 0.035 * teeth, soft = 2.0 / side;
    vec2 next = 0.055 * side / size;
    float inside = min(min(drawn(at + vec2(next.x, 0.0)).a, drawn(at - vec2(next.x, 0.0)).a),
        min(drawn(at + vec2(0.0, next.y)).a, drawn(at - vec2(0.0, next.y)).a));
    vec4 line = mix(paper, ink, smoothstep(0.038, 0.038 + soft, far) * smoothstep(0.4, 0.6, inside)) * colour.a;
    return mix(line, colour, smoothstep(0.074, 0.074 + soft, far)) * smoothstep(0.0, soft, far);
}
