// A light that moves over a card, from left to right, and glitters on its paper.
uniform float _ParallaxModifier;               // position of the light: 0 is before the card, 1 behind it
uniform vec2 _ParallaxStrength;                // slant and width of the light
uniform float _ColourRampModifier;             // 0: white; 1: all colours of the rainbow
uniform float _NormalStrength;                 // brightness

float grain(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }

vec4 effect(vec4 colour, vec2 at) {
    float lean = _ParallaxStrength.x, wide = _ParallaxStrength.y;
    float across = at.x + (at.y - 0.5) * lean;
    float middle = mix(-0.5 * lean - wide, 1.0 + 0.5 * lean + wide, _ParallaxModifier);
    float light = smoothstep(0.0, 1.0, 1.0 - abs(across - middle) / wide);
    float glitter = step(0.97, grain(floor(at * vec2(36.0, 50.0))));
    vec3 rainbow = 0.76 + 0.24 * cos(6.2832 * (across * 1.1 - middle * 0.4 + vec3(0.0, 0.33, 0.67)));
    // The light is weaker on the word, so that players can read it.
    light *= _NormalStrength * (0.75 + 0.9 * glitter) * (1.0 - 0.5 * smoothstep(0.66, 0.74, at.y));
    // Ink doesn't shine.
    return vec4(mix(vec3(1.0), rainbow, _ColourRampModifier), 0.7) * min(light, 1.0) * smoothstep(0.4, 0.9, colour.r);
}
