// Dissolves a picture as _Amount goes from 0 to 1. Its edge glows.
//
// An effect computes the colour of each pixel of a picture. It gets the pixel's colour, multiplied by its alpha, and its position, from (0,
// 0) at the upper left to (1, 1). It can read other pixels with drawn(at), the drawings of a material with texture(_Name, at), and the time
// with `seconds`. Each value in the material is a uniform with its name.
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
