// Slanted bands of colour that wander over a card with _Phase, and flash up with _Flare.

#ifdef VERTEX

#include "plain"

#else

in vec2 uvAt;
uniform vec4 _Color;
uniform float _Phase, _HueCenter, _HueRange, _Flare, _Strength;
uniform float _Aspect, _Corner;   // its width, and the radius of its corners, in heights
out vec4 result;

vec3 Hue(float hue) { return clamp(abs(fract(hue + vec3(0, 2, 1) / 3.0) * 6.0 - 3.0) - 1.0, 0.0, 1.0); }

void main() {
    vec2 size = vec2(max(_Aspect, 0.01), 1), p = (uvAt - 0.5) * size;
    float radius = min(_Corner, min(size.x, 1.0) * 0.5);
    vec2 q = abs(p) - size * 0.5 + radius;
    float outside = min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
    float cover = clamp(0.5 - outside / max(fwidth(p.y), 1e-5), 0.0, 1.0);

    float wave = ((uvAt.x * 0.7 + uvAt.y * 0.45) + Noise(p * 2.5) * 0.12 + fract(_Phase)) * 2.0 * PI;
    float band = 0.5 + 0.5 * sin(wave), rim = exp(outside * 14.0);
    vec3 color = mix(Hue(_HueCenter + _HueRange * sin(wave * 2.0 + 1.0)), vec3(1), 0.25 + 0.4 * _Flare);
    float light = _Strength * (0.15 + band * band * band + rim * 0.5) + _Flare * (0.25 + 0.6 * band);
    result = vec4(color * _Color.rgb * light * _Color.a * cover, 0);
}

#endif
