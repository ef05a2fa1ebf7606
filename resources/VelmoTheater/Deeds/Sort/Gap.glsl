// Shows only the shape of a picture: the place where something belongs.
vec4 effect(vec4 colour, vec2 at) {
    return vec4(0.36, 0.28, 0.5, 1.0) * colour.a;
}
