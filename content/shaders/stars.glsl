// Stars at three depths that drift sideways as _Count grows.

#ifdef VERTEX

#include "plain"

#else

in vec2 uvAt;
uniform vec4 _Color;
uniform float _Count;
out vec4 result;

void main() {
    float light = 0.0;
    for (float depth = 1.0; depth <= 3.0; ++depth) {
        vec2 p = (uvAt + vec2(_Count * 12.0 / depth, 0)) * (3.0 + 4.0 * depth), cell = floor(p) + depth * 17.0;
        vec2 star = vec2(Hash(cell), Hash(cell + 5.0)) * 0.7 + 0.15;
        light += smoothstep(0.11, 0.0, distance(fract(p), star)) * Hash(cell + 11.0) * 1.8 / sqrt(depth);
    }
    result = vec4(_Color.rgb * _Color.a * light, 0);
}

#endif
