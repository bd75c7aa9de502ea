// A wheel of rays that turns slowly about the middle of its square, and is gone at the edge.

#ifdef VERTEX

#include "plain"

#else

in vec2 uvAt;
uniform vec4 _Color;
out vec4 result;

void main() {
    vec2 p = uvAt * 2.0 - 1.0;
    float near = max(1.0 - length(p), 0.0);
    vec2 way = normalize(p + 1e-5);
    float wide = Noise3(vec3(way * 3.5, time.x * 0.25)), fine = Noise3(vec3(way * 11.0, 9.0 - time.x * 0.35));
    float ray = smoothstep(0.4, 0.9, wide * 0.6 + fine * 0.45);
    result = vec4(_Color.rgb * _Color.a * near * near * (ray * 1.6 + near * near * 0.5), 0);
}

#endif
