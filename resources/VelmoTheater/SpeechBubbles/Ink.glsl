// Draws a speech bubble of any shape. The body and the tail are one distance field, and the ink line follows its edge.
uniform vec2 _Room, _Middle, _Half, _Base, _Tip, _Bumps;
uniform vec4 _Ink;
uniform float _Corner, _Shape, _Tail, _Bend, _Line, _Second, _Dashed, _Double;

const float pi = 3.14159;
float grain(float n) { return fract(sin(n * 12.9898) * 43758.5453); }

float box(vec2 p, vec2 size, float corner) {
    vec2 q = abs(p) - size + corner;
    return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - corner;
}

// Returns the distance along the edge, from the middle of a side to the middle of the top, and the length of this part of the edge.
vec2 along(vec2 p) {
    vec2 a = abs(p), side = max(_Half - _Corner, 0.0), q = a - side;
    float arc = pi * 0.5 * _Corner, all = side.x + side.y + arc;
    if (q.x > 0.0 && q.y > 0.0) return vec2(side.y + atan(q.y, q.x) * _Corner, all);
    return vec2(q.x > q.y ? min(a.y, side.y) : side.y + arc + max(side.x - a.x, 0.0), all);
}

float body(vec2 p) {
    float d = box(p, _Half, _Corner);
    if (_Double > 0.5) d = min(d, box(p - _Half * vec2(0.55, 0.62), _Half * vec2(0.5, 0.66), _Half.y * 0.6));
    if (_Bumps.x <= 0.0) return d;
    vec2 way = along(p);
    float count = max(floor(way.y / _Bumps.x + 0.5), 2.0), at = way.x / way.y * count;
    float quarter = (p.x > 0.0 ? 1.0 : 2.0) + (p.y > 0.0 ? 4.0 : 0.0), part = fract(at), bump;
    if (_Shape == 2.0) bump = 2.0 * sqrt(part * (1.0 - part)) - 0.4;                                             // cloud
    else if (_Shape == 4.0) bump = sin(at * 2.0 * pi);                                                           // waves
    else bump = (1.0 - abs(part * 2.0 - 1.0)) * (0.6 + 0.8 * grain(floor(at) + quarter * 17.0)) - 0.3;          // burst, zigzag
    return d - bump * _Bumps.y;
}

float tail(vec2 p) {
    vec2 way = _Tip - _Base;
    float size = length(way);
    if (_Tail > 2.5 || size < 1.0) return 1e4;
    vec2 ahead = way / size, aside = vec2(-ahead.y, ahead.x), from = p - _Base;
    if (_Tail == 1.0) {                                                                                           // dots
        float d = 1e4;
        for (int i = 0; i < 3; ++i) d = min(d, length(from - way * (0.36 + 0.3 * float(i))) - (20.0 - 5.5 * float(i)));
        return d;
    }
    float t = dot(from, ahead) / size, on = clamp(t, 0.0, 1.0), x = dot(from, aside);
    if (_Tail == 2.0) x += _Bend * 20.0 * (abs(fract(on * 1.5 + 0.25) * 2.0 - 1.0) * 2.0 - 1.0) * smoothstep(0.0, 0.25, on);       // bolt
    else x += _Bend * size * 0.3 * sign(way.x + 0.01) * on * (1.0 - on);
    float wide = abs(x) - 29.0 * min(1.0, 0.7 + size / 400.0) * (1.0 - on);
    return t > 1.0 ? length(vec2(wide, (t - 1.0) * size)) : max(wide, -t * size - 29.0);
}

float outline(vec2 p) { return min(body(p - _Middle), tail(p)); }

vec4 effect(vec4 colour, vec2 at) {
    vec2 p = at * _Room;
    float unit = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.001);               // units for each pixel
    float d = outline(p);
    float slope = clamp(length(vec2(outline(p + vec2(1.0, 0.0)) - d, outline(p + vec2(0.0, 1.0)) - d)), 0.35, 1.9);
    d = min(d, 1e3) / slope;
    float soft = unit * 0.75;
    float whole = 1.0 - smoothstep(-soft, soft, d - _Line * 0.5);
    float inked = smoothstep(-soft, soft, d + _Line * 0.5);
    float inBody = body(p - _Middle);
    if (_Dashed > 0.5) inked *= smoothstep(-0.12, 0.12, sin(inBody < _Line ? along(p - _Middle).x / 7.0 : length(p - _Base) / 6.0));
    if (_Second != 0.0) inked = max(inked, 1.0 - smoothstep(_Line * 0.22 - soft, _Line * 0.22 + soft, abs(inBody + _Second)));
    float shade = smoothstep(-soft, soft, outline(p + vec2(5.0, 11.0)) + _Line * 0.5);
    vec3 paper = mix(vec3(1.0), vec3(0.87, 0.84, 0.95), shade);
    return vec4(mix(paper, _Ink.rgb, inked), 1.0) * whole;
}
