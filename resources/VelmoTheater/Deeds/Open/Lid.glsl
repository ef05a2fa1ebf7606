// Opens a picture like a box: the upper part is tipped back, and light comes out of the gap. The picture's object must be twice as large as
// the picture, so that there is room for the lid.
const float cut = 0.6, angle = 0.42;           // height of the lid's lower edge, as a fraction; the lid's angle
const vec4 light = vec4(1.0, 0.886, 0.302, 1.0);

vec4 pictureAt(vec2 at) {
    return clamp(at, 0.0, 1.0) == at ? drawn(at) : vec4(0.0);
}

vec4 effect(vec4 colour, vec2 at) {
    vec2 size = vec2(textureSize(picture, 0)), place = at * 2.0 - 0.5;
    float line = 1.0 - cut, left = 0.0, right = 1.0;           // the visible part at the cut; heights count downwards
    while (left < 0.45 && drawn(vec2(left, line)).a < 0.5) left += 0.02;
    while (right > 0.55 && drawn(vec2(right, line)).a < 0.5) right -= 0.02;
    vec4 lower = place.y > line ? pictureAt(place) : vec4(0.0);
    vec2 hinge = vec2(right, line) * size, way = place * size - hinge;
    vec2 turned = vec2(way.x * cos(angle) + way.y * sin(angle), way.y * cos(angle) - way.x * sin(angle)), inLid = (hinge + turned) / size;
    vec4 lid = inLid.y <= line ? pictureAt(inLid) : vec4(0.0);
    bool isInGap = place.y <= line && inLid.y > line && way.x < 0.0 && length(way) < (right - left) * size.x;
    vec4 below = isInGap ? light : vec4(0.0);
    vec4 shown = lid + below * (1.0 - lid.a);
    return (lower + shown * (1.0 - lower.a)) * colour.a;
}
