// Shows a picture as a drawing with a blue pencil. Its lower third isn't drawn yet.
const vec3 pencil = vec3(0.18, 0.43, 0.84);

vec4 effect(vec4 colour, vec2 at) {
    vec3 flatColour = colour.rgb / max(colour.a, 0.01);
    float dark = 1.0 - smoothstep(0.25, 0.5, max(flatColour.r, max(flatColour.g, flatColour.b)));
    float line = dark * colour.a * (1.0 - smoothstep(0.66, 0.67, at.y));
    return vec4(pencil * line, line);
}
