// The boiling surface of a star in four tints, which add up: its depth, two layers of light, and the edge. The opacity of a
// tint says how bright it is.

#ifdef VERTEX

#include "plain"

#else

in vec3 normalAt, inWorld;
uniform vec4 _TintColor1, _TintColor2, _TintColor3, _TintColor4;
out vec4 result;

void main() {
    vec3 n = normalize(normalAt);
    float edge = 1.0 - max(dot(n, normalize(camera.xyz - inWorld)), 0.0), t = time.x * 0.25;
    float wide = Noise3(n * 5.0 + t), boil = 0.5 * wide + 0.3 * Noise3(n * 13.0 - t * 1.7) + 0.2 * Noise3(n * 31.0 + t * 2.3);
    vec3 light = _TintColor1.rgb * _TintColor1.a;
    light += _TintColor2.rgb * _TintColor2.a * mix(0.5, 1.0, smoothstep(0.2, 0.8, wide));
    light += _TintColor3.rgb * _TintColor3.a * mix(0.4, 1.0, smoothstep(0.2, 0.7, boil));
    light += _TintColor4.rgb * _TintColor4.a * edge * edge;
    float most = max(light.r, max(light.g, light.b));
    result = vec4(light * 1.6 / (1.0 + most), 1);   // so that the brightest keep their grain
}

#endif
