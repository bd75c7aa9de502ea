// The boiling surface of a star seen from near. With _RimInnerScalar at 0 it is white all over; as that grows to 1.6 the
// white draws back to the edge. A star whose _Color goes out is black but for _RimColor, the last light at its edge.

#ifdef VERTEX

#include "plain"

#else

in vec3 normalAt, inWorld;
uniform vec4 _Color, _RimColor;
uniform float _RimInnerScalar;
out vec4 result;

void main() {
    vec3 n = normalize(normalAt);
    float facing = max(dot(n, normalize(camera.xyz - inWorld)), 0.0);
    float t = time.x * 0.25;
    float boil = 0.5 * Noise3(n * 5.0 + t) + 0.3 * Noise3(n * 13.0 - t * 1.7) + 0.2 * Noise3(n * 31.0 + t * 2.3);
    vec3 pale = vec3(max(_Color.r, max(_Color.g, _Color.b)));
    vec3 surface = mix(_Color.rgb * 0.9, mix(_Color.rgb, pale, 0.35) * 1.1, smoothstep(0.3, 0.75, boil));
    float white = pow(clamp(1.0 - facing * _RimInnerScalar, 0.0, 1.0), 1.5);
    vec3 edge = max(mix(_Color.rgb, pale, 0.65), _RimColor.rgb) * 2.0;
    result = vec4(mix(surface, edge, white), 1);
}

#endif
