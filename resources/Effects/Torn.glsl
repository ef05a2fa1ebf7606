// Paper that is torn off in six pieces, and shows what is below it. _Rip1 to _Rip6 each tear off one piece, from 0 to `torn`, which is the
// last value in the animation of the card game's covers. The pieces are at the upper right, the upper left, in the middle, and then below.
uniform float _Rip1;
uniform float _Rip2;
uniform float _Rip3;
uniform float _Rip4;
uniform float _Rip5;
uniform float _Rip6;

float chance(float n) { return fract(sin(n * 91.7) * 43758.5453); }
float ragged(float along) {
    float cell = floor(along);
    return mix(chance(cell), chance(cell + 1.0), along - cell) - 0.5;
}
float tear(float along, float seed) { return ragged(along * 8.0 + seed) * 0.1 + ragged(along * 37.0 + seed) * 0.025; }

bool isOff(vec2 at) {
    bool isLeft = at.x < 0.5 + tear(at.y, 3.0);
    float upper = 0.34 + tear(at.x, 40.0), lower = 0.66 + tear(at.x, 80.0);
    float off = at.y < upper ? (isLeft ? _Rip2 / 0.5 : _Rip1 / 0.5) : at.y < lower ? (isLeft ? _Rip3 : _Rip4) : (isLeft ? _Rip5 : _Rip6 / 2.0);
    return off > 0.0 && (1.0 - at.x + at.y) * 0.5 + tear(at.x - at.y, 9.0) < off * 1.2 - 0.1;
}

vec4 effect(vec4 colour, vec2 at) {
    if (!isOff(at)) return colour;
    for (int i = 0; i < 8; i++) {              // the remaining paper has a white edge
        float angle = float(i) * 0.7854;
        if (!isOff(at + vec2(cos(angle), sin(angle) * 0.7) * 0.022)) return vec4(colour.a);
    }
    return vec4(0.0);
}
