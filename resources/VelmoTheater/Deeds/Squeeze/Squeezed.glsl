// Squeezes a picture in the middle. The narrowest part has about the same width for all pictures, so that two hands fit beside it. Pictures
// that are wide and low are squeezed from above and below, because the panel shows them standing on their end.
vec4 effect(vec4 colour, vec2 at) {
    const float narrowest = 0.34, wide = 1.35, step = 0.03;
    vec2 size = abs(drawingSize) * vec2(textureSize(picture, 0));
    bool isWide = size.x > wide * size.y;
    vec2 along = isWide ? vec2(1.0, 0.0) : vec2(0.0, 1.0), across = vec2(1.0) - along;
    float from = 0.0, to = 1.0;                // where the picture begins and ends in its middle
    while (from < 0.45 && drawn(along * 0.5 + across * from).a < 0.5) from += step;
    while (to > 0.55 && drawn(along * 0.5 + across * to).a < 0.5) to -= step;
    float far = (dot(at, along) - 0.5) / 0.2, pressed = exp(-far * far);
    float width = mix(1.0, min(narrowest / (to - from), 0.7), pressed), middle = mix(0.5, (from + to) * 0.5, pressed);
    float place = (dot(at, across) - 0.5) / width + middle;
    return place < 0.0 || place > 1.0 ? vec4(0.0) : drawn(along * at + across * place);
}
