// A shade with one or two holes for the light. _Half is half the size of a hole; below 0, there is no hole.
uniform vec2 _Room, _Middle, _Half, _Middle2, _Half2;

float hole(vec2 p, vec2 size) {
    if (size.x <= 0.0) return 1e4;
    float corner = min(min(size.x, size.y), 60.0);
    vec2 q = abs(p) - size + corner;
    return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - corner;
}

vec4 effect(vec4 colour, vec2 at) {
    vec2 p = at * _Room;
    float d = min(hole(p - _Middle, _Half), hole(p - _Middle2, _Half2));
    return colour * smoothstep(-2.0, 26.0, d);
}
