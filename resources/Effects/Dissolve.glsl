// A picture crumbles away as _Amount goes from 0 to 1, with a glowing edge.
//
// An effect says what becomes of each pixel of a picture: its colour, multiplied by its alpha, and its place, from (0, 0) at the
// upper left to (1, 1). It may look at others with drawn(at), at a material's drawings with texture(_Name, at), and at the clock:
// `seconds`. What stands in the material under a name is a uniform of that name.
uniform float _Amount;
uniform vec4 _EdgeColor;

float grain(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }
float clouds(vec2 at) {
    vec2 cell = floor(at), part = smoothstep(0.0, 1.0, fract(at));
    float low = mix(grain(cell), grain(cell + vec2(1, 0)), part.x);
    float high = mix(grain(cell + vec2(0, 1)), grain(cell + vec2(1, 1)), part.x);
    return mix(low, high, part.y);
}

vec4 effect(vec4 colour, vec2 at) {
    float left = clouds(at * 9.0) * 0.7 + clouds(at * 23.0) * 0.3 - _Amount * 1.1 + 0.05;
    float edge = (1.0 - smoothstep(0.0, 0.09, left)) * step(0.001, _Amount);
    colour.rgb = mix(colour.rgb, _EdgeColor.rgb * colour.a, edge * _EdgeColor.a);
    return colour * smoothstep(0.0, 0.02, left);
}
