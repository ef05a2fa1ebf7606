// Shows only the shape of a picture: the place where something belongs.
vec4 effect(vec4 colour, vec2 at) {
    return vec4(0.64, 0.57, 0.8, 1.0) * colour.a;
}
